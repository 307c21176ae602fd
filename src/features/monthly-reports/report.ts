import { DateUtils, toDate } from '@/base/dates';
import type { FileValue } from '@/base/fileTypes';
import type { ListedRecord } from '@/lists/declaration';
import { acting } from '@/records/acting';
import { isUrban } from '@/records/places';

import { asDay, isSameDay, thisMonth, today, twoDigits } from '../plans/days';
import { ofAuthor, Place, type Id, type MonthRecord } from '../plans/plan';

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
  /** It lies ahead, and cannot be reported yet. */
  isValidDate?: boolean;
  /** The additional work of its day: the history hands it over with the task. */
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
  task?: Task;
  /** The task is one of the report, which is corrected: it keeps its id and what was done. */
  isReported?: boolean;
  date?: Words;
  rows?: Work[];
}

/** A supervisor's list of workers opens the forms with a worker's profile, which is no task. */
export const taskIn = (formData?: object, isNotKorvel?: boolean): Task | undefined =>
  formData && !isNotKorvel && 'date' in formData ? (formData as Task) : undefined;

export const subjectOfTask = (task?: Task, history?: boolean): Subject => ({
  about: 'task',
  task,
  isReported: !!task && (!!history || 'mprAdditionalWorkModelList' in task),
  date: task?.date,
  rows: task?.mprAdditionalWorkModelList,
});

/** Additional work is sent with a task: that of its day, or else one like the report's first. */
export function subjectOfWork(report?: Report, entry?: Work): Subject {
  const tasks = report?.mprTaskModelList ?? [];
  const ofDay = tasks.find(({ date }) => isSameDay(date, entry?.date));
  const rows = (report?.mprAdditionalWorkModelList ?? [])
    .filter(({ id }) => id === entry?.id)
    .map((row) => ({ ...row, approvalStatus: false, rejectStatus: false }));
  return { about: 'work', task: ofDay ?? tasks[0], isReported: !!ofDay, date: entry?.date, rows };
}

/** A task as the history opens it. */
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
    modalVillageId: task?.villageId || null,
    modalVillageIdAlt: task?.villageId || null,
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

export function newWorkRow({ about, task, date }: Subject): Work {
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

/** The request of one day: the form's values, and the one task that is made of them. */
export function requestOfDay(values: Report, { about, task, isReported }: Subject): Report {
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
    ...row,
    ...(!row.date && { date, day: reported.day }),
    ...(about === 'work' && { wardId }),
  }));
  return { ...values, mprTaskModelList: [reported], mprAdditionalWorkModelList: rows };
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

/** A day's request as a part of the month's report that the server has. */
export function mergedInto(stored: Report | undefined, report: Report): Report {
  if (!stored) return report;
  const isSameWork = (_: Task, { advncWorkId }: Task) =>
    Number(advncWorkId ?? 0) === Number(report.advncWorkId);
  return {
    ...report,
    id: stored.id,
    monthId: Number(report.monthId),
    mprTaskModelList: withIds(report.mprTaskModelList, stored.mprTaskModelList, isSameWork),
    mprAdditionalWorkModelList: withWorkIds(report, stored),
  };
}

/** Rows that she has corrected since they arrived take the place of those: the others have found their own. */
function withLeftIds<Row extends Work>(rows: readonly Row[], arrived: readonly Row[]): Row[] {
  const left = [...new Set(arrived.map(({ id }) => id))].filter(
    (id) => id && !rows.some((row) => row.id === id),
  );
  return rows.map((row) => (row.id ? row : { ...row, id: left.shift() ?? row.id }));
}

/** A report that may have arrived before, as it is or as the `earlier` requests had it. */
export function withoutRepeats(
  stored: Report | undefined,
  report: Report,
  earlier: readonly Report[] = [],
): Report {
  if (!stored) return report;
  const tasksOf = ({ mprTaskModelList }: Report) =>
    withIds(mprTaskModelList, stored.mprTaskModelList, agreeIn('workDetail', 'workDone'));
  const worksOf = (one: Report) => withWorkIds(one, stored);
  // Rows that went out under their numbers are told by those.
  const added = earlier.map((one) => ({
    ...one,
    mprTaskModelList: (one.mprTaskModelList ?? []).filter(({ id }) => !id),
    mprAdditionalWorkModelList: (one.mprAdditionalWorkModelList ?? []).filter(({ id }) => !id),
  }));
  return {
    ...report,
    mprTaskModelList: withLeftIds(tasksOf(report), added.flatMap(tasksOf)),
    mprAdditionalWorkModelList: withLeftIds(worksOf(report), added.flatMap(worksOf)),
  };
}
