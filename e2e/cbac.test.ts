import assert from 'node:assert/strict';

import { story, type Phone } from './harness';
import { atHub, markDecision, openTab, saved, takeOffered } from './steps';

type Row = Record<string, unknown>;

async function submit(phone: Phone) {
  await openTab(phone, 'Counselling');
  await phone.press('Submit');
}

/** The woman of the worker's first approved family, whom nobody has screened. */
async function household(phone: Phone, worker: string) {
  const onServer = (kind: string): Promise<Row[]> =>
    phone.other().demo(`records?kind=${kind}&userCode=${worker}`);
  const family = (await onServer('family')).find(({ approvedLevelId }) => approvedLevelId === 8);
  const wife = (await onServer('familyMember')).find(
    ({ familyId, isHof }) => familyId === family?.familyMbrId && !isHof,
  );
  const woman = String(wife?.name);
  const hers = async () => (await onServer('cbac')).filter(({ bnfName }) => bnfName === woman);
  return { head: String(family?.name), woman, hers, onServer };
}

async function decide(phone: Phone, name: string, reason?: string) {
  await phone.open('CBAC Form');
  await phone.open(name);
  await openTab(phone, 'RISK ASSESSMENT');
  // Approve and Reject alone can be chosen.
  assert.equal(await phone.page.getByRole('radio').count(), 2);
  await openTab(phone, 'Risk factors for COPD');
  await phone.shot('decide-copd');
  await submit(phone);
  await phone.answer('Please select approve or reject and Submit');
  await markDecision(phone, reason);
  await phone.shot('decide');
  await phone.press('Submit');
  await phone.answer(reason ? 'Record Rejected successfully' : 'Record Approved successfully');
}

const alcohol = 'क्या आप रोज़ शराब पीते हैं?';

story('a woman is screened, rejected, corrected, approved and followed up', async (phone, another) => {
  const worker = '61000001';
  await phone.signIn(worker);
  const { head, woman, hers } = await household(phone, worker);
  const tabs = phone.page.getByRole('tab');

  await phone.press('CBAC Form');
  await phone.see(head);
  await phone.shot('folders');
  await phone.press('List View');
  await phone.see(`${phone.say('CBAC Fillled')} : 1`);
  await phone.shot('cards');
  await phone.open(head);
  await phone.see(`30+ ${phone.say('Member')}: 2`);
  await phone.shot('members');
  await phone.open('पुरुष');
  await phone.see('Profile Details');
  assert.equal(await tabs.count(), 7);
  await phone.press('Back');
  await phone.open(woman);
  await phone.see('Profile Details');
  assert.equal(await tabs.count(), 8);
  await phone.shot('profile');

  await phone.press('Next');
  await phone.pick('आपकी उम्र क्या है?', '40 से 49');
  await phone.choose(alcohol, 'Yes');
  await phone.choose('क्या परिवार में किसी को बीपी', 'Yes');
  await phone.shot('risk');
  await openTab(phone, 'Risk factors for COPD');
  await phone.page.getByRole('combobox', { name: phone.say('Choose the fuels') }).click();
  await phone.page.getByRole('checkbox', { name: 'लकड़ी' }).click();
  await phone.press('Submit_picker');
  await phone.shot('copd');
  await submit(phone);
  await phone.answer('Please select Visit Date');
  await takeOffered(phone, 'Visit Date');
  await phone.goOffline();
  await submit(phone);
  await phone.answer('This can only be saved with a network. What you typed is still here.');
  await phone.goOnline();
  const total = phone.page.getByText(`${phone.say('Total Score (Part A + Part B + Part C + Part D)')} : 5`);
  const [red = 0, green = 0] =
    (await total.evaluate((one) => getComputedStyle(one).color)).match(/\d+/g) ?? [];
  assert.ok(Number(red) > Number(green));
  await phone.shot('total');
  await phone.press('Submit');
  await saved(phone);
  const [first] = await hers();
  assert.deepEqual([first?.partAScore, first?.visitNo, first?.monthId], [5, 1, new Date().getMonth() + 1]);

  const sathi = await atHub(await another(), '51000001', 'Sunita Markam');
  await decide(sathi, woman, 'शराब का जवाब फिर पूछें');

  await phone.press('Back');
  await openTab(phone, 'CBAC List');
  // The list does not tell why.
  await phone.see('Rejected');
  await phone.shot('records');
  await phone.open(woman);
  await openTab(phone, 'Risk factors for COPD');
  await phone.see('लकड़ी');
  await openTab(phone, 'RISK ASSESSMENT');
  await phone.see('40 से 49');
  await phone.choose(alcohol, 'No');
  await submit(phone);
  await saved(phone);
  const told = JSON.stringify(await phone.other().demo('records?kind=notifications'));
  assert.match(told, /"CBAC".*Rejected by Korvel Sathi/);

  await decide(sathi, woman);
  const [corrected] = await hers();
  assert.deepEqual([corrected?.id, corrected?.partAScore, corrected?.approvedLevelId], [first?.id, 4, 2]);

  // Among the members of her family, too, whoever was screened gets a further visit.
  await openTab(phone, 'CBAC Form (Family Folder)');
  await phone.open(head);
  await phone.open(woman);
  await submit(phone);
  await phone.answer('Please select Follow-Up Date');
  await phone.shot('follow-up-profile');
  await takeOffered(phone, 'Follow-Up Date');
  await submit(phone);
  await saved(phone);
  const [before, visit] = await hers();
  assert.deepEqual(before, corrected);
  assert.deepEqual([visit?.visitNo, visit?.cbacId, visit?.partAScore], [2, first?.id, 4]);

  await decide(await atHub(await another(), '41000001', 'Pushpa Thakur', 'Sunita Markam'), woman);
  assert.deepEqual(
    (await hers()).map(({ approvedLevelId }) => approvedLevelId),
    [8, 1],
  );

  await openTab(phone, 'CBAC List');
  await phone.goOffline();
  await phone.press('Follow-up');
  await phone.page
    .getByRole('button', { name: phone.say('Try again') })
    .last()
    .waitFor();
  await phone.shot('offline');
});

story(
  'in town, the cards open the plain page, whose answers are rejected, corrected and approved',
  async (phone, another) => {
    const worker = '62000001';
    await phone.signIn(worker);
    await phone.switchLanguage();
    const { onServer } = await household(phone, worker);
    const head = String((await onServer('family'))[0]?.name);

    await phone.openScreen('CBACFormListScreen');
    await phone.see(head);
    await phone.page.getByRole('textbox', { name: 'Search' }).last().fill(head.toLowerCase());
    await phone.page.getByRole('button', { name: 'Open', exact: true }).nth(1).waitFor({ state: 'detached' });
    await phone.shot('card-list');
    await phone.press('Open');
    await phone.see('Profile Details');
    assert.equal(await phone.page.getByRole('tab').count(), 7);
    await phone.pick('Gender', 'Female');
    await openTab(phone, 'B2 : Women only');
    await phone.choose('Lump in the breast', 'Yes');
    await phone.shot('plain-b2');
    await submit(phone);
    await phone.answer('Please Select the Financial Year');
    await phone.pick('Financial Year');
    await phone.pick('Month');
    await openTab(phone, 'Counselling');
    await phone.shot('plain-total');
    await phone.press('Submit');
    await saved(phone);
    const plain = (await onServer('cbac')).at(-1);
    assert.deepEqual([plain?.bnfName, plain?.partBScore], [head, 1]);
    const sathi = await atHub(await another(), '53000001', 'Shabana Khan');
    await decide(sathi, head, 'Ask about the lump again');
    await phone.press('Back');
    await phone.openScreen('CBACFormFamilyListScreen');
    await openTab(phone, 'CBAC List');
    await phone.see('Rejected');
    await phone.page.getByRole('button', { name: 'Update CBCA' }).last().click();
    await openTab(phone, 'B2 : Women only');
    await phone.choose('Lump in the breast', 'No');
    await submit(phone);
    await saved(phone);
    const corrected = (await onServer('cbac')).at(-1);
    assert.deepEqual([corrected?.id, corrected?.partBScore], [plain?.id, 0]);
    await decide(sathi, head);
    await decide(await atHub(await another(), '42000001', 'Shabana Khan'), head);
    assert.equal((await onServer('cbac')).at(-1)?.approvedLevelId, 8);
  },
);

story('without network, the fixed form can be filled, and is sent later', async (phone) => {
  const worker = '62000001';
  await phone.signIn(worker);
  await phone.switchLanguage();
  const { onServer } = await household(phone, worker);
  await phone.openScreen('RiskAssessmentScreen');
  await phone.page.getByRole('radiogroup', { name: 'Do you consume a alcohol daily' }).waitFor();
  await phone.goOffline();
  await phone.press('Back');
  // Without network the index of screens finds no family to open the page with.
  await phone.type('Search', 'CBACRegistrationPage');
  await phone.press('CBACRegistrationPage');
  await phone.see('Card View');
  await phone.see('No Internet connection');
  await phone.press('Back');
  await phone.openScreen('CBACFormScreen');
  await takeOffered(phone, 'Visit Date');
  await phone.shot('fixed');
  for (const field of ['Name of Korvel', 'Name of MPW/ANM', 'Health Sub-Centre', 'PHC/UPHC', 'Address']) {
    await phone.type(field, 'Rampur');
  }
  await phone.type('Beneficiary Name', 'Sita Bai');
  await phone.type('Aadhaar Number', '234567890135');
  await phone.type('Contact Number', '9876501235');
  await takeOffered(phone, 'Date of Birth');
  await phone.type('Age', '41');
  await phone.type('Name of the scheme', 'None');
  for (const field of ['Ward', 'Family ID', 'Gender', 'Do you smoke', 'Measurement of waist'])
    await phone.pick(field);
  await phone.pick('What is your age?', '40 to 49');
  await phone.shot('fixed-a');
  for (const box of ['Firewood', 'LPG', 'Kerosene', 'Firewood']) {
    await phone.page.getByRole('checkbox', { name: box }).click();
  }
  await phone.shot('fixed-c');
  await phone.see('PHQ 2: Anyone with');
  for (const no of await phone.page.getByRole('radio', { name: 'No', exact: true }).all()) {
    await no.dispatchEvent('click');
  }
  await phone.press('Save');
  await phone.answer('Offline Record inserted successfully');
  await phone.goOnline();
  await phone.press('Back');
  await phone.openMenu();
  await phone.press('Sync Data');
  await phone.see('waiting on this phone');
  await phone.press('Sync Data');
  await phone.see('Everything has been sent');
  const sent = (await onServer('cbacFixedForms')).map((one) => [
    one.what_your_age,
    one.cooking_fuel,
    one.eyelid,
  ]);
  assert.deepEqual(sent, [[3, ['Kerosene ', 'LPG'], 'No']]);
});
