// One month's report, told by two phones of hers and decided on by the block, while answers get lost.
import '../../../testing/mocks';

import { toDate } from '@/base/dates';
import { RecordStatus } from '@/records/chain';

import { breakLine, mendLine } from '../../../testing/line';
import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

import type { Report, Subject, Task } from './report';

jest.mock('@/base/log');
const me = '51000001';

const phones: Handset[] = [];
beforeEach(async () => {
  phones.splice(0, 2, await new Handset(me).start(), await new Handset(me).start());
});

type Change = (begun: Report) => Partial<Report>;

/**
 * Opens a day of the plan, and saves it with these changes.
 * What waits of the day is corrected in its place, in the form of a month.
 */
const report = async (...day: Parameters<typeof openDay>) => (await openDay(...day))();

/** The same, with "Save" still to be pressed. */
async function openDay(phone: Handset, day: number, change: Change) {
  await phone.signInAgain();
  const { app } = phone;
  const { reports: own } = app;
  await app.refreshList(own.approvedPlans);
  const { reports, waiting } = await own.reportsSoFar(true).load();
  const month = reports.find(({ statusId }) => statusId !== RecordStatus.Approved)!;
  const plans = await app.listRecords<Any>(own.approvedPlans);
  const plan = plans.find(({ monthId }) => monthId === month.monthId);
  const task: Task = { ...plan.aprTaskList[day - 1], year: plan.year, monthId: plan.monthId };
  const held = own.waitingOf(waiting, { task }) as Any;
  const subject: Subject = held ? own.subjectOfWaiting(held) : own.subjectOfPlanned(task, reports);
  const begun: Report = { ...own.startOfReport(subject), ...held };
  const editor = app.openEditor(undefined, begun);
  return () => {
    const values = { ...begun, ...change(begun) };
    return held
      ? own.saveMonth(values, held, editor)
      : own.saveMprDetails(own.requestOfDay(values, subject), editor);
  };
}

const says =
  (more: Partial<Task>): Change =>
  ({ mprTaskModelList: tasks }) =>
    tasks.length > 0 ? { mprTaskModelList: tasks.map((task) => ({ ...task, ...more })) } : more;

/** The tasks and the additional work of a day, as the server has them. */
async function onServer(day: number): Promise<Task[]> {
  const month: Report = (await there('mpr', me)).at(-1);
  return [...month.mprTaskModelList, ...month.mprAdditionalWorkModelList].filter(
    ({ date }) => toDate(date)?.getDate() === day,
  );
}

async function decide({ id }: Task, aprStatusId: number) {
  const block = desk();
  await block.signIn('41000001');
  const body = { id, userCode: me, modeId: 23, aprStatusId, aprRemarks: 'Which village?' };
  const reply = await block.call('user.sendFormApproval', { query: { userCode: '41000001' }, body });
  expect(reply).toMatchObject({ status: 'OK' });
}

test.each([
  ['never arrived', false, 12],
  ['arrived, and she has corrected it once more', true, 13],
])('what another phone has said beside hers stays, where her request %s', async (_, arrives, children) => {
  const [first, second] = phones as [Handset, Handset];
  breakLine(arrives);
  await report(first, 2, says({ workDone: 'Vaccinated 12 children' }));
  mendLine();
  later();
  expect(await report(second, 2, says({ activityStatusId: 2 }))).toMatchObject({ state: 'sent' });
  later(601_000);
  if (arrives) await report(first, 2, says({ workDone: 'Vaccinated 13 children' }));
  else await first.signInAgain();
  expect(await first.upload()).toMatchObject({ left: [] });
  expect(await onServer(2)).toMatchObject([
    { workDone: `Vaccinated ${children} children`, activityStatusId: 2 },
  ]);
});

test('she reads that her correction of a day did not go, where another phone has reported it and the block has approved that', async () => {
  const [first, second] = phones as [Handset, Handset];
  breakLine(false);
  await report(first, 8, says({ workDone: 'Training of 12', activityStatusId: 4 }));
  mendLine();
  later();
  await report(second, 8, says({ workDone: 'Training of 20', activityStatusId: 4 }));
  await decide((await onServer(8))[0]!, 14);
  later(601_000);
  const said = await report(first, 8, says({ workDone: 'Training of 21' }));
  expect(said).toMatchObject({ state: 'refused', message: expect.stringMatching(/approved/) });
  expect(await onServer(8)).toMatchObject([{ workDone: 'Training of 20' }]);
  expect((await first.waiting()).map(({ row }) => row.json)).toEqual([
    expect.stringMatching('Training of 21'),
  ]);
});

test('a day that the block has rejected goes out of a form that was open then once she has read of it', async () => {
  const [phone] = phones as [Handset];
  await report(phone, 8, says({ workDone: 'Training of 12', activityStatusId: 4 }));
  const press = await openDay(phone, 8, says({ workDone: 'Training of 13' }));
  await decide((await onServer(8))[0]!, RecordStatus.Rejected);
  expect(await press()).toMatchObject({
    state: 'refused',
    message: expect.stringMatching(/rejected meanwhile/),
  });
  expect(await onServer(8)).toMatchObject([{ workDone: 'Training of 12', statusId: RecordStatus.Rejected }]);
  expect(await press()).toMatchObject({ state: 'sent' });
  expect(await onServer(8)).toMatchObject([{ workDone: 'Training of 13' }]);
  expect(await phone.waiting()).toEqual([]);
});

test('what she corrects in a form stays, whose first request an upload has brought there', async () => {
  const [phone] = phones as [Handset];
  await phone.signInAgain();
  let words = 'Training of 12';
  const press = await openDay(phone, 8, () => ({ workDone: words, activityStatusId: 4 }));
  for (const next of ['Training of 13', '']) {
    breakLine(false);
    await press();
    mendLine();
    later(601_000);
    expect(await phone.upload()).toMatchObject({ sent: 1, left: [] });
    expect(await onServer(8)).toMatchObject([{ workDone: words }]);
    words = next;
  }
});

test('a day that an upload sends while she corrects it is there once, where another day goes with it', async () => {
  const [phone] = phones as [Handset];
  for (const day of [8, 9]) {
    breakLine(false);
    await report(phone, day, says({ workDone: 'Training of 12', activityStatusId: 4 }));
    mendLine();
    later(601_000);
  }
  const press = await openDay(phone, 8, says({ workDone: 'Training of 13' }));
  expect(await phone.upload()).toMatchObject({ sent: 2, left: [] });
  expect(await press()).toMatchObject({ state: 'sent' });
  expect(await onServer(8)).toMatchObject([{ workDone: 'Training of 13' }]);
});

test('a correction that never arrived waits until she has read that the day was rejected since', async () => {
  const [phone] = phones as [Handset];
  await report(phone, 8, says({ workDone: 'Training of 12', activityStatusId: 4 }));
  breakLine(false);
  await report(phone, 8, says({ workDone: 'Training of 13' }));
  mendLine();
  await decide((await onServer(8))[0]!, RecordStatus.Rejected);
  later(601_000);
  const told = expect.stringContaining('rejected meanwhile');
  expect(await phone.upload()).toMatchObject({ sent: 0, left: [told] });
  const press = await openDay(phone, 8, says({}));
  expect(await press()).toMatchObject({ state: 'refused', message: told });
  expect(await press()).toMatchObject({ state: 'sent' });
  expect(await onServer(8)).toMatchObject([{ workDone: 'Training of 13' }]);
  expect(await phone.waiting()).toEqual([]);
});

test('a second rejection of a day is not taken back unread, where she has corrected the first without an answer', async () => {
  const [phone] = phones as [Handset];
  const reject = async () => decide((await onServer(8))[0]!, RecordStatus.Rejected);
  await report(phone, 8, says({ workDone: 'Training of 12', activityStatusId: 4 }));
  await reject();
  breakLine();
  await report(phone, 8, says({ workDone: 'Training of 13' }));
  mendLine();
  expect(await onServer(8)).toMatchObject([{ workDone: 'Training of 13', statusId: RecordStatus.InChain }]);
  await reject();
  later(601_000);
  const press = await openDay(phone, 8, says({ workDone: 'Training of 14' }));
  expect(await press()).toMatchObject({
    state: 'refused',
    message: expect.stringContaining('rejected meanwhile'),
  });
  expect(await onServer(8)).toMatchObject([{ statusId: RecordStatus.Rejected }]);
  expect(await press()).toMatchObject({ state: 'sent' });
  expect(await onServer(8)).toMatchObject([{ workDone: 'Training of 14' }]);
});
