import { DateUtils, toDate } from '@/base/dates';
import type { FileValue } from '@/base/fileTypes';
import { without } from '@/base/values';
import { sameId } from '@/components/pickers/items';
import type { ListedRecord } from '@/lists/declaration';
import { acting } from '@/records/acting';
import { isAlike } from '@/records/alike';
import { RecordStatus, remarkNames } from '@/records/chain';
import { fieldsOver } from '@/records/innerRows';
import { isUrban } from '@/records/places';

import { asDay, isSameDay, isSameMonth, thisMonth, today, twoDigits } from '../plans/days';
import { hasStatus } from '../plans/monthCards';
import { isApproved, ofAuthor, Place, type Id, type MonthRecord } from '../plans/plan';

type Words = string | null;

/** What a reported task and a piece of additional work both have. */
export interface Work extends ListedRecord {
  id: number;
  aprId?: Id;
  date?: Words;
  day?: Words;
  workDetail?: Words;
  villageId?: Id;
  wardId?: Id;
  blockId?: Id;
  clusterId?: Id;
  visitedBlockId?: Id;
  visitedClusterId?: Id;
  /** The town whose blocks and clusters a row offers. It is never sent. */
  modalulbId?: Id;
  placeVisitId?: Id;
  otherVisit?: Words;
  activityStatusId?: Id;
  activityName?: Words;
  assignedById?: Id;
  assignedByName?: Words;
  isOther?: boolean | null;
  otherName?: Words;
  monthName?: string;
  familyMbrId?: number | string | null;
}

/** A task of a report, or the task of a plan that is to be reported. */
export interface Task extends Work {
  year?: MonthRecord['year'];
  monthId?: MonthRecord['monthId'];
  dayName?: Words;
  hashCode?: Words;
  advncWorkId?: Id;
  advncWorkName?: Words;
  advncWorkNameHn?: Words;
  otherAdvncWrk?: Words;
  workDone?: Words;
  trainingTypeId?: Id;
  activeStatus?: null;
  /** The task's day is still to come: it cannot be reported yet. */
  isValidDate?: boolean;
  /** This task and the others for which the plan has the same work on the same day; missing where it is alone. */
  twins?: readonly Task[];
  /** The additional work of the task's day: the history hands it over with the task. */
  mprAdditionalWorkModelList?: Work[];
}

export interface Report extends MonthRecord {
  mprTaskModelList: Task[];
  mprAdditionalWorkModelList: Work[];
  requestTypeId?: number;
  locationTypeId?: Id;
  dayName?: Words;
  date?: Words;
  aprId?: Id;
  villageId?: Id | '';
  wardId?: Id | '';
  placeVisitId?: Id | '';
  advncWorkId?: Id | '';
  advncWorkName?: Words;
  advncWorkNameHn?: Words;
  workDone?: Words;
  otherAdvncWrk?: Words;
  otherVisit?: Words;
  activityStatusId?: Id;
  trainingTypeId?: Id;
  isOther?: boolean | null;
  otherName?: Words;
  modalVillageId?: Id;
  modalVillageIdAlt?: Id;
  modalWardId?: Id;
  modalWardAlt?: Id;
  modalBlockId?: Id;
  modalClusterId?: Id;
  modalIVillageId?: null;
  modalIWardId?: null;
  modalIBlockId?: null;
  modalIClusterId?: null;
  caseStudy?: FileValue | null;
  caseStudyURL?: Words;
}

/** What a form is about. */
export interface Subject {
  /** `task`: one task and the additional work of its day. `work`: a piece of additional work. `month`: any rows. */
  about: 'task' | 'work' | 'month';
  /** The task that the request carries. */
  task?: Task;
  /** The task stands in the report already: a correction keeps its id and what was done. */
  isReported?: boolean;
  date?: Words;
  rows?: Work[];
  /** The day's task and work that are approved already: they are shown, and never sent again. */
  approved?: { task?: Task; rows: Work[] };
  /** The form of a month was opened with the request of a day, which holds less. */
  isOfDay?: boolean;
  /** What was reported of the task's twins before the form opened. */
  ofTwins?: readonly Task[];
}

/** The task with which a form was opened. The list of workers opens it with a worker's profile instead. */
export const taskIn = (formData?: object, isNotKorvel?: boolean): Task | undefined =>
  formData && !isNotKorvel && 'date' in formData ? (formData as Task) : undefined;

/** Sets apart what is approved in the report. A task of a plan is approved, too, but only as a plan. */
function withoutApproved({ task, isReported, rows = [], ...subject }: Subject): Subject {
  const isDone = isReported && !!task && isApproved(task);
  return {
    ...subject,
    task: isDone ? undefined : task,
    isReported,
    rows: rows.filter((row) => !isApproved(row)),
    approved: { task: isDone ? task : undefined, rows: rows.filter(isApproved) },
  };
}

/** Whether a report that waits on the phone is a single day's. That waits there only after its answer was lost. */
const isOfDay = (waiting: Report): boolean => 'modalVillageIdAlt' in waiting;

export const subjectOfWaiting = (waiting: Report): Subject => ({ about: 'month', isOfDay: isOfDay(waiting) });

/** What waits on the phone of a task, or of a piece of additional work. */
export const waitingOf = (waiting: readonly Report[], { task, work }: { task?: Task; work?: Work }) =>
  waiting.find(
    (one) =>
      isOfDay(one) &&
      (task ? isSameWork(one, task) : one.mprAdditionalWorkModelList.some(({ id }) => id === work?.id)),
  );

/** A task of a report, as the history opens it; without a task, a day that is still to be chosen. */
export const subjectOfTask = (task?: Task, history?: boolean): Subject =>
  withoutApproved({
    about: 'task',
    task,
    isReported: !!task && (!!history || 'mprAdditionalWorkModelList' in task),
    date: task?.date,
    rows: task?.mprAdditionalWorkModelList,
  });

/** A task of a plan, with all that was reported of it and of its day. */
export function subjectOfPlanned(task: Task, reports: readonly Report[]): Subject {
  const report = reports.find((one) => isSameMonth(one, thisMonth(toDate(task.date))));
  const reported = report && reportOf(task, report);
  const ofTwins = report?.mprTaskModelList?.filter((one) => one !== reported && isSameWork(one, task));
  return withoutApproved({
    about: 'task',
    task: reported ?? task,
    isReported: !!reported,
    date: task.date,
    rows: report && withWorkOfDay(task, report).mprAdditionalWorkModelList,
    ofTwins,
  });
}

/** Additional work is sent with the task of its day, where that has one. */
export function subjectOfWork(report?: Report, entry?: Work): Subject {
  const task = report?.mprTaskModelList?.find(({ date }) => isSameDay(date, entry?.date));
  const rows = (report?.mprAdditionalWorkModelList ?? [])
    .filter(({ id }) => id === entry?.id)
    .map((row) => ({ ...row, approvalStatus: false, rejectStatus: false }));
  return withoutApproved({ about: 'work', task, isReported: !!task, date: entry?.date, rows });
}

/** A village, or in a town a ward. A plan names a ward as such, a report as its village. */
export function placeOf({ villageId, wardId }: Task, isReported = false): Id {
  if (!isUrban(acting().user)) return villageId || null;
  return (isReported ? villageId || wardId : wardId || villageId) || null;
}

const isSameWork = (one: Pick<Report, 'date' | 'advncWorkId'>, task: Task): boolean =>
  isSameDay(one.date, task.date) && Number(one.advncWorkId ?? 0) === Number(task.advncWorkId ?? 0);

const isSamePlace = (one: Task, task: Task): boolean =>
  isAlike(one.placeVisitId, task.placeVisitId) && placeOf(one, true) === placeOf(task);

/**
 * Finds what was reported of a planned task, which no report names. Twins are told by their places, and otherwise
 * share out what is left: each has a report of its own.
 */
function reportOf(task: Task, { mprTaskModelList }: Report): Task | undefined {
  let left = (mprTaskModelList ?? []).filter((one) => isSameWork(one, task));
  // Approved tasks come first: no other had to be reported.
  const twins = [...(task.twins ?? [task])].sort((a, b) => Number(isApproved(b)) - Number(isApproved(a)));
  const found = new Map<number, Task>();
  for (const isIts of [isSamePlace, () => true]) {
    for (const twin of twins.filter(({ id }) => !found.has(id))) {
      const its = left.find((one) => isIts(one, twin));
      if (its) found.set(twin.id, its);
      left = left.filter((one) => one !== its);
    }
  }
  return found.get(task.id);
}

/** Whether the form has the fields of a task. Opened without any task, it asks for that of the day. */
export const asksForTask = ({ about, task, approved }: Subject): boolean =>
  !!task || (about === 'task' && !approved?.task);

/** A task with the additional work of its day, as the history opens it. */
export const withWorkOfDay = (task: Task, { mprAdditionalWorkModelList: all }: Report): Task => ({
  ...task,
  mprAdditionalWorkModelList: (all ?? []).filter(({ date }) => isSameDay(date, task.date)),
});

/** Work belongs to the report of the month in which it was done, whenever it is reported. */
export function monthOfDay(date?: Words) {
  const { year, monthId } = thisMonth(toDate(date));
  return { year: String(year), monthId: twoDigits(monthId) };
}

const shared = ({ task }: Subject) => ({
  id: 0,
  hashCode: task?.hashCode ?? null,
  day: task?.day ?? today().day,
  dayName: task?.dayName ?? today().dayName,
  ...ofAuthor(),
  villageId: task?.villageId ?? ('' as const),
  otherAdvncWrk: task?.otherAdvncWrk ?? '',
  otherVisit: task?.otherVisit ?? '',
  mprTaskModelList: [],
});

function startOfMonth(subject: Subject): Report {
  const { task } = subject;
  const now = thisMonth(toDate(task?.date));
  return {
    ...shared(subject),
    year: task?.year ?? String(now.year),
    monthId: task?.monthId ?? now.monthId,
    aprId: task?.id ?? null,
    date: asDay(task?.date),
    placeVisitId: task?.placeVisitId ?? '',
    advncWorkId: task?.advncWorkId ?? '',
    workDone: task?.workDone ?? '',
    activityStatusId: 0,
    mprAdditionalWorkModelList: [],
  };
}

export function startOfReport(subject: Subject): Report {
  if (subject.about === 'month') return startOfMonth(subject);
  const { about, task, isReported, date, rows = [] } = subject;
  const weekday = DateUtils.getDay(date);
  const own =
    about === 'task'
      ? {
          wardId: task?.wardId ?? ('' as const),
          modalWardId: task?.wardId ?? null,
          modalWardAlt: task?.wardId ?? null,
          modalIWardId: null,
        }
      : { isOther: task?.isOther ?? null, otherName: task?.otherName ?? null };
  return {
    ...shared(subject),
    ...monthOfDay(date),
    ...(weekday && { day: weekday, dayName: weekday }),
    requestTypeId: 1,
    locationTypeId: acting().user?.locationTypeId ?? null,
    date: asDay(date),
    aprId: task?.aprId ?? null,
    placeVisitId: task?.placeVisitId || null,
    advncWorkId: task?.advncWorkId || null,
    advncWorkName: task?.advncWorkName ?? null,
    advncWorkNameHn: task?.advncWorkNameHn ?? null,
    workDone: isReported ? (task?.workDone ?? null) : null,
    activityStatusId: task?.activityStatusId || null,
    trainingTypeId: task?.trainingTypeId || null,
    modalVillageId: task ? placeOf(task, isReported) : null,
    modalVillageIdAlt: task ? placeOf(task, isReported) : null,
    modalBlockId: task?.blockId || null,
    modalClusterId: task?.clusterId || null,
    modalIVillageId: null,
    modalIBlockId: null,
    modalIClusterId: null,
    ...own,
    mprAdditionalWorkModelList: rows.map((row) => ({ ...row, date: asDay(row.date) })),
    caseStudy: null,
  };
}

function newRow(user = acting().user) {
  const { stateId, districtId, blockId, blockTypeId, clusterId, gpId, hscHwcId, locationTypeId } = user ?? {};
  const places = { stateId, districtId, blockId, blockTypeId, clusterId, gpId, hscHwcId, locationTypeId };
  return { id: 0, ...places, villageId: user?.villageId ?? null, workDetail: null };
}

const unchosen = { aprId: null, date: null, day: null, activityStatusId: 0, assignedById: 0 };

export const newTaskRow = (): Task => ({
  ...newRow(),
  ...unchosen,
  otherVisit: null,
  placeVisitId: null,
  workDone: null,
  activeStatus: null,
});

export function newWorkRow({ about, date, approved, task = approved?.task }: Subject): Work {
  const row = { ...newRow(), otherVisit: '', isOther: false, otherName: null };
  if (about === 'month') return { ...row, ...unchosen, placeVisitId: 0 };
  return {
    ...row,
    aprId: task?.aprId ?? null,
    date: asDay(date) || null,
    day: DateUtils.getDay(date) || null,
    villageId: task?.villageId || row.villageId,
    activityStatusId: null,
    assignedById: null,
    placeVisitId: null,
  };
}

/** Who has assigned the work: somebody on the list, or another whom she names. A new row has `nobody` chosen. */
export function withOneAssigner<Row extends Pick<Work, 'isOther' | 'otherName' | 'assignedById'>>(
  row: Row,
  nobody: 0 | null,
): Row {
  if (row.isOther) return row.assignedById ? { ...row, assignedById: nobody } : row;
  return row.otherName ? { ...row, otherName: null } : row;
}

/** Words that stood under an answer which she has taken back go out as in a new row. */
const withoutOtherVisit = <Row extends { otherVisit?: Words; placeVisitId?: unknown }>(row: Row): Row =>
  row.otherVisit && Number(row.placeVisitId) !== Place.Other ? { ...row, otherVisit: '' } : row;

/** Works that are done in a village, whatever place was visited. */
export const worksInVillage: readonly number[] = [1, 2, 3, 8, 9];

/** What is only asked for at one place. */
const askedAt: readonly [place: number, keys: readonly string[]][] = [
  [Place.Block, ['modalBlockId', 'visitedBlockId', 'blockId']],
  [Place.Cluster, ['modalClusterId', 'visitedClusterId', 'clusterId']],
  [Place.Village, ['modalVillageId', 'villageId', 'wardId']],
];

/** What she has picked for a place, before she chose another, goes out as it began. */
function withoutOtherPlaces<Row extends { placeVisitId?: unknown }>(row: Row, begun: Row): Row {
  const hidden = askedAt.flatMap(([place, keys]) => (Number(row.placeVisitId) === place ? [] : keys));
  const before = Object.entries(begun).filter(([key]) => hidden.includes(key));
  return { ...(without(row, hidden) as Row), ...Object.fromEntries(before) };
}

/** A stored row begins with its own places, as long as it keeps the one that was visited. */
const begunAs = (row: Work, subject: Subject): Work =>
  subject.rows?.find(
    ({ id, placeVisitId }) => id && id === row.id && sameId(placeVisitId, row.placeVisitId),
  ) ?? newWorkRow(subject);

/** The values of a day's form without those that are hidden by now. */
function shownOf(typed: Report, subject: Subject): Report {
  const begun = startOfReport(subject);
  const values = withoutOtherPlaces(withoutOtherVisit(typed), begun);
  const asksForVillage =
    Number(typed.placeVisitId) === Place.Village || worksInVillage.includes(Number(typed.advncWorkId));
  return asksForVillage ? values : { ...values, modalVillageIdAlt: begun.modalVillageIdAlt };
}

/** The request of one day: the form's values, and the task that is made of them, where the form asks for one. */
export function requestOfDay(typed: Report, subject: Subject): Report {
  const values = shownOf(typed, subject);
  const { about, task, isReported } = subject;
  const { user } = acting();
  const wardId = isUrban(user) ? (user?.wardId ?? null) : null;
  const { date, placeVisitId } = values;
  const reported = {
    id: isReported && task ? task.id : 0,
    aprId: values.aprId,
    date,
    day: String(values.day),
    villageId: Number(placeVisitId) === Place.Village ? values.modalVillageId : values.modalVillageIdAlt,
    districtId: user?.districtId,
    blockId: user?.blockId,
    clusterId: user?.clusterId,
    wardId,
    placeVisitId: placeVisitId || null,
    otherVisit: values.otherVisit,
    isOther: values.isOther,
    otherName: values.otherName,
    workDone: values.workDone,
    activityStatusId: values.activityStatusId,
    trainingTypeId: values.trainingTypeId,
  };
  const rows = values.mprAdditionalWorkModelList.map(({ modalulbId: _town, ...row }) => ({
    ...withOneAssigner(withoutOtherPlaces(withoutOtherVisit(row), begunAs(row, subject)), null),
    ...(!row.date && { date, day: reported.day }),
    ...(about === 'work' && { wardId: row.wardId || wardId }),
  }));
  const mprTaskModelList = asksForTask(subject) ? [reported] : [];
  return { ...values, mprTaskModelList, mprAdditionalWorkModelList: rows };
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
    const twin = stored?.find(
      (one) => !taken.has(one.id) && isSameDay(one.date, row.date) && isSame(row, one),
    );
    if (twin) taken.add(twin.id);
    return twin ? { ...row, id: twin.id } : row;
  });
}

const agreeIn =
  (...keys: (keyof Task)[]) =>
  (one: Task, other: Task) =>
    keys.every((key) => String(one[key] || '') === String(other[key] || ''));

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

/** The additional work with the ids that it got on the server, where `earlier` requests have brought it there. */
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

/**
 * Whether the server has a row as an `earlier` request had it. A row that was rejected already when she `opened` it, and
 * reads as it did then, tells nothing of that request.
 */
function hasCome(row: Work, known: readonly Work[] = [], earlier: readonly Work[], opened: readonly Work[]) {
  const now = known.find(({ id }) => !!id && id === row.id);
  const isNow = (one: Work) => isAlike(without(one, ofDecision), now);
  const wasSo = opened.some((one) => one.id === now?.id && isRejected(one) && isNow(one));
  return !!now && isNow(row) && earlier.some(isNow) && !wasSo;
}

const lists = ['mprTaskModelList', 'mprAdditionalWorkModelList'] as const;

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
        stored?.[name],
        earlier.flatMap((one) => one[name]),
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
  if (!stored) return report;
  const { mprTaskModelList: known = [], mprAdditionalWorkModelList: knownWork = [] } = stored;
  const opened = requestOfDay(startOfReport(subject), subject);
  const [before] = opened.mprTaskModelList;
  const reportedAs = (task: Task) => {
    const { date } = task;
    const planned = { ...(subject.task ?? task), date, advncWorkId: report.advncWorkId || null };
    const isOfTwin = ({ id }: Task) => !!subject.ofTwins?.some((one) => one.id === id);
    const now = known.find((one) =>
      task.id ? one.id === task.id : isSameWork(one, planned) && !isOfTwin(one),
    );
    // A form that was opened without a task has not shown her what was reported of this one.
    const isHers = subject.task || !now?.workDone || isAlike(now.workDone, task.workDone);
    return isHers ? now : undefined;
  };
  const tasks = report.mprTaskModelList.flatMap((task) => {
    const now = reportedAs(task);
    if (!now || !before) return { task, isCorrected: true };
    const own = fieldsOver({ ...task }, { ...before }, { ...now }, [{ ...task }]) as unknown as Task;
    const isCorrected = !isRejected(now) || !isAlike(task, before);
    return isApproved(now) ? [] : { task: { ...own, id: now.id }, isCorrected };
  });
  const rows = numberedWork(report, stored, earlier).flatMap((row) => {
    const now = knownWork.find(({ id }) => id === row.id);
    const then = opened.mprAdditionalWorkModelList.find(({ id }) => id === row.id);
    const isCorrected = !now || !isRejected(now) || !isAlike(row, then);
    if (now && isApproved(now)) return [];
    const own =
      now && then ? (fieldsOver({ ...row }, { ...then }, { ...now }, [{ ...row }]) as unknown as Work) : row;
    return { row: own, isCorrected };
  });
  // A rejected entry goes out again if she corrected it, or nothing at all: not because she corrected another.
  const isAny = [...tasks, ...rows].some(({ isCorrected }) => isCorrected);
  return {
    ...report,
    id: stored.id,
    monthId: Number(report.monthId),
    mprTaskModelList: tasks.flatMap(({ task, isCorrected }) => (isCorrected || !isAny ? task : [])),
    mprAdditionalWorkModelList: rows.flatMap(({ row, isCorrected }) => (isCorrected || !isAny ? row : [])),
  };
}

/**
 * A report without what is approved by now, and without what the server has as an `earlier` request had it: that may be
 * rejected by now, and she is to read why. Other rows may have arrived before, too, and take their ids.
 */
export function withoutRepeats(
  stored: Report | undefined,
  report: Report,
  earlier: readonly Report[] = [],
): Report {
  if (!stored) return report;
  const agrees = agreeIn('workDetail', 'workDone', 'placeVisitId', 'villageId');
  const tasksOf = ({ mprTaskModelList, advncWorkId: work }: Report) =>
    withIds(mprTaskModelList, stored.mprTaskModelList, (task, known) => {
      // A request names the work once, over all its tasks; the server lists it with each of them.
      const isOther = !!work && !!known.advncWorkId && !sameId(work, known.advncWorkId);
      return !isOther && agrees(task, known);
    });
  const isDue = (name: (typeof lists)[number]) => {
    const before = earlier.flatMap((one) => one[name]);
    return (row: Work) => !isDoneIn(stored[name], row) && !hasCome(row, stored[name], before, before);
  };
  return {
    ...report,
    mprTaskModelList: withLeftIds(tasksOf(report), earlier.map(newIn).flatMap(tasksOf)).filter(
      isDue('mprTaskModelList'),
    ),
    mprAdditionalWorkModelList: numberedWork(report, stored, earlier).filter(
      isDue('mprAdditionalWorkModelList'),
    ),
  };
}
