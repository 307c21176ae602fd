import assert from 'node:assert/strict';

import { day } from '../demo-server/calls';

import { askedAboutDate, fillBirth } from './child';
import { story, type Phone } from './harness';
import { decideOn, sendAll } from './household';
import { box, changeOnServer, markDecision, takeOffered } from './steps';

const BIRTHS = 'Child Birth Details';
const DEATHS = 'Death Registration';
const worker = '61000002';
const inTown = '62000001';

const tick = (phone: Phone, name: string) =>
  phone.page
    .getByRole('checkbox', { name: phone.say(name) })
    .last()
    .click();
const pending = (phone: Phone) => phone.page.getByRole('tab', { name: phone.say('Pending') }).click();

async function fromHome(phone: Phone, tile: string) {
  await phone.openMenu();
  await phone.press('Home');
  await phone.press(tile);
}

/** Once the entry forms were open, a list leads back to them. */
async function backHome(phone: Phone) {
  await phone.press('Back');
  await phone.see('Maternal Death Review');
  await phone.press('Back');
}

async function onServer(phone: Phone, kind: string, userCode: string, name: string) {
  const records = await phone.other().demo(`records?kind=${kind}&userCode=${userCode}`);
  const found = records.filter((one: Record<string, string>) => (one.childName ?? one.deceasedName) === name);
  assert.equal(found.length, 1);
  return found[0];
}

async function familyWithCouple(phone: Phone, worker: string): Promise<string> {
  const [couple] = await phone.other().demo(`records?kind=eligibleCouple&userCode=${worker}`);
  return String(couple.familyMbrId);
}

/** Fills in the death of a woman of 30. */
async function fillDeath(phone: Phone, name: string) {
  await phone.pick('Family ID');
  await phone.type('Name of the Deceased', name);
  await phone.type('Mother Name', 'Janki');
  await phone.type('Father Name', 'Somaru');
  await box(phone, 'Date of Birth').click();
  const year = new Date().getFullYear();
  await phone.press(String(year - 18));
  await phone.page.getByText(String(year - 30), { exact: true }).click();
  // Whatever today is, her birthday in January has been.
  await phone.press('January');
  await phone.press('OK');
  await phone.choose('Gender', 'Female');
  await phone.type('Family Contact Number', '9876501234');
  await takeOffered(phone, 'Date of Death');
  await takeOffered(phone, 'Time of Death');
  await phone.pick('Place of Death');
  await phone.type('Place Details', 'Belpani');
  await phone.pick('Cause of Death');
  await phone.type('RCH Number', '122003456789');
}

story('twins, entered without network, arrive whole and climb to the block', async (phone, another) => {
  await phone.signIn(worker);
  await phone.goOffline();
  await phone.press(BIRTHS);
  await pending(phone);
  await phone.press('Add');
  await fillBirth(phone, await familyWithCouple(phone, worker), 'Luv', '1900');
  await phone.shot('birth');
  await tick(phone, 'Normal Birth');
  await tick(phone, 'जुड़वाँ');
  await tick(phone, 'बीमार बच्चा');
  await phone.shot('statuses');
  await phone.press('Submit_picker');
  await phone.type('Name of the Twin', 'Kush');
  await phone.press('Keep the Twin');
  const complaint = phone.page.getByRole('alert').filter({ hasText: phone.say('Please Select Time') });
  await complaint.getByRole('button').click();
  await takeOffered(phone, "Twin's Time of Birth");
  await phone.type("Twin's Weight in Grams", '2100');
  await phone.choose("Twin's Gender", 'Male');
  await tick(phone, 'Normal Birth');
  await tick(phone, 'कम वज़न');
  await phone.press('Submit_picker');
  await phone.shot('twin');
  await phone.press('Keep the Twin');
  await phone.press('Save');
  await phone.answer('Please select type of illness');
  await tick(phone, 'पीलिया');
  await phone.shot('ill');
  await phone.press('Save');
  await phone.answer(askedAboutDate, 'Continue');
  await phone.answer('Offline Record inserted successfully');
  await phone.see('Luv');
  await phone.shot('births');
  await phone.press('Back');
  await phone.goOnline();
  await sendAll(phone, 1);
  await fromHome(phone, BIRTHS);
  await pending(phone);
  await phone.open('Luv');
  assert.ok(await box(phone, 'Date of Birth').isDisabled());
  await phone.type('Child Name', 'Lav');
  await phone.press('Update');
  await phone.answer('Record inserted successfully');
  const born = await onServer(phone, 'birth', worker, 'Lav');
  const [twin] = born.twinList;
  assert.deepEqual(
    [born.isHighRisk, born.brWeightKg, born.birthStatusList.at(-1).illnessType, twin.childName, twin.id],
    [true, 1.9, 'Jaundice', 'Kush', 3],
  );

  const sathi = await another();
  await sathi.signIn('51000001');
  await sathi.press('Approval');
  await sathi.open('Radha Netam');
  await decideOn(sathi, BIRTHS, 'Lav');

  await phone.press('Back');
  await phone.openScreen('BirthFormsListPage');
  await phone.see(String(born.regNo));
  await phone.shot('cards');
  // The phone's copy stands first, and knows nothing of the approval yet.
  const card = phone.page.getByRole('button').filter({ hasText: 'Lav' });
  await card.filter({ hasText: 'कोरवेल साथी ने मंज़ूर किया' }).click();
  await phone.page.getByRole('alert').getByRole('button').click();
  await phone.press('Back');
  await phone.isHome();

  const block = await another();
  await block.signIn('41000001');
  await block.press('Approval');
  await block.open('Pushpa Thakur');
  await block.open('Radha Netam');
  await block.open(BIRTHS);
  await block.open('Lav');
  await block.page.getByText('Kush').scrollIntoViewIfNeeded();
  await block.shot('decision');
  const approve = async () => {
    await markDecision(block);
    await block.press('Submit');
  };
  // An approval that the server refuses leads back to the list.
  const json = { status: 'EXPECTATION_FAILED', message: 'Not now' };
  await block.page.route('**/api/**', (route) =>
    route.request().postData()?.includes('aprStatusId') ? route.fulfill({ json }) : route.fallback(),
  );
  await approve();
  await block.answer(json.message);
  await block.page.unrouteAll();
  await block.open('Lav');
  await approve();
  await block.answer('Record approved successfully');
  assert.equal((await onServer(phone, 'birth', worker, 'Lav')).approvedLevelId, 8);
});

story('a death entered without network comes back, and gets a new address', async (phone, another) => {
  await phone.signIn(worker);
  await phone.goOffline();
  await phone.openMenu();
  await phone.press('Entry Forms');
  await phone.press(DEATHS);
  await fillDeath(phone, 'Sukhiya');
  await phone.choose('Type of Death', 'CDR');
  await phone.answer("Only 'MDR' can be selected for females aged 19 to 45.");
  await phone.shot('death');
  await phone.type('Name of Tola', 'Naya Para');
  await phone.shot('address-offline');
  await tick(phone, 'Same as the current address');
  await phone.press('Save');
  await phone.answer('Offline Record inserted successfully');
  await pending(phone);
  await phone.see('Sukhiya');
  await phone.shot('deaths');
  await phone.goOnline();
  await phone.press('Back');

  await phone.press('Maternal Death Review');
  await phone.see(
    'This review stays on this phone. It is not sent to anybody, and cannot be opened again once it is saved.',
  );
  await phone.shot('review');
  await phone.press('Save');
  await phone.see('Please Enter Name of CHC');
  for (const field of ['Name of CHC', 'District', 'Name of HSC/HWC', 'Landmark'])
    await phone.type(field, 'Belpani');
  await phone.press('Save');
  await phone.answer('Record inserted successfully');
  await phone.press('Child Death Review');
  await phone.pick('Gender');
  await takeOffered(phone, 'Date of Death');
  for (const field of await phone.page.getByRole('textbox').all()) await field.fill('12');
  await phone.press('Save');
  await phone.answer('Record inserted successfully');
  await phone.press('Back');
  // The reviews are not among what waits.
  await sendAll(phone, 1);
  const died = await onServer(phone, 'death', worker, 'Sukhiya');
  assert.deepEqual(
    [died.age, died.deathTypeId, died.pvillageId, died.ptolaName],
    [30, 2, died.cvillageId, 'Naya Para'],
  );

  const sathi = await another();
  await sathi.signIn('51000001');
  await sathi.press('Approval');
  await sathi.open('Radha Netam');
  await decideOn(sathi, DEATHS, 'Sukhiya', 'स्थायी पता गलत है');

  await fromHome(phone, DEATHS);
  await backHome(phone);
  await phone.press(DEATHS);
  await pending(phone);
  await phone.see('स्थायी पता गलत है');
  await phone.open('Sukhiya');
  await tick(phone, 'Same as the current address');
  for (const [field, place] of [
    ['District', 'मधुवन'],
    ['Block', 'अमझर'],
    ['Cluster', 'अमझर'],
    ['HSC/HWC', 'अमझर'],
    ['Village', 'देवसरा'],
  ]) {
    await box(phone, field!).last().click();
    await phone.page.locator('[aria-modal=true] [role=radio]').filter({ hasText: place }).click();
  }
  await phone.shot('permanent');
  await box(phone, 'Block').first().click();
  await phone.page.locator('[aria-modal=true] [role=radio]').filter({ hasText: 'सेमरिया' }).waitFor();
  await phone.page.locator('[aria-modal=true] [role=radio]').filter({ hasText: 'बेलपानी' }).click();
  await phone.pick('Anm Name');
  await phone.shot('mdr');
  await phone.press('Update');
  await phone.answer('Record inserted successfully');
  const moved = await onServer(phone, 'death', worker, 'Sukhiya');
  assert.deepEqual([moved.isCrPr, moved.cvillageId, moved.approvedLevelId], [false, died.cvillageId, 1]);
  assert.ok(moved.pdistrictId !== moved.cdistrictId && moved.pvillageId && moved.anmId);

  // The permanent address outlives the tick, also one that was saved after a restart without network.
  await phone.goOffline();
  await phone.start();
  await phone.press(DEATHS);
  await pending(phone);
  await phone.open('Sukhiya');
  const elsewhere = box(phone, 'Village').last().filter({ hasText: 'देवसरा' });
  await elsewhere.waitFor();
  await tick(phone, 'Same as the current address');
  await elsewhere.waitFor({ state: 'detached' });
  await phone.press('Update');
  await phone.answer('Record updated successfully');
  await pending(phone);
  await phone.open('Sukhiya');
  await tick(phone, 'Same as the current address');
  await elsewhere.scrollIntoViewIfNeeded();
  await phone.shot('permanent-offline');
  await phone.type('Place Details', 'Belpani');
  await phone.press('Update');
  await phone.answer('Record updated successfully');
  await phone.press('Back');
  await phone.goOnline();
  await sendAll(phone, 1);
  const kept = await onServer(phone, 'death', worker, 'Sukhiya');
  assert.deepEqual([kept.isCrPr, kept.pvillageId], [false, moved.pvillageId]);
});

story('in a town, a Korvel Sathi enters a birth and a death for her worker', async (sathi) => {
  await sathi.signIn('53000001');
  await sathi.switchLanguage();
  const enter = async (tile: string, fill: () => Promise<void>) => {
    await sathi.press(tile);
    await sathi.open('Shabana Khan');
    await pending(sathi);
    await sathi.press('Add');
    await fill();
    await sathi.type('Reason for Uploading instead of Korvel', 'Her phone is broken');
    await sathi.press('Save');
  };
  await enter(BIRTHS, async () => fillBirth(sathi, await familyWithCouple(sathi, inTown), 'Imran', '2800'));
  await sathi.answer(askedAboutDate, 'Continue');
  await sathi.answer('Record inserted successfully');
  await sathi.see('Imran');
  await sathi.shot('town-births');
  await sathi.press('Back');
  await enter(DEATHS, async () => {
    await fillDeath(sathi, 'Nasreen');
    await box(sathi, 'Ward').first().click();
    await sathi.page.locator('[aria-modal=true] [role=radio]').filter({ hasText: 'Gandhi' }).click();
    await sathi.type('Mohalla', 'Masjid Para');
    await sathi.shot('town-address');
  });
  await sathi.answer('Record inserted successfully');
  await sathi.press('Back');
  const born = await onServer(sathi, 'birth', inTown, 'Imran');
  assert.deepEqual(
    [born.workForUserCode, born.tolaName, born.birthStatusList[0].birthStatusId],
    [inTown, null, 1],
  );
  // The cards lead a supervisor back to her workers.
  await sathi.openScreen('DeathFormsListPage');
  await sathi.see('Death Registrations');
  await sathi.press('Back');
  await sathi.see('Korvel List');
  await sathi.see('Shabana Khan');
  await sathi.press('Back');
  await sathi.press('Approval');
  await sathi.open('Shabana Khan');
  await decideOn(sathi, DEATHS, 'Nasreen');
});

story('in a town, records climb to the UCF, and a rejected death is corrected', async (phone, another) => {
  await phone.signIn(inTown);
  await phone.goOffline();
  await phone.press(BIRTHS);
  await pending(phone);
  await phone.press('Add');
  await fillBirth(phone, await familyWithCouple(phone, inTown), 'Zoya', '1900');
  await phone.press('Save');
  await phone.answer(askedAboutDate, 'Continue');
  await phone.answer('Offline Record inserted successfully');
  await phone.press('Back');
  await phone.press(DEATHS);
  await pending(phone);
  await phone.press('Add');
  await fillDeath(phone, 'Rukhsar');
  await phone.type('Mohalla', 'Idgah Para');
  await tick(phone, 'Same as the current address');
  await phone.press('Save');
  await phone.answer('Offline Record inserted successfully');
  await phone.press('Back');
  await phone.goOnline();
  await sendAll(phone, 2);

  const sathi = await another();
  await sathi.signIn('53000001');
  await sathi.press('Approval');
  await sathi.open('Shabana Khan');
  await decideOn(sathi, BIRTHS, 'Zoya');
  await decideOn(sathi, DEATHS, 'Rukhsar');

  const ucf = await another();
  await ucf.signIn('42000001');
  await ucf.press('Approval');
  await ucf.open('Shabana Khan');
  await decideOn(ucf, DEATHS, 'Rukhsar', 'जगह गलत है');
  await decideOn(ucf, DEATHS, 'Phulmati');
  await decideOn(ucf, BIRTHS, 'Zoya');
  // The birth that waits at the rural level.
  const births = await ucf.other().demo(`records?kind=birth&userCode=${inTown}`);
  const waiting = births.find((one: { approvedLevelId: number }) => one.approvedLevelId === 2);
  await decideOn(ucf, BIRTHS, String(waiting.regNo));
  const zoya = await onServer(ucf, 'birth', inTown, 'Zoya');
  assert.deepEqual([zoya.approvedLevelId, zoya.isHighRisk, zoya.tolaName], [8, true, null]);
  const rejected = await onServer(ucf, 'death', inTown, 'Rukhsar');
  assert.equal(rejected.approvedLevelId, 17);

  await phone.openMenu();
  await phone.press('Home');
  await phone.openScreen('DeathFormsListPage');
  await phone.see('जगह गलत है');
  await phone.shot('death-cards');
  // The cards stay under the screens that they open.
  const listed = phone.page.getByText('Rukhsar').filter({ visible: true });
  await phone.open('Phulmati');
  await phone.answer('Already Approved');
  await phone.goOffline();
  await phone.open('Rukhsar');
  await phone.type('Place Details', 'District hospital');
  await phone.press('Update');
  await phone.answer('Record updated successfully');
  await pending(phone);
  await listed.waitFor();
  await phone.goOnline();
  await phone.press('Back');
  await phone.openMenu();
  await phone.press('Sync Data');
  await phone.press('Sync Data');
  await phone.see('Everything has been sent');
  const corrected = await onServer(phone, 'death', inTown, 'Rukhsar');
  assert.deepEqual(
    [corrected.placeDetails, corrected.regNo, corrected.pmohalla, corrected.approvedLevelId],
    ['District hospital', rejected.regNo, 'Idgah Para', 1],
  );
});

story("the report finds today's deaths in their quarter, and not in the next", async (phone) => {
  const listed = phone.page.getByText('Dukhiram').filter({ visible: true });
  await changeOnServer(phone, 'death', { userCode: inTown, deceasedName: 'Dukhiram' }, { deathDate: day() });
  await phone.signIn(inTown);
  await phone.openScreen('DeathModuleReportListContainer');
  const quarter = Math.floor(((new Date().getMonth() + 9) % 12) / 3) + 1;
  const submit = () => phone.press('Submit_report');
  await phone.pick('Financial Year', `${new Date().getFullYear() - (quarter === 4 ? 1 : 0)}-`);
  await phone.pick('Quarter', `Quarter ${quarter}`);
  await phone.shot('report-filter');
  await submit();
  await listed.waitFor();
  await phone.shot('report');
  await phone.press('Choose again');
  await phone.pick('Quarter', `Quarter ${(quarter % 4) + 1}`);
  await submit();
  await listed.waitFor({ state: 'hidden' });
  await phone.press('Back');
  await phone.openScreen('DeathFormsListPage');
  await listed.waitFor();
  await phone.press('Back');
  await phone.isHome();
});
