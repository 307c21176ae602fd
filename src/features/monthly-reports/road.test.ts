import type { Listed } from '@/records/rows';

import { testPhone } from '../../../testing/testPhone';
import { asDay } from '../plans/days';

import type { Report, Subject, Task } from './report';

jest.mock('@/base/log');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('./kinds')>('./kinds'),
  ...jest.requireActual<typeof import('./merging')>('./merging'),
  ...jest.requireActual<typeof import('./report')>('./report'),
  ...jest.requireActual<typeof import('./saving')>('./saving'),
  ...jest.requireActual<typeof import('./workDecision')>('./workDecision'),
  ...jest.requireActual<typeof import('../plans/decisions')>('../plans/decisions'),
  ...jest.requireActual<typeof import('@/records/shown')>('@/records/shown'),
}));
const { own: kinds } = one;

const reportOf = (monthId: number): Report => ({
  id: 0,
  year: 2022,
  monthId,
  mprTaskModelList: [{ id: 0, date: `05-0${monthId}-2022`, workDone: 'Camp' }],
  mprAdditionalWorkModelList: [],
});

test.each([
  ['never went out moves to another month', false, 'kept', 4],
  ['lost its reply stays in its month', true, 'refused', 3],
])('a report that %s', async (_, isLost, state, month) => {
  await one.signIn('51000001');
  const save = () => kinds.saveMonth(reportOf(3));
  if (isLost) await one.goesWrong('saveMprRegNew', 'drop');
  await (isLost ? save() : one.offline(save));
  const waiting = (await one.app.road.listRecords(kinds.mpr)).find(({ sync_status }) => sync_status === 0);
  expect(await one.offline(() => kinds.saveMonth(reportOf(4), waiting))).toMatchObject({ state });

  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  const there = (await one.onServer('mpr')).filter(({ year }) => year === 2022);
  expect(there).toMatchObject([{ monthId: month, mprTaskModelList: [{ workDone: 'Camp' }] }]);
});

test('a row that is corrected while its report is on the way is not doubled', async () => {
  await one.signIn('51000001');
  await one.offline(() => kinds.saveMonth(reportOf(3)));
  const newest = async () => (await one.app.road.listRecords(kinds.mpr))[0] as Listed<Report>;
  const { fetch } = globalThis;
  globalThis.fetch = async (...request) => {
    if (String(request[0]).includes('saveMprRegNew')) {
      globalThis.fetch = fetch;
      const opened = await newest();
      const mprTaskModelList = opened.mprTaskModelList.map((row) => ({ ...row, workDone: 'Survey' }));
      await one.offline(() => kinds.saveMonth({ ...opened, mprTaskModelList }, opened));
    }
    return fetch(...request);
  };
  await one.upload();
  expect(await one.upload()).toMatchObject({ left: [] });
  const there = (await one.onServer('mpr')).filter(({ year }) => year === 2022);
  expect(there).toMatchObject([{ mprTaskModelList: [{ workDone: 'Survey' }] }]);
});

type Opens = (task: Task, report: Report) => { subject: Subject } & Partial<Report>;
const planned: Opens = (task, report) => ({ subject: kinds.subjectOfPlanned(task, [report]) });

/** The next day of the month that she is reporting, and what saves it. */
async function nextDay(change?: object, open = planned) {
  await one.signIn('51000001');
  const ofMonth = async () => (await one.onServer('mpr')).at(-1) as unknown as Report;
  const before = await ofMonth();
  const [plan] = (await one.onServer('apr')).filter(({ monthId }) => monthId === before.monthId);
  const task = (plan as unknown as { aprTaskList: Report['mprTaskModelList'] }).aprTaskList[10]!;
  const { subject, ...chosen } = open({ ...task, ...change }, before);
  const editor = one.app.road.openEditor();
  const save = (workDone: string, ...extras: string[]) => {
    const mprAdditionalWorkModelList = extras.map((workDetail) => ({
      ...kinds.newWorkRow(subject),
      workDetail,
    }));
    const values = {
      ...kinds.startOfReport(subject),
      ...chosen,
      workDone,
      activityStatusId: 4,
      mprAdditionalWorkModelList,
    };
    return kinds.saveMprDetails(kinds.requestOfDay(values, subject), editor);
  };
  const added = async () => (await ofMonth()).mprTaskModelList.slice(before.mprTaskModelList.length);
  const extras = async () =>
    (await ofMonth()).mprAdditionalWorkModelList
      .slice(before.mprAdditionalWorkModelList.length)
      .map(({ workDetail }) => workDetail);
  return { save, added, extras, id: before.id };
}

test.each(['drop', 'cut'])('a day whose request had the fault "%s" is reported once', async (fault) => {
  const { save, added, extras } = await nextDay();
  await one.goesWrong('saveMprRegNew', fault);
  await one.goesWrong('getMprListById', 'cut');
  expect(await save('Camp', 'Kits', 'Fair')).toMatchObject({ state: 'refused', isKept: true });
  one.later();
  expect(await save('Two camps', 'Kits and soap', 'Fair')).toMatchObject({ state: 'sent' });
  expect(await one.upload()).toMatchObject({ left: [] });
  expect((await added()).map(({ workDone }) => workDone)).toEqual(['Two camps']);
  expect(await extras()).toEqual(['Kits and soap', 'Fair']);
});

test.each(['drop', 'cut'])(
  'a day that is opened anew after the fault "%s" keeps its correction',
  async (fault) => {
    const first = await nextDay();
    await one.goesWrong('saveMprRegNew', fault);
    await one.goesWrong('getMprListById', 'cut');
    expect(await first.save('Camp')).toMatchObject({ isKept: true });
    const again = await nextDay();
    expect(await again.save('Two camps')).toMatchObject({ state: 'sent' });
    one.later();
    expect(await one.upload()).toMatchObject({ left: [] });
    expect((await first.added()).map(({ workDone }) => workDone)).toEqual(['Two camps']);
  },
);

test.each([
  ['has not arrived goes from the phone into the same report', 'cut', 1],
  ['has arrived is not sent again', 'drop', 0],
])('a day without an answer that %s', async (_, fault, requests) => {
  const { save, added, id } = await nextDay();
  await one.goesWrong('saveMprRegNew', fault);
  await one.goesWrong('getMprListById', 'cut');
  expect(await save('Camp')).toMatchObject({ isKept: true });
  one.later();
  const send = jest.spyOn(one.app.api.user, 'saveMprRegNew');
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  expect(send.mock.calls.map(([, body]) => (body as Report).id)).toEqual(requests ? [id] : []);
  expect(await added()).toMatchObject([{ workDone: 'Camp' }]);
});

test('a correction that arrived without an answer is taken back in the same form', async () => {
  const first = await nextDay();
  expect(await first.save('Camp')).toMatchObject({ state: 'sent' });
  const again = await nextDay();
  await one.goesWrong('saveMprRegNew', 'drop');
  await one.goesWrong('getMprListById', 'cut');
  expect(await again.save('Two camps')).toMatchObject({ isKept: true });
  one.later();
  expect(await again.save('Camp')).toMatchObject({ state: 'sent' });
  expect((await first.added()).map(({ workDone }) => workDone)).toEqual(['Camp']);
});

test('a day that was rejected after its answer was lost stays so until she has corrected it', async () => {
  const { save, added } = await nextDay();
  await one.goesWrong('saveMprRegNew', 'drop');
  await one.goesWrong('getMprListById', 'cut');
  expect(await save('Camp')).toMatchObject({ isKept: true });
  const block = one.desk();
  await block.signIn('41000001');
  const [day] = await added();
  const body = { id: day!.id, modeId: kinds.mpr.mode!.modeId, aprStatusId: 5, aprRemarks: 'Which village?' };
  expect(await block.call('user.sendFormApproval', { query: { userCode: '41000001' }, body })).toMatchObject({
    status: 'OK',
  });
  one.later();
  expect(await save('Camp')).toMatchObject({
    state: 'sent',
    message: expect.stringContaining('rejected since'),
  });
  expect(await added()).toMatchObject([{ workDone: 'Camp', statusId: 5 }]);
  const again = await nextDay();
  expect(await again.save('Two camps')).toMatchObject({ state: 'sent' });
  expect(await added()).toMatchObject([{ workDone: 'Two camps', statusId: 13 }]);
});

test('a day that is sent again does not take the place of other work of that day', async () => {
  const home = await nextDay({ advncWorkId: 1 });
  expect(await home.save('')).toMatchObject({ state: 'sent' });
  const camp = await nextDay({ advncWorkId: 7 });
  await one.goesWrong('saveMprRegNew', 'drop');
  await one.goesWrong('getMprListById', 'cut');
  expect(await camp.save('')).toMatchObject({ isKept: true });
  one.later();
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  expect((await home.added()).map(({ advncWorkId }) => advncWorkId)).toEqual([1, 7]);
});

test('a failed look-up stops the save, and a reply without a number does not leave the report without one', async () => {
  const { save, added, id } = await nextDay();
  await one.goesWrong('getMprDataBymonthyear', 'fail');
  const refused = await save('Camp');
  expect(refused).toMatchObject({ state: 'refused' });
  expect(refused).not.toHaveProperty('isKept');
  expect(await added()).toEqual([]);

  const { user } = one.app.api;
  const send = user.saveMprRegNew;
  const answer = async (...sent: Parameters<typeof send>) => ({
    ...((await send(...sent)) as object),
    data: [],
  });
  jest.spyOn(user, 'saveMprRegNew').mockImplementation(answer);
  expect(await save('Camp')).toMatchObject({ state: 'sent', record: { id } });
});

test('a day is corrected in a form that had no answer and stayed open during an upload', async () => {
  const { save, added, extras } = await nextDay();
  await one.goesWrong('saveMprRegNew', 'cut');
  await one.goesWrong('getMprListById', 'cut');
  expect(await save('Camp', 'Kits')).toMatchObject({ isKept: true });
  one.later();
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  expect(await save('Two camps', 'Kits and soap')).toMatchObject({ state: 'sent' });
  expect((await added()).map(({ workDone }) => workDone)).toEqual(['Two camps']);
  expect(await extras()).toEqual(['Kits and soap']);
});

test('additional work joins a report that has null in place of an empty list', async () => {
  const reports = await one.onServer('mpr', '');
  const rows = reports.map((report) => ({ ...report, mprAdditionalWorkModelList: [] }));
  await one.desk().demo('records', { kind: 'mpr', rows });
  await one.desk().demo('awkward', { isAwkward: true });
  const { save, extras } = await nextDay();
  expect(await save('Camp', 'Kits')).toMatchObject({ state: 'sent' });
  expect(await save('Camp', 'Kits and soap')).toMatchObject({ state: 'sent' });
  expect(await extras()).toEqual(['Kits and soap']);
});

test('two visits of a month keep what was said of each, where their rows leave it to the words above them', async () => {
  await one.signIn('51000001');
  const visits = [
    { date: '05-03-2022', placeVisitId: 4, otherVisit: 'School', workDone: 'Camp' },
    { date: '12-03-2022', placeVisitId: 5, otherVisit: 'Market', workDone: 'Fair' },
    { date: '12-03-2022', placeVisitId: 5, otherVisit: 'Market', workDone: 'Play' },
  ];
  for (const { date, ...above } of visits) {
    const report = { ...reportOf(3), ...above, mprTaskModelList: [{ id: 0, date, workDone: null }] };
    expect(await kinds.saveMonth(report)).toMatchObject({ state: 'sent' });
  }
  const [there] = (await one.onServer('mpr')).filter(({ year }) => year === 2022);
  expect(there).toMatchObject({ mprTaskModelList: visits });
});

test('a task from the form of a month stays as it was, where it is saved unchanged in the history', async () => {
  await one.signIn('51000001');
  const task = { date: '05-03-2022', placeVisitId: 5, workDone: 'Camp', workDetail: 'Vaccines' };
  const mprTaskModelList = [{ ...kinds.newTaskRow(), ...task }];
  expect(await kinds.saveMonth({ ...reportOf(3), mprTaskModelList })).toMatchObject({ state: 'sent' });
  const [listed] = (await kinds.reportsSoFar(true).load()).reports.filter(({ year }) => year === 2022);
  const subject = kinds.subjectOfTask(kinds.withWorkOfDay(listed!.mprTaskModelList[0]!, listed!), true);
  const unchanged = kinds.requestOfDay(kinds.startOfReport(subject), subject);
  expect(await kinds.saveMprDetails(unchanged)).toMatchObject({ state: 'sent' });
  const [there] = (await one.onServer('mpr')).filter(({ year }) => Number(year) === 2022);
  expect(there).toMatchObject({ mprTaskModelList: [task] });
});

test('a task takes over what stands above it, unless it is at another place, and stays so where it is saved unchanged', async () => {
  await one.signIn('51000001');
  const date = '05-03-2022';
  const mprTaskModelList = [
    { id: 0, date, villageId: 601 },
    { id: 0, date, otherVisit: 'With the ANM' },
    { id: 0, date, placeVisitId: 2 },
  ] as Task[];
  const above = { villageId: 601, placeVisitId: 6, otherVisit: 'School', workDone: 'Camp' };
  await one.offline(() => kinds.saveMonth({ ...reportOf(3), ...above, mprTaskModelList }));
  const [waiting] = (await kinds.reportsSoFar(false).load()).waiting as Listed<Report>[];
  expect(await kinds.saveMonth(waiting!, waiting)).toMatchObject({ state: 'sent' });
  const [there] = (await one.onServer('mpr')).filter(({ year }) => year === 2022) as unknown as Report[];
  const told = there!.mprTaskModelList.map(({ villageId, placeVisitId, otherVisit, workDone }) =>
    [villageId, placeVisitId, otherVisit, workDone].join(),
  );
  expect(told).toEqual(['601,6,School,Camp', '601,6,With the ANM,Camp', ',2,,']);
});

test('of two tasks of one day, the one that she has opened is corrected, also before her list has their numbers', async () => {
  await one.signIn('51000001');
  await one.goesWrong('getMprListById', 'cut', { times: 9 });
  const date = '05-03-2022';
  const rows = (words: string[], field: string) => words.map((word) => ({ id: 0, date, [field]: word }));
  const report = {
    ...reportOf(3),
    mprTaskModelList: rows(['Camp', 'Visit'], 'workDone'),
    mprAdditionalWorkModelList: rows(['Kits', 'Fair'], 'workDetail'),
  } as Report;
  expect(await kinds.saveMonth(report)).toMatchObject({ state: 'sent' });
  const [listed] = (await kinds.reportsSoFar(false).load()).reports.filter(({ year }) => year === 2022);
  const subject = kinds.subjectOfTask(kinds.withWorkOfDay(listed!.mprTaskModelList[1]!, listed!), true);
  const begun = kinds.startOfReport(subject);
  const [kits, fair] = begun.mprAdditionalWorkModelList;
  const values = {
    workDone: 'Two visits',
    mprAdditionalWorkModelList: [{ ...kits!, workDetail: 'Soap' }, fair!],
  };
  await kinds.saveMprDetails(kinds.requestOfDay({ ...begun, ...values }, subject));
  const [there] = (await one.onServer('mpr')).filter(({ year }) => year === 2022) as unknown as Report[];
  expect(there!.mprTaskModelList.map(({ workDone }) => workDone)).toEqual(['Camp', 'Two visits']);
  expect(there!.mprAdditionalWorkModelList.map(({ workDetail }) => workDetail)).toEqual(['Soap', 'Fair']);
});

test('after a save the phone shows the other days of the month, too, also before its list has come', async () => {
  const { save, id } = await nextDay();
  await one.goesWrong('getMprListById', 'cut', { times: 9 });
  expect(await save('Camp')).toMatchObject({ state: 'sent' });
  const shown = (await kinds.reportsSoFar(false).load()).reports.find((report) => report.id === id);
  const there = (await one.onServer('mpr')).at(-1) as unknown as Report;
  const told = ({ mprTaskModelList }: Report) =>
    mprTaskModelList
      .map(({ date, workDone, advncWorkId }) => [asDay(date), workDone, advncWorkId].join())
      .sort();
  expect(told(shown!)).toEqual(told(there));
});

test('a day from the form of a month, whose answer was lost, is there once after its correction in the history', async () => {
  await one.signIn('51000001');
  const ofYear = async () =>
    (await kinds.reportsSoFar(true).load()).reports.find(({ year }) => year === 2022);
  await one.goesWrong('saveMprRegNew', 'drop');
  expect(await kinds.saveMonth(reportOf(3))).toMatchObject({ state: 'kept' });
  const listed = (await ofYear())!;
  const subject = kinds.subjectOfTask(kinds.withWorkOfDay(listed.mprTaskModelList[0]!, listed), true);
  const values = { ...kinds.startOfReport(subject), workDone: 'Two camps' };
  one.later();
  expect(await kinds.saveMprDetails(kinds.requestOfDay(values, subject))).toMatchObject({ state: 'sent' });
  expect(await one.upload()).toMatchObject({ left: [] });
  expect((await ofYear())!.mprTaskModelList).toMatchObject([{ workDone: 'Two camps' }]);
});

test('what waits of a day stays beside what is reported of its other work', async () => {
  const camp = await nextDay({ advncWorkId: 7 });
  await one.goesWrong('saveMprRegNew', 'cut');
  await one.goesWrong('getMprListById', 'cut');
  expect(await camp.save('Camp', 'Kits')).toMatchObject({ isKept: true });
  const visit = await nextDay({ advncWorkId: 1 });
  one.later();
  expect(await visit.save('Visit', 'Soap')).toMatchObject({ state: 'sent' });
  expect((await camp.added()).map(({ workDone }) => workDone)).toEqual(['Camp', 'Visit']);
  expect(await camp.extras()).toEqual(['Kits', 'Soap']);
});

test.each(['drop', 'cut'])(
  'a day that she chose in the form is reported once, with the fault "%s" before its correction',
  async (fault) => {
    const { save, added } = await nextDay({}, ({ date, advncWorkId }) => ({
      subject: kinds.subjectOfTask(),
      date: asDay(date),
      ...kinds.monthOfDay(date),
      advncWorkId,
    }));
    await one.goesWrong('saveMprRegNew', fault);
    await one.goesWrong('getMprListById', 'cut');
    expect(await save('Camp')).toMatchObject({ isKept: true });
    one.later();
    expect(await save('Two camps')).toMatchObject({ state: 'sent' });
    expect((await added()).map(({ workDone }) => workDone)).toEqual(['Two camps']);
  },
);

test.each(['drop', 'cut'])(
  'work that was planned twice for a day is reported twice in the same words, also with the fault "%s"',
  async (fault) => {
    const ofTwins = (opened: number): Opens => {
      return (task, report) => {
        const twins = [task, { ...task, id: task.id + 1000 }];
        return planned({ ...twins[opened]!, twins }, report);
      };
    };
    const morning = await nextDay({}, ofTwins(0));
    expect(await morning.save('Camp')).toMatchObject({ state: 'sent' });
    const evening = await nextDay({}, ofTwins(1));
    await one.goesWrong('saveMprRegNew', fault);
    await one.goesWrong('getMprListById', 'cut');
    expect(await evening.save('Camp')).toMatchObject({ isKept: true });
    one.later();
    expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
    expect((await morning.added()).map(({ workDone }) => workDone)).toEqual(['Camp', 'Camp']);
  },
);

test.each([
  ['the first press was refused', 'refuse', 0],
  ['the first request was lost', 'cut', 61_000],
  ['the first answer was lost', 'drop', 61_000],
])('the first day of a month is reported once by a further press, where %s', async (_, fault, wait) => {
  const { save } = await nextDay();
  // Her first month, on a server that leaves out an empty list.
  await one.desk().demo('records', { kind: 'mpr', rows: [] });
  await one.app.road.refreshList(kinds.mpr);
  await one.goesWrong('*', 'none', { httpStatus: 200, body: { status: 'OK' } });
  await one.goesWrong('saveMprRegNew', fault);
  await one.goesWrong('getMprListById', 'cut');
  expect(await save('Camp')).toMatchObject({ state: 'refused' });
  one.later(wait);
  expect(await save('Two camps')).toMatchObject({ state: 'sent' });
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await one.onServer('mpr')).toMatchObject([{ mprTaskModelList: [{ workDone: 'Two camps' }] }]);
});

test.each([
  ['gets no answer', 'drop', {}, 'Additional Work Approval done'],
  [
    'is answered in words alone',
    'reply',
    { body: { status: 'OK', data: 'Updated' } },
    'Additional Work Approval already done',
  ],
])('additional work whose decision %s reads as decided', async (_, fault, more, message) => {
  await one.signIn('41000001');
  const { mpr, getAprApprovalData, wholeBlock, shownOfAll, entryIn, rowsIn } = kinds;
  const { load } = getAprApprovalData(mpr.mode!, wholeBlock);
  const [months, works] = [await load(), 'mprAdditionalWorkModelList'];
  const isOpen = ({ approvedLevelId }: { approvedLevelId?: unknown }) => Number(approvedLevelId) < 8;
  const month = months.find((report) => rowsIn(report, works).some(isOpen))!;
  const work = { id: Number(rowsIn(month, works).find(isOpen)!.id) };
  const read = entryIn(shownOfAll(months, { load })(month as object as Record<string, unknown>), works, work);
  await one.goesWrong('saveMprAdditionalWork', fault, more);
  expect(await kinds.callAdditionalWorkApproveReject(work, true, read)).toMatchObject({
    state: 'sent',
    message,
  });
});
