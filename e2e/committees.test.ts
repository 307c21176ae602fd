import assert from 'node:assert/strict';

import { story, type Phone } from './harness';
import { decideOn, sendAll } from './household';

const COMMITTEES = 'VHSNC Profile Management';

async function saveMember(phone: Phone, name: string) {
  const dialog = phone.page.locator('[aria-modal=true]').last();
  await dialog.getByLabel(phone.say('Member Name'), { exact: true }).fill(name);
  await dialog.getByRole('radio').first().click();
  await phone.press('Save');
  await phone.see(`${phone.say('Member Name')} : ${name}`);
}

story('a committee is entered without network, rejected, corrected and approved', async (sathi, another) => {
  await sathi.signIn('51000001');
  await sathi.goOffline();
  await sathi.press(COMMITTEES);
  await sathi.press('Add');
  await sathi.type('VHSNC Name', 'Nai Disha');
  await sathi.pick('Village');
  await sathi.pick('Year of constitution', '2015');
  await sathi.pick('Year of reconstitution', String(new Date().getFullYear()));
  await sathi.shot('committee');
  for (const office of ['President', 'Secretary', 'Treasurer']) {
    await sathi.type(`${office} Name`, 'Sita Bai');
    await sathi.type(`${office} Mobile Number`, '9876501234');
    await sathi.pick(`${office} Gender`);
  }
  for (const letter of 'ABCDEFGHIJKLMNOPQR') {
    await sathi.press('Add Member');
    if (letter === 'A') await sathi.shot('member');
    await saveMember(sathi, `Sadasya ${letter}`);
  }
  await sathi.press('Add Member');
  await sathi.answer("You can't Add more than 21 Members");
  await sathi.shot('members');
  await sathi.press('Save');
  await sathi.answer('Offline Record inserted successfully');
  await sathi.type('Search', 'disha');
  await sathi.see('Not sent yet');
  await sathi.shot('committees');
  await sathi.open('Nai Disha');
  await sathi.open('Sadasya A');
  await saveMember(sathi, 'Kamla');
  await sathi.press(`${sathi.say('Remove')}: ${sathi.say('Member')} 2`);
  await sathi.answer('Do You Want to Delete The Member?');
  await sathi.press('Update');
  await sathi.answer('Offline Record Upated successfully');
  await sathi.goOnline();
  await sathi.press('Back');
  await sendAll(sathi, 1);
  const all: { vhsncName: string; vhsncMemberList: { mbrName: string }[] }[] = await sathi
    .other()
    .demo('records?kind=vhsnc');
  const members = all
    .filter(({ vhsncName }) => vhsncName === 'Nai Disha')
    .map(({ vhsncMemberList }) => vhsncMemberList);
  assert.deepEqual(
    members.map((list) => [list.length, list[0]?.mbrName, list[1]?.mbrName]),
    [[17, 'Kamla', 'Sadasya C']],
  );

  const block = await another();
  await block.signIn('41000001');
  await block.press('Approval');
  await block.open('Pushpa Thakur');
  await block.see('Sunita Markam');
  await block.open('51000001');
  await decideOn(block, COMMITTEES, 'Nai Disha', 'सचिव का नाम गलत है');
  await sathi.start();
  await sathi.press(COMMITTEES);
  await sathi.page
    .getByRole('button')
    .filter({ hasText: /Nai Disha.*नामंज़ूर/ })
    .click();
  await sathi.see('सचिव का नाम गलत है');
  await sathi.type('Secretary Name', 'Gita Bai');
  await sathi.press('Update');
  await sathi.answer('Record inserted successfully');
  await decideOn(block, COMMITTEES, 'Nai Disha');
  await sathi.open('Jagriti Samiti');
  await sathi.answer('Already Approved');

  const town = await another();
  await town.signIn('42000001');
  await town.switchLanguage();
  await town.press('Approval');
  await town.open('Shabana Khan');
  await decideOn(town, COMMITTEES, 'Ujala Samiti');
  await town.shot('hub');
});
