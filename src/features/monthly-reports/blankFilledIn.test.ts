// A Korvel Sathi alone fills in what she had left open of a day that she has reported, and the request never arrives.
import type { AnyRecord } from '@/records/kinds';

import { breakLine, mendLine } from '../../../testing/line';
import { testPhone } from '../../../testing/testPhone';
import { asDay, isSameDay, isSameMonth, thisMonth } from '../plans/days';

import type { Report } from './report';

process.env.KORVEL_AWKWARD = 'yes';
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
/** The eighth of last month, which is planned and over. */
const day = new Date(now.getFullYear(), now.getMonth() - 1, 8);

const isOfDay = ({ date }: { date?: unknown }) => isSameDay(String(date), day);

/** Opens that day in the plan; gives what happens at a press. */
async function openDay() {
  const { refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(own.approvedPlans);
  const plan = (await listRecords(own.approvedPlans)).find((one) => isSameMonth(one, thisMonth(day)))!;
  const task = { ...plan.aprTaskList!.find(isOfDay)!, year: plan.year, monthId: plan.monthId } as never;
  const { reports } = await own.reportsSoFar(true).load();
  const subject = own.subjectOfPlanned(task, reports);
  const begun = own.startOfReport(subject);
  const editor = openEditor(undefined, begun);
  return (changes: Partial<Report>) =>
    own.saveMprDetails(own.requestOfDay({ ...begun, ...changes }, subject), editor);
}

const tasksThere = async () =>
  (await one.onServer('mpr', sathi)).flatMap((month) => month.mprTaskModelList as AnyRecord[]);

/** Reports the day without its training. The server's list may leave that out then. */
async function reportDay(changes: object = {}) {
  await one.signIn(sathi);
  expect(await (await openDay())({ activityStatusId: 4 })).toMatchObject({ state: 'sent' });
  const rows: AnyRecord[] = await one.desk().demo('records?kind=mpr');
  const task = rows.flatMap((month) => month.mprTaskModelList as AnyRecord[]).find(isOfDay)!;
  Object.assign(task, changes);
  await one.desk().demo('records', { kind: 'mpr', rows });
  one.later(601_000);
}

test.each(['an upload', 'her next press'])('what she has filled in goes out with %s', async (how) => {
  await reportDay();
  const press = await openDay();
  breakLine(false);
  expect(await press({ trainingTypeId: 2 })).toMatchObject({ state: 'refused' });
  mendLine();
  one.later(601_000);
  if (how === 'an upload') expect(await one.upload()).toMatchObject({ left: [] });
  else await press({ trainingTypeId: 2 });
  expect((await tasksThere()).filter(({ trainingTypeId }) => trainingTypeId === 2)).toHaveLength(1);
});

test('what she has filled in of a rejected day goes out beside additional work', async () => {
  await reportDay({ statusId: 5, approvedLevelId: 17 });
  const press = await openDay();
  const work = { ...own.newWorkRow({ about: 'task', date: asDay(day) }), workDetail: 'Kits' };
  const said = await press({ trainingTypeId: 2, mprAdditionalWorkModelList: [work] });
  expect(said).toMatchObject({ state: 'sent' });
  expect((await tasksThere()).filter(({ trainingTypeId }) => trainingTypeId === 2)).toHaveLength(1);
});
