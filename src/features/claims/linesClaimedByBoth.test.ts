// A claim whose lines two people fill in, where a correction of hers waits.
import '../../../testing/mocks';

import { breakLine, mendLine } from '../../../testing/line';
import { both, later, there, worker, type Any, type Handset } from '../../../testing/twoPhones';

jest.mock('@/base/log');

/** The worker and her Korvel Sathi, who both open one claim as the server has it. */
async function begin() {
  const [hers, theirs] = await both();
  const id = (await there('incentive', worker)).filter((one) => one.incentiveDetails).at(-1)!.id;
  const open = async (phone: Handset) => {
    const { claim, wholeClaim, allClaimsOf, openedSheet } = phone.app.own;
    const listed = (await allClaimsOf({ userCode: worker })).find((one: Any) => one.id === id);
    const opened = await wholeClaim(listed);
    const sheet = await openedSheet(opened.fnYearId, opened.monthId, opened.incentiveDetails, true).load();
    return phone.open(claim, () => ({ ...opened, sheet }), { ...opened, rowKey: id, sync_status: 1 });
  };
  const claimed = async () => {
    const lines: Any[] = (await there('incentive')).find((one) => one.id === id)!.incentiveDetails;
    const counted = lines.filter(({ claimedCount }) => claimedCount);
    return counted.map((line) => [line.masterIncentivesId, line.claimedCount]);
  };
  return { hers, theirs, open, claimed };
}

test('of a claim that lists only the lines with something in them, the lines of both stay', async () => {
  const { hers, theirs, open, claimed } = await begin();
  const [form, own] = [await open(hers), await open(theirs)];
  // Two malaria slides, and one participatory meeting.
  expect(await form.press({ counts: { '2/7': '2' } })).toMatchObject({ state: 'sent' });
  later(601_000);
  expect(await own.press({ counts: { '2/6': '1' } })).toMatchObject({ state: 'sent' });
  expect(await claimed()).toEqual([
    [6, 1],
    [7, 2],
  ]);
});

test('what the Korvel Sathi has claimed stays, where the worker corrects hers in a form from before', async () => {
  const { hers, theirs, open, claimed } = await begin();
  const before = await open(hers);
  // Twenty malaria slides.
  expect(await (await open(theirs)).press({ counts: { '2/7': '20' } })).toMatchObject({ state: 'sent' });
  later(601_000);
  const form = await open(hers);
  breakLine(false);
  expect(await form.press({ counts: { '2/6': '1' } })).toMatchObject({ state: 'kept' });
  mendLine();
  later(601_000);
  expect(await before.press({ counts: { '2/6': '2' } })).toMatchObject({ state: 'sent' });
  expect(await claimed()).toEqual([
    [6, 2],
    [7, 20],
  ]);
});

test('the worker is asked where the Korvel Sathi has corrected another line since, as one sum is made of both', async () => {
  const { hers, theirs, open, claimed } = await begin();
  const claims = async (count: string) =>
    expect(await (await open(theirs)).press({ counts: { '2/7': count } })).toMatchObject({ state: 'sent' });
  await claims('20');
  later(601_000);
  const form = await open(hers);
  breakLine(false);
  expect(await form.press({ counts: { '2/6': '1' } })).toMatchObject({ state: 'kept' });
  mendLine();
  later(601_000);
  await claims('15');
  later(601_000);
  const again = await open(hers);
  hers.connected(false);
  expect(await again.press({ counts: { '2/6': '2' } })).toMatchObject({ state: 'kept' });
  later(601_000);
  await claims('10');
  later(601_000);
  hers.connected(true);
  expect(await hers.upload()).toMatchObject({
    left: [expect.stringContaining('Somebody else has corrected the same as you')],
  });
  expect(await claimed()).toEqual([[7, 10]]);
  for (const { row } of await hers.waiting())
    await hers.app.sendAgain(hers.app.own.claim, row.rowKey, worker);
  expect(await hers.upload()).toMatchObject({ sent: 1, left: [] });
  // In the form that she has filled in stood 15 slides.
  expect(await claimed()).toEqual([
    [6, 2],
    [7, 15],
  ]);
});
