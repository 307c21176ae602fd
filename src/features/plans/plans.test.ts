import { setLanguage } from '@/base/texts';
import { check } from '@/forms/check';
import type { ListSituation } from '@/lists/declaration';
import { tapFor } from '@/lists/taps';
import { requestOf } from '@/records/request';
import { api } from '@/server/api';
import { store } from '@/state';
import { startDataSource } from '@/store';

import { APRContainer, APRContainerNew } from './PlanForms';
import { isAllPlanned, whyNotFor } from './PlanTasks';
import {
  calculateNumberOfDaysApproved,
  calculateNumberOfDaysSubmitted,
  comingMonth,
  isOver,
  thisMonth,
  type Month,
} from './days';
import { decideAll, updateTaskApproval } from './decisions';
import { apr } from './kinds';
import { monthsOfYear, openMonths, yearItems } from './pickLists';
import { isOwnPlan, startOfPlan, type AprTask, type Plan, type TaskValues } from './plan';
import { planCards, plannedMonths, removeMonthIdOf } from './planList';
import {
  asShown,
  copiedTask,
  editedTask,
  newTask,
  startOfTask,
  taskForm,
  valuesOfTask,
  whyClosed,
} from './task';
import { draftsOf, dropDrafts, insertIntoLocalDb, withDrafts, withinMonth } from './taskDrafts';

const sathi = {
  id: 7,
  userCode: 'KS1',
  name: 'Pushpa',
  roleId: 5,
  blockId: 201,
  clusterId: 301,
  districtId: 101,
};
const signIn = (more = {}) => store.dispatch({ type: 'DO_LOGIN', payload: { ...sathi, ...more } });
beforeAll(() => setLanguage('en'));
beforeEach(() => signIn());
afterEach(() => jest.restoreAllMocks());

const lists = { works: [], places: [], villages: [], wards: [], blocks: [], clusters: [], ulbs: [] };
const june = { year: 2025, monthId: 6 };
const days = (count: number): AprTask[] =>
  Array.from({ length: count }, (_, at) => ({ id: 0, date: `${at + 1}-06-2025` }));

test('a day counts once, in whatever form it is written', () => {
  const tasks = [
    { date: '01-05-2024', approvedLevelId: 8 },
    { date: '1-5-2024', approvedLevelId: '8' },
    { date: '2024-05-01T09:30:00', approvedLevelId: 8 },
    { date: '02-05-2024', approvedLevelId: 2 },
  ];
  expect([calculateNumberOfDaysSubmitted(tasks), calculateNumberOfDaysApproved(tasks)]).toEqual([2, 1]);
});

test.each([
  [APRContainer, { aprTaskList: [...days(23), ...days(17)] }, 'Minimum 24 tasks required to Submit'],
  [APRContainer, { aprTaskList: days(24) }, '6 days tasks left in this month.Do you want to submit'],
  [APRContainer, { aprTaskList: days(30), placeVisitId: 5 }, undefined],
  [APRContainer, { aprTaskList: days(30), year: null }, 'Please select year'],
  [APRContainer, { aprTaskList: days(30), monthId: 5 }, 'Please select month'],
  [
    APRContainer,
    { aprTaskList: days(30), year: 2024 },
    'This month has a plan already. Please open it from the list of plans.',
  ],
  [APRContainerNew, { aprTaskList: days(10) }, '20 days tasks left in this month.Do you want to submit'],
])('the submit of a plan, case %#', (form, values, said) => {
  const given = { lists, years: [], months: [{ id: 6, label: 'June' }], planned: [{ ...june, year: 2024 }] };
  const plan = { ...startOfPlan(), ...june, ...values };
  const { complaint, questions } = check(form, { mode: 'new', role: 5, urban: false, given }, plan);
  expect((complaint ?? questions?.[0])?.texts[0]).toBe(said);
});

describe('the task dialog', () => {
  const said = (values: Partial<TaskValues>, urban = false, edited?: AprTask) =>
    check(
      taskForm,
      { mode: edited ? 'edit' : 'new', role: 5, urban, given: { ...lists, ...june, edited } },
      { ...(edited ? valuesOfTask(edited) : startOfTask(startOfPlan())), ...values },
    ).complaint?.texts[0];
  const day = { date: '02-06-2025' };
  const home = { ...day, advncWorkId: 1, workDone: 'Visits' };

  test.each([
    [{}, false, 'Please select date'],
    [{ date: '01-07-2025' }, false, 'The date cannot be after 30-06-2025'],
    [day, false, 'Please Select Advance Work'],
    [{ ...day, advncWorkId: 14 }, false, 'Please Select Visit Place'],
    [{ ...day, advncWorkId: 4, placeVisitId: 6 }, false, 'Please Enter Other Visit Details'],
    [{ ...day, advncWorkId: 4, placeVisitId: 3 }, false, 'Please Select Block'],
    [{ ...day, advncWorkId: 4, placeVisitId: 4 }, false, 'Please Select Cluster'],
    [{ ...day, advncWorkId: 1 }, true, 'Please Enter Details of Work to be Done'],
    [home, false, 'Please Select Village'],
    [home, true, 'Select ULB Name'],
    [{ ...home, modalulbId: 1 }, true, 'Name of the Cluster'],
    [{ ...home, modalulbId: 1, modalhierarchyTypeId: 6 }, true, 'Name of the HSC/HWC'],
    [{ ...home, modalulbId: 1, modalClusterId: 2 }, true, 'Please Select Ward'],
    [{ ...home, advncWorkId: 4, placeVisitId: 5, modalulbId: 1, modalClusterId: 2 }, true, undefined],
  ])('a new task %j, urban: %s', (values, urban, message) => expect(said(values, urban)).toBe(message));

  test('an edit asks for a place only with another work, and in a town for the ward alone', () => {
    const task = { id: 3, ...home, advncWorkId: 4 };
    expect(said({}, false, task)).toBeUndefined();
    expect(said({ advncWorkId: 5 }, false, task)).toBe('Please Select Visit Place');
    expect(said({ advncWorkId: 1 }, true, task)).toBe('Please Select Ward');
    expect(said({ advncWorkId: 1, modalWardId: 7 }, true, task)).toBeUndefined();
  });

  test('places that were not chosen are her own, and a copy leaves the town and the decision behind', () => {
    signIn({ locationTypeId: 2, ulbId: 251, uphcId: 271 });
    const task = newTask(
      { ...startOfTask(startOfPlan()), ...home, dayName: 'Monday', modalWardId: 7 },
      lists,
    );
    expect(task).toMatchObject({ id: 0, day: 'Monday', wardId: 7, clusterId: 301, ulbId: 251, uphcId: 271 });
    const copy = copiedTask({ ...task, id: 9, statusId: 14, date: '2025-06-02' }, lists);
    expect(copy).toMatchObject({ id: 0, date: '02-06-2025', wardId: 7 });
    expect([copy.ulbId, whyClosed(copy)]).toEqual([undefined, undefined]);
  });

  test('a new task begins without the words for an other work, and they go out only with one', () => {
    const other = { ...home, advncWorkId: 12, advncWorkName: 'Other', otherAdvncWrk: 'Flood relief' };
    const start = startOfTask({ ...startOfPlan(), ...other });
    expect(start.otherAdvncWrk).toBeNull();
    const added = (typed: object) => newTask(asShown({ ...start, ...typed }, start), lists);
    expect(added(other)).toMatchObject({ otherAdvncWrk: 'Flood relief' });
    expect(added({ ...other, advncWorkId: 1, advncWorkName: 'Home visit' })).toMatchObject({
      otherAdvncWrk: null,
    });
  });

  test('a place that was picked before another goes out as it began', () => {
    const start = startOfTask(startOfPlan());
    const picked = { ...home, advncWorkId: 4, placeVisitId: 4, modalBlockId: 209, modalClusterId: 309 };
    expect(newTask(asShown({ ...start, ...picked }, start), lists)).toMatchObject({
      blockId: 201,
      clusterId: 309,
    });
    const task = { id: 3, ...home, advncWorkId: 4, placeVisitId: 3, blockId: 202, villageId: 607 };
    const begun = valuesOfTask(task);
    const moved = asShown({ ...begun, modalBlockId: 209, placeVisitId: 4, modalClusterId: 309 }, begun, task);
    expect(editedTask(task, moved, lists)).toMatchObject({ blockId: 202, villageId: 607, clusterId: 309 });
    // The names that the server gave to what she has chosen anew stay behind.
    const named = { ...task, clusterName: 'Old', placeName: 'Block', villageName: 'Sonbarsa' };
    expect(editedTask(named, moved, lists)).toEqual({
      ...editedTask(task, moved, lists),
      villageName: 'Sonbarsa',
    });
  });

  test('a decided task says why it stays shut', () => {
    const tasks = [{ statusId: 5, approvedLevelId: 10 }, { statusId: 14 }, { approvedLevelId: 9 }];
    expect(tasks.map(whyClosed)).toEqual(['Rejected', 'Already Approved', 'Rejected by Korvel Sathi']);
  });
});

test('drafts keep the whole task, follow its edits, and belong to one user and month', async () => {
  await startDataSource();
  const first = await insertIntoLocalDb({ id: 0, date: '02-06-2025', wardId: 7, workDone: 'old' });
  await insertIntoLocalDb({ ...first, workDone: 'new' });
  const july = await insertIntoLocalDb({ id: 0, date: '02-07-2025' });
  const drafts = await draftsOf(june);
  expect(drafts).toEqual([{ ...first, workDone: 'new' }]);
  expect(withDrafts([july, ...days(1)], drafts)).toEqual([...days(1), ...drafts]);
  signIn({ userCode: 'KS2' });
  expect(await draftsOf(june)).toEqual([]);
  signIn();
  await dropDrafts(june);
  expect([await draftsOf(june), await draftsOf({ year: 2025, monthId: 7 })]).toEqual([[], [july]]);
});

test('the request has the working fields, and neither drafts nor what the server lists beside a plan', () => {
  const listed = { ...startOfPlan(), aprTaskNewList: [], monthDays: 30, selectedWorkDone: 'x' };
  const body = requestOf(
    apr,
    { ...listed, aprTaskList: [{ id: 0, date: null, draftId: 4 }] },
    { worker: 'KS1', user: 'KS1' },
  );
  expect(body).toEqual({
    ...startOfPlan(),
    modeId: 22,
    modeName: 'APR',
    isWorkForOther: false,
    workForUserCode: null,
    selectedWorkDone: 'x',
    aprTaskList: [{ id: 0, date: null }],
  });
  expect([{ userCode: 'KS2', rowKey: 1 }, {}, { rowKey: 1 }].map((one) => isOwnPlan(one as Plan))).toEqual([
    false,
    false,
    true,
  ]);
});

test.each([
  [{ statusId: 5 }, 5, 'Rejected'],
  [{ statusId: 14 }, 5, 'Already Approved'],
  [{ statusId: 14, monthDays: 30, uniqueDaysTask: 30 }, 5, 'Already Approved'],
  [{ statusId: 14, monthDays: 30, uniqueDaysTask: 29 }, 5, undefined],
  [{ statusId: 13, monthDays: 30, uniqueDaysTask: 30 }, 5, undefined],
  [{ statusId: 14, monthDays: 30, uniqueDaysTask: 30, aprTaskList: [{ statusId: 5 }] }, 5, undefined],
  [{ approvedLevelId: 2 }, 5, 'Approval already done by Korvel Sathi.'],
  [{ approvedLevelId: 2 }, 13, undefined],
  [{ approvedLevelId: 16 }, 13, undefined],
  [{ sync_status: 0, isReturned: true }, 5, expect.stringContaining('This plan was rejected')],
])('a tap on the plan %j by role %d', (plan, role, said) => {
  const { taps, beginsWithBlock } = planCards;
  expect(tapFor(taps, plan as Plan, { role, beginsWithBlock } as ListSituation)?.say).toEqual(said);
});

test('a month is taken by a plan that waits on the phone, and by a listed one until the server says otherwise', () => {
  const held = [
    { sync_status: 0 },
    { sync_status: 1, statusId: 13 },
    { sync_status: 1, statusId: 5 },
    { sync_status: 0, isReturned: true },
  ] as Plan[];
  expect([plannedMonths(held, true), plannedMonths(held, false)]).toEqual([
    held.slice(0, 1),
    held.slice(0, 2),
  ]);
});

test('a month of which only the number came is offered by its name', async () => {
  const monthList = [{ monthId: 6 }, { monthId: '7', monthName: 'Monsoon', monthNameHn: null }];
  const named = [
    { id: 6, label: 'June', labelHindi: 'जून' },
    { id: '7', label: 'Monsoon', labelHindi: 'Monsoon' },
  ];
  jest.spyOn(api.user, 'getAprMonthData').mockResolvedValue({ status: 'OK', data: monthList });
  expect(await openMonths().load()).toMatchObject(named);
  const years = [{ id: 5, label: '', labelHindi: '', year: 2025, monthList }];
  expect(monthsOfYear(years, 2025)).toMatchObject(named);
});

test("in January this year is offered with its months, also where the phone's list is from before", () => {
  jest.useFakeTimers({ now: new Date(2026, 0, 1) });
  const years = [2024, 2025].map((year) => ({ id: year, label: '', labelHindi: '', year, monthList: [] }));
  // The others stand as the server lists them.
  const offered = [yearItems(years), yearItems([{ year: 2027 }, { year: 2026 }, { year: 2025 }])];
  expect(offered.map((items) => items.map(({ id }) => id))).toEqual([
    [2024, 2025, 2026],
    [2027, 2026, 2025],
  ]);
  expect(monthsOfYear(years, 2026).map(({ label }) => label)).toEqual(
    expect.arrayContaining(['January', 'December']),
  );
  expect([monthsOfYear(years, 2025), monthsOfYear(years, null)]).toEqual([[], []]);
  jest.useRealTimers();
});

test('a plan has tasks of its own month alone', () => {
  const copied = { id: 0, date: '2025-07-01' };
  const tasks = [...days(2), copied];
  expect(withinMonth(tasks, june)).toEqual(days(2));
  expect(withinMonth(days(2), june)).toHaveLength(2);
  expect(withinMonth(tasks, { ...june, year: 2024 })).toEqual([]);
});

test('a new plan has no month left once each that is open has its plan', () => {
  const now = { year: 2025, monthId: 12 };
  expect([comingMonth(12, now), comingMonth(1, now)]).toEqual([now, { year: 2026, monthId: 1 }]);
  const isFull = (months: number[], planned: Month[]) =>
    isAllPlanned({ lists, years: [], months: months.map((id) => ({ id, label: '' })), planned });
  expect([
    isFull([], []),
    isFull([thisMonth().monthId], []),
    isFull([thisMonth().monthId], [thisMonth()]),
  ]).toEqual([true, false, true]);
  expect([isOver(thisMonth()), isOver({ year: 2025, monthId: 1 })]).toEqual([false, true]);
});

test('in December, a plan for next year is that of January, not of next December', () => {
  jest.useFakeTimers({ now: new Date(2025, 11, 20) });
  const months = [12, 1].map((id) => ({ id, label: '' }));
  const says = (year: number, monthId: number, more = {}) =>
    whyNotFor({ year, monthId }, { lists, years: [], months, planned: [], ...more });
  expect([says(2026, 12), says(2026, 1), says(2025, 12)]).toEqual([
    'Please select month',
    undefined,
    undefined,
  ]);
  expect(says(2026, 12, { opened: startOfPlan() })).toBeUndefined();
  // Where January is not open yet, it is the year that is wrong.
  expect(says(2026, 12, { months: months.slice(0, 1) })).toContain('another year');
  jest.useRealTimers();
});

test("last year's June does not close this one", () => {
  const plans = [{ ...june, statusId: 14 }] as Plan[];
  expect([removeMonthIdOf(plans, june), removeMonthIdOf(plans, { ...june, year: 2026 })]).toEqual([6, null]);
});

test('a task is approved without a remark, and rejected only with one', async () => {
  const send = jest.spyOn(api.user, 'sendFormApproval').mockResolvedValue({ status: 417, message: 'No' });
  expect(await updateTaskApproval(apr, { id: 4 }, false, ' ')).toMatchObject({ state: 'refused' });
  expect(await updateTaskApproval(apr, { id: 4 }, true, '')).toEqual({ state: 'refused', message: 'No' });
  const nothing = { regNo: null, hashCode: null, memberId: null, aprRemarks: null };
  expect(send.mock.calls).toEqual([
    [{}, { userCode: 'KS1' }, { id: 4, modeId: 22, aprStatusId: 14, approverRoleId: 5, ...nothing }],
  ]);
});

test('a rejection of all names every task, and says when it changed none', async () => {
  const send = jest.spyOn(api.user, 'sendBulkApproval').mockResolvedValue({ status: 'OK', data: [] });
  const { message } = await decideAll(apr, { id: 1 }, [{ id: 4 }, { id: 5, approvedLevelId: 8 }], false);
  const item = { hashCode: null, modeId: 22, aprStatusId: 5, aprRemarks: 'bulk reject' };
  const serviceDeatilsList = [4, 5].map((id) => ({ id, ...item }));
  expect(send.mock.calls[0]?.[2]).toEqual({ modeId: 22, approverRoleId: 5, serviceDeatilsList });
  expect(message).toBe('No task was changed');
});
