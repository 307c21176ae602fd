// How what she reports finds its place in the month's report that the server has.
//
// The server keeps one report for each month, and takes any rows of it: one with a number replaces the row that has it,
// one without is added. But what the phone sends may have arrived before, with its answer lost, and only the server has
// given it a number then. So before each request the server is asked for the report, and each new row looks there for
// the one that it has become.
//
// - `subjectOfPlanned` opens a planned task with what was reported of it.
// - `mergedInto` makes the request of a day's open form, which still knows what she was shown.
// - `withoutRepeats` makes the request of rows that waited on the phone, or were typed in the form of a month.
//
// Every case stands in the table of `merging.test.ts`, with its reason. Begin there.
import { toDate } from '@/base/dates';
import { without } from '@/base/values';
import { sameId } from '@/components/pickers/items';
import { isAlike, isNothing } from '@/records/alike';
import { RecordStatus, remarkNames } from '@/records/chain';
import { fieldsOver } from '@/records/innerRows';
import type { AnyRecord } from '@/records/kinds';

import { isSameDay, isSameMonth, thisMonth } from '../plans/days';
import { hasStatus } from '../plans/monthCards';
import { isApproved } from '../plans/plan';

import {
  isSameWork,
  placeOf,
  requestOfDay,
  startOfReport,
  withoutApproved,
  withWorkOfDay,
  type Report,
  type Subject,
  type Task,
  type Work,
} from './report';

const reportOf = (task: Task, reports: readonly Report[]) =>
  reports.find((one) => isSameMonth(one, thisMonth(toDate(task.date))));

/** The tasks of a plan, each with what was reported of it. */
export const withReported = (tasks: readonly Task[], reports: readonly Report[]): Task[] =>
  tasks.map((task) => {
    const report = reportOf(task, reports);
    const reported = report && findReported(task, report);
    return reported ? { ...task, reported } : task;
  });

/** A task of a plan, with all that was reported of it and of its day. */
export function subjectOfPlanned(task: Task, reports: readonly Report[]): Subject {
  const report = reportOf(task, reports);
  const reported = report && findReported(task, report);
  const ofTwins = report?.mprTaskModelList
    ?.filter((one) => one.id !== reported?.id && isSameWork(one, task))
    .map(({ id }) => id);
  return withoutApproved({
    about: 'task',
    task: reported ?? task,
    isReported: !!reported,
    date: task.date,
    rows: report && withWorkOfDay(task, report).mprAdditionalWorkModelList,
    ofTwins,
  });
}

const isSamePlace = (one: Task, task: Task): boolean =>
  isAlike(one.placeVisitId, task.placeVisitId) && placeOf(one, true) === placeOf(task);

const namesItsWork = (one: Task, task: Task): boolean => sameId(one.advncWorkId, task.advncWorkId);

/** What can tell which task of a day was reported, the surest first. */
const isReportOf: readonly ((one: Task, task: Task) => boolean)[] = [
  (one, task) => namesItsWork(one, task) && isSamePlace(one, task),
  namesItsWork,
  (one, task) => isSameWork(one, task) && isSamePlace(one, task),
  isSameWork,
];

/**
 * Finds what was reported of a planned task, which no report names. The tasks of a day are told by their work, as far as
 * the report tells it, and by their places. Otherwise they share out what is left: each has a report of its own.
 */
function findReported(task: Task, { mprTaskModelList }: Report): Task | undefined {
  let left = (mprTaskModelList ?? []).filter((one) => isSameDay(one.date, task.date));
  // Approved tasks come first: no other had to be reported.
  const twins = [...(task.twins ?? [task])].sort((a, b) => Number(isApproved(b)) - Number(isApproved(a)));
  const found = new Map<number, Task>();
  for (const isIts of isReportOf) {
    for (const twin of twins.filter(({ id }) => !found.has(id))) {
      const its = left.find((one) => isIts(one, twin));
      if (its) found.set(twin.id, its);
      left = left.filter((one) => one !== its);
    }
  }
  const reported = found.get(task.id);
  if (!reported || !isNothing(reported.advncWorkId)) return reported;
  const { advncWorkId, advncWorkName, advncWorkNameHn } = task;
  return { ...reported, advncWorkId, advncWorkName, advncWorkNameHn };
}

/** New rows with the ids of those that the server has already: sent again, they are not added again. */
function withIds<Row extends Work>(
  rows: readonly Row[] | undefined,
  stored: readonly Row[] | undefined,
  isSame: (row: Row, other: Row) => boolean,
): Row[] {
  const taken = new Set(rows?.map(({ id }) => id));
  return (rows ?? []).map((row) => {
    if (row.id) return row;
    const its = stored?.find(
      (one) => !taken.has(one.id) && isSameDay(one.date, row.date) && isSame(row, one),
    );
    if (its) taken.add(its.id);
    return its ? { ...row, id: its.id } : row;
  });
}

type Fields = Partial<Record<keyof Task, unknown>>;
const agreeIn =
  (...keys: (keyof Task)[]) =>
  (one: Fields, other: Fields) =>
    keys.every((key) => isAlike(one[key], other[key]));

const agrees = agreeIn('workDetail', 'workDone', 'placeVisitId', 'villageId');

/** A request names the work once, over all its tasks; the server lists it with each of them. */
const isOtherWork = ({ advncWorkId: work }: Report, { advncWorkId: its }: Task): boolean =>
  !!work && !!its && !sameId(work, its);

function withTaskIds(report: Report, stored: Report): Task[] {
  const ofTwins = report.opened?.ofTwins;
  const known = stored.mprTaskModelList?.filter((one) => !ofTwins?.includes(one.id));
  return withIds(
    report.mprTaskModelList,
    known,
    (task, one) => !isOtherWork(report, one) && agrees(task, one),
  );
}

const withWorkIds = (report: Report, stored: Report) =>
  withIds(
    report.mprAdditionalWorkModelList,
    stored.mprAdditionalWorkModelList,
    agreeIn('workDetail', 'placeVisitId', 'villageId', 'otherVisit'),
  );

/** Gives the arrived ids that no row has found to the rows without one: she has corrected these since. */
function withLeftIds<Row extends Work>(rows: readonly Row[], arrived: readonly Row[]): Row[] {
  const left = [...new Set(arrived.map(({ id }) => id))].filter(
    (id) => id && !rows.some((row) => row.id === id),
  );
  return rows.map((row) => (row.id ? row : { ...row, id: left.shift() ?? row.id }));
}

/** The rows that went out without an id. The others are known by theirs. */
const newIn = (report: Report): Report => ({
  ...report,
  mprTaskModelList: (report.mprTaskModelList ?? []).filter(({ id }) => !id),
  mprAdditionalWorkModelList: (report.mprAdditionalWorkModelList ?? []).filter(({ id }) => !id),
});

/** The tasks with the ids that they got on the server, where `earlier` requests have brought them there. */
const numberedTasks = (report: Report, stored: Report, earlier: readonly Report[]): Task[] =>
  withLeftIds(
    withTaskIds(report, stored),
    earlier.flatMap((one) => withTaskIds(newIn(one), stored)),
  );

/** The same for additional work. */
const numberedWork = (report: Report, stored: Report, earlier: readonly Report[]): Work[] =>
  withLeftIds(
    withWorkIds(report, stored),
    earlier.flatMap((one) => withWorkIds(newIn(one), stored)),
  );

const isRejected = hasStatus(RecordStatus.Rejected);

/** Whether the server has this row, and it is approved there. */
const isDoneIn = (known: readonly Work[] | undefined, { id }: Work): boolean =>
  !!id && !!known?.some((now) => now.id === id && isApproved(now));

const ofDecision = [
  ...['id', 'statusId', 'approvedLevelId', 'approvalStatus', 'rejectStatus', 'rejectReason'],
  ...remarkNames,
];

const fieldsOf = (row: Work): AnyRecord => ({ ...row });

/** The server's words for a status or an id. A row keeps those with which she opened it. */
const isWordOfServer = (name: string) => /^formStatus|Name(Hn)?$/.test(name) && name !== 'otherName';

/** Whether a row reads as one that the server has, whatever was decided on it. */
function readsAs(row: Work, now?: Task): boolean {
  const untold = isNothing(now?.advncWorkId) ? ['advncWorkId'] : [];
  return isAlike(without(row, [...ofDecision, ...untold, ...Object.keys(row).filter(isWordOfServer)]), now);
}

/**
 * Whether the server has a row as an `earlier` request had it. A row that was rejected already when she `opened` it, and
 * reads as it did then, tells nothing of that request.
 */
function hasCome(row: Work, known: readonly Work[], earlier: readonly Work[], opened: readonly Work[]) {
  const now = known.find(({ id }) => !!id && id === row.id);
  const wasSo = opened.some((one) => one.id === now?.id && isRejected(one) && readsAs(one, now));
  return !!now && readsAs(row, now) && earlier.some((one) => readsAs(one, now)) && !wasSo;
}

/** Leaves out what is only for the phone. */
const forServer = ({ opened: _opened, ...report }: Report): Report => report;

const lists = ['mprTaskModelList', 'mprAdditionalWorkModelList'] as const;

const hasSameWork = agreeIn('advncWorkId', 'otherAdvncWrk');

/** The rows of `earlier` requests. Tasks that went out as other work are not what the request has by now. */
const rowsBefore = (name: (typeof lists)[number], request: Report, earlier: readonly Report[]): Work[] =>
  earlier
    .filter((one) => name !== 'mprTaskModelList' || hasSameWork(one, request))
    .flatMap<Work>((one) => one[name]);

/** The server's rows among which those of a request can be, if they have come. */
const rowsNow = (name: (typeof lists)[number], request: Report, stored?: Report): Work[] =>
  (stored?.[name] ?? []).filter((one) => !isOtherWork(request, one));

/** Whether the server has rejected some of these rows. */
export const isRejectedIn = (stored: Report, request: Report): boolean =>
  lists.some((name) =>
    request[name].some(({ id }) => stored[name].some((now) => now.id === id && isRejected(now))),
  );

/** Whether the server has all of a day as an `earlier` request had it, and has perhaps rejected it since. */
export const hasDayCome = (
  stored: Report | undefined,
  request: Report,
  { task, rows = [] }: Subject,
  earlier: readonly Report[] = [],
): boolean =>
  lists.some((name) => request[name].length > 0) &&
  lists.every((name) =>
    request[name].every((row) =>
      hasCome(
        row,
        rowsNow(name, request, stored),
        rowsBefore(name, request, earlier),
        name === 'mprTaskModelList' ? (task ? [task] : []) : rows,
      ),
    ),
  );

/** Whether something of a request was approved after she had opened the form. */
export const isApprovedSince = (stored: Report | undefined, report: Report): boolean =>
  lists.some((name) => report[name].some((row) => isDoneIn(stored?.[name], row)));

/**
 * A day's request as a part of the month's report that the server has by now. What she left alone stays as it is
 * there, and what is approved does not go out.
 */
export function mergedInto(
  stored: Report | undefined,
  report: Report,
  subject: Subject,
  earlier: readonly Report[] = [],
): Report {
  if (!stored) return forServer(report);
  const { mprTaskModelList: known = [], mprAdditionalWorkModelList: knownWork = [] } = stored;
  const shown = requestOfDay(startOfReport(subject), subject);
  const [before] = shown.mprTaskModelList;
  const reportedAs = (task: Task) =>
    known.find((one) => {
      if (task.id) return one.id === task.id;
      // A form that was opened without a task has not shown her what was reported of this one.
      const isHers = subject.task || !one.workDone || isAlike(one.workDone, task.workDone);
      return isHers && isSameWork(one, report) && !subject.ofTwins?.includes(one.id);
    });
  /** Her row over the one that the server has `now`. `sent` is that row in earlier requests: changed back is changed. */
  const laidOver = <Row extends Work>(row: Row, then: Row | undefined, now: Row, sent: readonly Work[]) => {
    const versions = [row, ...sent].map(fieldsOf);
    const own = then ? (fieldsOver(fieldsOf(row), fieldsOf(then), fieldsOf(now), versions) as Row) : row;
    const isAsOpened = !!then && versions.every((one) => isAlike(without(one, ['id']), then));
    const isCorrected = isOtherWork(report, now) || !(isAsOpened || readsAs(own, now));
    return { row: { ...own, id: now.id }, isCorrected, goes: isCorrected || !isRejected(now) };
  };
  const tasks = numberedTasks(report, stored, earlier).flatMap((task) => {
    const now = reportedAs(task);
    if (!now || !before) return { row: task, isCorrected: true, goes: true };
    const sent = earlier.flatMap((one) => one.mprTaskModelList);
    return isApproved(now) ? [] : laidOver(task, before, now, sent);
  });
  const rows = numberedWork(report, stored, earlier).flatMap((row) => {
    const isSame = ({ id }: Work) => !!id && id === row.id;
    const now = knownWork.find(isSame);
    if (!now) return { row, isCorrected: true, goes: true };
    const sent = earlier.flatMap((one) => one.mprAdditionalWorkModelList.filter(isSame));
    return isApproved(now) ? [] : laidOver(row, shown.mprAdditionalWorkModelList.find(isSame), now, sent);
  });
  // A rejected entry goes out again if she corrected it, or nothing at all: not because she corrected another.
  const isAny = [...tasks, ...rows].some(({ isCorrected }) => isCorrected);
  return {
    ...forServer(report),
    id: stored.id,
    monthId: Number(report.monthId),
    mprTaskModelList: tasks.flatMap(({ row, goes }) => (goes || !isAny ? row : [])),
    mprAdditionalWorkModelList: rows.flatMap(({ row, goes }) => (goes || !isAny ? row : [])),
  };
}

/** What she says in a task, or in additional work. */
const answers = ['workDone', 'workDetail', 'placeVisitId', 'villageId', 'otherVisit', 'activityStatusId'];
const valueIn = (row: Work, name: string): unknown => fieldsOf(row)[name];

/** Whether a task that she has corrected was approved as it stood before that. */
export const isApprovedOtherwise = (
  stored: Report,
  report: Report,
  earlier: readonly Report[] = [],
): boolean =>
  numberedTasks(report, stored, earlier).some((task) => {
    const now = stored.mprTaskModelList.find(({ id }) => !!id && id === task.id);
    return !!now && isApproved(now) && !agrees(task, now);
  });

/**
 * A report without what is approved by now, and without what the server has as an `earlier` request had it: that may be
 * rejected by now, and she is to read why. Other rows may have arrived before, too, and take their ids.
 */
export function withoutRepeats(
  stored: Report | undefined,
  report: Report,
  earlier: readonly Report[] = [],
): Report {
  if (!stored) return forServer(report);
  const isDue = (name: (typeof lists)[number]) => {
    const before = rowsBefore(name, report, earlier);
    const now = rowsNow(name, report, stored);
    // The request of a day does not tell how its task stood when she opened it.
    const opened = [...before, ...earlier.flatMap((one) => one.opened?.task ?? [])];
    return (row: Work) => !isDoneIn(stored[name], row) && !hasCome(row, now, before, opened);
  };
  const wasSent = (name: (typeof lists)[number], row: Work) =>
    earlier.some((one) =>
      one[name].some((sent: Work) => answers.every((key) => isAlike(valueIn(sent, key), valueIn(row, key)))),
    );
  /** Whether she has corrected a row anew since, with another phone: that is what she has said last. */
  const isOvertaken = (name: (typeof lists)[number]) => (row: Work) => {
    const { task, rows = [] } = report.opened ?? {};
    const itsIn = (all: readonly (Work | undefined)[]) => all.find((one) => !!one?.id && one.id === row.id);
    const [before, now] = [itsIn(name === 'mprTaskModelList' ? [task] : rows), itsIn(stored[name])];
    if (!before || !now || !wasSent(name, row)) return false;
    const isAsBefore = (other: Work) => (key: string) => isAlike(valueIn(other, key), valueIn(before, key));
    return answers.some((key) => !isAsBefore(row)(key) && !isAsBefore(now)(key));
  };
  /** A planned task that she has reported with another phone since is corrected, not added. */
  const asReported = (task: Task): Task | [] => {
    const its = stored.mprTaskModelList.find(
      (one) =>
        !task.id &&
        !!report.opened?.isPlanned &&
        isSameDay(one.date, task.date) &&
        sameId(one.advncWorkId, report.advncWorkId),
    );
    if (!its) return task;
    return isApproved(its) || wasSent('mprTaskModelList', task) ? [] : { ...task, id: its.id };
  };
  return {
    ...forServer(report),
    mprTaskModelList: numberedTasks(report, stored, earlier)
      .filter(isDue('mprTaskModelList'))
      .filter((task) => !isOvertaken('mprTaskModelList')(task))
      .flatMap(asReported),
    mprAdditionalWorkModelList: numberedWork(report, stored, earlier)
      .filter(isDue('mprAdditionalWorkModelList'))
      .filter((work) => !isOvertaken('mprAdditionalWorkModelList')(work)),
  };
}
