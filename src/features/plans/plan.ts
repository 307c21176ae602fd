import { DateUtils } from '@/base/dates';
import { text } from '@/base/texts';
import { without, withOnly } from '@/base/values';
import type { ListedRecord } from '@/lists/declaration';
import { acting } from '@/records/acting';
import { isAlike } from '@/records/alike';
import { ApprovalLevel, RecordStatus, RoleId } from '@/records/chain';
import type { DecisionRules } from '@/records/kinds';
import { Hierarchy } from '@/records/places';
import { dayOf, monthAndYearOf } from '@/records/rows';

import { thisMonth, today } from './days';

export type Id = number | null;

export interface AprTask extends ListedRecord {
  id: number;
  date: string | null;
  day?: string | null;
  dayName?: string | null;
  villageId?: Id;
  wardId?: Id;
  blockId?: Id;
  clusterId?: Id;
  districtId?: Id;
  hscHwcId?: Id;
  ulbId?: Id;
  uchcId?: Id;
  uphcId?: Id;
  hierarchyTypeId?: Id;
  advncWorkId?: Id;
  advncWorkName?: string | null;
  advncWorkNameHn?: string | null;
  advanceWorkInfo?: string;
  advance_work?: string | null;
  placeVisitId?: Id;
  placeVisitInfo?: string;
  formStatus?: string | null;
  formStatusInfo?: string;
  workDone?: string | null;
  otherAdvncWrk?: string | null;
  otherVisit?: string | null;
  approvalStatus?: boolean;
  rejectStatus?: boolean;
  /** The id of the task's draft on this phone. It is never sent. */
  draftId?: number;
}

/** The values of the task dialog. Those of the last task stay in the plan, and are sent with it. */
export interface TaskValues {
  date: string | null;
  day: string | number | null;
  dayName: string | null;
  advncWorkId: Id;
  advncWorkName?: string | null;
  advncWorkNameHn?: string | null;
  placeVisitId: Id;
  workDone: string | null;
  otherAdvncWrk: string | null;
  otherVisit: string | null;
  modalVillageId: Id;
  modalWardId: Id;
  modalBlockId: Id;
  modalClusterId: Id;
  modalhscHwcId: Id;
  modalulbId: Id;
  modaluchcId: Id;
  modaluphcId: Id;
  modalhierarchyTypeId: Id;
}

/** What the server tells of a month's plan or report, beside its tasks. */
export interface MonthRecord extends ListedRecord {
  year?: number | string | null;
  monthId?: number | string | null;
  monthName?: string;
  monthNameHn?: string;
  monthDays?: Id;
  uniqueDaysTask?: Id;
  userName?: string;
  userCode?: string;
  formStatus?: string;
  formStatusHn?: string;
  familyMbrId?: number | string | null;
  day?: string | number | null;
  hashCode?: string | null;
  createdBy?: Id;
}

export interface Plan extends Omit<MonthRecord, 'day'>, TaskValues {
  aprTaskList: AprTask[];
  regNo?: number | string | null;
  supportyear?: Plan['year'];
  supportmonthId?: Plan['monthId'];
  villageId?: Id;
  wardId?: Id;
  hscHwcId?: Id;
  ulbId?: Id;
  uchcId?: Id;
  uphcId?: Id;
}

/** The places of visit that ask for more, by their `placeVisitId`. */
export const Place = { Block: 3, Cluster: 4, Village: 5, Other: 6, Ward: 7 } as const;

/** What a month's plan or report is called; without its rows, it is a single one of them. */
export const monthOrDay = (
  rows: unknown,
  {
    monthId,
    monthName,
    year,
    date,
  }: Pick<MonthRecord, 'monthId' | 'monthName' | 'year'> & { date?: unknown },
): string => (rows || !date ? monthAndYearOf({ monthId, monthName, year }) : dayOf(date));

export const isApproved = ({ approvedLevelId, statusId }: ListedRecord): boolean =>
  Number(approvedLevelId) === ApprovalLevel.FullyApproved || Number(statusId) === RecordStatus.Approved;

// What she can change in a task.
const ofTask = [
  ...['id', 'date', 'advncWorkId', 'placeVisitId', 'workDone', 'otherAdvncWrk', 'otherVisit'],
  ...['villageId', 'wardId', 'blockId', 'clusterId', 'hscHwcId', 'ulbId', 'uchcId', 'uphcId'],
];

/** Whether no task was added, changed or taken out. */
export function hasSameTasks(plan: Plan, opened: Plan): boolean {
  const tasksOf = ({ aprTaskList }: Plan) => (aprTaskList ?? []).map((task) => withOnly(task, ofTask));
  return isAlike(tasksOf(plan), tasksOf(opened));
}

/** What the server calls the name of an id, where that is not called as the id is. */
const nameOfId: Readonly<Record<string, string>> = {
  activityStatusId: 'activityName',
  placeVisitId: 'placeName',
};

/** A row of the server's without its names for those ids that are others in `next`: it names the new ones itself. */
export function withoutOldNames<Row extends object>(row: Row, next: object): Row {
  const now = new Map<string, unknown>(Object.entries(row));
  const others = Object.entries(next).filter(([key, id]) => /Id$/.test(key) && !isAlike(id, now.get(key)));
  const names = others.map(([key]) => nameOfId[key] ?? key.replace(/Id$/, 'Name'));
  return without(
    row,
    names.flatMap((name) => [name, `${name}Hn`]),
  ) as Row;
}

/** Where the signed-in user works, and who she is: plans and reports are her own, for whomever she acts. */
export function ofAuthor(user = acting().user) {
  return {
    stateId: user?.stateId ?? null,
    blockId: user?.blockId ?? null,
    clusterId: user?.clusterId ?? null,
    districtId: user?.districtId ?? null,
    blockTypeId: user?.blockTypeId ?? null,
    locationTypeId: user?.locationTypeId ?? 1,
    requestTypeId: Number(user?.requestTypeId ?? 1),
    hierarchyTypeId: user?.hierarchyTypeId ?? Hierarchy.cluster,
    workingReasonOnbehalfOthers: null,
    createdBy: user?.id ?? null,
  };
}

export function startOfPlan(plan?: Plan): Plan {
  const { user } = acting();
  const [first] = plan?.aprTaskList ?? [];
  const monthId = plan ? plan.monthId : thisMonth().monthId;
  const places = plan ?? user;
  const ownWard = user?.roleId === RoleId.KORVEL_URBAN ? user.profileData?.villageList?.[0]?.wardId : null;
  return {
    id: plan?.id ?? 0,
    year: plan?.year ?? null,
    supportyear: plan?.year ?? null,
    hashCode: plan?.hashCode ?? null,
    monthId,
    supportmonthId: monthId,
    day: plan ? null : today().day,
    dayName: plan ? (first?.day ?? '') : DateUtils.getDay(new Date()),
    ...ofAuthor(),
    date: plan ? (first?.date ?? '') : null,
    villageId: places?.villageId ?? null,
    wardId: (plan ? plan.wardId : ownWard) ?? null,
    placeVisitId: plan?.placeVisitId ?? null,
    advncWorkId: plan?.advncWorkId ?? null,
    workDone: plan?.workDone ?? null,
    otherAdvncWrk: plan?.otherAdvncWrk ?? null,
    otherVisit: plan?.otherVisit ?? null,
    aprTaskList: (plan?.aprTaskList ?? []).map((task) => ({
      ...task,
      approvalStatus: false,
      rejectStatus: false,
    })),
    modalVillageId: null,
    modalWardId: null,
    modalBlockId: null,
    modalClusterId: null,
    ulbId: places?.ulbId ?? null,
    uchcId: places?.uchcId ?? null,
    uphcId: places?.uphcId ?? null,
    hscHwcId: plan?.hscHwcId || (user?.hscHwcId ?? null),
    modalhscHwcId: null,
    modalulbId: null,
    modaluchcId: null,
    modaluphcId: null,
    modalhierarchyTypeId: Hierarchy.cluster,
  };
}

const ofRequest = /^(modeId|modeName|isWorkForOther|workForUserCode)$/;
const ofDialogs = /^(selected|support|advncWorkName)/;

/** The form's values, without what the server's copy adds to them. */
export function planBody(plan: Plan): object {
  const form = startOfPlan();
  const isSent = ([key]: [string, unknown]) => key in form || ofRequest.test(key) || ofDialogs.test(key);
  return {
    ...Object.fromEntries(Object.entries(plan).filter(isSent)),
    aprTaskList: (plan.aprTaskList ?? []).map(({ draftId: _draftId, ...task }) => task),
  };
}

/** Whether the plan is the user's own. She saves no other, since the request carries her code and her places. */
export function isOwnPlan({ userCode, createdBy, rowKey }: Plan, user = acting().user): boolean {
  if (userCode) return String(userCode) === user?.userCode;
  return rowKey !== undefined || (!!createdBy && createdBy === user?.id);
}

/** The decision on one task of an opened plan. */
export const taskDecision = ({ regNo, hashCode = null }: Plan, approves: boolean): DecisionRules<object> => ({
  keys: () => (approves ? { regNo, hashCode, memberId: null } : { regNo: null, hashCode }),
  remark: () => (approves ? 'BAF Approved' : text('BAF Rejected')),
  withoutReason: true,
});
