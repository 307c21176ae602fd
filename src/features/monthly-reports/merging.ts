// How what she reports finds its place in the month's report that the server has.
//
// The server keeps one report for each month, and takes any rows of it: one with a number replaces the row that has it,
// one without is added. But what the phone sends may have arrived before, with its answer lost, and only the server has
// given it a number then. So before each request the report is read, and each new row looks there for
// the one that it has become.
//
// - `subjectOfPlanned` opens a planned task with what was reported of it.
// - `mergedInto` makes the request: what she has changed, laid over what the server has by now.
// - `withSaved` is the report after that, which the phone shows until its list comes.
//
// It stands apart from `laidOver` in `records/corrections.ts`, by which other records are merged: that takes a request
// for the whole record, and what goes from here is a part of one.
//
// Every case stands in the table of `merging.test.ts`, with its reason. Begin there.
import { toDate } from '@/base/dates';
import { withOnly, without } from '@/base/values';
import { sameId } from '@/components/pickers/items';
import { inPlaceOf, isAlike, isLeftAsWas, isNothing } from '@/records/alike';
import { RecordStatus } from '@/records/chain';
import type { AnyRecord } from '@/records/kinds';
import { withoutDecision } from '@/records/rows';

import { isSameDay, isSameMonth, thisMonth } from '../plans/days';
import { hasStatus } from '../plans/monthCards';
import { isApproved, withoutOldNames } from '../plans/plan';

import {
  isOtherWork,
  isSameWork,
  newTaskRow,
  newWorkRow,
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

const namesItsWork = (one: Task, task: Task): boolean =>
  sameId(one.advncWorkId, task.advncWorkId) ||
  (!isNothing(one.advncWorkName) &&
    !isOtherWork(one, task) &&
    isAlike(one.advncWorkName, task.advncWorkName));

/** What can tell which task of a day was reported, the surest first. */
const isReportOf: readonly ((one: Task, task: Task) => boolean)[] = [
  (one, task) => namesItsWork(one, task) && isSamePlace(one, task),
  namesItsWork,
  (one, task) => isSameWork(one, task) && isSamePlace(one, task),
  isSameWork,
];

/**
 * Finds what was reported of a planned task, which no report names. The tasks of a day are told by their work, as far
 * as the report tells it, and by their places. Otherwise they share out what is left: each has a report of its own.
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

const lists = ['mprTaskModelList', 'mprAdditionalWorkModelList'] as const;
type ListName = (typeof lists)[number];

/** In what a new row agrees with the one that the server has made of it. */
const wordsOf: Record<ListName, readonly (keyof Task)[]> = {
  mprTaskModelList: ['workDetail', 'workDone', 'placeVisitId', 'villageId'],
  mprAdditionalWorkModelList: ['workDetail', 'placeVisitId', 'villageId', 'otherVisit'],
};

/** New rows with the ids of those that the server has already: sent again, they are not added again. */
function withIds(
  rows: readonly Task[],
  stored: readonly Task[],
  isSame: (row: Task, other: Task) => boolean,
): Task[] {
  const taken = new Set(rows.map(({ id }) => id));
  return rows.map((row) => {
    if (row.id) return row;
    const its = stored.find((one) => !taken.has(one.id) && isSameDay(one.date, row.date) && isSame(row, one));
    if (its) taken.add(its.id);
    return its ? { ...row, id: its.id } : row;
  });
}

/** What a day's form was opened with. What waits since an earlier release does not name all of it. */
function openedWith({ opened, date = null, advncWorkId, advncWorkName }: Report): Subject | undefined {
  const planned = opened?.isPlanned
    ? { id: 0, date, advncWorkId: Number(advncWorkId), advncWorkName }
    : undefined;
  return opened && { about: 'task', isReported: !!opened.task, task: planned, date, ...opened };
}

/**
 * The rows of a request, and those of the `earlier` ones, each with its id on the server: one of these may have brought
 * it there, or another phone of hers.
 */
function numbered(name: ListName, stored: Report, report: Report, earlier: readonly Report[]): Task[][] {
  const opened = name === 'mprTaskModelList' ? openedWith(report) : undefined;
  const rowsFor = (request: Report): Task[] =>
    // A request names the work once, over all its tasks; the server lists it with each of them.
    (stored[name] ?? []).filter((one) => !isOtherWork(request, one) && !opened?.ofTwins?.includes(one.id));
  const byWords = (request: Report) =>
    withIds(request[name] ?? [], rowsFor(request), (row, one) =>
      wordsOf[name].every((key) => isAlike(row[key], one[key])),
    );
  const [own, sent] = [byWords(report), earlier.map(byWords)];
  // She has corrected those that have arrived and that no row has found.
  const arrived = sent.flatMap((rows, at) => rows.filter((_, row) => !earlier[at]![name][row]!.id));
  const left = [...new Set(arrived.map(({ id }) => id))].filter(
    (id) => id && !own.some((row) => row.id === id),
  );
  const all = [own.map((row) => (row.id ? row : { ...row, id: left.shift() ?? 0 })), ...sent];
  if (!opened) return all;
  const { task } = opened;
  const reported = task && findReported(task, stored);
  return all.map((rows) =>
    task
      ? withIds(rows, reported ? [reported] : [], () => true)
      : // A form that was opened without a task has not shown her what was reported of this one.
        withIds(rows, rowsFor(report), (row, one) => !one.workDone || isAlike(one.workDone, row.workDone)),
  );
}

const isRejected = hasStatus(RecordStatus.Rejected);
const fieldsOf = (row: Work): AnyRecord => ({ ...row });

/** The server's words for an id. A row keeps those with which she opened it. */
const isWordOfServer = (name: string) => /Name(Hn)?$/.test(name) && name !== 'otherName';

/** What a row has from its plan. The server need not tell it. */
const ofPlan = ['advncWorkId', 'aprId'];

/**
 * Whether a row reads as one that the server has, whatever was decided on it. What the server leaves out is as it was
 * when she `began`: she may have filled it in.
 */
function readsAs(row: Work, now: Task, began: Task): boolean {
  const known = fieldsOf({ ...began, ...now });
  const isTold = (name: string) =>
    name in known && !isWordOfServer(name) && !(ofPlan.includes(name) && isNothing(known[name]));
  const told = withoutDecision(fieldsOf(row));
  return isLeftAsWas(withOnly(told, Object.keys(told).filter(isTold)), known);
}

/** Whether a row has been sent since she `began`, by her words and the place: if it is rejected now, it was so anew. */
const isSentSince = (began: Task, now: Task): boolean =>
  (['workDone', 'workDetail', 'placeVisitId'] as const).some((key) => !isAlike(began[key], now[key]));

/**
 * Her row over the one that the server has `now`, field by field. `versions` are the row with which her form began, and
 * those that she has sent since: what she changed counts against the one that the server has. Where a field there is as
 * in none of them, she has corrected it with another phone. That is her last word, unless the form of the day is still
 * open.
 */
function mergedRow(row: Task, now: Task, versions: readonly Task[], isFormOpen: boolean): Task {
  const [own, hers] = [fieldsOf(row), versions.map(fieldsOf)];
  // A request does not tell what was decided on a row, nor the server's words for it.
  const newest = without(
    fieldsOf(now),
    Object.keys(now).filter((name) => !(name in own)),
  );
  const last = hers.at(isFormOpen ? 0 : -1)!;
  const valueOf = (name: string, value: unknown) => {
    const before = (hers.find((one) => isAlike(one[name], newest[name])) ?? last)[name];
    return name in newest && isLeftAsWas(value, before) ? inPlaceOf(value, newest[name], before) : value;
  };
  const laid = Object.fromEntries(Object.entries(own).map(([name, value]) => [name, valueOf(name, value)]));
  return { ...withoutOldNames(laid, now), id: now.id };
}

const hasSameWork = (one: Report, other: Report) =>
  isAlike(one.advncWorkId, other.advncWorkId) && isAlike(one.otherAdvncWrk, other.otherAdvncWrk);

/** What goes out of a report. */
interface Merged {
  request: Report;
  /** What she has changed was approved as it stood without that; or all of it has arrived, and was rejected since. */
  stays?: 'approved' | 'rejected';
  /** Those of its rows that were rejected since her form began, as the server has them: she has not read why. */
  unread: readonly Task[];
}

/**
 * A request as a part of the month's report that the server has by now. What she left alone stays as it is there, what
 * is approved does not go out, and nothing does once all has arrived. `earlier` requests of it have had no answer.
 */
export function mergedInto(
  stored: Report | undefined,
  report: Report,
  earlier: readonly Report[] = [],
  isFormOpen = false,
): Merged {
  const { opened: _onlyForPhone, ...request } = report;
  if (!stored) return { request, unread: [] };
  const opened = openedWith(report);
  const shown = opened && requestOfDay(startOfReport(opened), opened);
  // What she had reported when her form began. Where her list has not come since, these rows have no numbers yet.
  const reported: Report = {
    ...(shown ?? report),
    mprTaskModelList: (opened?.isReported && shown?.mprTaskModelList) || [],
    mprAdditionalWorkModelList: shown?.mprAdditionalWorkModelList ?? [],
  };
  const isRenamed = earlier.length > 0 && !hasSameWork(earlier.at(-1)!, report);

  const laid = lists.map((name) => {
    const isTask = name === 'mprTaskModelList';
    const [own = [], listed = [], ...sent] = numbered(name, stored, report, [reported, ...earlier]);
    return own.map((row) => {
      const isIt = ({ id }: Work) => !!id && id === row.id;
      const now = stored[name]?.find(isIt);
      if (!now) return { row, isChanged: true };
      const began: Task = isTask
        ? { ...(opened?.task ?? newTaskRow()), ...shown?.mprTaskModelList[0] }
        : (listed.find(isIt) ?? newWorkRow(opened ?? { about: 'month' }));
      const merged = mergedRow(row, now, [began, ...sent.flatMap((rows) => rows.filter(isIt))], isFormOpen);
      return {
        row: merged,
        isChanged: (isTask && (isRenamed || isOtherWork(report, now))) || !readsAs(merged, now, began),
        isApproved: isApproved(now),
        isRejected: isRejected(now),
        unread: isRejected(now) && (!isRejected(began) || isSentSince(began, now)) ? [now] : [],
        // What she opened as rejected, and reads as it did then, does not show that her request has arrived.
        isAsOpened: isRejected(began) && readsAs(began, now, began),
      };
    });
  });
  const open = laid.flat().filter((one) => !one.isApproved);
  const hasChanges = open.some(({ isChanged }) => isChanged);
  const hasCome = earlier.length > 0 && !hasChanges && !open.some(({ isAsOpened }) => isAsOpened);
  // A rejected entry goes out again if she corrected it, or nothing at all: not because she corrected another.
  const [tasks = [], works = []] = laid.map((rows) =>
    rows.filter((one) => !one.isApproved && !hasCome && (one.isChanged || !hasChanges || !one.isRejected)),
  );
  const isOvertaken = laid.flat().some((one) => one.isApproved && one.isChanged);
  return {
    request: {
      ...request,
      // Whatever she reports is a part of the month's one report.
      id: stored.id,
      monthId: Number(report.monthId),
      mprTaskModelList: tasks.map(({ row }) => row),
      mprAdditionalWorkModelList: works.map(({ row }) => row),
    },
    unread: [...tasks, ...works].flatMap(({ unread = [] }) => unread),
    stays: isOvertaken ? 'approved' : hasCome && open.some((one) => one.isRejected) ? 'rejected' : undefined,
  };
}

/** The month's report with what was just saved of it: the phone shows that until its list comes. */
export function withSaved(stored: Report | undefined, request: Report): Pick<Report, ListName> {
  const { advncWorkId, advncWorkName, advncWorkNameHn, otherAdvncWrk } = request;
  const rowsOf = (name: ListName, work: Partial<Task> = {}): Task[] => {
    const saved = (request[name] ?? []).map((row): Task => ({ ...row, ...work }));
    const known = (stored?.[name] ?? []).map((row): Task => {
      const its = saved.find(({ id }) => id === row.id);
      return its ? { ...withoutOldNames(withoutDecision(fieldsOf(row)), its), ...its } : row;
    });
    return [...known, ...saved.filter(({ id }) => !id)];
  };
  return {
    // The server lists the work with each of its tasks.
    mprTaskModelList: rowsOf('mprTaskModelList', {
      advncWorkId: Number(advncWorkId) || null,
      advncWorkName,
      advncWorkNameHn,
      otherAdvncWrk,
    }),
    mprAdditionalWorkModelList: rowsOf('mprAdditionalWorkModelList'),
  };
}
