/*
 * Drives the home visit screens as workers, supervisors and an ANM, and checks the outcome in the
 * records of the demo server as well as on the screen. Each story signs in, fills, skips or closes
 * a visit, and then reads what was stored through visitsOf. Where a decision is needed, a
 * supervisor takes it in the approval list, and after a rejection the worker's phone is started
 * anew to find the remark. The steps of a story build on each other: a visit must reach the server
 * before it can be decided on, and be rejected before it can be corrected.
 */
import assert from 'node:assert/strict';

import { answerBox, ask, decideOnVisit, fillNewborn, openSchedule } from './child';
import { story, type Phone } from './harness';
import { sendAll } from './household';
import { button } from './steps';

type Fields = Record<string, unknown>;

const closed = 'Case is Closed. No Further visit will happen for the Child.';
/**
 * If several tabs in the page bear the name, the last in document order is clicked. Without last()
 * Playwright would refuse to click an ambiguous match.
 */
const tab = (phone: Phone, name: string) =>
  phone.page
    .getByRole('tab', { name: phone.say(name) })
    .last()
    .click();

/**
 * A visit record knows its child by id, not by name, so the birth record is looked up first; of
 * two births with the same name the first counts. The result is a list, so that a caller can also
 * see whether a visit was stored twice.
 */
async function visitsOf(phone: Phone, userCode: string, child: string, day: number): Promise<Fields[]> {
  const all = (kind: string): Promise<Fields[]> =>
    phone.other().demo(`records?kind=${kind}&userCode=${userCode}`);
  const birth = (await all('birth')).find(({ childName }) => childName === child);
  return (await all('homeVisit')).filter(
    ({ childId, visitDays }) => childId === birth?.id && visitDays === day,
  );
}
/**
 * Gives undefined when the visit holds no answer to that question. The visit itself must exist, or
 * the test stops here.
 */
const answerTo = (visit: Fields | undefined, id: number) =>
  (visit?.homeVisitDetails as Fields[]).find(({ quesId }) => quesId === id)?.answer;

story('a visit is made without network, rejected, corrected and approved', async (worker, another) => {
  await worker.signIn('61000001');
  await worker.press('HBNC Home Visit');
  await worker.see('Kanha');
  await worker.shot('children');
  await openSchedule(worker, 'Kanha');
  // The visit that is due stands in view, though others come before it.
  await button(worker, 'Fill').waitFor();
  const place = await button(worker, 'Fill').boundingBox();
  await worker.shot('schedule');
  // The box is measured from the top of the viewport, so a button further down the page fails
  // although Playwright calls it visible. The lower edge must stay above 640: a button at 600
  // passes with a height of 36, but not with 40.
  assert.ok(place && place.y > 0 && place.y + place.height < 640);
  // The network goes before the form opens, so the form and its checks have to work from what the
  // phone already holds.
  await worker.goOffline();
  await worker.press('Fill');
  await worker.choose('Is the anganwadi worker present?', 'Yes');
  await worker.pick('Visit supervised by', 'एएनएम');
  await worker.shot('form');
  await worker.press('Submit');
  await worker.answer('Please enter all answers');
  // 13 is the first whole number beyond the limit of 12. The message comes on filling the box,
  // without a press of Submit.
  await answerBox(worker, 'meals').fill('13');
  await worker.answer('Value cannot be less than 0 and greater than 12');
  await fillNewborn(worker, '2299');
  for (const sign of ['limp', 'cry', 'referred'] as const) await worker.choose(ask(worker, sign), 'Yes');
  // Three answers were just set to Yes, yet the box shows 2. The same 2 is expected in the sent
  // record and in the form after the rejection.
  assert.equal(await answerBox(worker, 'signs').inputValue(), '2');
  await worker.pick(ask(worker, 'referredTo'), 'अन्य');
  await worker.type('Please enter other value', 'मिशन अस्पताल');
  await worker.shot('infection');
  await tab(worker, 'Counselling');
  await worker.choose('नाभि की देखभाल', 'Yes');
  await worker.shot('counselling');
  await worker.press('Submit');
  await worker.answer('Offline Record inserted successfully');

  await worker.open('Kanha');
  await worker.see('Not sent yet');
  await worker.shot('visits');
  await worker.open('Not sent yet');
  // The unsent visit is opened again and changed. It must be updated in place: a second insert
  // would show up below as a second record for day 28.
  await answerBox(worker, 'feeds').fill('10');
  await worker.press('Submit');
  await worker.answer('Offline Record updated successfully');
  await openSchedule(worker, 'Kanha');
  // Besides moving the row into the picture, this waits until the schedule is drawn. The count
  // below does not wait, and on an empty screen it would be 0 for the wrong reason.
  await worker.page.getByRole('group', { name: worker.say('Not sent yet') }).scrollIntoViewIfNeeded();
  await worker.shot('waiting');
  assert.equal(await button(worker, 'Fill').count(), 0);
  for (let step = 0; step < 3; step++) await worker.press('Back');
  await worker.goOnline();
  await sendAll(worker, 1);
  const [sent, twice] = await visitsOf(worker, '61000001', 'Kanha', 28);
  // No second record may exist, and the feeds changed to 10 before sending must be what arrived,
  // not the first entry.
  assert.deepEqual(
    [twice, sent?.isHighRisk, sent?.supervisedById, answerTo(sent, 36), answerTo(sent, 5)],
    [undefined, true, 2, '2', '10'],
  );

  const sathi = await another();
  await sathi.signIn('51000001');
  await sathi.press('Approval');
  await sathi.open('Sunita Markam');
  // With a remark the visit is rejected; the calls further down without one approve it.
  await decideOnVisit(sathi, 'Kanha', 'वज़न फिर से लें');

  await worker.start();
  await worker.isHome();
  await worker.press('HBNC Home Visit');
  // The remark has to show in the list of children, then at the visit of the child, where it also
  // opens the form.
  await worker.see('वज़न फिर से लें');
  await worker.shot('children-rejected');
  await worker.open('Kanha');
  await worker.see('वज़न फिर से लें');
  await worker.shot('rejected');
  await worker.open('वज़न फिर से लें');
  assert.equal(await answerBox(worker, 'signs').inputValue(), '2');
  await answerBox(worker, 'weight').fill('2500');
  // Unlike a new visit, a corrected one is not kept for later sending. The refusal must leave the
  // form as it is: the weight is not typed again before the second Submit.
  await worker.goOffline();
  await worker.press('Submit');
  await worker.answer('This can only be saved with a network. What you typed is still here.');
  await worker.goOnline();
  await worker.press('Submit');
  await worker.answer('Record inserted successfully');
  const [edited] = await visitsOf(worker, '61000001', 'Kanha', 28);
  // Question 20 is the weight, the one answer that was corrected. The rest must equal what was
  // first sent, order included.
  const others = (visit?: Fields) =>
    (visit?.homeVisitDetails as Fields[]).filter(({ quesId }) => quesId !== 20);
  assert.equal(answerTo(edited, 20), '2500');
  assert.deepEqual(others(edited), others(sent));

  await decideOnVisit(sathi, 'Kanha');
  const block = await another();
  await block.signIn('41000001');
  await block.press('Approval');
  await block.open('Pushpa Thakur');
  await block.open('Sunita Markam');
  await decideOnVisit(block, 'Kanha');
  // The record stands at level 8 only after both decisions, first the Sathi's and then the block
  // supervisor's.
  assert.equal((await visitsOf(worker, '61000001', 'Kanha', 28))[0]?.approvedLevelId, 8);
});

story('in a town a visit is missed, and a form without a schedule asks for the child', async (worker) => {
  await worker.signIn('62000001');
  await worker.switchLanguage();
  await worker.press('HBNC Home Visit');
  await openSchedule(worker, 'Golu');
  await worker.press('Not Visited');
  await worker.press('Submit');
  await worker.answer('Please select reason');
  await worker.page.getByRole('combobox').click();
  // This locator takes its text as it stands, so it relies on the switch to English above. Without
  // exact, any option containing "other", such as "Mother", would match too.
  await worker.page.getByRole('radio', { name: 'Other', exact: true }).click();
  await worker.type('Please Enter Not Visited Reason', 'Flood');
  await worker.shot('missed');
  await worker.press('Submit');
  await worker.answer('Record saved successfully');
  await worker.see('Not filled');
  await worker.shot('schedule-en');
  const [missed] = await visitsOf(worker, '62000001', 'Golu', 3);
  // A missed visit is a record as well: it carries the reason and the typed remark.
  assert.deepEqual([missed?.isHVMissed, missed?.hvReasonId, missed?.reasonRemarks], [true, 4, 'Flood']);

  // The server knows no schedule, so the form is opened without a child.
  for (let step = 0; step < 3; step++) await worker.press('Back');
  // The route is set before the screen opens, so that its first request already gets the empty
  // list.
  await worker.page.route(/getChildDetailById/, (route) =>
    route.fulfill({ json: { status: 'OK', data: [] } }),
  );
  await worker.openScreen('HbncHomeVisitScreen');
  await worker.see('Child List');
  await worker.see('Gudiya');
});

story('a case is closed by mistake, and the child is visited again', async (worker, another) => {
  await worker.signIn('62000001');
  await worker.switchLanguage();
  await worker.press('HBNC Home Visit');
  await openSchedule(worker, 'Pari', 'HBYC');
  await worker.press('Back');
  await worker.see('Visit Days');
  await worker.press('Add');
  await worker.press('Fill');
  await worker.choose('Is the child alive?', 'No');
  // Cancel must not close the case: the same answer can be given again and brings the same
  // question.
  await worker.answer(closed, 'Cancel');
  await worker.shot('young-en');
  await worker.choose('Is the child alive?', 'No');
  // Confirming saves the visit at once, without Submit, and with no answers in it.
  await worker.answer(closed);
  await worker.answer('Record inserted successfully');
  const [closing] = await visitsOf(worker, '62000001', 'Pari', 90);
  assert.deepEqual([closing?.isCaseCloser, closing?.hvStatusId, closing?.homeVisitDetails], [true, 4, []]);
  await tab(worker, 'HBYC');
  await tab(worker, 'Completed');
  await worker.see('Pari');
  await worker.shot('completed-en');

  // Closing a case is decided on like any other visit. If it was a slip, the child is visited again.
  const sathi = await another();
  await sathi.signIn('53000001');
  await sathi.press('Approval');
  await sathi.open('Shabana Khan');
  await decideOnVisit(sathi, 'Pari', 'बच्ची ज़िंदा है');
  await worker.start();
  await worker.isHome();
  await worker.press('HBNC Home Visit');
  await tab(worker, 'HBYC_children');
  await worker.open('Pari');
  await worker.open('बच्ची ज़िंदा है');
  await worker.choose('Is the child alive?', 'Yes');
  await worker.shot('alive');
  const answered = worker.page.getByRole('radio', { checked: true });
  const open = worker.page.getByRole('radiogroup').filter({ hasNot: answered, hasText: 'Q. ' });
  // The locator is evaluated anew in each round: an answered group drops out and first() moves on
  // to the next, so three open questions take three rounds. Groups that appear only after an
  // answer are caught too.
  while (await open.count()) await open.first().getByRole('radio').last().click();
  // all() takes the boxes present at this moment, so the radio groups have to be answered before.
  for (const answer of await worker.page.getByRole('textbox').all()) await answer.fill('4');
  await worker.press('Submit');
  await worker.answer('Record inserted successfully');
  const [alive] = await visitsOf(worker, '62000001', 'Pari', 90);
  // The correction keeps the id of the closing record and turns it into an ordinary visit, with
  // status 1 instead of 4.
  assert.deepEqual([alive?.id, alive?.isCaseCloser, alive?.hvStatusId], [closing?.id, false, 1]);
});

story('a Korvel Sathi fills a first visit in a town, and it is approved', async (sathi, another) => {
  await sathi.signIn('53000001');
  await sathi.press('HBNC Home Visit');
  // Listening starts before the tap, or a quick reply could be missed. It is awaited to its end
  // before the network goes, so that the list is complete for the offline part.
  const herVisits = sathi.page.waitForResponse(/getHomeVisitListById/, { timeout: 60_000 });
  await sathi.open('Shabana Khan');
  await sathi.see('Select child to check visit history');
  await (await herVisits).finished();
  await sathi.goOffline();
  await sathi.press('Back');
  await sathi.open('Shabana Khan');
  await sathi.open('Kanha');
  await sathi.see('Visit Days');
  await sathi.shot('sathi-offline');
  for (let step = 0; step < 3; step++) await sathi.press('Back');
  await sathi.goOnline();
  await sathi.openMenu();
  await sathi.press('Entry Forms');
  await sathi.press('HBNC Home Visit');
  await sathi.open('Shabana Khan');
  await sathi.open('Gudiya');
  await button(sathi, 'Fill').waitFor();
  await sathi.shot('sathi-schedule');
  await sathi.press('Fill');
  await fillNewborn(sathi, '2600');
  await sathi.press('Submit');
  await sathi.answer('Record inserted successfully');
  await sathi.see('Select child to check visit history');
  // An earlier visit of the same worker supplies the ward that the new record must carry.
  const [earlier] = await visitsOf(sathi, '62000001', 'Kanha', 21);
  const first = await visitsOf(sathi, '62000001', 'Gudiya', 1);
  // Mapping the whole list also proves that there is just one record. It belongs to the worker,
  // although the Sathi entered it.
  assert.deepEqual(
    first.map(({ isPlanned, workForUserCode, wardId }) => [isPlanned, workForUserCode, wardId]),
    [[false, '62000001', earlier?.wardId]],
  );

  await sathi.start();
  await sathi.isHome();
  await sathi.press('Approval');
  await sathi.open('Shabana Khan');
  // The Sathi decides on the visit that she entered herself, before the block supervisor does.
  await decideOnVisit(sathi, 'Gudiya');

  const block = await another();
  await block.signIn('42000001');
  await block.switchLanguage();
  await block.goOffline();
  // No tile of a block supervisor leads to this list.
  await block.openScreen('HomeVisitChildListSelect');
  await block.press('Back');
  await block.open('Shabana Khan');
  // Nothing in this story opened the list on this phone while it had a network.
  await block.see('Kanha');
  await block.shot('ucf-offline');
  await block.press('Back');
  await block.press('Back');
  await block.goOnline();
  await block.press('Approval');
  await block.open('Shabana Khan');
  await decideOnVisit(block, 'Gudiya');
});

story('an ANM picks the worker first, and the visit that she enters is that worker’s', async (anm) => {
  await anm.signIn('81000001');
  await anm.openMenu();
  await anm.press('Entry Forms');
  await anm.press('HBNC Home Visit');
  await anm.open('Sunita Markam');
  await anm.see('Gudiya');
  await anm.shot('anm-children');
  await anm.press('Back');
  await anm.open('Sunita Markam');
  await anm.open('Gudiya');
  await anm.press('Fill');
  await fillNewborn(anm, '2600');
  await anm.press('Submit');
  await anm.answer('Record inserted successfully');
  const [visit, twice] = await visitsOf(anm, '61000001', 'Gudiya', 1);
  // The visit is stored under the worker who was picked, and it starts at level 1, still open to
  // approval.
  assert.deepEqual(
    [visit?.isPlanned, visit?.workForUserCode, visit?.approvedLevelId, twice],
    [false, '61000001', 1, undefined],
  );
});
