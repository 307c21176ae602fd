import assert from 'node:assert/strict';

import { story, type Phone } from './harness';
import { decideOn, sendAll } from './household';

type Saved = Record<string, unknown>;

const daysAgo = (days: number) => {
  const date = new Date();
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() - days);
};
const shown = (date: Date) => date.toLocaleDateString('en-GB').replaceAll('/', '-');

/** Picks a day in the calendar of an empty field, which opens on today. */
async function pickDay(phone: Phone, field: string, ago = 0) {
  const [today, day] = [daysAgo(0), daysAgo(ago)];
  await phone.page
    .getByRole('combobox', { name: new RegExp(`^${phone.say(field).replace(/[()]/g, '\\$&')}`) })
    .click();
  const months = (today.getFullYear() - day.getFullYear()) * 12 + today.getMonth() - day.getMonth();
  for (let turned = 0; turned < months; turned += 1) await phone.press('Previous month');
  await phone.page.getByRole('button', { name: new RegExp(`^${day.getDate()} \\S+ \\d{4}$`) }).click();
  await phone.press('OK');
}

const field = (phone: Phone, label: string) => phone.page.getByLabel(phone.say(label), { exact: true });
const reads = async (phone: Phone, label: string, value: string) =>
  assert.equal(await field(phone, label).inputValue(), value);

async function openPending(phone: Phone, tile?: string) {
  if (tile) await phone.press(tile);
  await phone.page.getByRole('tab', { name: phone.say('Pending') }).click();
}

async function goHome(phone: Phone) {
  await phone.openMenu();
  await phone.press('Home');
}

async function onServer(phone: Phone, worker: string, kind: string, name: string): Promise<Saved[]> {
  const all: Saved[] = await phone.other().demo(`records?kind=${kind}&userCode=${worker}`);
  return all.filter(({ femaleName }) => String(femaleName).startsWith(name));
}

async function fillRegistration(phone: Phone, family: string, woman: string) {
  await phone.press('Add');
  await phone.pick('Family ID', family);
  await phone.pick('Name of Female', woman);
  await phone.shot(`registration-top-${phone.language}`);
  await pickDay(phone, 'Last Menstrual Period (LMP)', 90);
  await phone.answer('Please select visit date');
  await pickDay(phone, 'Visit Date');
  await phone.type('Height', '151');
  await phone.type('Kg', '49');
  await phone.type('Grams', '200');
  await reads(phone, 'Weeks of Pregnancy', '12');
  await reads(phone, 'Estimated Date of Delivery (EDD)', shown(daysAgo(90 - 280)));
  await phone.pick('Blood Group');
}

async function enterVisit(phone: Phone, woman: string, ancNo: number) {
  await phone.press('Add');
  await phone.pick('Pregnant Woman', woman);
  await pickDay(phone, 'Visit Date');
  await phone.choose('Has Woman Aborted?', 'No');
  await phone.choose('Is Antenatal Care done?', 'Yes');
  await pickDay(phone, 'ANC Date');
  await reads(phone, 'Antenatal Care (ANC) No', String(ancNo));
  await phone.choose('ANC Facility Center', 'Government');
  await phone.pick('Place of ANC');
  await phone.shot('visit-middle');
  const measures = { Height: '151', Kilo: '50', Grams: '0', 'BP (Systolic)': '120', 'BP (Diastolic)': '80' };
  for (const [label, value] of Object.entries(measures)) await phone.type(label, value);
  await phone.choose('Diabetic', 'No');
  await pickDay(phone, 'Next Visit Date');
  await phone.shot('visit-end');
  await phone.press('Save');
  await phone.answer('Offline Record inserted successfully');
}

story(
  'a pregnancy is followed to its delivery without network, and its records climb',
  async (phone, another) => {
    const worker = '61000002';
    await phone.signIn(worker);
    await phone.goOffline();
    await openPending(phone, 'EC Tracking');
    await phone.press('Add');
    await phone.pick('Family ID', 'Suresh');
    await phone.pick('Name of Female', 'Meera');
    await pickDay(phone, 'Visit Date');
    await phone.choose('Is Woman Pregnant', 'Yes');
    await phone.answer(
      'please re-check whether woman is pregnant,after submitting it can’t be updated',
      'Continue',
    );
    await phone.press('Save');
    await phone.answer('Offline Record inserted successfully');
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
    await enterVisit(phone, 'Meera', 1);
    await enterVisit(phone, 'Meera', 2);
    await phone.shot('anc-visits');
    await phone.press('Back');

    await openPending(phone, 'Delivery Details');
    await phone.press('Add');
    await phone.pick('Pregnant Woman', 'Meera');
    await reads(phone, 'Latest ANC Date', shown(daysAgo(0)));
    await phone.shot('delivery-top');
    await pickDay(phone, 'Delivery Date');
    await phone.choose('Delivery Place', 'Institute');
    await phone.choose('Type of Institute', 'Government');
    await phone.pick('Government Institute');
    await phone.choose('Delivery Type', 'Normal');
    await phone.choose('Delivery Outcome', 'Live birth');
    await phone.type('Number of children born', '1');
    await phone.shot('delivery-end');
    await phone.press('Save');
    await phone.answer('Offline Record inserted successfully');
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
    await decideOn(sathi, 'Delivery Details', 'Meera');

    const block = await another();
    await block.signIn('41000001');
    await block.press('Approval');
    for (const name of ['Pushpa Thakur', 'Radha Netam']) await block.open(name);
    await decideOn(block, 'Delivery Details', 'Meera');

    await goHome(phone);
    await phone.press('Delivery Details');
    await phone.open('Meera');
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
    await phone.see('Meera');
    await phone.shot('delivery-cards');
    await phone.open('Meera');
    await phone.answer('Already Approved');
    for (const [screen, shot] of [
      ['ANCReportListContainer', 'anc-report'],
      ['DeliveryReportListContainer', 'delivery-report'],
    ] as const) {
      await phone.press('Back');
      await phone.openScreen(screen);
      await phone.press('Submit_report');
      await phone.see('Meera');
      await phone.shot(shot);
    }
  },
);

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

    await sathi.press('Back');
    await sathi.press('Back');
    await sathi.press('Approval');
    await sathi.open('Shabana Khan');
    await decideOn(sathi, 'Pregnant Women Details', 'Anita');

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

    const anm = await another();
    await anm.signIn('81000001');
    await anm.press('Open the entry forms');
    await openPending(anm, 'Pregnant Women Details');
    await anm.see('Female Name');
    await anm.shot('anm');
    assert.equal(await anm.page.getByRole('button', { name: anm.say('Add'), exact: true }).count(), 0);
  },
);
