import { DateUtils, toDate } from '@/base/dates';
import type { FileValue } from '@/base/fileTypes';
import { without } from '@/base/values';
import { sameId } from '@/components/pickers/items';
import type { ListedRecord } from '@/lists/declaration';
import { acting } from '@/records/acting';
import { isAlike, isNothing } from '@/records/alike';
import { isUrban } from '@/records/places';

import { asDay, isSameDay, thisMonth, today, twoDigits } from '../plans/days';
import { isApproved, ofAuthor, Place, withoutOldNames, type Id, type MonthRecord } from '../plans/plan';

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
  /** This task and the others that the plan has for the same day; missing where it is alone. */
  twins?: readonly Task[];
  /** What was reported of this planned task so far, as the server has it. */
  reported?: Task;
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
  /**
   * What a day's form was opened with. It stays on the phone, for a request that is sent again without the form. An
   * earlier release has noted only a part of it, and with `isPlanned` that nothing was reported yet of the task.
   * `arrived`: what was sent from this form before, and has arrived without an answer.
   */
  opened?: Partial<Subject> & { isPlanned?: boolean; arrived?: readonly Report[] };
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
  /** The ids of what was reported of the task's twins before the form opened. */
  ofTwins?: readonly number[];
}

/** The task with which a form was opened. The list of workers opens it with a worker's profile instead. */
export const taskIn = (formData?: object, isNotKorvel?: boolean): Task | undefined =>
  formData && !isNotKorvel && 'date' in formData ? (formData as Task) : undefined;

/** Sets apart what is approved in the report. A task of a plan is approved, too, but only as a plan. */
export function withoutApproved({ task, isReported, rows = [], ...subject }: Subject): Subject {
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
      (task
        ? one.mprTaskModelList.length > 0 && isSameWork(one, task)
        : one.mprAdditionalWorkModelList?.some(({ id }) => id === work?.id)),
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

type OfWork = Pick<Report, 'date' | 'advncWorkId' | 'advncWorkName'>;

/** Whether two tasks name different works. The server need not tell the id of one: then its name does. */
export function isOtherWork(one: OfWork, other: Task): boolean {
  const isTold = (name: 'advncWorkId' | 'advncWorkName') => !isNothing(one[name]) && !isNothing(other[name]);
  if (isTold('advncWorkId')) return !sameId(one.advncWorkId, other.advncWorkId);
  return isTold('advncWorkName') && !isAlike(one.advncWorkName, other.advncWorkName);
}

/** Whether two tasks can be the same work. A report need not tell which work it was: then the day decides. */
export const isSameWork = (one: OfWork, task: Task): boolean =>
  isSameDay(one.date, task.date) && !isOtherWork(one, task);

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

/** Additional work without the names of what she has chosen anew since it was `stored`. */
export const withItsNames = <Row extends Work>(row: Row, stored: readonly Work[] = []): Row =>
  withoutOldNames(row, stored.find(({ id }) => id && id === row.id) ?? {});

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
    // Only the form of a month asks for these words, and the server replaces the whole row.
    ...(isReported && !!task?.workDetail && { workDetail: task.workDetail }),
  };
  const rows = values.mprAdditionalWorkModelList.map(({ modalulbId: _town, ...row }) => ({
    ...withItsNames(
      withOneAssigner(withoutOtherPlaces(withoutOtherVisit(row), begunAs(row, subject)), null),
      subject.rows,
    ),
    ...(!row.date && { date, day: reported.day }),
    ...(about === 'work' && { wardId: row.wardId || wardId }),
  }));
  const mprTaskModelList = asksForTask(subject) ? [reported] : [];
  return { ...values, mprTaskModelList, mprAdditionalWorkModelList: rows, opened: subject };
}
