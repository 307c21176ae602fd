import assert from 'node:assert/strict';

import { story, type Phone } from './harness';
import { sendAll } from './household';
import { changeOnServer, mark, markDecision } from './steps';

const SAVED = 'Record inserted successfully';
const APPROVED = 'Record approved successfully';
const REJECTED = 'Record rejected successfully';
const TRAININGS = [
  ...['PLA Training', 'HBNC Training year', 'HBYC  Training  Year', 'NCD  Training  Year'],
  ...[
    'CPHC  Trainings - Palliative Care',
    'CPHC Trainings- Senior Citizen care',
    'CPHC Trainings - Mental Health',
  ],
  ...['CPHC Trainings - Oral Health', 'CPHC Trainings - ENT', 'CPHC Training EYE'],
  ...['CPHC Trainings – Emergency Care', 'Eat Right Training'],
];

const records = (phone: Phone, kind: string): Promise<Record<string, never>[]> =>
  phone.other().demo(`records?kind=${kind}`);

async function person(phone: Phone, name: string) {
  const found = (await records(phone, 'users')).filter((one) => one.name === name);
  assert.equal(found.length, 1);
  const files = (await records(phone, 'media')).filter(({ userId }) => userId === found[0]!.id);
  return { ...found[0], files: files.map(({ serviceTypeId }) => serviceTypeId) } as Record<string, unknown>;
}

async function has(phone: Phone, name: string, expected: Record<string, unknown>) {
  const found = await person(phone, name);
  assert.deepEqual(Object.fromEntries(Object.keys(expected).map((key) => [key, found[key]])), expected);
}

/** Picks the 1st of January of a year, or with no year the day on which the calendar opens. */
async function date(phone: Phone, field: string, year?: number) {
  const sheet = phone.page.locator('[aria-modal=true]');
  await phone.page.getByRole('combobox', { name: phone.say(field) }).click();
  if (year) {
    await sheet.getByText(/^\d{4}$/).click();
    await sheet.getByText(String(year), { exact: true }).last().click();
  }
  await phone.press('OK');
}

async function attach(phone: Phone, place: number, option = 'Upload File') {
  const chooser = phone.page.waitForEvent('filechooser');
  await phone.page
    .getByRole('button', { name: phone.say('Upload'), exact: true })
    .nth(place)
    .click();
  await phone.press(option);
  await (await chooser).setFiles('src/assets/Image/no_image.png');
  await phone.page.locator('img[src^="data:"], img[src^="blob:"]').nth(place).waitFor({ state: 'attached' });
}

async function decide(phone: Phone, name: string, choice: string) {
  await phone.open(name);
  await mark(phone, choice);
  await phone.press('Submit');
  await phone.answer(choice === 'Approve' ? APPROVED : REJECTED);
}

/** The server gets the profile, and the phone no reply. A browser would repeat a call that the server drops. */
const loseReply = (phone: Phone, name: string) =>
  phone.page.route('**/api/**', async (route) => {
    if (!route.request().postData()?.includes(name)) return route.fallback();
    await route.fetch();
    return route.abort();
  });

async function personal(phone: Phone, name: string) {
  await phone.type('Name', name);
  await phone.type('Personal Mobile Number', '9876501234');
  await date(phone, 'Date of Joining');
  await phone.type('Mother Name', 'Sonbai');
  await phone.type('Father Name', 'Budhram');
  for (const field of ['Gender', 'Marital Status', 'Religion', 'Caste']) await phone.pick(field);
  await phone.choose('Does she have a disability?', 'No');
}

async function kits(phone: Phone) {
  for (const kit of ['Drug Kit', 'HBNC Kit', 'HBYC Kit', 'Cycle']) await phone.choose(kit, 'Yes');
}

async function numbers(phone: Phone, aadhaar = '234567890124') {
  await phone.type('Aadhar Number', aadhaar);
  await phone.type('Ayushman Bharat Health Account (ABHA)', '91234567890123');
  await phone.type('E-Shram Portal registration No.', '912345678901');
}

story('a worker changes her number and photo without network, and the server gets both', async (phone) => {
  await phone.signIn('61000001');
  await phone.press('ANM Profile Management');
  await phone.open('Sister Rosy Minj');
  await phone.see('ANM Name');
  assert.equal(await phone.page.getByLabel(phone.say('ANM Name'), { exact: true }).count(), 0);
  await phone.start();
  await phone.isHome();
  await phone.press('Korvel Management Profile');
  await phone.see('Social Security Benefits');
  await phone.press('Back');
  await phone.goOffline();
  await phone.press('View Profile');
  await phone.see('Golden Card');
  await phone.shot('own');
  await attach(phone, 0, 'Upload Image');
  await phone.press('Personal Details');
  await phone.type('Personal Mobile Number', '9123456780');
  await phone.press('What to enter');
  await phone.see('No_number');
  await phone.shot('personal');
  await phone.press('Submit');
  await phone.answer('Record inserted successfully');
  await phone.goOnline();
  await sendAll(phone, 1);
  await has(phone, 'Sunita Markam', { mobile: 9123456780, anmName: 'Sister Rosy Minj', files: [1, 4, 1] });
  await phone.start();
  await phone.isHome();
  await phone.openScreen('Korvelprofile');
  await phone.press('Working Profile');
  await phone.page.getByLabel(phone.say('Tola'), { exact: true }).scrollIntoViewIfNeeded();
  await phone.shot('older');
  await phone.press('Submit');
  await phone.answer(SAVED);
  await has(phone, 'Sunita Markam', { mobile: 9123456780 });
});

story('a Korvel Sathi enters an ANM without network, and rejects another', async (sathi) => {
  await sathi.signIn('51000001');
  await sathi.press('ANM Profile Management');
  await sathi.press('New ANM');
  await sathi.goOffline();
  await sathi.type('User Code', '81000077');
  await sathi.type('ANM Name', 'Sister Mary');
  await sathi.type('Aadhar Number', '234567890999');
  for (const field of ['Gender', 'Caste', 'Village', 'HSC/HWC']) await sathi.pick(field);
  await date(sathi, 'Date of Birth');
  await sathi.type('Mobile Number', '9876509999');
  await sathi.type('Email', 'mary@example.org');
  await sathi.shot('anm');
  await sathi.press('Submit');
  await sathi.answer('Record inserted successfully');
  await sathi.type('ANM Name', 'Sister Maria');
  await sathi.press('Submit');
  await sathi.answer('Record updated successfully');
  await sathi.press('Back');
  await sathi.goOnline();
  await sendAll(sathi, 1);
  await has(sathi, 'Sister Maria', { userCode: '81000077', roleId: 8 });

  await sathi.start();
  await sathi.isHome();
  await sathi.press('ANM Profile Management');
  await sathi.press('ANM List');
  await sathi.see('Sister Maria');
  assert.equal(await sathi.page.getByText('Sister Maria').count(), 1);
  await sathi.open('Sister Rosy Minj');
  await mark(sathi, 'Reject');
  await sathi.press('Submit');
  await sathi.answer('Please Enter Reject Reason');
  await sathi.type('Reject Reason', 'Wrong centre');
  await sathi.press('Submit');
  await sathi.answer(REJECTED);
  await has(sathi, 'Sister Rosy Minj', { ksAprRemarks: 'Wrong centre' });
});

story('a Korvel Sathi enters a worker, and a lost answer does not make two of her', async (sathi) => {
  await sathi.signIn('51000001');
  await sathi.press('Korvel Management Profile');
  await sathi.press('New Korvel');
  await sathi.press('Personal Details');
  await personal(sathi, 'Kamla Bai');
  await date(sathi, 'Date of Birth', 1960);
  await sathi.press('Working Profile');
  await sathi.press('Select Villages');
  for (const name of ['तिलौली', 'भेलवाडीह']) await sathi.page.getByRole('checkbox', { name }).click();
  await sathi.press('Submit_picker');
  await sathi.type('Tola', 'Naya Para');
  await sathi.shot('villages');
  await sathi.press('Submit');
  await sathi.answer('Please Upload Fitness Certificate');
  await sathi.shot('fitness');
  await date(sathi, 'Date of Birth', 1990);
  for (const section of [
    'Qualification',
    'Training',
    'KIT Available',
    'Social Security Benefits',
    'Golden Card',
  ]) {
    await sathi.press(section);
  }
  await sathi.pick('Level of  Education');
  for (const field of [...TRAININGS, 'Asha Certification Training']) await sathi.pick(field);
  await sathi.pick('Asha Certification Result', 'None');
  await sathi.press(`${sathi.say('Add')}: ${sathi.say('Other Training')}`);
  await sathi.type('Topic of Training', 'Malaria');
  await sathi.shot('training');
  await kits(sathi);
  for (const question of [
    'Korvel Bandi',
    'Is Korvel Having Golden Card?',
    'Is Korvel has created Golden Card?',
  ]) {
    await sathi.choose(question, 'No');
  }
  await sathi.type('Aadhar Number', '700012340001');
  await sathi.answer('पहले से दर्ज है');
  await numbers(sathi);
  // The reply is lost: the app looks for her by her Aadhaar number, and does not send her again.
  await loseReply(sathi, 'Kamla Bai');
  await sathi.press('Submit');
  await sathi.answer('Record inserted successfully');
  await sathi.page.unrouteAll();
  await sathi.start();
  await sathi.isHome();
  await sathi.openMenu();
  await sathi.press('Sync Data');
  await sathi.see('Everything has been sent');
  await sathi.start();
  await sathi.isHome();
  await sathi.press('Korvel Management Profile');
  await sathi.press('Korvel List');
  await has(sathi, 'Kamla Bai', { roleId: 6, dob: '01-01-1990', isOld: false, approvedLevelId: 1 });
  // Her places are those around her first village.
  await has(sathi, 'Kamla Bai', { clusterId: 301, hscHwcId: 401, gpId: 501, villageId: 603 });
  assert.equal(((await person(sathi, 'Kamla Bai')).villageList as unknown[]).length, 2);
  await decide(sathi, 'Kamla Bai', 'Approve');
  await has(sathi, 'Kamla Bai', { approvedLevelId: 2 });
  await decide(sathi, 'Radha Netam', 'Reject');
  await has(sathi, 'Radha Netam', { approvedLevelId: 9, ksAprRemarks: 'Rejected' });
});

story('an approval checks what she changed in a profile, and may be refused', async (sathi) => {
  await sathi.signIn('51000001');
  await sathi.press('Korvel Management Profile');
  await sathi.press('Korvel List');
  // The save goes through and the decision does not. With every village taken out, the stored ones stay.
  await sathi
    .other()
    .demo('faults', { method: 'sendProfileApproval', kind: 'refuse', message: 'Closed today' });
  await sathi.open('Radha Netam');
  await sathi.press('Working Profile');
  await sathi.press('Remove');
  await markDecision(sathi);
  await sathi.press('Submit');
  await sathi.see('Closed today');
  await sathi.shot('decision-failed');
  await sathi.answer(SAVED);
  await has(sathi, 'Radha Netam', { approvedLevelId: 1 });
  assert.equal(((await person(sathi, 'Radha Netam')).villageList as unknown[]).length, 1);
  // What she has changed is checked before the approval saves it.
  await sathi.open('Radha Netam');
  await sathi.see(`${sathi.say('Korvel Management Profile')}: Radha Netam`);
  await sathi.press('Social Security Benefits');
  // The stored number is masked until she is in its field.
  await sathi.page.getByLabel(sathi.say('Aadhar Number'), { exact: true }).click();
  await sathi.type('Aadhar Number', '700012340001');
  await sathi.answer('पहले से दर्ज है');
  await markDecision(sathi);
  await sathi.press('Submit');
  await sathi.answer('Please Enter Aadhar Number');
  await sathi.shot('approval-checked');
  await sathi.type('Aadhar Number', '234567890124');
  await sathi.press('Submit');
  await sathi.answer(APPROVED);
  await has(sathi, 'Radha Netam', { aadharNo: 234567890124, approvedLevelId: 2 });

  await sathi.start();
  await sathi.isHome();
  await sathi.isQuiet();
  const mediaFileList = [{ serviceTypeId: 4, fileTypeId: 4, fileUrl: '/files/result.pdf' }];
  const body = { status: 'OK', data: { ...(await person(sathi, 'Sunita Markam')), mediaFileList } };
  await sathi.other().demo('faults', { method: 'getProfileById', kind: 'reply', body, times: 2 });
  await sathi.openScreen('KorvelViewProfileScreen');
  await sathi.see('Open the stored certificate');
  await sathi.shot('view');
  await markDecision(sathi);
  await sathi.press('Submit');
  await sathi.answer(APPROVED);
  await has(sathi, 'Sunita Markam', { approvedLevelId: 2 });
});

story('the block corrects a Korvel Sathi, also without network, and decides after her', async (block) => {
  await changeOnServer(block, 'users', { name: 'Sister Rosy Minj' }, { approvedLevelId: 1, statusId: 13 });
  await changeOnServer(block, 'users', { name: 'Radha Netam' }, { approvedLevelId: 2 });
  await block.signIn('41000001');
  await block.press('ANM Profile Management');
  await decide(block, 'Sister Rosy Minj', 'Approve');
  await block.press('Back');
  await block.press('Korvel Management Profile');
  await block.press('Korvel Sathi List');
  const edit = async () => {
    const buttons = block.page.getByRole('button', { name: block.say('Edit'), exact: true });
    // The first is hers once both can be corrected: after a save, only the list tells that of her.
    await buttons.nth(1).waitFor();
    await buttons.first().click();
    await block.press('Personal Details');
  };
  await block.see('Pushpa Thakur');
  await block.goOffline();
  await block.see('No Internet Connection');
  await block.press('Close');
  await edit();
  await block.type('Father Name', 'Ramprasad');
  await block.press('Submit');
  await block.answer('Record inserted successfully');
  await block.see('Not sent yet');
  await block.shot('sathis');
  await block.goOnline();
  await block.press('Back');
  await sendAll(block, 1);
  // The list's count of her workers is no part of her profile.
  await has(block, 'Pushpa Thakur', {
    fatherName: 'Ramprasad',
    totalRecords: undefined,
    cId: undefined,
    baf: undefined,
  });
  await block.start();
  await block.isHome();
  await block.press('Korvel Management Profile');
  await block.press('Korvel Sathi List');
  await edit();
  await block.type('Father Name', 'Ram Prasad');
  await block.press('Submit');
  await block.answer(SAVED);
  await has(block, 'Pushpa Thakur', { fatherName: 'Ram Prasad' });
  await block.open('Pushpa Thakur');
  await decide(block, 'Radha Netam', 'Approve');
  for (const name of ['Radha Netam', 'Sister Rosy Minj']) await has(block, name, { approvedLevelId: 8 });
});

/** The next steps of an urban profile. */
async function next(phone: Phone, ...steps: number[]) {
  for (const step of steps) {
    await phone.press('Next');
    await phone.see(`Step ${step} of 5`);
  }
}

story('the UCF creates an urban worker in steps, and moves her to another ward', async (ucf) => {
  await ucf.signIn('42000001');
  await ucf.switchLanguage();
  await ucf.press('Korvel Management Profile');
  await ucf.press('Urban Korvel List');
  await ucf.press('Add');
  await ucf.press('Next');
  await ucf.see('Please Enter KorvelName');
  await attach(ucf, 0, 'Upload Image');
  await date(ucf, 'Date of Birth');
  await personal(ucf, 'Nasreen Bano');
  await next(ucf, 2);
  await ucf.see('To go on, fill in: Facilitation Centre');
  assert.ok(await ucf.page.getByRole('button', { name: 'Next', exact: true }).isDisabled());
  await ucf.page.getByText('To go on').scrollIntoViewIfNeeded();
  await ucf.shot('urban-next');
  for (const field of ['ULB', 'Block/CHCs', 'UCHC', 'UPHC', 'Facilitation Centre', 'Cluster', 'Ward']) {
    await ucf.pick(field);
  }
  await ucf.shot('urban-area');
  for (const field of [
    'Mohalla/Tola',
    'Anganwadi code',
    'Anganwadi Centre Name',
    'Anganwadi Centre Worker Name',
  ]) {
    await ucf.type(field, 'Shanti');
  }
  await next(ucf, 3);
  await ucf.pick('Level of  Education');
  await kits(ucf);
  await ucf.pick('Korvel Badge');
  await next(ucf, 4);
  for (const field of TRAININGS) await ucf.pick(field);
  await ucf.pick('Asha Certification Training', '2022');
  await ucf.pick('Asha Certification Result');
  await attach(ucf, 0);
  await next(ucf, 5);
  await numbers(ucf);
  await ucf.goOffline();
  await ucf.press('Submit');
  await ucf.answer('This can only be saved with a network.');
  await ucf.shot('urban-offline');
  await ucf.goOnline();
  await ucf.press('Submit');
  await ucf.answer('All files uploaded successfully and user updated');
  await has(ucf, 'Nasreen Bano', { roleId: 12, hierarchyTypeId: 10, plaTrYear: 'null', files: [1, 4] });

  await ucf.open('Nasreen Bano');
  await next(ucf, 2);
  // A ward belongs to its cluster.
  await ucf.pick('Cluster', 'Bazar Para');
  await ucf.see('To go on, fill in: Ward');
  await ucf.pick('Ward', 'Ward 3');
  await next(ucf, 3, 4, 5);
  await ucf.press('Submit');
  await ucf.answer('User profile update successfully');
  await ucf.page
    .getByRole('button')
    .filter({ hasText: /Nasreen Bano.*Ward 3/ })
    .waitFor();
});

story('the UCF enters an urban Korvel Sathi, and moves her to another cluster', async (ucf) => {
  await ucf.signIn('42000001');
  await ucf.switchLanguage();
  await ucf.press('Korvel Management Profile');
  await ucf.press('Urban Korvel Sathi List');
  await ucf.press('Add');
  await date(ucf, 'Date of Birth');
  await personal(ucf, 'Shabnam Khan');
  await next(ucf, 2);
  for (const field of ['ULB', 'Block/CHCs', 'Cluster']) await ucf.pick(field);
  await next(ucf, 3);
  await ucf.pick('Level of  Education');
  await kits(ucf);
  await next(ucf, 4);
  for (const field of [...TRAININGS, 'Asha Certification Training']) await ucf.pick(field);
  await next(ucf, 5);
  await numbers(ucf, '345678901234');
  await ucf.press('Submit');
  await ucf.answer('User profile created successfully');
  await has(ucf, 'Shabnam Khan', { roleId: 13, hierarchyTypeId: 5, modeId: 1 });

  await ucf.open('Shabnam Khan');
  await ucf.type('Mother Name', 'Amina');
  await next(ucf, 2);
  await ucf.pick('Cluster', 'Bazar Para');
  await next(ucf, 3, 4, 5);
  await ucf.press('Submit');
  await ucf.answer('User profile update successfully');
  await has(ucf, 'Shabnam Khan', { motherName: 'Amina', hierarchyTypeId: 5, clusterName: 'Bazar Para' });
});
