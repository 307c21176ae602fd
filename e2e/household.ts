import type { Phone } from './harness';
import { markDecision } from './steps';

/** Fills the remaining fields of a new family's form. Two women live in it. */
export async function fillFamily(phone: Phone, head: string): Promise<void> {
  const { page } = phone;
  await phone.type('Tola Name', 'Naya Para');
  await phone.type('Head Member in The Family', head);
  await phone.type('Mobile Number', '9876501234');
  await phone.type('Aadhaar Number', '234567890124');
  await phone.pick('Religion');
  await phone.pick('Caste');
  await phone.type('ABHA Number', '91234567890123');
  const one = `${phone.say('One more')}: ${phone.say('No. of Female in the Family')}`;
  await phone.press(one);
  await phone.press(one);
  await page.getByRole('checkbox').click();
}

/** Enters a family without network, and is back in the list in which it waits. */
export async function enterFamilyOffline(phone: Phone, head: string): Promise<void> {
  await phone.goOffline();
  await phone.press('Family Registration');
  await phone.press('Add');
  await fillFamily(phone, head);
  await phone.press('Save');
  await phone.answer('Offline Record inserted successfully');
}

/** Sends everything that waits on the phone; `count` records do. */
export async function sendAll(phone: Phone, count: number): Promise<void> {
  await phone.openMenu();
  await phone.press('Sync Data');
  const waiting = '{{count}} records are waiting on this phone';
  const one = phone.language === 'en' && count === 1;
  await phone.see(
    phone.say(one ? waiting.replace('s are', ' is') : waiting).replace('{{count}}', String(count)),
  );
  await phone.press('Sync Data');
  await phone.see('Everything has been sent');
}

/** Decides on a record that waits in the worker's approval hub, and is back there. */
export async function decideOn(phone: Phone, kind: string, name: string, reason?: string): Promise<void> {
  await phone.open(kind);
  await phone.open(name);
  await markDecision(phone, reason);
  await phone.press('Submit');
  await phone.answer(reason ? 'Record rejected successfully' : 'Record approved successfully');
}
