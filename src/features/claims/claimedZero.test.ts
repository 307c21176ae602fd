// A worker who claims nothing for what the system has counted, and opens the claim once more.
import '../../../testing/mocks';

import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

test('what she has claimed as 0 is not claimed again, where she saves the claim unchanged', async () => {
  const phone = await new Handset(worker).start();
  const rows = await there('incentive');
  const claim = rows.filter((one) => one.userCode === worker && one.incentiveDetails).at(-1)!;
  claim.incentiveDetails.push({ id: 7, masterIncentivesId: 7, sysGenCount: 4, sysGenAmt: 60 });
  await desk().demo('records', { kind: 'incentive', rows });
  const open = async () => {
    const { claim: kind, wholeClaim, allClaimsOf, openedSheet } = phone.app.own;
    const listed = (await allClaimsOf({ userCode: worker })).find((one: Any) => one.id === claim.id);
    const opened = await wholeClaim(listed);
    const sheet = await openedSheet(opened.fnYearId, opened.monthId, opened.incentiveDetails, true).ask();
    return phone.open(kind, () => ({ ...opened, sheet }), { ...opened, rowKey: claim.id, sync_status: 1 });
  };
  const amount = async () => (await there('incentive')).find(({ id }) => id === claim.id)!.incentiveAmount;
  expect(await (await open()).press({ counts: { '2/7': '0' } })).toMatchObject({ state: 'sent' });
  expect(await amount()).toBe(300);
  later(601_000);
  expect(await (await open()).press({})).toMatchObject({ state: 'sent' });
  expect(await amount()).toBe(300);
});
