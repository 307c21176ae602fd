import assert from 'node:assert/strict';

import { DateHelper } from '@/base/dates';

import { story, type Phone } from './harness';
import { decideOn, sendAll } from './household';
import { enterAncVisit, enterDelivery, fillMeasures, fillRegistration, findPregnant } from './mother';
import { button, daysAgo, field, mark, openPending, pickDay, reads, saved } from './steps';

type Saved = Record<string, unknown>;

async function onServer(phone: Phone, worker: string, kind: string, name: string): Promise<Saved[]> {
  const all: Saved[] = await phone.other().demo(`records?kind=${kind}&userCode=${worker}`);
  return all.filter(({ femaleName }) => String(femaleName).startsWith(name));
}

story('a pregnancy is followed to its delivery without network', async (phone) => {
  const worker = '61000002';
  await phone.signIn(worker);
  await phone.goOffline();
  await openPending(phone, 'EC Tracking');
  await phone.press('Add');
  await phone.pick('Family ID', 'Suresh');
  await phone.pick('Name of Female', 'Meera');
  await pickDay(phone, 'Visit Date');
  await findPregnant(phone);
  await phone.press('Back');

  await openPending(phone, 'Pregnant Women Details');
  await fillRegistration(phone, 'Suresh', 'Meera');
  await phone.press('Select Symptoms');
  await phone.page.getByRole('checkbox', { name: 'हाई बीपी' }).click();
  await phone.press('Submit_picker');
  await phone.see('1. हाई बीपी');
  await reads(phone, 'Pregnant Woman Status', 'भारी जोखिम');
  await phone.shot('registration-end');
  await phone.press('Save');
  await phone.answer('Offline Record inserted successfully');
  await phone.shot('registrations');
  await phone.press('Back');

  await openPending(phone, 'ANC Details');
  await enterAncVisit(phone, 'Meera', 1);
  await enterAncVisit(phone, 'Meera', 2);
  await phone.shot('anc-visits');
  // A visit that was never sent can be deleted.
  await enterAncVisit(phone, 'Meera', 3);
  const hers = phone.page.getByRole('button').filter({ hasText: 'Meera' });
  // The first in the list, and the third of her visits.
  await hers.filter({ hasText: /^1\s*3/ }).click();
  await reads(phone, 'Antenatal Care (ANC) No', '3');
  await phone.press('Delete');
  await phone.answer('This record is only on this phone. Delete it?');
  await button(phone, 'Delete').waitFor({ state: 'detached' });
  await phone.press('Back');

  await openPending(phone, 'Delivery Details');
  await enterDelivery(phone, 'Meera');
  await phone.press('Back');

  await phone.goOnline();
  await sendAll(phone, 5);
  const [woman, ...twice] = await onServer(phone, worker, 'pregnantWoman', 'Meera');
  assert.deepEqual([woman?.pwStatus, woman?.pregnancyWeeks, twice], ['भारी जोखिम', 12, []]);
  const links = async (kind: string, key: string) =>
    (await onServer(phone, worker, kind, 'Meera')).map((one) => [one.pwId, one[key], one.aadharNo]);
  assert.match(String(woman?.aadharNo), /^\d{12}$/);
  assert.deepEqual(await links('anc', 'ancNo'), [
    [woman?.id, 1, woman?.aadharNo],
    [woman?.id, 2, woman?.aadharNo],
  ]);
  assert.deepEqual(await links('delivery', 'govInstId'), [[woman?.id, 1, woman?.aadharNo]]);
});

story('a visit is rejected and corrected, and a delivery approved at every level', async (phone, another) => {
  const worker = '61000002';
  await phone.signIn(worker);
  const sathi = await another();
  await sathi.signIn('51000001');
  await sathi.press('Approval');
  await sathi.open('Radha Netam');
  await sathi.open('ANC Details');
  await sathi.open('Kamla');
  await sathi.page.getByRole('radio', { name: sathi.say('Reject'), exact: true }).click();
  await sathi.type('Reject Reason', 'बीपी फिर से देखें');
  await sathi.shot('visit-decision');
  await sathi.press('Submit');
  await sathi.answer('Record Rejected successfully');
  await decideOn(sathi, 'Delivery Details', 'Savita');

  const block = await another();
  await block.signIn('41000001');
  await block.press('Approval');
  for (const name of ['Pushpa Thakur', 'Radha Netam']) await block.open(name);
  await decideOn(block, 'Delivery Details', 'Savita');

  await phone.press('Delivery Details');
  await phone.open('Savita');
  await phone.see('Delivery Outcome');
  assert.equal(await phone.page.getByRole('button', { name: phone.say('Update') }).count(), 0);
  await phone.press('Back');
  await phone.press('Back');

  await openPending(phone, 'ANC Details');
  await phone.open('बीपी फिर से देखें');
  await phone.type('BP (Systolic)', '130');
  await phone.press('Update');
  await phone.answer('Record inserted successfully');
  const corrected = await onServer(phone, worker, 'anc', 'Kamla');
  assert.deepEqual(
    corrected.map(({ systolic, ancNo, approvedLevelId }) => [systolic, ancNo, approvedLevelId]),
    [['130', 1, 1]],
  );

  await phone.press('Back');
  await phone.openScreen('DeliveryDetailsListContainer');
  await phone.see('Savita');
  await phone.shot('delivery-cards');
  await phone.open('Savita');
  await phone.answer('Already Approved');
  for (const [screen, shot] of [
    ['ANCReportListContainer', 'anc-report'],
    ['DeliveryReportListContainer', 'delivery-report'],
  ] as const) {
    await phone.press('Back');
    await phone.openScreen(screen);
    await phone.press('Submit_report');
    await phone.see('Savita');
    await phone.shot(shot);
  }
});

story(
  'in a town, a woman is registered on behalf and approved, and her abortion reported',
  async (phone, another) => {
    const worker = '62000001';
    const sathi = await another();
    await sathi.signIn('53000001');
    await sathi.switchLanguage();
    await sathi.press('Pregnant Women Details');
    await sathi.open('Shabana Khan');
    await openPending(sathi);
    await fillRegistration(sathi, 'Ramesh', 'Anita');
    await sathi.press('Save');
    await sathi.press('OK');
    await sathi.see('Please Enter Uploading instead of Korvel');
    await sathi.type('Reason for Uploading instead of Korvel', 'Her phone is broken');
    await sathi.press('Save');
    await sathi.answer('Name: Anita');
    const [woman] = await onServer(phone, worker, 'pregnantWoman', 'Anita');
    assert.deepEqual([woman?.workForUserCode, woman?.pwStatus, !!woman?.wardId], [worker, 'Normal', true]);

    await phone.signIn(worker);
    await phone.switchLanguage();
    await openPending(phone, 'ANC Details');
    await phone.press('Add');
    await phone.pick('Pregnant Woman', 'Anita');
    await pickDay(phone, 'Visit Date');
    await phone.choose('Has Woman Aborted?', 'Yes');
    await field(phone, 'Height').waitFor({ state: 'detached' });
    await pickDay(phone, 'Date of Abortion');
    await phone.shot('abortion');
    await phone.press('Save');
    await phone.answer('ANC Id:');
    const isOnlyRead = async (label: string) => {
      await phone.open('Anita');
      await phone.see(label);
      assert.equal(await phone.page.getByRole('button', { name: /^(Update|Save)$/ }).count(), 0);
      await phone.press('Back');
      await phone.press('Back');
    };
    await isOnlyRead('Date of Abortion');
    const isOffered = async () => {
      await openPending(phone, 'Delivery Details');
      await phone.press('Add');
      await phone.page.getByRole('combobox', { name: 'Pregnant Woman' }).click();
      await phone.shot('women');
      const offered = phone.page.locator('[aria-modal=true] [role=radio]');
      await offered.first().waitFor();
      const hers = await offered.filter({ hasText: 'Anita' }).count();
      for (const way of ['Close', 'Back', 'Back']) await phone.press(way);
      return hers > 0;
    };
    assert.equal(await isOffered(), false);

    await sathi.press('Back');
    await sathi.press('Back');
    await sathi.press('Approval');
    await sathi.open('Shabana Khan');
    await decideOn(sathi, 'Pregnant Women Details', 'Anita');
    await sathi.open('ANC Details');
    await sathi.open('Anita');
    await mark(sathi, 'Reject');
    await sathi.type('Reject Reason', 'She is still pregnant');
    await sathi.press('Submit');
    await sathi.answer('Record Rejected successfully');

    await openPending(phone, 'ANC Details');
    await phone.open('She is still pregnant');
    await phone.choose('Has Woman Aborted?', 'No');
    await fillMeasures(phone);
    await phone.press('Update');
    await phone.answer('ANC Id:');
    const [visit, ...others] = await onServer(phone, worker, 'anc', 'Anita');
    assert.deepEqual([visit?.isAborted, visit?.approvedLevelId, others], [false, 1, []]);
    await phone.press('Back');
    assert.equal(await isOffered(), true);

    const ucf = await another();
    await ucf.signIn('42000001');
    await ucf.press('Approval');
    await ucf.open('Shabana Khan');
    await decideOn(ucf, 'Pregnant Women Details', 'Anita');

    await phone.press('Pregnant Women Details');
    await phone.see('Anita');
    await phone.shot('approved');
    await isOnlyRead('Weeks of Pregnancy');

    await phone.openScreen('ANCDetailsFormListContainer');
    await phone.see('Anita');
    await phone.shot('cards');
    await phone.press('Back');
    await phone.openScreen('PregnantWomanReportListContainer');
    await phone.press('Submit');
    await phone.see('Anita');
    await phone.shot('report');
  },
);

story('care of an earlier day is entered late, and stays where she corrects the woman', async (phone) => {
  const worker = '61000001';
  await phone.signIn(worker);
  await openPending(phone, 'ANC Details');
  await phone.press('Add');
  const women: Saved[] = await phone.other().demo(`records?kind=anc&userCode=${worker}`);
  const [first, second] = women
    .filter(({ isDeliveryDone }) => !isDeliveryDone)
    .map(({ femaleName }) => String(femaleName));
  await phone.pick('Pregnant Woman', first);
  // The care that the phone knows of was 15 days ago.
  await pickDay(phone, 'Visit Date', 20);
  await phone.choose('Is Antenatal Care done?', 'Yes');
  await phone.choose('Has Woman Aborted?', 'No');
  await phone.choose('Is Antenatal Care done?', 'Yes');
  await pickDay(phone, 'ANC Date', 20);
  await fillMeasures(phone);
  await phone.pick('Pregnant Woman', second);
  await phone.shot('late-care');
  await phone.press('Save');
  await saved(phone);
  const [visit] = (await onServer(phone, worker, 'anc', second!)).filter(({ ancNo }) => ancNo === 2);
  const day = await daysAgo(phone, 20);
  assert.deepEqual([visit?.isAncDone, String(visit?.ancDate)], [true, DateHelper.formatToDateYYYYMMDD(day)]);
});

story('an ANM reads who is pregnant, and registers nobody', async (anm) => {
  await anm.signIn('81000001');
  await anm.press('Open the entry forms');
  await openPending(anm, 'Pregnant Women Details');
  await anm.see('Female Name');
  await anm.shot('anm');
  assert.equal(await anm.page.getByRole('button', { name: anm.say('Add'), exact: true }).count(), 0);
});
