import assert from 'node:assert/strict';

import { story, type Phone } from './harness';
import { sendAll } from './household';
import { mark, markDecision, openHub } from './steps';

const cards = (phone: Phone) =>
  phone.page.getByRole('button').filter({ hasText: `${phone.say('Month')} : ` });
const monthsAgo = (months: number) => {
  const today = new Date();
  return new Date(today.getFullYear(), today.getMonth() - months, 1).toLocaleString('en', { month: 'long' });
};
/** No seeded report is of this month, in any year. */
const FREE = monthsAgo(6);
const YEAR = '2022-23';

/** A cell of a grid, by the beginning of its row's title and its column. */
const cell = (phone: Phone, row: string, column: string) =>
  phone.page.locator(`[aria-label^="${row}"][aria-label*=", ${phone.say(column)}"]`);

async function begin(phone: Phone): Promise<void> {
  await phone.pick('Select Year', YEAR);
  await phone.pick('Select Month', FREE);
}

async function confirmZero(phone: Phone, ...questions: number[]): Promise<void> {
  const asked = phone.say('Q. No. {{question}} total is 0. Do you want to Submit?');
  for (const question of questions) await phone.answer(asked.replace('{{question}}', String(question)));
}

/** Opens the row of the approval hub that counts this kind of report. */
const hubRow = (phone: Phone, kind: string) =>
  phone.page
    .getByRole('button')
    .filter({ hasText: new RegExp(`${phone.say(kind)}\\d`) })
    .click();

story(
  'a Korvel Sathi reports on newborns without network, and the block approves',
  async (sathi, another) => {
    await sathi.signIn('51000001');
    await sathi.press('HBNC');
    await cards(sathi).nth(2).waitFor();
    await sathi.goOffline();
    await sathi.press('Add');
    await sathi.press('Save');
    await sathi.answer('Please select year');
    await begin(sathi);
    await sathi.shot('hbnc-top');
    const counts = await sathi.page.locator('input[maxlength="4"]').all();
    assert.equal(counts.length, 25);
    for (const count of counts) await count.fill('0');
    await sathi.type('Live births in the Korvel catchment area (Home/Institution)', '4');
    const preterm = cell(
      sathi,
      sathi.say('No. of Preterm (Less than 8 Month 14 Days) Newborn'),
      'Identified',
    );
    await preterm.fill('5');
    await sathi.press('Save');
    await sathi.answer(
      "Value can't be greater than live births in the korvel catchment area (Home/Instuition)",
    );
    await sathi.shot('hbnc-wrong');
    await preterm.fill('4');
    await sathi.press('Save');
    await sathi.answer('Offline Record inserted successfully');
    await sathi.shot('hbnc-list');
    await sathi.open(FREE);
    await sathi.type('SNCU discharges followed up', '1');
    await sathi.press('Update');
    await sathi.answer('Record updated successfully');
    await sathi.goOnline();
    await sathi.press('Back');
    await sendAll(sathi, 1);
    await sathi.openMenu();
    await sathi.press('Home');
    await sathi.press('HBNC');
    await cards(sathi).nth(3).waitFor();
    assert.equal(
      await cards(sathi)
        .filter({ hasText: sathi.say(FREE) })
        .count(),
      1,
    );

    const block = await another();
    await block.signIn('41000001');
    await block.switchLanguage();
    await openHub(block, 'Pushpa Thakur', 'Pushpa Thakur');
    await hubRow(block, 'HBNC');
    await block.shot('pending');
    await block.open(FREE);
    await block.see('SNCU discharges followed up: 1');
    await markDecision(block);
    await block.press('Submit');
    await block.answer('Record approved successfully');
  },
);

story('a report on young children is rejected and corrected', async (sathi, another) => {
  await sathi.signIn('51000001');
  await sathi.press('HBYC');
  await sathi.press('Add');
  await begin(sathi);
  const type = (question: number, age: number, count: string) =>
    cell(sathi, `${question}. `, `${age} Month`).fill(count);
  await type(1, 6, '7');
  await type(1, 12, '3');
  await cell(sathi, '1. ', 'Total').getByText('10').waitFor();
  await type(2, 6, '5');
  await sathi.shot('hbyc-grid');
  for (const question of [3, 4, 5, 6, 7, 8, 9, 10, 11]) await type(question, 6, '3');
  await sathi.press('Save');
  await sathi.answer('9 & 10');
  await type(10, 6, '2');
  await sathi.press('Save');
  await confirmZero(sathi, 12, 13);
  await sathi.answer('Record inserted successfully');

  const block = await another();
  await block.signIn('41000001');
  await block.switchLanguage();
  await openHub(block, 'Pushpa Thakur', 'Pushpa Thakur');
  await hubRow(block, 'HBYC');
  await block.open(FREE);
  await mark(block, 'Reject');
  await block.press('Submit');
  await block.answer('Please Enter Reject Reason');
  await block.type('Reject Reason', 'सवाल 13 भरें');
  await block.shot('hbyc-decision');
  await block.press('Submit');
  await block.answer('Record rejected successfully');

  await sathi.press('Back');
  await sathi.press('Notifications');
  // Other reports had come back before: this one alone is meant.
  await sathi.see(`बीएएफ ने नामंज़ूर किया · ${sathi.say(FREE)} ${YEAR}`);
  await sathi.see('सवाल 13 भरें');
  await sathi.shot('bell');
  await sathi.press('Back');
  await sathi.press('HBYC');
  await cards(sathi)
    .filter({ hasText: sathi.say(FREE) })
    .filter({ hasText: 'नामंज़ूर' })
    .click();
  await sathi.see('सवाल 13 भरें');
  await sathi.shot('hbyc-rejected');
  await type(13, 6, '2');
  await sathi.press('Update');
  await confirmZero(sathi, 12);
  await sathi.answer('Record inserted successfully');

  await sathi.press('Back');
  await sathi.openScreen('HomeBasedChildContainer');
  await cell(sathi, '1. ', '3 Month').pressSequentially('12');
  await cell(sathi, '1. ', 'Total').getByText('12').waitFor();
  await sathi.shot('older-grid');
  await type(13, 15, '99');
  await sathi.answer("Value can't be greater than number of korvel");
});

story('in a town the UCF decides on both reports', async (ucf) => {
  await ucf.signIn('42000001');
  await ucf.press('Approval');
  await ucf.type('Search', 'Farida');
  await ucf.shot('ucf-people');
  await ucf.open('Farida Begum');
  await hubRow(ucf, 'HBYC');
  await cards(ucf).click();
  await markDecision(ucf);
  await ucf.shot('ucf-hbyc');
  await ucf.press('Submit');
  await ucf.answer('Record approved successfully');
  await hubRow(ucf, 'HBNC');
  await cards(ucf).click();
  await markDecision(ucf);
  await ucf.press('Submit');
  await ucf.answer('Record approved successfully');
});

story(
  'a worker only reads the HBYC grid, and enters home visits to one household',
  async (worker, another) => {
    await worker.signIn('61000001');
    await worker.press('HBYC');
    await cards(worker).click();
    await cell(worker, '1. ', 'Total').getByText('20').waitFor();
    assert.equal(await worker.page.locator('input[maxlength="4"]').count(), 0);
    await worker.press('Back');
    await worker.press('Back');

    await worker.goOffline();
    await worker.press('HBYC Home Visit by Household');
    await worker.press('Add');
    await worker.type('Tola Name', 'Naya Para');
    await worker.type('Head Member in The Family', 'Kamla Bai');
    await worker.type('Mobile Number', '9876501234');
    await worker.type('Aadhaar Number', '234567890124');
    for (const field of ['Religion', 'Caste']) await worker.pick(field);
    const weight = 'If yes then mention the weight recoreded in the MCP Card (kg)';
    const height = 'If yes, then mention the length/height recoreded in MCP Card (cm.)';
    for (const field of ['No. of Female in the Family', weight, weight, height])
      await worker.press(`${worker.say('One more')}: ${worker.say(field)}`);
    // Ten less stops at 0, and 70 cm are seven presses.
    for (const button of ['Ten less', ...Array<string>(7).fill('Ten more')])
      await worker.press(`${worker.say(button)}: ${worker.say(height)}`);
    await worker.pick(
      'If yes, then according to the MCP card mention the cetogary in which child falls (green, yellow & red)',
      'Yellow',
    );
    await worker.choose('Whether the AWW record length/height according to the weight (yes/no)', 'Yes');
    await worker.shot('visit');
    await worker.choose('Discussion on other government schemes.', 'No');
    await worker.page.getByRole('checkbox').click();
    await worker.press('Save');
    await worker.answer('Record inserted successfully');
    await worker.see('Kamla Bai');
    await worker.goOnline();
    await worker.press('Back');
    await sendAll(worker, 1);
    const [household] = (await worker.other().demo('records?kind=family&userCode=61000001')).slice(-1);
    assert.deepEqual([household.mcpWeight, household.mcpHeight], [2, 70]);
    await worker.openMenu();
    await worker.press('Home');
    await worker.press('Family Registration');
    await worker.see('Kamla Bai');
    await worker.press('Back');

    await worker.openScreen('HbycHomeVisitListScreen');
    await worker.page
      .getByText(/\*\d{4}$/)
      .first()
      .waitFor();
    await worker.shot('visit-list');
    await worker.open('Kamla Bai');
    await worker.see('Yellow');
    assert.equal(await worker.page.getByLabel(worker.say('Total Members in the family')).inputValue(), '1');

    // Her Korvel Sathi picks her, and enters the next visit to the same household.
    const sathi = await another();
    await sathi.signIn('51000001');
    await sathi.press('HBYC Home Visit by Household');
    await sathi.open('Sunita Markam');
    await sathi.shot('visits-of-worker');
    await sathi.open('Kamla Bai');
    await sathi.choose('Discussion on other government schemes.', 'Yes');
    await sathi.type('Reason for Uploading instead of Korvel', 'फ़ोन खराब है');
    await sathi.press('Save');
    await sathi.answer('Record inserted successfully');
    await sathi.see('Kamla Bai');
    const families = await worker.other().demo('records?kind=family&userCode=61000001');
    const hers = families.filter(({ name }: { name: string }) => name === 'Kamla Bai');
    assert.deepEqual(
      hers.map((one: typeof household) => [one.id, one.mcpHeight, one.otherSchemesDiscussed]),
      [[household.id, 70, true]],
    );
    assert.deepEqual(await worker.other().demo('records?kind=family&userCode=51000001'), []);
  },
);

story('for a picked worker, a new HBYC report is hers and a new HBNC report is not', async (sathi) => {
  const reports = async (kind: string, userCode: string) =>
    (await sathi.other().demo(`records?kind=${kind}&userCode=${userCode}`)).length;
  await sathi.signIn('51000001');
  await sathi.openScreen('HomeBasedChildScreen');
  await begin(sathi);
  for (const count of await sathi.page.locator(`input[aria-label$="${sathi.say('6 Month')}"]`).all())
    await count.fill('1');
  await cell(sathi, '2. ', '6 Month').fill('2');
  await sathi.type('Reason for Uploading instead of Korvel', 'फ़ोन खराब है');
  await sathi.press('Save');
  await sathi.answer('Record inserted successfully');
  await cards(sathi)
    .filter({ hasText: sathi.say(FREE) })
    .waitFor();
  assert.deepEqual([await reports('hbyc', '61000001'), await reports('hbyc', '51000001')], [2, 3]);
  const hers = await sathi.other().demo('records?kind=hbyc&userCode=61000001');
  assert.match(JSON.stringify(hers), /"workingReasonOnbehalfOthers":"फ़ोन खराब है"/);

  await sathi.start();
  await sathi.isHome();
  await sathi.openScreen('HouseBaseScreen');
  await begin(sathi);
  for (const count of await sathi.page.locator('input[maxlength="4"]').all()) await count.fill('0');
  // The server may refuse a report for one that this phone does not know: then the list comes anew.
  const message = 'इस महीने की रिपोर्ट पहले से है';
  await sathi.other().demo('faults', { method: 'saveHbncReg', kind: 'refuse', message });
  const listed = sathi.page.waitForResponse(/getHbncListById/);
  await sathi.press('Save');
  await sathi.answer(message);
  await listed;
  await sathi.press('Save');
  await sathi.answer('Record inserted successfully');
  await cards(sathi)
    .filter({ hasText: sathi.say(FREE) })
    .waitFor();
  assert.deepEqual([await reports('hbnc', '61000001'), await reports('hbnc', '51000001')], [1, 4]);
});
