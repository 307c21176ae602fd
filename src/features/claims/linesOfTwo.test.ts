// A claim whose lines two people fill in, where a correction of hers waits.
import '../../../testing/mocks';

import { breakLine, mendLine } from '../../../testing/line';
import { Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');
const [worker, sathi] = ['61000001', '51000001'];

test('what the Korvel Sathi has claimed stays, where the worker corrects hers in a form from before', async () => {
  const [hers, theirs] = [await new Handset(worker).start(), await new Handset(sathi, worker).start()];
  const id = (await there('incentive', worker)).filter((one) => one.incentiveDetails).at(-1)!.id;
  const open = async (phone: Handset) => {
    const { claim, wholeClaim, allClaimsOf, openedSheet } = phone.app.own;
    const listed = (await allClaimsOf({ userCode: worker })).find((one: Any) => one.id === id);
    const opened = await wholeClaim(listed);
    const sheet = await openedSheet(opened.fnYearId, opened.monthId, opened.incentiveDetails, true).ask();
    return phone.open(claim, () => ({ ...opened, sheet }), { ...opened, rowKey: id, sync_status: 1 });
  };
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
  const lines: Any[] = (await there('incentive')).find((one) => one.id === id)!.incentiveDetails;
  const claimed = lines.filter(({ claimedCount }) => claimedCount);
  expect(claimed.map((line) => [line.masterIncentivesId, line.claimedCount])).toEqual([
    [6, 2],
    [7, 20],
  ]);
});
