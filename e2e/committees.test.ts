import assert from 'node:assert/strict';

import { story, type Phone } from './harness';
import { decideOn, sendAll } from './household';
import { markDecision } from './steps';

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

const card = (phone: Phone, number: number) =>
  phone.page
    .getByRole('button')
    .filter({ hasText: new RegExp(`${phone.say('Meeting Number')} : ${number}\\D`) });

async function nameMeeting(phone: Phone) {
  await phone.pick('Meeting Type');
  await phone.pick('Meeting Name');
}

story(
  'a planned meeting is filled in and approved; a backlog is entered in its order',
  async (worker, another) => {
    await worker.signIn('61000001');
    await worker.open('PLA Registration');
    await card(worker, 3).waitFor();
    await worker.shot('meetings');
    await card(worker, 3).click();
    await worker.answer(
      'PLA meeting entry is not allowed,because the schedule date is greater.Scheduled Meeting Date cannot be future date',
    );
    await card(worker, 2).click();
    await nameMeeting(worker);
    await worker.type('Women', '900');
    await worker.press(`${worker.say('Increase count')}: ${worker.say('Men')}`);
    await worker.shot('meeting');
    await worker.pick('Other Service Providers Participated', 'दूसरे लोग');
    await worker.press(`${worker.say('Add')}: ${worker.say('Service Provider')}`);
    await worker.page.getByLabel(worker.say('Name'), { exact: true }).last().fill('Hemlata');
    await worker.shot('providers');
    await worker.goOffline();
    await worker.press('Save');
    await worker.answer('Offline Record updated successfully');
    await worker.see('Not sent yet');
    await worker.goOnline();
    await worker.press('Back');
    await sendAll(worker, 1);
    const [, held] = await worker.other().demo('records?kind=pla&userCode=61000001');
    assert.deepEqual(
      [
        held.pwomenCounts,
        held.menCounts,
        held.plaMeetingProviderList.map(({ spName }: { spName: string }) => spName),
      ],
      [500, 1, ['', 'Hemlata']],
    );

    for (const [code, way] of [
      ['51000001', ['Sunita Markam']],
      ['41000001', ['Pushpa Thakur', 'Sunita Markam']],
    ] as const) {
      const approver = await another();
      await approver.signIn(code);
      await approver.press('Approval');
      for (const name of way) await approver.open(name);
      await approver.open('PLA Registration');
      await card(approver, 2).click();
      await approver.see(`${approver.say('Men')}: 1`);
      await markDecision(approver);
      await approver.press('Submit');
      await approver.answer('Record approved successfully');
    }
    await worker.start();
    await worker.press('Notifications');
    for (const verdict of ['कोरवेल साथी ने मंज़ूर किया', /^मंज़ूर ·/]) {
      await worker.page.getByText(verdict).first().waitFor();
    }

    const behind = await another();
    await behind.signIn('61000003');
    await behind.switchLanguage();
    await behind.open('Backlog PLA Registration');
    await card(behind, 3).first().click();
    await behind.shot('backlog');
    await behind.answer('Please select meeting number:2');
    for (const [number, provider, field] of [
      [2, 'Anganwadi worker', 'AWC (Anganwadi Sevika) Name'],
      [3, 'ANM', 'Anm Name'],
      [1, 'Nobody', undefined],
    ] as const) {
      await card(behind, number).first().click();
      await nameMeeting(behind);
      await behind.pick('Other Service Providers Participated', provider);
      if (field) {
        await behind.page.getByRole('combobox', { name: field }).click();
        await behind.shot(`provider-${number}`);
        await behind.page.locator('[aria-modal=true] [role=radio]').last().click();
      }
      await behind.press('Save');
      await behind.answer('Record inserted successfully');
    }
    await behind.see('Nothing here yet.');
    const entered = await behind.other().demo('records?kind=pla&userCode=61000003');
    const [[sevika], [anm]] = [entered[1].plaMeetingProviderList, entered[2].plaMeetingProviderList];
    assert.ok(sevika.awcSevikaName && anm.anmName && anm.anmId > 0, JSON.stringify([sevika, anm]));
    await behind.press('Back');
    await behind.page.getByText('PLA Registration', { exact: true }).waitFor();
  },
);

story('a backlog is entered in its order without network, and corrected afterwards', async (worker) => {
  await worker.signIn('61000003');
  await worker.goOffline();
  for (const [number, later, provider] of [
    [2, 3, 'कोई नहीं'],
    [3, 2, 'एएनएम'],
    [1, undefined, 'आंगनवाड़ी सेविका'],
  ] as const) {
    await worker.open('Backlog PLA Registration');
    await card(worker, number).first().waitFor();
    if (later) {
      await card(worker, later).first().click();
      await worker.shot(`backlog-offline-${number}`);
      await worker.answer(`${worker.say('Please select meeting number')}:${number}`);
    }
    await card(worker, number).first().click();
    await nameMeeting(worker);
    await worker.pick('Other Service Providers Participated', provider);
    if (number === 3) await worker.pick('Anm Name');
    if (number === 1) await worker.pick('AWC (Anganwadi Sevika) Name');
    await worker.press('Save');
    await worker.answer('Offline Record updated successfully');
    await worker.shot(`backlog-kept-${number}`);
    await worker.press('Back');
  }
  await worker.goOnline();
  await sendAll(worker, 3);
  const held = async () => {
    const all: { id: number; spId: number; plaMeetingProviderList?: { anmId?: number }[] }[] = await worker
      .other()
      .demo('records?kind=pla&userCode=61000003');
    return all.slice(1, 4).map(({ spId, plaMeetingProviderList: [who] = [] }) => [spId, who?.anmId ?? null]);
  };
  const [nobody, [, firstAnm] = [], sevika] = await held();
  assert.deepEqual(
    [nobody, sevika],
    [
      [4, null],
      [1, null],
    ],
  );

  await worker.start();
  await worker.isHome();
  // The tile is that of the backlog until the server has said that there is none left.
  await worker.press('PLA Registration');
  await card(worker, 2).first().click();
  await worker.shot('nobody-again');
  await worker.press('Save');
  await worker.answer('Record inserted successfully');
  await card(worker, 3).first().click();
  await worker.page.getByRole('combobox', { name: worker.say('Anm Name') }).click();
  await worker.shot('other-anms');
  await worker.page.locator('[aria-modal=true] [role=radio]').last().click();
  await worker.press('Save');
  await worker.answer('Record inserted successfully');
  const [again, [provider, anm] = []] = await held();
  assert.deepEqual([again, provider], [nobody, 2]);
  assert.ok(anm && anm !== firstAnm, `${firstAnm}, ${anm}`);
});
