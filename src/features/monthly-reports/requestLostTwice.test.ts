// A Korvel Sathi alone corrects a day that she has reported, where no answer comes, time after time.
import type { AnyRecord } from '@/records/kinds';

import { breakLine, mendLine } from '../../../testing/line';
import { testPhone } from '../../../testing/testPhone';
import { isSameMonth, thisMonth } from '../plans/days';

import type { Report } from './report';

jest.mock('@/base/log');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('./kinds')>('./kinds'),
  ...jest.requireActual<typeof import('./merging')>('./merging'),
  ...jest.requireActual<typeof import('./report')>('./report'),
  ...jest.requireActual<typeof import('./saving')>('./saving'),
}));
const { own } = one;
const sathi = '51000001';

const now = new Date();
const lastMonth = thisMonth(new Date(now.getFullYear(), now.getMonth() - 1, 1));

/** Opens a day of last month in the plan, and reports it. What waits of the day is corrected in its place. */
async function report(day: number, change: (begun: Report) => object) {
  const { refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(own.approvedPlans);
  const plan = (await listRecords(own.approvedPlans)).find((one) => isSameMonth(one, lastMonth))!;
  const task = { ...plan.aprTaskList![day - 1]!, year: plan.year, monthId: plan.monthId } as never;
  const { reports, waiting } = await own.reportsSoFar(true).load();
  const held = own.waitingOf(waiting, { task });
  const subject = held ? own.subjectOfWaiting(held) : own.subjectOfPlanned(task, reports);
  const begun = { ...own.startOfReport(subject), ...held };
  const values = { ...begun, ...change(begun) };
  const editor = openEditor(undefined, begun);
  return held
    ? own.saveMonth(values, held as never, editor)
    : own.saveMprDetails(own.requestOfDay(values, subject), editor);
}

const done = (workDone: string) => (begun: Report) =>
  begun.mprTaskModelList.length > 0
    ? { mprTaskModelList: begun.mprTaskModelList.map((task) => ({ ...task, workDone })) }
    : { workDone, activityStatusId: 4 };
const kits = (workDetail: string) => (begun: Report) => ({
  mprAdditionalWorkModelList: begun.mprAdditionalWorkModelList.map((row) => ({ ...row, workDetail })),
});

test.each([
  ['what she has done', 8, done, 'mprTaskModelList', 'workDone'],
  ['additional work', 1, kits, 'mprAdditionalWorkModelList', 'workDetail'],
] as const)('her last words for %s go out, where they have not arrived', async (_, day, say, list, name) => {
  await one.signIn(sathi);
  expect(await report(day, say('Twelve homes'))).toMatchObject({ state: 'sent' });
  one.later();
  breakLine();
  await report(day, say('Thirteen homes'));
  mendLine();
  one.later();
  breakLine(false);
  await report(day, say('Fourteen homes'));
  mendLine();
  one.later(601_000);
  expect(await one.upload()).toMatchObject({ left: [] });
  const rows = (await one.onServer('mpr', sathi)).flatMap((month) => month[list] as AnyRecord[]);
  expect(rows.map((row) => row[name]).filter((words) => /teen homes/.test(String(words)))).toEqual([
    'Fourteen homes',
  ]);
});
