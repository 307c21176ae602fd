import type { Phone } from './harness';

/** Fills the form of a new family, as far as nobody else has. Two women live in it. */
export async function fillFamily(phone: Phone, head: string): Promise<void> {
  const { page } = phone;
  await phone.type('Tola Name', 'Naya Para');
  await phone.type('Head Member in The Family', head);
  await phone.type('Mobile Number', '9876501234');
  await phone.type('Aadhaar Number', '234567890124');
  for (const field of ['Religion', 'Caste']) {
    await page.getByRole('combobox', { name: phone.say(field) }).click();
    await page.locator('[aria-modal=true] [role=radio]').first().click();
  }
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
