import { testPhone } from '../../../testing/testPhone';

import type { Plan } from './plan';

jest.mock('@/base/log');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('./kinds')>('./kinds'),
  ...jest.requireActual<typeof import('./plan')>('./plan'),
  ...jest.requireActual<typeof import('./decisions')>('./decisions'),
  ...jest.requireActual<typeof import('./planList')>('./planList'),
  ...jest.requireActual<typeof import('@/records/shown')>('@/records/shown'),
  ...jest.requireActual<typeof import('@/sync/useWaiting')>('@/sync/useWaiting'),
}));
const { own: plans } = one;

test('a month whose plan came back whole is planned anew, and the rejected plan stays', async () => {
  await one.signIn('41000001');
  const [rejected] = (await one.onServer('apr', '51000001')).slice(-1) as unknown as Plan[];
  const outcome = await plans.decideAll(plans.apr, { id: rejected!.id }, rejected!.aprTaskList, false);
  expect(outcome.message).toBe('Bulk Reject done');

  await one.signIn('51000001');
  const reply = await one.app.api.user.getAprMonthData({ userCode: '51000001' });
  expect(reply).toMatchObject({
    data: expect.arrayContaining([expect.objectContaining({ monthId: rejected!.monthId })]),
  });
  const { year, monthId } = rejected!;
  const aprTaskList = rejected!.aprTaskList.map(({ date, day }) => ({ id: 0, date, day, workDone: 'again' }));
  const plan = { ...plans.startOfPlan(), year, monthId, aprTaskList };
  expect(await one.app.road.saveRecord(plans.apr, plan)).toMatchObject({ state: 'sent' });
  const ofMonth = (await one.onServer('apr')).filter((row) => row.year === year && row.monthId === monthId);
  expect(ofMonth.map(({ statusId }) => statusId)).toEqual([5, 13]);
});

test('a plan whose answer was lost is known again where the server has no Hindi name for its work', async () => {
  await one.signIn('51000001');
  const { saveRecord, refreshList, listRecords } = one.app.road;
  await refreshList(plans.apr);
  const ofWork = { advncWorkId: 1, advncWorkName: 'Home visit', advncWorkNameHn: 'गृह भ्रमण' };
  const aprTaskList = [{ id: 0, date: '2031-03-04', day: 'Tuesday', ...ofWork, workDone: 'Newborns' }];
  const plan = { ...plans.startOfPlan(), year: 2031, monthId: 3, aprTaskList };
  await one.goesWrong('saveAprReg', 'drop');
  await one.goesWrong('getAprListById', 'cut');
  expect(await saveRecord(plans.apr, plan)).toMatchObject({ state: 'kept' });
  const waiting = () => listRecords(plans.apr, { sync_status: 0 });
  expect(await waiting()).toHaveLength(1);

  const data = ((await one.onServer('apr')) as unknown as Plan[]).map((row) => ({
    ...row,
    aprTaskList: row.aprTaskList.map((task) => ({ ...task, advncWorkNameHn: null })),
  }));
  await one.goesWrong('getAprListById', 'reply', { body: { status: 'OK', data } });
  await refreshList(plans.apr);
  expect(await waiting()).toEqual([]);
});

test('a change that waited for a plan which came back whole is only deleted, and leaves the month free', async () => {
  await one.signIn('53000001');
  const { refreshList, listRecords, saveRecord } = one.app.road;
  await refreshList(plans.apr);
  const opened = (await listRecords(plans.apr)).find(({ statusId }) => statusId === 13)!;
  const [first, ...others] = opened.aprTaskList;
  const changed = { ...opened, aprTaskList: [{ ...first!, workDone: 'A' }, ...others] };
  await one.offline(() => saveRecord(plans.apr, changed, opened));
  const ucf = one.desk();
  await ucf.signIn('42000001');
  const rejected = { hashCode: null, modeId: 22, aprStatusId: 5, aprRemarks: 'Too few villages' };
  await ucf.call('user.sendBulkApproval', {
    query: { userCode: '42000001' },
    body: {
      modeId: 22,
      approverRoleId: 11,
      serviceDeatilsList: opened.aprTaskList.map(({ id }) => ({ id, ...rejected })),
    },
  });

  // Sync Data says so as soon as the list does, before she has tried to send her change.
  await refreshList(plans.apr);
  const row = await one.app.stored.visibleRow(plans.apr, opened.rowKey, one.user);
  expect(plans.waitingOf(plans.apr, row!)).toMatchObject({
    standing: 'over',
    refusal: expect.stringContaining('This plan was rejected'),
  });
  expect((await one.upload()).left).toEqual([expect.stringContaining('This plan was rejected')]);
  const waiting = (await listRecords(plans.apr)).find(({ rowKey }) => rowKey === opened.rowKey)!;
  expect(plans.plannedMonths([waiting], true)).toEqual([]);
});

test('she is told of a day that she changed and that was decided before her change was sent', async () => {
  await one.signIn('53000001');
  const { refreshList, listRecords, saveRecord } = one.app.road;
  await refreshList(plans.apr);
  const opened = (await listRecords(plans.apr)).find(({ statusId }) => statusId === 13)!;
  const [first, second, third, ...others] = opened.aprTaskList;
  const changed = [{ ...first!, workDone: 'A' }, { ...second!, workDone: 'B' }, third!, ...others];
  await one.offline(() => saveRecord(plans.apr, { ...opened, aprTaskList: changed }, opened));
  const ucf = one.desk();
  await ucf.signIn('42000001');
  const decide = (id: number) =>
    ucf.call('user.sendFormApproval', {
      query: { userCode: '42000001' },
      body: { id, modeId: 22, aprStatusId: 14, aprRemarks: 'Yes' },
    });

  // A decision on a task that she has left alone raises no question.
  await decide(third!.id);
  await decide(first!.id);
  expect((await one.upload()).left).toEqual([
    expect.stringContaining('Some of what you changed was approved'),
  ]);
  await one.app.attempts.sendAgain(plans.apr, opened.rowKey, '53000001');
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  const there = (await one.onServer('apr')).find(({ id }) => id === opened.id) as unknown as Plan;
  const days = there.aprTaskList.slice(0, 3).map(({ workDone, statusId }) => [workDone, statusId]);
  expect(days).toEqual([
    [first!.workDone, 14],
    ['B', 13],
    [third!.workDone, 14],
  ]);
});

test.each(['one day', 'all days'])(
  '%s of a plan, corrected since the approver read it, is read again first',
  async (what) => {
    await one.signIn('41000001');
    const { apr, wholeBlock, getAprApprovalData, shownOfAll, entryIn, allIn } = plans;
    const { load } = getAprApprovalData(apr.mode!, wholeBlock);
    const months = (await load()) as unknown as Plan[];
    const days = 'aprTaskNewList';
    const daysOf = (month: object) => plans.rowsIn(month, days);
    const waits = ({ approvedLevelId }: Record<string, unknown>) => Number(approvedLevelId) < 8;
    const month = months.find((one) => daysOf(one).some(waits))!;
    const day = daysOf(month).find(waits)!;
    const read = shownOfAll(months, { load })(month as object as Record<string, unknown>);

    const rows: Record<string, unknown>[] = await one.desk().demo('records?kind=apr');
    const there = rows.find(({ id }) => id === month.id) as { aprTaskList: Record<string, unknown>[] };
    there.aprTaskList.find(({ id }) => id === day.id)!.workDone = 'Corrected';
    await one.desk().demo('records', { kind: 'apr', rows });
    one.later(601_000);
    const { message } = await (what === 'one day'
      ? plans.updateTaskApproval(apr, { id: Number(day.id) }, true, '', entryIn(read, days, day))
      : plans.decideAll(apr, { id: month.id }, [{ id: Number(day.id) }], true, allIn(read, days)));
    expect(message).toContain('has been changed since you opened it');
  },
);

test.each([
  [true, 'Bulk Approval done'],
  [false, 'Bulk Reject done'],
])(
  'a whole month that was decided without an answer reads as decided: approves %s',
  async (approves, done) => {
    await one.signIn('41000001');
    const { apr, wholeBlock, getAprApprovalData, shownOfAll, allIn, rowsIn, decideAll, updateTaskApproval } =
      plans;
    const { load } = getAprApprovalData(apr.mode!, wholeBlock);
    const days = 'aprTaskNewList';
    const month = async () => {
      const months = await load();
      const found = months.find((plan) =>
        rowsIn(plan, days).every(({ approvedLevelId }) => approvedLevelId !== 8),
      )!;
      return { found, read: shownOfAll(months, { load })(found as object as Record<string, unknown>) };
    };
    // One day has its decision already, and keeps it.
    const { found } = await month();
    await updateTaskApproval(apr, { id: Number(rowsIn(found, days)[0]!.id) }, false, 'A holiday');
    const { found: plan, read } = await month();
    await one.goesWrong('sendBulkApproval', 'drop');
    const tasks = rowsIn(plan, days).map(({ id }) => ({ id: Number(id) }));
    expect(await decideAll(apr, { id: plan.id }, tasks, approves, allIn(read, days))).toMatchObject({
      state: 'sent',
      message: done,
    });
  },
);

test('a day that is rejected in other words after a lost answer is told once', async () => {
  await one.signIn('41000001');
  const { apr, wholeBlock, getAprApprovalData, rowsIn, updateTaskApproval, shownOfAll, entryIn } = plans;
  const looks: (() => Promise<string | undefined>)[] = [];
  one.app.events.subscribe('LOOK_LATER', (look) => void looks.push(look));
  const { load } = getAprApprovalData(apr.mode!, wholeBlock);
  const [months, days] = [await load(), 'aprTaskNewList'];
  const waits = ({ approvedLevelId }: object & { approvedLevelId?: unknown }) => Number(approvedLevelId) < 8;
  const month = months.find((plan) => rowsIn(plan, days).some(waits))!;
  const day = rowsIn(month, days).find(waits)!;
  const read = entryIn(shownOfAll(months, { load })(month as object as Record<string, unknown>), days, day);
  const reject = (why: string) => updateTaskApproval(apr, { id: Number(day.id) }, false, why, read);
  await one.goesWrong('sendFormApproval', 'cut');
  expect(await reject('Too far')).toMatchObject({ state: 'refused' });
  expect(await reject('Too far from there')).toMatchObject({ state: 'sent' });
  expect(await Promise.all(looks.map((look) => look()))).toEqual([undefined]);
});
