import { testPhone } from '../../../scripts/test-phone';

import type { Plan } from './plan';

jest.mock('@/base/log');

let plans: typeof import('./kinds') & typeof import('./plan') & typeof import('./decisions');
const one = testPhone(() => {
  plans = {
    ...jest.requireActual('./kinds'),
    ...jest.requireActual('./plan'),
    ...jest.requireActual('./decisions'),
  };
});

test('a month whose plan came back whole is planned anew, and the rejected plan stays', async () => {
  await one.signIn('41000001');
  const [rejected] = (await one.onServer('apr', '51000001')).slice(-1) as unknown as Plan[];
  const outcome = await plans.decideAll(plans.apr, { id: rejected!.id }, rejected!.aprTaskList, false);
  expect(outcome.message).toBe('Bulk Reject done');

  await one.signIn('51000001');
  const reply = await one.app.api.user.getAprMonthData({ userCode: '51000001' });
  expect(reply).toMatchObject({
    data: expect.arrayContaining([expect.objectContaining({ id: rejected!.monthId })]),
  });
  const { year, monthId } = rejected!;
  const aprTaskList = rejected!.aprTaskList.map(({ date, day }) => ({ id: 0, date, day, workDone: 'again' }));
  const plan = { ...plans.startOfPlan(), year, monthId, aprTaskList };
  expect(await one.app.road.saveRecord(plans.apr, plan)).toMatchObject({ state: 'sent' });
  const ofMonth = (await one.onServer('apr')).filter((row) => row.year === year && row.monthId === monthId);
  expect(ofMonth.map(({ statusId }) => statusId)).toEqual([5, 13]);
});
