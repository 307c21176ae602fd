import assert from 'node:assert/strict';

import { story, type Phone } from './harness';
import { decideOn, fillFamily, sendAll } from './household';
import { atHub, reads } from './steps';

/** Waits until the approval hub counts so many families of the worker, and so many that wait. */
const families = (phone: Phone, total: number, pending: number) =>
  phone.page
    .getByRole('button')
    .filter({ hasText: new RegExp(`${phone.say('Family Registration')}${total}${pending}\\D`) })
    .waitFor();

/** Decides on a family that waits in the worker's approval hub, and is back there. */
const decide = (phone: Phone, head: string, reason?: string) =>
  decideOn(phone, 'Family Registration', head, reason);

story(
  'a family is rejected, corrected, and approved by the Korvel Sathi and the block',
  async (sathi, another) => {
    await sathi.signIn('51000001');
    await sathi.press('Approval');
    await sathi.open('Sunita Markam');
    await families(sathi, 8, 2);
    await decide(sathi, 'Prakash Netam', 'टोले का नाम गलत है');
    await families(sathi, 8, 1);

    const worker = await another();
    await worker.signIn('61000001');
    await worker.press('Notifications');
    await worker.see('Prakash Netam');
    await worker.press('Back');
    await worker.press('Family Registration');
    await worker.see('टोले का नाम गलत है');
    await worker.open('Prakash Netam');
    await worker.type('Tola Name', 'Naya Para');
    await worker.press('Update');
    await worker.answer('Record inserted successfully');

    await decide(sathi, 'Prakash Netam');
    await decide(sathi, 'Ramesh Netam');
    await families(sathi, 8, 0);

    const block = await another();
    await block.signIn('41000001');
    await block.press('Approval');
    await block.open('Pushpa Thakur');
    await block.open('Sunita Markam');
    await families(block, 8, 3);
    await decide(block, 'Prakash Netam');
    await families(block, 8, 2);
  },
);

story('in a town a family climbs to the block as well', async (sathi, another) => {
  await sathi.signIn('53000001');
  await sathi.press('Approval');
  await sathi.open('Shabana Khan');
  await families(sathi, 5, 1);
  await decide(sathi, 'Ramesh Baghel');
  await families(sathi, 5, 0);

  const block = await another();
  await block.signIn('42000001');
  await block.press('Approval');
  await block.open('Shabana Khan');
  await families(block, 5, 2);
  await decide(block, 'Ramesh Baghel', 'वार्ड गलत है');
  await families(block, 5, 1);

  const worker = await another();
  await worker.signIn('62000001');
  await worker.press('Family Registration');
  await worker.see('वार्ड गलत है');
});

story('workers stay in sight without network, and what is missing comes with it', async (block) => {
  await block.signIn('41000001');
  await block.press('Approval');
  await block.open('Savitri Patel');
  await block.open('Meena Dhruw');
  await families(block, 4, 1);
  await block.goOffline();
  await block.press('Back');
  await block.see('No Internet connection. Make sure that Wi-Fi or mobile data is turned on,then try again');
  await block.open('Meena Dhruw');
  await block.see('Service');
  // The network comes back to a screen that has told her that it lacks it.
  await block.see('Try again');
  await block.goOnline();
  await families(block, 4, 1);
});

story(
  'what a supervisor enters for a worker without network stands in the list of the worker',
  async (sathi, another) => {
    await sathi.signIn('51000001');
    await sathi.goOffline();
    await sathi.press('Family Registration');
    await sathi.open('Sunita Markam');
    await sathi.press('Add');
    await fillFamily(sathi, 'Kamla Bai');
    await sathi.type('Reason for Uploading instead of Korvel', 'फ़ोन खराब है');
    await sathi.press('Save');
    await sathi.answer('Offline Record inserted successfully');
    await sathi.see('Kamla Bai');
    await sathi.see('Not sent yet');

    await sathi.goOnline();
    await sathi.press('Back');
    await sathi.press('Back');
    await sendAll(sathi, 1);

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
    await sathi.press('Korvel List');
    await sathi.page
      .getByRole('button', { name: sathi.say('New Password'), exact: true })
      .first()
      .click();
    // The first answer is lost: nobody knows which password holds, and none is shown.
    const field = sathi.page
      .getByLabel(sathi.say('New Password'), { exact: true })
      .and(sathi.page.locator('input'));
    await sathi.page.route('**/doResetPassword*', async (route) => {
      await route.fetch();
      await route.fulfill({ status: 504, contentType: 'application/json', body: '{"status":504}' });
    });
    await sathi.answer('Sunita Markam');
    await sathi.see('Reset again');
    await sathi.shot('reset-unanswered');
    assert.equal(await field.count(), 0);
    await sathi.page.unrouteAll();
    await sathi.press('Reset again');
    await sathi.answer('नया पासवर्ड बन गया।');
    assert.equal(await field.getAttribute('type'), 'password');
    const worker = await another();
    await worker.signIn('61000001', await field.inputValue());
  },
);

story(
  'a rejection that came while her correction waited is read first, and the answer to the next one may be lost',
  async (worker, another) => {
    await worker.signIn('61000001');
    await worker.press('Family Registration');
    await worker.goOffline();
    await worker.open('Prakash Netam');
    await worker.type('Tola Name', 'Naya Para');
    await worker.press('Update');
    await worker.answer('Offline Record updated successfully');

    const sathi = await atHub(await another(), '51000001', 'Sunita Markam');
    await decide(sathi, 'Prakash Netam', 'मुखिया का नाम पूरा लिखें');

    await worker.goOnline();
    await worker.press('Back');
    await worker.openMenu();
    await worker.press('Sync Data');
    await worker.press('Sync Data');
    await worker.see('मुखिया का नाम पूरा लिखें');
    await worker.press('Correct');
    await reads(worker, 'Tola Name', 'Naya Para');
    await worker.type('Head Member in The Family', 'Prakash Kumar Netam');
    await worker.page.route(
      '**/saveFamilyReg?*',
      async (route) => {
        await route.fetch();
        await route.fulfill({ status: 504, body: 'Gateway timeout' });
      },
      { times: 1 },
    );
    await worker.press('Update');
    await worker.answer('Record inserted successfully');
    await worker.see('Everything has been sent');

    const there = await worker.other().demo('records?kind=family&userCode=61000001');
    const his = there.filter(({ name }: { name: string }) => name.startsWith('Prakash'));
    assert.deepEqual(
      his.map(({ name, tolaName, statusId, approvedLevelId }: Record<string, unknown>) => ({
        name,
        tolaName,
        statusId,
        approvedLevelId,
      })),
      [{ name: 'Prakash Kumar Netam', tolaName: 'Naya Para', statusId: 13, approvedLevelId: 1 }],
    );
  },
);
