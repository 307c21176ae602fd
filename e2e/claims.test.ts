import assert from 'node:assert/strict';

import { financialYearOf } from '../demo-server/lists';

import { story, type Phone } from './harness';
import { sendAll } from './household';
import { markDecision, saved } from './steps';

const lastYear = `${financialYearOf(new Date()) - 1}-`;
const inHindi: Record<string, string> = {
  April: 'अप्रैल',
  May: 'मई',
  'Malaria slide': 'मलेरिया की स्लाइड',
  Rejected: 'नामंज़ूर',
};
const named = (phone: Phone, name: string) => (phone.language === 'hi' ? inHindi[name]! : name);

const slides = (phone: Phone) =>
  phone.page.getByRole('group', { name: `2.2.1 ${named(phone, 'Malaria slide')}` });
const count = (phone: Phone) => slides(phone).getByLabel(phone.say('Claimed Count'));
const total = (phone: Phone, amount: number) => phone.see(`${phone.say('Total')}: ₹ ${amount}`);

async function begin(phone: Phone, month: string) {
  await phone.press('Add');
  await phone.pick('Year', lastYear);
  await phone.pick('Month', named(phone, month));
}

async function throughEntryForms(phone: Phone) {
  await phone.openMenu();
  await phone.press('Entry Forms');
  await phone.open('Incentives Registration Form');
}

const waiting = (phone: Phone, all: number, pending: number) =>
  phone.page
    .getByRole('button')
    .filter({ hasText: new RegExp(`${phone.say('Incentives Registration Form')}${all}${pending}\\D`) });

/** Decides on a claim from the hub, where one more waits after it. */
async function decide(phone: Phone, amount: number, reason?: string) {
  await waiting(phone, 7, 2).click();
  await phone.open(named(phone, 'April'));
  await total(phone, amount);
  await slides(phone).waitFor();
  assert.equal(await count(phone).count(), 0);
  await markDecision(phone, reason);
  await phone.shot('decision');
  await phone.press('Submit');
  await phone.answer(reason ? 'Record Rejected successfully' : 'Record Approved successfully');
  await waiting(phone, 7, 1).waitFor();
}

story('a claim is capped, rejected, corrected and approved', async (worker, another) => {
  await worker.signIn('61000001');
  await worker.open('Incentives Registration Form');
  await begin(worker, 'April');
  await total(worker, 500);
  await worker.shot('rows');
  await slides(worker)
    .getByRole('button', { name: worker.say('Remarks') })
    .click();
  await worker.see('System Generated Count');
  await worker.shot('remarks');
  await worker.page.getByText(worker.say('close'), { exact: true }).click();
  assert.equal(await worker.page.getByText('कालाज़ार').count(), 0);
  await count(worker).fill('25');
  await worker.answer(`${worker.say('You Can not Enter More Than')} 20.`);
  await total(worker, 800);
  await worker.shot('capped');

  // The claim is her pay: a typed "2.5" must become neither 25 nor 0.
  await count(worker).fill('');
  await count(worker).pressSequentially('2.5');
  assert.equal(await count(worker).inputValue(), '2.5');
  await worker.press('Save');
  await worker.answer('Please enter a whole number');
  await worker.shot('fraction');
  await count(worker).fill('१९');
  await total(worker, 785);

  // 20 stood in an earlier draft already.
  await worker.hasDraft('":"19"');
  await worker.start();
  await worker.open('Incentives Registration Form');
  await worker.press('Add');
  await worker.answer(
    'You had not finished this form. Do you want to go on with what you typed?',
    'Go on with it',
  );
  await total(worker, 785);
  await count(worker).fill('20');
  await total(worker, 800);

  await worker.goOffline();
  await worker.press('Save');
  await worker.answer('This can only be saved with a network. What you typed is still here.');
  assert.equal(await count(worker).inputValue(), '20');
  await worker.goOnline();
  await worker.press('Save');
  await saved(worker);
  await worker.see('800');
  await worker.shot('list');
  await begin(worker, 'April');
  await worker.answer('The incentive for the selected year and month is already available');
  await worker.press('Back');
  await worker.page.getByRole('alert').getByRole('button').last().click();

  const sathi = await another();
  await sathi.signIn('51000001');
  await sathi.press('Approval');
  await sathi.open('Sunita Markam');
  await decide(sathi, 800, 'स्लाइड ज़्यादा लिखी हैं');

  await worker.press('Notifications');
  await worker.see('कोरवेल साथी ने नामंज़ूर किया');
  await worker.press('Back');
  // The rejected claim stands in the list at once. Why, the list of claims does not tell.
  const cameBack = worker.page
    .getByRole('button')
    .filter({ hasText: named(worker, 'April') })
    .filter({ hasText: worker.say('Rejected') });
  await cameBack.waitFor();
  await worker.shot('came-back');
  await cameBack.click();
  await total(worker, 800);
  await worker.page.getByText(worker.say('Rejected')).last().waitFor();
  await worker.shot('rejected');
  await count(worker).fill('12');
  await total(worker, 680);
  await worker.press('Update');
  await saved(worker);

  await sathi.press('Back');
  await sathi.open('Sunita Markam');
  await decide(sathi, 680);
  const block = await another();
  await block.signIn('41000001');
  await block.press('Approval');
  await block.open('Pushpa Thakur');
  await block.open('Sunita Markam');
  await decide(block, 680);
});

story(
  'in a town a Korvel Sathi claims for a worker at its rates; an older registration waits offline',
  async (sathi, another) => {
    await sathi.signIn('53000001');
    await sathi.switchLanguage();
    await throughEntryForms(sathi);
    await sathi.open('Shabana Khan');
    await begin(sathi, 'April');
    await total(sathi, 360);
    await count(sathi).fill('12');
    await total(sathi, 480);
    await sathi.shot('english');
    await sathi.press('Save');
    await saved(sathi);
    await sathi.see('480');
    await sathi.start();
    await sathi.press('Approval');
    await sathi.open('Shabana Khan');
    await decide(sathi, 480);

    const block = await another();
    await block.signIn('42000001');
    await block.press('Approval');
    await block.open('Shabana Khan');
    await decide(block, 480);

    const worker = await another();
    await worker.signIn('62000001');
    await worker.goOffline();
    await throughEntryForms(worker);
    await worker.page.getByRole('button', { name: worker.say('Try again') }).waitFor();
    await worker.shot('offline');
    await worker.pick('Approval Status', named(worker, 'Rejected'));
    // The notice under the months has half the width: its button stays on the screen.
    await worker.press('Add');
    await worker.pick('Year');
    const again = worker.page.getByRole('button', { name: worker.say('Try again') });
    await again.nth(1).waitFor();
    await worker.shot('offline-form');
    const { x = 0, width = 0 } = (await again.last().boundingBox()) ?? {};
    assert.ok(x && x + width <= 360);
    await worker.start();
    await worker.openScreen('IncentivesListPage');
    await worker.press('Add');
    await worker.type('Incentive Amount', '450');
    await worker.shot('older-form');
    await worker.press('Save');
    await worker.answer('Record inserted successfully');
    await worker.see('Not sent yet');
    await worker.shot('older-list');
    await worker.goOnline();
    await worker.start();
    await sendAll(worker, 1);
    const hers: { incentiveAmount: number }[] = await worker
      .other()
      .demo('records?kind=incentive&userCode=62000001');
    assert.deepEqual(
      [450, 480].map((amount) => hers.filter((one) => one.incentiveAmount === amount).length),
      [1, 1],
    );
  },
);
