import assert from 'node:assert/strict';

import { addVaccine, pickVaccinationDate } from './child';
import { story, type Phone } from './harness';
import { sendAll } from './household';
import { goHome, mark, markDecision } from './steps';

const worker = '61000001';
const TILE = 'Child Vaccination';

interface Saved {
  id: number;
  beneficiaryName: string;
  approvedLevelId: number;
  childId: number;
  wardId: number | null;
  sessionName: string | null;
  workingReasonOnbehalfOthers: string | null;
  vaccinList: { vaccineName: string; vaccinationDate: string }[];
  tolaName: string;
}

const onServer = (phone: Phone, userCode = worker): Promise<Saved[]> =>
  phone.other().demo(`records?kind=childVaccination&userCode=${userCode}`);
const vaccinesOf = async (phone: Phone, child: string) =>
  (await onServer(phone))
    .filter(({ beneficiaryName }) => beneficiaryName === child)
    .map(({ vaccinList }) => vaccinList.map(({ vaccineName }) => vaccineName));

const tab = (phone: Phone, name: string) => phone.page.getByRole('tab', { name: phone.say(name) }).click();
const row = (phone: Phone, child: string, vaccine: string) =>
  phone.page.getByRole('button').filter({ hasText: child }).filter({ hasText: vaccine }).first();

const replyOnce = (phone: Phone, method: string, data: unknown) =>
  phone.other().demo('faults', { method, kind: 'reply', body: { status: 'OK', data } });

story('vaccines are entered for a child, with and without network, and stand in the grid', async (phone) => {
  const { page } = phone;
  await phone.signIn(worker);
  await phone.openMenu();
  await phone.press('Entry Forms');
  await phone.press(TILE);
  await phone.pick('Select Child', 'Kabir');
  await addVaccine(phone, 'बीसीजी', true);
  await phone.pick('Vaccine Range', '6 हफ़्ते');
  await addVaccine(phone, 'ओपीवी 1');
  await phone.shot('form');
  await phone.type('Tola Name', 'Naya Para');
  await page.getByText(`${phone.say('Tola of the family')}: Upar Para`).scrollIntoViewIfNeeded();
  await phone.shot('tola');
  await phone.press('Save');
  await phone.answer('Record inserted successfully');
  await page.getByRole('checkbox', { name: phone.say('View All Vaccines') }).click();
  for (const vaccine of ['बीसीजी', 'ओपीवी 1'])
    await page.getByLabel(`${phone.say('Vaccine done')}: ${vaccine}`).waitFor();
  await phone.shot('saved');
  await phone.goOffline();
  await addVaccine(phone, 'रोटावायरस 1');
  await phone.press('Save');
  await phone.answer('Offline Record Inserted successfully');
  await phone.see('Not sent yet');
  await phone.shot('records');
  await tab(phone, 'Vaccine Dashboard');
  await phone.see('Try again');
  await phone.shot('grid-offline');
  await phone.goOnline();
  await page
    .getByLabel(`बीसीजी: ${phone.say('Vaccine done')}`)
    .first()
    .waitFor();
  // The grid draws the columns out of sight last.
  await page.getByRole('img', { name: 'खसरा रूबेला 1' }).first().waitFor();
  await phone.shot('grid');
  await page.mouse.move(200, 500);
  await page.mouse.wheel(400, 0);
  await phone.shot('grid-scrolled');

  // Of many children, only those in view are drawn.
  const rowsOf = (childId: number) =>
    Array.from({ length: 15 }, (_, vaccineId) => ({
      childId,
      childName: 'Munna',
      vaccineId,
      vaccineName: `V${vaccineId}`,
      vaccineRange: 'A',
      isVaccinated: 'true',
    }));
  const data = Object.fromEntries(Array.from({ length: 300 }, (_, place) => [place + 1, rowsOf(place + 1)]));
  await replyOnce(phone, 'getVaccinesOverviewDetails', data);
  await phone.open(' – ');
  await phone.shot('filter');
  await phone.press('Submit_filter');
  await page.getByText('Munna').first().waitFor();
  assert.ok((await page.getByText('Munna').count()) < 30);
  await phone.press('Back');
  await phone.press('Back');
  await sendAll(phone, 1);
  assert.deepEqual(await vaccinesOf(phone, 'Kabir'), [['BCG', 'OPV 1'], ['Rotavirus 1']]);
  // What she has corrected of the child is in the second record, too.
  const ofKabir = (await onServer(phone)).filter(({ beneficiaryName }) => beneficiaryName === 'Kabir');
  assert.deepEqual(
    ofKabir.map(({ tolaName }) => tolaName),
    ['Naya Para', 'Naya Para'],
  );
});

story('vaccines of a session are entered by their counts, which can be of any month', async (phone) => {
  const { page } = phone;
  await phone.signIn(worker);
  await phone.press(TILE);
  await tab(phone, 'Vaccine Overview');
  await phone.type('Session Name', 'Mangalvar');
  await phone.shot('overview');
  const line = page.getByRole('button').filter({ hasText: 'खसरा रूबेला 1' });
  const missing = Number((await line.innerText()).split(/\n+/)[1]);
  await line.click();
  await phone.press('Submit');
  await phone.answer('Please select child to submit');
  for (const place of [0, 1, 2]) await page.getByRole('checkbox').nth(place).click();
  await phone.shot('session');
  await phone.other().demo('faults', { method: 'saveChildVaccinationReg', kind: 'refuse' });
  await phone.press('Submit');
  await phone.answer('Are you sure about to add');
  await page
    .getByRole('alert')
    .filter({ hasText: /\(\d+\): / })
    .getByRole('button')
    .click();
  assert.equal(await page.getByRole('checkbox', { checked: true }).count(), 1);
  await phone.press('Submit');
  await phone.answer('Are you sure about to add');
  await phone.answer('Record inserted successfully');
  await line
    .getByText(String(missing - 3), { exact: true })
    .first()
    .waitFor();
  await phone.shot('counts');
  assert.equal((await onServer(phone)).filter(({ sessionName }) => sessionName === 'Mangalvar').length, 3);

  // Last year's May, and then the whole of that year.
  const year = new Date().getFullYear() - (new Date().getMonth() < 3 ? 2 : 1);
  await phone.open(' – ');
  await phone.pick('Current Year', `${year}-`);
  await phone.pick('Month', 'मई');
  await phone.shot('months');
  await phone.press('Submit_filter');
  await phone.open(`01-05-${year} – 31-05-${year}`);
  await phone.pick('Month', 'सभी');
  await phone.press('Submit_filter');
  await phone.see(`01-04-${year} – 31-03-${year + 1}`);
});

story('vaccines are entered from the due lists, with and without network', async (phone) => {
  const { page } = phone;
  await phone.signIn(worker);
  await phone.press(TILE);
  await phone.press('Vaccines Due List');
  await phone.press('Children due for all vaccines');
  await phone.see('Children Due for Vaccines');
  await page
    .getByRole('button', { name: phone.say('Add vaccine') })
    .first()
    .waitFor();
  await phone.shot('all-due');
  await phone.press('Back');
  await row(phone, '6 हफ़्ते', 'पेंटावेलेंट 1').waitFor();
  await phone.shot('due');
  await row(phone, '6 हफ़्ते', 'ओपीवी 1').click();
  await page
    .getByRole('button', { name: phone.say('Vaccine Information') })
    .first()
    .click();
  await phone.see('Given Vaccines');
  await page.locator('[aria-modal=true]').getByText('Upar Para').waitFor();
  await phone.shot('child');
  await phone.press('close');
  await phone.shot('children');
  const addFirst = () =>
    page
      .getByRole('button', { name: phone.say('Add vaccine') })
      .first()
      .click();
  await addFirst();
  await phone.type('Session Name', 'Budhvar');
  await pickVaccinationDate(phone);
  await phone.shot('due-confirm');
  await phone.press('Submit');
  await phone.answer('Record inserted successfully');
  await phone.goOffline();
  await addFirst();
  await phone.press('Submit');
  await phone.answer('Offline Record Inserted successfully');
  await phone.see('Not sent yet');
  await phone.goOnline();
  await phone.press('Back');
  await sendAll(phone, 1);
  const session = (await onServer(phone)).filter(({ sessionName }) => sessionName === 'Budhvar');
  assert.deepEqual(
    session.map(({ vaccinList }) => vaccinList.length),
    [1, 1],
  );
});

story(
  'a vaccine is taken out before the save, and out of a record that the server refused',
  async (phone) => {
    const { page } = phone;
    const edit = (vaccine: string) => phone.press(`${phone.say('Edit vaccine')}: ${vaccine}`);
    await phone.signIn(worker);
    await phone.press(TILE);
    await phone.press('Add');
    await phone.pick('Select Child', 'Kabir');
    await page.getByRole('checkbox', { name: phone.say('View All Vaccines') }).click();
    // The second dose is only due in half a year.
    assert.equal(await page.getByRole('button', { name: /: खसरा रूबेला 2$/ }).count(), 0);
    await addVaccine(phone, 'बीसीजी', true);
    for (const vaccine of ['ओपीवी 1', 'रोटावायरस 1']) await addVaccine(phone, vaccine);
    await edit('रोटावायरस 1');
    await phone.shot('take-out');
    await phone.press('Take the vaccine out');
    await phone.goOffline();
    await phone.press('Save');
    await phone.answer('Offline Record Inserted successfully');

    const body = { status: 'EXPECTATION_FAILED', message: 'बीसीजी पहले ही लग चुका है।' };
    await phone.other().demo('faults', { method: 'saveChildVaccinationReg', kind: 'reply', body });
    await phone.goOnline();
    await phone.press('Back');
    await phone.openMenu();
    await phone.press('Sync Data');
    await phone.press('Sync Data');
    await phone.see(body.message);
    await goHome(phone);
    await phone.press(TILE);
    await row(phone, body.message, 'बीसीजी').click();
    await edit('बीसीजी');
    await phone.press('Take the vaccine out');
    await phone.shot('taken-out');
    await phone.press(`${phone.say('Add vaccine')}: बीसीजी`);
    await phone.press('close');
    await phone.press('Update');
    await phone.answer('Record inserted successfully');
    assert.deepEqual(await vaccinesOf(phone, 'Kabir'), [['OPV 1']]);
  },
);

story('a record is rejected, corrected and approved at every level', async (sathi, another) => {
  await sathi.signIn('51000001');
  await sathi.switchLanguage();
  const name = 'Sunita Markam';
  const decide = async (phone: Phone, child: string, vaccine: string) => {
    await row(phone, child, vaccine).click();
    await phone.see('Approval Form');
  };
  await sathi.press('Approval');
  await sathi.open(name);
  await sathi.open(TILE);
  await tab(sathi, 'Vaccine Dashboard');
  await mark(sathi, 'Reject');
  await sathi.type('Reject Reason', 'Wrong date');
  await sathi.shot('boxes');
  await tab(sathi, 'Vaccination Records');
  await sathi.shot('pending');
  await decide(sathi, 'Riya', 'Hepatitis B');
  await sathi.shot('decision');
  await sathi.press('Submit');
  await sathi.answer('Record rejected successfully');
  const rejected = (await onServer(sathi)).find(
    (one) => one.beneficiaryName === 'Riya' && one.approvedLevelId === 9,
  )!;

  const phone = await another();
  await phone.signIn(worker);
  await phone.press(TILE);
  await row(phone, 'Wrong date', 'हेपेटाइटिस बी').click();
  await pickVaccinationDate(phone, 'Next month');
  await phone.shot('edit');
  await phone.goOffline();
  await phone.press('Submit');
  await phone.answer('This can only be saved with a network. What you typed is still here.');
  await phone.goOnline();
  await phone.press('Submit');
  await phone.answer('Record inserted successfully');
  const now = async () => (await onServer(phone)).find(({ id }) => id === rejected.id)!;
  const { vaccinList } = await now();
  assert.deepEqual(
    vaccinList.map(
      ({ vaccinationDate }, place) => vaccinationDate === rejected.vaccinList[place]?.vaccinationDate,
    ),
    [true, false],
  );

  await sathi.open(TILE);
  await decide(sathi, 'Riya', 'Hepatitis B');
  await markDecision(sathi);
  await sathi.press('Submit');
  await sathi.answer('Record approved successfully');

  const block = await another();
  await block.signIn('41000001');
  await block.press('Approval');
  await block.open('Pushpa Thakur');
  await block.open(name);
  await block.open(TILE);
  await decide(block, 'Riya', 'हेपेटाइटिस बी');
  await markDecision(block);
  await block.press('Submit');
  await block.answer('Record approved successfully');
  assert.equal((await now()).approvedLevelId, 8);
});

story('the cards lead to the whole form, where a record gets more vaccines', async (phone) => {
  await phone.signIn(worker);
  const waiting = (await onServer(phone)).find(
    (one) => one.beneficiaryName === 'Riya' && one.approvedLevelId === 1,
  )!;
  await phone.press(TILE);
  await phone.press('Full Records');
  await phone.page.getByLabel(phone.say('Search'), { exact: true }).last().fill('riya');
  await phone.shot('cards');
  await phone.page
    .getByRole('button')
    .filter({ hasText: `: ${waiting.id}` })
    .click();
  await phone.pick('Vaccine Range', '6 हफ़्ते');
  await phone.press(`${phone.say('Add vaccine')}: ओपीवी 1`);
  // The pop-up adds a vaccine as soon as it has its date.
  for (const turn of ['Previous month', 'Next month'] as const) {
    await pickVaccinationDate(phone, turn);
    await phone.answer('is added');
  }
  await phone.shot('edit-form');
  await phone.press('close');
  // As a rule several vaccines are given on one day.
  await phone.press(`${phone.say('Add vaccine')}: पेंटावेलेंट 1`);
  await pickVaccinationDate(phone);
  await phone.answer('is added');
  await phone.press('close');
  await phone.press('Update');
  await phone.answer('Record inserted successfully');
  assert.equal((await onServer(phone)).find(({ id }) => id === waiting.id)?.vaccinList.length, 4);
});

story('a Korvel Sathi gives her reason before she enters a session for a worker', async (sathi) => {
  await sathi.signIn('51000001');
  await sathi.switchLanguage();
  await sathi.press('Approval');
  await sathi.open('Sunita Markam');
  await sathi.open(TILE);
  await tab(sathi, 'Vaccine Overview');
  await sathi.open('Vitamin A 1');
  await sathi.page.getByRole('checkbox').first().click();
  await sathi.press('Submit');
  await sathi.page
    .getByRole('alert')
    .filter({ hasText: 'Please Enter Uploading instead of Korvel' })
    .getByRole('button')
    .click();
  await sathi.type('Reason for Uploading instead of Korvel', 'She is ill');
  await sathi.press('Submit');
  await sathi.answer('Are you sure about to add');
  await sathi.answer('Record inserted successfully');
  assert.equal((await onServer(sathi)).at(-1)?.workingReasonOnbehalfOthers, 'She is ill');
});

story(
  'in a town: the form, the last due child, and decisions in the form and over the due lists',
  async (phone, another) => {
    const { page } = phone;
    const urban = '62000001';
    await phone.signIn(urban);
    await phone.openScreen('ChildVaccinationDueListDashboardScreen');
    await phone.see('Given Vaccines');
    assert.equal(await page.getByText(phone.say('Age'), { exact: true }).count(), 0);
    await phone.shot('grid-child');
    await phone.press('close');
    await phone.press('Back');
    await phone.press('Back');

    await phone.press(TILE);
    await phone.press('Add');
    await phone.pick('Select Child');
    await page.getByRole('checkbox', { name: phone.say('View All Vaccines') }).click();
    await phone.shot('town-form');
    await page
      .getByRole('button', { name: `${phone.say('Add Vaccine')}: ` })
      .first()
      .click();
    await pickVaccinationDate(phone);
    await phone.press('Submit_picker');
    await phone.answer('is added');
    assert.equal(await page.getByLabel(phone.say('Tola Name')).count(), 0);
    await phone.press('Save');
    await phone.answer('Record inserted successfully');
    assert.ok((await onServer(phone, urban)).at(-1)!.wardId);
    await phone.press('Back');

    await phone.press('Vaccines Due List');
    const [{ childId, beneficiaryName }] = (await onServer(phone, urban)) as [Saved];
    const due = { childId, childName: beneficiaryName, vaccineId: 13, vaccineName: 'Measles Rubella 2' };
    await page.getByRole('button').filter({ hasText: 'खसरा रूबेला 2' }).waitFor();
    await replyOnce(phone, 'getVaccinesDueListDetails', { 13: [due] });
    await phone.open('खसरा रूबेला 2');
    await phone.press('Add vaccine');
    await pickVaccinationDate(phone);
    await phone.press('Submit');
    await phone.answer('Record inserted successfully');
    await page.getByRole('button', { name: phone.say('Children due for all vaccines') }).waitFor();
    const entered = (await onServer(phone, urban)).at(-1)!;
    assert.ok(entered.wardId);
    const level = async () => (await onServer(phone, urban)).at(-1)!.approvedLevelId;

    const sathi = await another();
    await sathi.signIn('53000001');
    await sathi.press('Approval');
    await sathi.open('Shabana Khan');
    await replyOnce(sathi, 'getChildVaccListById', [entered]);
    await sathi.open(TILE);
    await sathi.press('Full Records');
    await sathi.open(beneficiaryName);
    // Her vaccine is none of those at birth.
    await sathi.page.getByLabel(`${sathi.say('Vaccine done')}: खसरा रूबेला 2`).waitFor();
    await markDecision(sathi);
    await sathi.shot('form-decision');
    await sathi.press('Submit');
    await sathi.answer('Record approved successfully');
    const passed = await level();
    assert.notEqual(passed, entered.approvedLevelId);

    const ucf = await another();
    await ucf.signIn('42000001');
    await replyOnce(ucf, 'getChildVaccListById', [entered]);
    await ucf.openScreen('ChildVaccinationDueListDetailsScreen');
    await markDecision(ucf);
    await ucf.shot('children-decision');
    // A refused approval leaves the screen.
    await ucf.other().demo('faults', { method: 'sendFormApproval', kind: 'refuse' });
    await ucf.press('Submit');
    await ucf.page.getByRole('alert').getByRole('button').click();
    await ucf.page.getByText(ucf.say('Children Due for Vaccines')).waitFor({ state: 'hidden' });
    assert.equal(await level(), passed);
    await replyOnce(ucf, 'getChildVaccListById', [entered]);
    await ucf.type('Search', 'ChildVaccinationDueListScreen');
    await ucf.press('ChildVaccinationDueListScreen');
    await markDecision(ucf);
    await ucf.shot('due-decision');
    await ucf.press('Submit');
    await ucf.answer('Record approved successfully');
    assert.notEqual(await level(), passed);
  },
);

story('the ANM decides on the vaccinations and births that wait for her', async (anm) => {
  await anm.signIn('81000001');
  const waiting = async (kind: string) =>
    (await anm.other().demo(`records?kind=${kind}&userCode=61000001`)).find(
      ({ approvedLevelId }: { approvedLevelId: number }) => approvedLevelId === 6,
    );
  await anm.press('Open the entry forms');
  await anm.press('Approval');
  await anm.open('Sunita Markam');
  await anm.open(TILE);
  await anm.open('बीसीजी');
  await anm.see('Approval Form');
  await markDecision(anm);
  await anm.shot('anm');
  await anm.press('Submit');
  await anm.answer('Record approved successfully');
  await anm.open('Child Birth Details');
  const { childName } = await waiting('birth');
  await anm.open(String(childName));
  await markDecision(anm, 'वज़न फिर से देखें');
  await anm.shot('anm-birth');
  await anm.press('Submit');
  await anm.answer('Record rejected successfully');
  assert.deepEqual([await waiting('birth'), await waiting('childVaccination')], [undefined, undefined]);
});
