import { setLanguage } from '@/base/texts';
import { check, isShown } from '@/forms/check';
import type { Field } from '@/forms/declaration';
import type { ListSituation } from '@/lists/declaration';
import { tapFor } from '@/lists/taps';
import { find } from '@/lists/texts';
import { decide } from '@/records/decide';
import { api } from '@/server/api';
import { store } from '@/state';
import { startDataSource } from '@/store';

import { taskCells, type Entry } from '../plans/approvalScreen';

import { reportForm, type ReportGiven } from './ReportForms';
import { reportMonths, workCards } from './cards';
import { mpr } from './kinds';
import {
  newWorkRow,
  requestOfDay,
  startOfReport,
  subjectOfTask,
  subjectOfWaiting,
  subjectOfWork,
  taskIn,
  type Report,
  type Subject,
  type Work,
} from './report';

jest.mock('@/base/log');

const sathi = { id: 7, userCode: 'KS1', name: 'Pushpa', roleId: 5, blockId: 201, clusterId: 301 };
beforeEach(() => store.dispatch({ type: 'DO_LOGIN', payload: sathi }));
afterEach(() => jest.restoreAllMocks());

const planned = {
  id: 90,
  aprId: 9,
  date: '2025-05-02',
  advncWorkId: 4,
  placeVisitId: 2,
  workDone: 'planned',
};
const first = {
  id: 11,
  date: '01-05-2025',
  advncWorkId: 1,
  placeVisitId: 5,
  villageId: 6,
  workDone: 'first',
};
const second = { id: 12, date: '02-05-2025', advncWorkId: 7, placeVisitId: 1, workDone: 'second' };
const work = { id: 21, date: '2025-05-02', workDetail: 'Kits', placeVisitId: 2 };
const stored: Report = { id: 5, mprTaskModelList: [first, second], mprAdditionalWorkModelList: [work] };

test('in Hindi a month is found by the name that its card shows, also where the server names it in English alone', async () => {
  await setLanguage('hi');
  const reports: Report[] = [
    { ...stored, monthId: 12, monthName: 'December' },
    { ...stored, id: 6, monthId: 11, monthName: 'November' },
    { ...stored, id: 0, monthId: 12 },
  ];
  const found = (typed: string) => find(reports, reportMonths.search!, typed).map(({ id }) => id);
  expect([found('दिसं'), found('nov')]).toEqual([[5, 0], [6]]);
  await setLanguage('en');
});

test('an approved report still opens where a day or additional work of it came back', () => {
  const said = (more: Partial<Report>) =>
    tapFor(reportMonths.taps, { ...stored, statusId: 14, ...more }, { role: 5 } as ListSituation)?.say;
  expect(said({})).toBe('Already Approved');
  expect(said({ mprTaskModelList: [first, { ...second, statusId: 5 }] })).toBeUndefined();
  expect(said({ mprAdditionalWorkModelList: [{ ...work, approvedLevelId: 17 }] })).toBeUndefined();
});

test("a task goes into its own month, with the user's block and cluster", () => {
  const subject = subjectOfTask({ ...planned, blockId: 999 });
  expect(requestOfDay(startOfReport(subject), subject)).toMatchObject({
    id: 0,
    year: '2025',
    monthId: '05',
    aprId: 9,
    mprTaskModelList: [
      { id: 0, date: '02-05-2025', day: 'Friday', blockId: 201, clusterId: 301, workDone: null },
    ],
  });
  expect(taskIn({ id: 3, date: 'x', userCode: 'KV1' }, true)).toBeUndefined();
});

test('words under an answer that was taken back go out as in a new row', () => {
  const subject = { ...subjectOfTask(planned), rows: [] };
  const words = { otherVisit: 'Fair', otherName: 'Sarpanch' };
  const row = { ...newWorkRow(subject), ...words, assignedById: 3 };
  const send = (placeVisitId: number, isOther: boolean) =>
    requestOfDay(
      {
        ...startOfReport(subject),
        otherVisit: 'Fair',
        placeVisitId,
        mprAdditionalWorkModelList: [{ ...row, placeVisitId, isOther }],
      },
      subject,
    );
  const left = { otherVisit: '', otherName: null, assignedById: 3 };
  expect(send(6, true)).toMatchObject({
    mprTaskModelList: [{ otherVisit: 'Fair' }],
    mprAdditionalWorkModelList: [{ ...words, assignedById: null }],
  });
  expect(send(1, false)).toMatchObject({
    otherVisit: '',
    mprTaskModelList: [{ otherVisit: '' }],
    mprAdditionalWorkModelList: [left],
  });
});

test('a place that was picked before another one took its turn goes out as in a new row', () => {
  const subject = { ...subjectOfTask(planned), rows: [] };
  const picked = { visitedBlockId: 209, blockId: 209, visitedClusterId: 309, clusterId: 309, villageId: 609 };
  const send = (placeVisitId: number, rows: Work[]) => {
    const places = { modalBlockId: 209, modalClusterId: 309, modalVillageId: 609, modalVillageIdAlt: 609 };
    const values = { ...startOfReport(subject), ...places, placeVisitId, mprAdditionalWorkModelList: rows };
    return requestOfDay(values, { ...subject, rows: [stayed] });
  };
  const stayed = { ...newWorkRow(subject), ...picked, id: 21, placeVisitId: 2 };
  const fresh = newWorkRow(subject);
  const row = { ...fresh, ...picked };
  const sent = send(
    1,
    [1, 3, 4, 5].map((placeVisitId) => ({ ...row, placeVisitId })),
  );
  expect(sent).toMatchObject({ modalBlockId: null, modalClusterId: null, modalVillageId: null });
  expect(sent.mprTaskModelList).toMatchObject([{ villageId: null }]);
  expect(sent.mprAdditionalWorkModelList).toEqual([
    { ...fresh, placeVisitId: 1 },
    { ...fresh, placeVisitId: 3, visitedBlockId: 209, blockId: 209 },
    { ...fresh, placeVisitId: 4, visitedClusterId: 309, clusterId: 309 },
    { ...fresh, placeVisitId: 5, villageId: 609 },
  ]);
  // A stored row whose place is as it was keeps all that it has.
  expect(send(5, [stayed])).toMatchObject({
    modalVillageId: 609,
    mprTaskModelList: [{ villageId: 609 }],
    mprAdditionalWorkModelList: [stayed],
  });
});

test('additional work on a day without a task asks for none', () => {
  const report = { ...stored, mprAdditionalWorkModelList: [{ ...work, date: '03-05-2025' }] };
  const subject = subjectOfWork(report, report.mprAdditionalWorkModelList[0]);
  const names = reportForm(subject).fields.flatMap((field) => ('name' in field ? field.name : []));
  expect(names).toEqual(['date', 'dayName', 'mprAdditionalWorkModelList', 'caseStudy']);
});

test('in a town the planned ward is there, and goes as the village', () => {
  store.dispatch({ type: 'DO_LOGIN', payload: { ...sathi, locationTypeId: 2 } });
  const subject = subjectOfTask({ ...planned, placeVisitId: 5, villageId: null, wardId: 7 });
  const values = startOfReport(subject);
  expect(values.modalVillageId).toBe(7);
  expect(requestOfDay(values, subject).mprTaskModelList).toMatchObject([{ villageId: 7 }]);
});

test('in a town, additional work is corrected to its ward', () => {
  const form = reportForm(subjectOfWork(stored, work));
  const rows = form.fields.find((field) => 'name' in field && field.name === 'mprAdditionalWorkModelList');
  const { fields } = rows as unknown as { fields: Field<Work, ReportGiven>[] };
  const at = { mode: 'edit', role: 13, urban: true, given: {}, index: 0 } as const;
  const shown = fields.filter((field) =>
    isShown(field as never, { ...at, values: { ...work, placeVisitId: 5 } }),
  );
  expect(shown.flatMap((field) => ('name' in field ? field.name : []))).toContain('wardId');
});

test('additional work is read in Hindi, though the server names it in English', () => {
  const payload = {
    activityStatusList: [{ id: 4, activityName: 'Completed', activityNameHn: 'पूरा हुआ' }],
    activityRolesList: [{ id: 3, roleName: 'BAF', roleNameHn: 'बीएएफ' }],
    visitPlaceList: [{ id: 5, placeName: 'Village', placeNameHn: 'गाँव' }],
  };
  store.dispatch({ type: 'MASTER_CHANGED', payload });
  const ids = { assignedById: 3, activityStatusId: 4 };
  const row = { ...work, ...ids, assignedByName: 'BAF', activityName: 'Completed' };
  const read = (language: string, one: Work) =>
    workCards.columns.flatMap(({ title, value }) =>
      /^Activity/.test(title) && typeof value === 'function' ? value(one, { language } as ListSituation) : [],
    );
  expect(read('hi', row)).toEqual(['बीएएफ', 'पूरा हुआ']);
  expect(read('en', row)).toEqual(['BAF', 'Completed']);
  const byOther = { ...row, assignedById: null, assignedByName: 'Sarpanch' };
  expect(read('hi', byOther)[0]).toBe('Sarpanch');
  // So is the place, where the block decides on a task. Of a plan, the server tells her the names alone.
  const cell = (name: string, task: object) => {
    const { value } = taskCells.find(({ title }) => title === name)!;
    return (value as (one: Entry, at: object) => string)(task as Entry, { language: 'hi' });
  };
  for (const task of [{ placeVisitId: 5, placeName: 'Village' }, { placeName: 'Village' }])
    expect(cell('Place of Visit', task)).toBe('गाँव');
  const planned = { advncWorkId: 1, advncWorkName: 'Home visit', advncWorkNameHn: 'गृह भ्रमण' };
  expect(cell('Advance Work', planned)).toBe('Home visit');
});

test('additional work that was chosen anew leaves the names of the old choice behind', () => {
  store.dispatch({ type: 'DO_LOGIN', payload: { ...sathi, locationTypeId: 2, wardId: 7 } });
  const ward = { wardId: 7, wardName: 'Ward 7', wardNameHn: 'वार्ड 7' };
  const status = { activityStatusId: 4, activityName: 'Completed' };
  const row = { ...work, placeVisitId: 5, ...ward, ...status, assignedById: 3, assignedByName: 'BAF' };
  const subject = subjectOfWork({ ...stored, mprAdditionalWorkModelList: [row] }, row);
  const values = startOfReport(subject);
  const [opened] = values.mprAdditionalWorkModelList;
  const send = (more: object) =>
    requestOfDay({ ...values, mprAdditionalWorkModelList: [{ ...opened!, ...more }] }, subject)
      .mprAdditionalWorkModelList[0];
  expect(send({})).toMatchObject({ ...ward, ...status, assignedByName: 'BAF' });
  const nameless = { wardName: undefined, wardNameHn: undefined };
  expect(send({ wardId: 8 })).toEqual({ ...send({}), wardId: 8, ...nameless });
  expect(send({ activityStatusId: 3 })).not.toHaveProperty('activityName');
});

test('a row without a date takes that of the form, and leaves behind the town that narrowed its lists', () => {
  const subject = subjectOfTask();
  const row = { ...newWorkRow(subject), placeVisitId: 4, visitedClusterId: 3 };
  const values = { ...startOfReport(subject), date: '02-05-2025', day: 'Friday' };
  const sent = requestOfDay({ ...values, mprAdditionalWorkModelList: [{ ...row, modalulbId: 9 }] }, subject);
  expect(sent.mprAdditionalWorkModelList).toEqual([{ ...row, date: '02-05-2025', day: 'Friday' }]);
});

describe('checks', () => {
  const said = (subject: Subject, values: Partial<Report>, urban = false) =>
    check(
      reportForm(subject),
      { mode: 'new', role: 5, urban, given: {} as ReportGiven },
      { ...startOfReport(subject), ...values },
    ).complaint?.texts[0];
  const ofTask = subjectOfTask({ ...planned, otherVisit: '', trainingTypeId: 0 });
  const ofWork = { ...subjectOfWork(stored, work), rows: [] };
  const done = { activityStatusId: 4 };
  const above = { otherAdvncWrk: 'Camp', otherVisit: 'School' };
  const ofDay = requestOfDay(startOfReport(ofTask), ofTask);

  test.each<[Subject, Partial<Report>, boolean, string | undefined]>([
    [subjectOfTask(), {}, false, 'Please select date'],
    [ofTask, { placeVisitId: 5 }, false, 'Please Select Village'],
    [ofTask, { placeVisitId: 5 }, true, 'Please Select Ward'],
    [ofTask, { placeVisitId: 4 }, false, 'Please Select cluster'],
    [ofTask, { placeVisitId: 6 }, false, 'Please Enter Other Visit Details'],
    [ofTask, {}, false, 'Please Select Activity Status'],
    [ofTask, { ...done, advncWorkId: 10 }, false, 'Please Select Training Type'],
    [ofTask, { ...done, advncWorkId: 8 }, false, undefined],
    [ofWork, { ...done, advncWorkId: 8 }, false, 'Please Select Village'],
    [ofWork, { workDone: null }, false, 'Please Enter Work to be in Details'],
    [{ about: 'month' }, {}, false, 'Please Select village'],
    [{ about: 'month', task: first }, {}, false, 'Please Enter Other Advance Work'],
    [{ about: 'month', task: first }, above, false, 'Please add a task or additional work'],
    [{ about: 'month', task: first }, { ...above, mprTaskModelList: [first] }, false, undefined],
    [{ about: 'month', task: first }, { ...above, mprAdditionalWorkModelList: [work] }, false, undefined],
    // The waiting request of a day needs no more in the form of a month than it did in that of the day.
    [subjectOfWaiting(ofDay), ofDay, false, undefined],
  ])('of the form, case %#', (subject, values, urban, message) =>
    expect(said(subject, values, urban)).toBe(message),
  );

  test.each<[Subject, Partial<Work>, boolean, boolean]>([
    [ofTask, { placeVisitId: 3 }, false, false],
    [ofWork, { placeVisitId: 3, blockId: null }, false, true],
    [ofTask, { placeVisitId: 5, villageId: 0 }, false, false],
    [ofTask, { placeVisitId: 5, villageId: 6 }, false, true],
    [ofTask, { placeVisitId: 5, villageId: 6 }, true, false],
    [ofTask, { placeVisitId: 6 }, false, false],
    [ofTask, { placeVisitId: 6, otherVisit: 'Fair' }, false, true],
    [ofWork, { isOther: true }, false, false],
    [ofWork, { isOther: true, otherName: 'Sarpanch', assignedById: null }, false, true],
  ])('of a row, case %#', (subject, more, urban, passes) => {
    const row = {
      ...newWorkRow(subject),
      ...done,
      workDetail: 'Kits',
      placeVisitId: 1,
      assignedById: 2,
      ...more,
    };
    const message = said(subject, { ...done, mprAdditionalWorkModelList: [row] }, urban);
    expect(message).toBe(passes ? undefined : 'Incomplete Additional Work entries:');
  });
});

test('a decision in the form has fixed remarks, and names the member only when it rejects', async () => {
  await startDataSource();
  const send = jest.spyOn(api.user, 'sendFormApproval').mockResolvedValue({ status: 'OK' });
  for (const choice of ['approve', 'reject'] as const) {
    await decide(mpr, { ...stored, familyMbrId: 3 }, { choice, reason: '' });
  }
  const both = { id: 5, regNo: null, hashCode: null, modeId: 23, approverRoleId: 5 };
  expect(send.mock.calls.map((call) => call[2])).toEqual([
    { ...both, aprRemarks: 'BTT Approved', aprStatusId: 14 },
    { ...both, aprRemarks: 'BAF Rejected', aprStatusId: 5, familyMbrId: 3 },
  ]);
});
