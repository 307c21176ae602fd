import assert from 'node:assert/strict';

import { story, type Phone } from './harness';
import { sendAll } from './household';
import { markDecision } from './steps';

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
