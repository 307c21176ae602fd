import assert from 'node:assert/strict';

import { story, type Phone } from './harness';
import { fillFamily } from './household';

/** Opens the entry of a list that shows this text. */
const open = (phone: Phone, wording: string) =>
  phone.page
    .getByRole('button')
    .filter({ hasText: phone.say(wording) })
    .last()
    .click();

/** Waits until the approval hub counts so many families of the worker, and so many that wait. */
const families = (phone: Phone, total: number, pending: number) =>
  phone.page
    .getByRole('button')
    .filter({ hasText: new RegExp(`${phone.say('Family Registration')}${total}${pending}\\D`) })
    .waitFor();

const choose = (phone: Phone, option: string) =>
  phone.page.getByRole('radio', { name: phone.say(option), exact: true }).click();

/** Decides on a family that waits in the worker's approval hub, and is back there. */
async function decide(phone: Phone, head: string, reason?: string) {
  await open(phone, 'Family Registration');
  await open(phone, head);
  await phone.see('Head Member in The Family');
  await choose(phone, reason ? 'Reject' : 'Approve');
  if (reason) await phone.type('Reject Reason', reason);
  await phone.press('Submit');
  await phone.answer(reason ? 'Record rejected successfully' : 'Record approved successfully');
}

story(
  'a family is rejected, corrected, and approved by the Korvel Sathi and the block',
  async (sathi, another) => {
    await sathi.signIn('51000001');
    await sathi.press('Approval');
    await open(sathi, 'Sunita Markam');
    await families(sathi, 8, 2);
    await decide(sathi, 'Prakash Netam', 'टोले का नाम गलत है');
    await families(sathi, 8, 1);

    const worker = await another();
    await worker.signIn('61000001');
    await worker.press('Notifications');
    await worker.see('Family details of Prakash Netam');
    await worker.press('Back');
    await worker.press('Family Registration');
    await worker.see('टोले का नाम गलत है');
    await open(worker, 'Prakash Netam');
    await worker.type('Tola Name', 'Naya Para');
    await worker.press('Update');
    await worker.answer('Record inserted successfully');

    await decide(sathi, 'Prakash Netam');
    await decide(sathi, 'Ramesh Netam');
    await families(sathi, 8, 0);

    const block = await another();
    await block.signIn('41000001');
    await block.press('Approval');
    await open(block, 'Pushpa Thakur');
    await open(block, 'Sunita Markam');
    await families(block, 8, 3);
    await decide(block, 'Prakash Netam');
    await families(block, 8, 2);
  },
);

story('in a town a family climbs to the block as well', async (sathi, another) => {
  await sathi.signIn('53000001');
  await sathi.press('Approval');
  await open(sathi, 'Shabana Khan');
  await families(sathi, 5, 1);
  await decide(sathi, 'Ramesh Baghel');
  await families(sathi, 5, 0);

  const block = await another();
  await block.signIn('42000001');
  await block.press('Approval');
  await open(block, 'Shabana Khan');
  await families(block, 5, 2);
  await decide(block, 'Ramesh Baghel', 'वार्ड गलत है');
  await families(block, 5, 1);

  const worker = await another();
  await worker.signIn('62000001');
  await worker.press('Family Registration');
  await worker.see('वार्ड गलत है');
});

story(
  'what a supervisor enters for a worker without network stands in the list of the worker',
  async (sathi, another) => {
    await sathi.signIn('51000001');
    await sathi.goOffline();
    await sathi.press('Family Registration');
    await open(sathi, 'Sunita Markam');
    await sathi.press('Add');
    await fillFamily(sathi, 'Kamla Bai');
    await sathi.type('Reason for Uploading instead of Korvel', 'फोन खराब है');
    await sathi.press('Save');
    await sathi.answer('Offline Record inserted successfully');
    await sathi.see('Kamla Bai');
    await sathi.see('Not sent yet');

    await sathi.goOnline();
    await sathi.press('Back');
    await sathi.press('Back');
    await sathi.openMenu();
    await sathi.press('Sync Data');
    await sathi.see(sathi.say('{{count}} records are waiting on this phone').replace('{{count}}', '1'));
    await sathi.press('Sync Data');
    await sathi.see('Everything has been sent');

    const worker = await another();
    await worker.signIn('61000001');
    await worker.press('Family Registration');
    await worker.see('Kamla Bai');
  },
);

story(
  'a supervisor gives a worker a new password, which nobody reads over her shoulder',
  async (sathi, another) => {
    await sathi.signIn('51000001');
    await sathi.press('Korvel Management Profile');
    await sathi.page
      .getByRole('button', { name: sathi.say('New Password'), exact: true })
      .first()
      .click();
    await sathi.answer('Sunita Markam');
    await sathi.answer('नया पासवर्ड बन गया।');
    const field = sathi.page.getByLabel(sathi.say('New Password'), { exact: true });
    assert.equal(await field.getAttribute('type'), 'password');
    const worker = await another();
    await worker.signIn('61000001', await field.inputValue());
  },
);
