import assert from 'node:assert/strict';

import { story, type Phone } from './harness';
import { sendAll } from './household';
import { markDecision, openTab, openTile } from './steps';

const worker = '61000001';

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- records as the server holds them
type Stored = Record<string, any>;
async function onServer(phone: Phone, kind: string, name: string, of = worker): Promise<Stored[]> {
  const all: Stored[] = await phone.other().demo(`records?kind=${kind}&userCode=${of}`);
  return all.filter((record) => String(record.bnfName ?? record.name).startsWith(name));
}

async function home(phone: Phone) {
  await phone.start();
  await phone.isHome();
}

/** Reads an alert whose words stay under their field. */
async function complaint(phone: Phone, message: string) {
  const alert = phone.page.getByRole('alert').filter({ hasText: phone.say(message) });
  await alert.getByRole('button').click();
}

/** The last of several fields that have the same name. */
const last = (phone: Phone, role: 'combobox' | 'radiogroup' | 'textbox', name: string) =>
  phone.page.getByRole(role, { name: phone.say(name) }).last();
const yes = (phone: Phone, question: string) =>
  last(phone, 'radiogroup', question)
    .getByRole('radio', { name: phone.say('Yes') })
    .click();
async function pickLast(phone: Phone, field: string, entry: string) {
  await last(phone, 'combobox', field).click();
  await phone.page.locator('[aria-modal=true] [role=radio]').filter({ hasText: entry }).first().click();
}

/** Presses a button under the row of a member. */
const pressFor = (phone: Phone, name: string, button: string) =>
  phone.page
    .getByRole('button', { name })
    .locator(`xpath=following::*[@role="button"][contains(., "${phone.say(button)}")][1]`)
    .click();

async function addRow(phone: Phone, type: string, disease: string) {
  // The list under the form has buttons of the same name.
  const form = phone.page.getByTestId(/^screen-\w+Ente?ryScreen$/).last();
  await form.getByRole('button', { name: phone.say('ADD Survey/Program'), exact: true }).click();
  await pickLast(phone, 'Program/Activity/Disease Type', type);
  await pickLast(phone, 'Disease/Service', disease);
}

async function fillChild(phone: Phone, name: string, age: string) {
  await last(phone, 'textbox', 'Child Name').fill(name);
  await last(phone, 'textbox', 'Age in years').fill(age);
  await pickLast(phone, 'Gender', 'महिला');
}

async function finishMember(phone: Phone, gender: string, button: string) {
  await phone.pick('Gender', gender);
  await last(phone, 'combobox', 'Date of Birth').click();
  await phone.press('OK');
  await phone.press(button);
}

async function decide(phone: Phone, reason?: string) {
  await markDecision(phone, reason);
  await phone.press('Submit');
  await phone.answer(reason ? 'Record rejected successfully' : 'Record approved successfully');
}

story('a head is completed, and a daughter added and surveyed without network', async (phone) => {
  await phone.signIn(worker);
  await phone.press('Korvel Home Survey');
  await phone.see('Mohan');
  await phone.shot('families');
  await phone.open('Mohan');
  await phone.see('Rukmini');
  await phone.press('Add Member');
  await phone.answer('Please edit mandatory details of head of the family and proceed');
  await phone.page
    .getByRole('button', { name: phone.say('Edit Profile') })
    .first()
    .click();
  await phone.see('Update Member');
  await phone.shot('head');
  await finishMember(phone, 'पुरुष', 'Update');
  await phone.answer('Record Updated Successfully');
  await phone.page.getByText('पुरुष').waitFor();
  assert.equal((await onServer(phone, 'familyMember', 'Mohan')).length, 1);

  await phone.goOffline();
  await pressFor(phone, 'Mohan', 'ADD Survey/Program');
  await phone.answer(
    'There is no network: earlier surveys of this member may be missing here. You can go on.',
  );
  await addRow(phone, 'बीमारी', 'मलेरिया');
  await phone.press('Remove Survey/Program');
  await phone.answer('Do you want to remove this survey with all its follow-ups?');
  await phone.page.getByText('मलेरिया').waitFor({ state: 'detached' });
  await phone.press('Back');
  await phone.press('Leave the form');
  await phone.press('Add Member');
  await phone.type('Beneficiary Name', 'Gudia');
  await phone.type('Aadhar Number', '234567890199');
  await phone.type('Contact Number', '9876501299');
  await finishMember(phone, 'महिला', 'Save');
  await phone.answer('Record Saved Successfully');
  await phone.page.getByRole('button', { name: 'Gudia' }).waitFor();
  await pressFor(phone, 'Gudia', 'Edit Profile');
  await phone.type('Beneficiary Name', 'Gudiya');
  await phone.press('Update');
  await phone.answer('Record Updated Successfully');
  await phone.press('ADD Survey/Program');
  await phone.see('Member Details');
  await addRow(phone, 'गतिविधि', 'मच्छरदानी');
  await addRow(phone, 'बीमारी', 'मलेरिया');
  await yes(phone, 'Service Received');
  await phone.press('Save');
  await complaint(phone, 'Please Enter Service Date');
  await phone.shot('survey');
  await last(phone, 'combobox', 'Service Date').click();
  await phone.press('OK');
  await phone.press('Save');
  await phone.answer('Record inserted successfully');
  await phone.page.getByText('मलेरिया', { exact: true }).waitFor();
  await phone.shot('members');
  await phone.press('Gudiya');
  await phone.see('Home Survey Details');
  await phone.shot('unsent');
  for (const title of ['Family Members List', 'Home Survey Family List', 'Family Registration']) {
    await phone.press('Back');
    await phone.see(title);
  }
  await phone.goOnline();
  await sendAll(phone, 2);
  const [daughter, ...twins] = await onServer(phone, 'familyMember', 'Gudi');
  const [survey, ...more] = await onServer(phone, 'homeSurvey', 'Gudi');
  assert.deepEqual([daughter!.name, daughter!.aadharNo, twins, more], ['Gudiya', '234567890199', [], []]);
  assert.deepEqual(
    [survey!.memberId, survey!.familyMbrId, survey!.homeSurveyDiseaseList.length],
    [daughter!.id, daughter!.familyMbrId, 2],
  );
});

story('a disease is followed up until it is cured', async (phone) => {
  await phone.signIn(worker);
  await phone.press('Korvel Home Survey');
  await openTab(phone, 'Follow-up');
  await openTab(phone, 'Disease');
  await phone.see('Meera');
  await phone.shot('follow-ups');
  await phone.open('Meera');
  await phone.open('Follow-Up Details');
  await phone.see('Follow-Up No');
  await phone.shot('earlier');
  await phone.press('close');
  await phone.press('Remove Follow-Up');
  await phone.press('Add Follow-Up');
  await yes(phone, 'Disease Cured/Completed');
  await phone.shot('follow-up');
  await phone.goOffline();
  await phone.press('Submit');
  await phone.answer('This can only be saved with a network.');
  // Nobody asks her to stay in the form until there is one.
  await phone.press('Back');
  await phone.goOnline();
  await openTab(phone, 'Follow-up');
  await openTab(phone, 'Disease');
  await phone.open('Meera');
  await phone.answer(
    'You had not finished this form. Do you want to go on with what you typed?',
    'Go on with it',
  );
  await phone.press('Submit');
  await phone.answer('Record updated successfully');
  const [row] = (await onServer(phone, 'homeSurvey', 'Meera'))[0]!.homeSurveyDiseaseList;
  const followUps = row.homeSurveyFollowUpList.map(({ followUpNum }: Stored) => followUpNum);
  assert.deepEqual([row.isCured, followUps], [true, [1, 2, 3]]);
});

story('children under the STOP Diarrhea campaign are entered with a survey', async (phone) => {
  await phone.signIn(worker);
  await phone.press('Korvel Home Survey');
  await phone.open('Suresh');
  await pressFor(phone, 'Rohit', 'ADD Survey/Program');
  await phone.see('Member Details');
  await addRow(phone, 'बीमारी', 'मलेरिया');
  await yes(phone, 'STOP Diarrhea Campaign');
  await fillChild(phone, 'Tara', '1');
  await phone.press('Add another child');
  await phone.see('Add to the survey');
  await fillChild(phone, 'Sona', '3');
  await phone.shot('pop-up');
  await phone.press('Add to the survey');
  await phone.see('Sona');
  await phone.press('Save');
  await phone.answer('Record inserted successfully');
  const visit = (await onServer(phone, 'homeSurvey', 'Rohit')).at(-1)!;
  assert.deepEqual([visit.isDiarrhoeaCamp, visit.diarrheaCampaignList.length], [true, 2]);
});

story('a campaign visit goes up the chain', async (phone, another) => {
  await phone.signIn(worker);
  await openTile(phone, 'ORS Diarrhea Module');
  await openTab(phone, 'Pending');
  await phone.press('ADD Family Members');
  await phone.open('Mohan');
  await phone.answer('Please update your profile');
  await phone.open('Ganesh');
  await last(phone, 'textbox', 'Age in years').fill('6');
  await phone.answer('Age should be less than and equal to 5 years ');
  await fillChild(phone, 'Tara', '0');
  await phone.press(`${phone.say('Add')}: ${phone.say('Child')}`);
  await fillChild(phone, 'Sona', '5');
  await phone.shot('campaign');
  await phone.press('Submit');
  await phone.answer('Record updated successfully');
  await phone.page.getByRole('button', { name: /Ganesh.*दस्त रोको/ }).waitFor();
  await phone.shot('campaign-list');

  const sathi = await another();
  await sathi.signIn('51000001');
  await sathi.switchLanguage();
  await sathi.press('Approval');
  await sathi.open('Sunita Markam');
  await sathi.open('ORS Diarrhea Module');
  await sathi.open('Ganesh');
  await decide(sathi);

  const block = await another();
  await block.signIn('41000001');
  await block.press('Approval');
  for (const name of ['Pushpa Thakur', 'Sunita Markam', 'ORS Diarrhea Module', 'Ganesh'])
    await block.open(name);
  await decide(block);

  await home(phone);
  await openTile(phone, 'ORS Diarrhea Module');
  await phone.open('Ganesh');
  await phone.answer('Already Approved. Do you want to view the record?');
  await phone.see('Member Details');
  assert.equal(await phone.page.getByRole('button', { name: phone.say('Submit') }).count(), 0);
});

story('of two surveys one is approved, the other rejected and corrected', async (phone, another) => {
  await phone.signIn(worker);
  const sathi = await another();
  await sathi.signIn('51000001');
  await sathi.switchLanguage();
  await sathi.press('Approval');
  await sathi.open('Sunita Markam');
  await sathi.open('Korvel Home Survey');
  await openTab(sathi, 'Follow-up');
  await openTab(sathi, 'Disease');
  await sathi.shot('queue');
  await sathi.open('Meera');
  await decide(sathi);
  await sathi.open('Korvel Home Survey');
  await sathi.open('Suresh');
  await sathi.see('Please click on name to approve');
  await sathi.shot('approve-members');
  await sathi.open('Rohit');
  await sathi.open('Survey Date');
  await sathi.shot('approve');
  await decide(sathi, 'Wrong child');

  await home(sathi);
  await sathi.switchLanguage();
  await openTile(sathi, 'Korvel Home Survey');
  await sathi.open('Sunita Markam');
  await sathi.open('Suresh');
  await sathi.see('Rohit');
  await sathi.shot('members-en');
  await pressFor(sathi, 'Rohit', 'ADD Survey/Program');
  await sathi.see('Member Details');
  await addRow(sathi, 'Disease', 'Leprosy');
  await sathi.shot('survey-en');
  await sathi.press('Save');
  await complaint(sathi, 'Please Enter Reason for Working on behalf of Korvel');
  await sathi.type('Reason for Uploading instead of Korvel', 'Her phone is broken');
  await sathi.press('Save');
  await sathi.answer('Record inserted successfully');
  assert.equal((await onServer(phone, 'homeSurvey', 'Rohit')).at(-1)!.workForUserCode, worker);

  await phone.press('Korvel Home Survey');
  await phone.open('Suresh');
  await phone.see('कुष्ठ');
  await phone.open('Rohit');
  await phone.see('Wrong child');
  await phone.shot('rejected');
  await phone.open('Wrong child');
  await phone.press('Update');
  await phone.answer('Record updated successfully');
  const [corrected] = await onServer(phone, 'homeSurvey', 'Rohit');
  assert.deepEqual(
    [corrected!.approvedLevelId, corrected!.homeSurveyDiseaseList[0].homeSurveyFollowUpList.length],
    [1, 2],
  );
});

story('a survey in a ward goes up the urban chain', async (phone, another) => {
  const urban = '62000001';
  await phone.signIn(urban);
  const [survey] = (await onServer(phone, 'homeSurvey', '', urban)).filter(({ isHof }) => isHof);
  await phone.press('Korvel Home Survey');
  await phone.see('Ward');
  await phone.open(String(survey!.familyId));
  await pressFor(phone, 'Rohit', 'ADD Survey/Program');
  await addRow(phone, 'गतिविधि', 'मच्छरदानी');
  await phone.press('Save');
  await phone.answer('Record inserted successfully');
  await phone.see('मच्छरदानी');
  await phone.shot('urban');
  const newest = async () => (await onServer(phone, 'homeSurvey', 'Rohit', urban)).at(-1)!;
  assert.ok((await newest()).wardId);

  const approve = async (userCode: string) => {
    const supervisor = await another();
    await supervisor.signIn(userCode);
    await supervisor.press('Approval');
    for (const name of ['Shabana Khan', 'Korvel Home Survey']) await supervisor.open(name);
    await openTab(supervisor, 'Follow-up');
    await supervisor.open('Rohit');
    await decide(supervisor);
    return supervisor;
  };
  await approve('53000001');
  assert.equal((await newest()).ksAprRemarks, 'BTT Approved');
  const ucf = await approve('42000001');
  assert.equal((await newest()).approvedLevelId, 8);

  await home(ucf);
  await ucf.openScreen('HomeSurveyWardTagging');
  await ucf.pick('Select Cluster', 'बाज़ार पारा');
  await ucf.page.getByRole('combobox', { name: ucf.say('Pick Items') }).click();
  await ucf.page.getByRole('checkbox', { name: 'वार्ड 2' }).click();
  await ucf.press('Tag');
  await ucf.answer('Done.');
});

story('an ANM enters a survey for a worker, and finds her way back', async (anm) => {
  await anm.signIn('81000001');
  await anm.press('Open the entry forms');
  await openTile(anm, 'Korvel Home Survey');
  // The tile opens her own, empty list; its back arrow leads to her workers.
  await anm.page.getByRole('tab', { name: anm.say('Follow-up') }).waitFor();
  await anm.press('Back');
  await anm.open('Sunita Markam');
  await anm.open('Suresh');
  await pressFor(anm, 'Meera', 'ADD Survey/Program');
  await addRow(anm, 'बीमारी', 'मलेरिया');
  await anm.type('Reason for Uploading instead of Korvel', 'छुट्टी पर');
  await anm.press('Save');
  await anm.answer('Record inserted successfully');
  await anm.page.getByText('मलेरिया', { exact: true }).waitFor();
  await anm.shot('anm');
  assert.equal((await onServer(anm, 'homeSurvey', 'Meera')).length, 2);
  await anm.press('Back');
  await anm.see('Home Survey Family List');
  await anm.press('Back');
  await anm.page.getByTestId('screen-KorvelListPage').getByText('61000001').waitFor();
});
