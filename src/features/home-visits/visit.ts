// The record of one visit: how it starts, and what a save makes of it.
import { DateHelper } from '@/base/dates';
import { without } from '@/base/values';
import type { ListedRecord } from '@/lists/declaration';
import { acting } from '@/records/acting';
import { RoleId } from '@/records/chain';
import type { AnyRecord } from '@/records/kinds';
import { placesOfWork, villagesOfWork } from '@/records/newRecord';

import { idOfVisit, quesForSaved, type ChildFacts, type QuesFor, type ScheduleEntry } from './children';

export interface AnswerEntry {
  /** The server's id of a saved answer. */
  id?: number;
  quesId: number;
  answer: unknown;
  answerDropDownType?: string | null;
  remarks?: string | null;
  quesFor?: QuesFor;
}

export interface Visit extends ChildFacts, ListedRecord {
  visitDays: number;
  visitDate?: string | null;
  visitNo?: number | null;
  hvStatusId?: number | null;
  /** The status that the schedule gave. A visit that is not sent yet keeps it, and a correction starts from it. */
  plannedStatusId?: number | null;
  hvStatus?: string | null;
  hvStatusHn?: string | null;
  reason?: string | null;
  reasonHn?: string | null;
  isHighRisk?: boolean | null;
  isCaseCloser?: boolean | null;
  isMotherLive?: boolean | null;
  isChildLive?: boolean | null;
  weightGram?: number | null;
  homeVisitDetails?: readonly AnswerEntry[] | null;
  /** The answers stand under keys of their own, as "mother4_109". */
  [key: string]: unknown;
}

const Status = { bothWell: 1, motherDead: 3, childDead: 4, bothDead: 5 } as const;
export const NOBODY_SUPERVISED = 8;

const forThePhone = ['childName', 'motherName', 'motherMobNo', 'plannedStatusId'];

/** A visit that waits holds what its card and its correction need. The server is sent none of that. */
export const asSent = <Body extends object>(body: Body): Partial<Body> => without(body, forThePhone);

/** The worker's places. Her profile may name several villages or wards: a visit belongs to the first. */
function placesOfVisit() {
  const { user, worker } = acting();
  const places = placesOfWork();
  const [first] = villagesOfWork();
  const isOwnVillage = !worker && user?.roleId === RoleId.KORVEL_RURAL;
  const villageId = (isOwnVillage ? places.villageId : first?.villageId) || places.villageId;
  return {
    ...places,
    villageId: places.locationTypeId === 1 ? villageId : null,
    wardId: places.locationTypeId === 2 ? first?.wardId || places.wardId : null,
  };
}

const stamp = () => ({
  priority: '34',
  requestTypeId: 2,
  hierarchyTypeId: acting().user?.hierarchyTypeId ?? null,
  entryDate: DateHelper.formatToOnlyDate(new Date()),
});

const made = () => ({
  ...stamp(),
  createdBy: acting().user?.id,
  isHVMissed: false,
  hvReasonId: null,
  reasonRemarks: '',
  mother1_1: null,
});

const planned = (child: ChildFacts, entry: ScheduleEntry) => ({
  id: idOfVisit(entry),
  childId: entry.childId ?? child.childId,
  familyMbrId: child.familyMbrId ?? null,
  visitDays: entry.visitDays,
  visitDate: entry.visitDate,
  visitNo: entry.visitNo,
  hvStatusId: entry.hvStatusId,
});

export const newVisit = (child: ChildFacts, entry: ScheduleEntry): Visit => ({
  ...made(),
  ...placesOfVisit(),
  ...planned(child, entry),
  childName: child.childName,
  motherName: child.motherName,
  motherMobNo: child.motherMobNo,
  plannedStatusId: entry.hvStatusId ?? null,
  isHighRisk: entry.isHighRisk ?? false,
  workingReasonOnbehalfOthers: null,
  homeVisitDetails: [],
  isMotherLive: true,
  isChildLive: true,
  isAwcPresent: '',
  supervisedById: '',
  supervisedBy: '',
});

/** How mother and child are by a visit that may tell it by its status alone. */
export function livingIn({ hvStatusId, isMotherLive, isChildLive }: Visit) {
  const status = Number(hvStatusId);
  return {
    isMotherLive: isMotherLive ?? (status !== Status.motherDead && status !== Status.bothDead),
    isChildLive: isChildLive ?? (status !== Status.childDead && status !== Status.bothDead),
  };
}

/** A saved visit as the form opens, still without the answers. It keeps its own places. */
export function savedVisit(visit: Visit): Visit {
  const places = Object.entries(placesOfVisit()).map(([key, own]) => [
    key,
    key in visit ? visit[key] || null : own,
  ]);
  return {
    ...made(),
    ...(Object.fromEntries(places) as AnyRecord),
    id: visit.id,
    childId: visit.childId,
    familyMbrId: visit.familyMbrId ?? null,
    childName: visit.childName,
    motherName: visit.motherName,
    motherMobNo: visit.motherMobNo,
    visitId: visit.visitDays,
    visitDays: visit.visitDays,
    visitDate: visit.visitDate,
    visitNo: visit.visitNo,
    hvStatusId: visit.hvStatusId,
    childStatus: visit.approvalState ?? visit.childStatus,
    isHighRisk: visit.isHighRisk,
    workingReasonOnbehalfOthers: (acting().worker && visit.workingReasonOnbehalfOthers) ?? null,
    homeVisitDetails: visit.homeVisitDetails ?? [],
    ...livingIn(visit),
    isAwcPresent: visit.isAwcPresent,
    supervisedById: visit.supervisedById,
    supervisedBy: visit.supervisedBy,
    weightGram: visit.weightGram,
  };
}

function statusOf({ isMotherLive, isChildLive }: Visit, otherwise: Visit['hvStatusId']) {
  if (!isChildLive) return isMotherLive ? Status.childDead : Status.bothDead;
  return isMotherLive ? otherwise : Status.motherDead;
}

/** A young child's case ends with its life: nothing more is asked. */
export const isClosing = ({ isChildLive }: Visit, quesFor: QuesFor): boolean =>
  quesFor === 'HBYC' && !isChildLive;

const closesCase = (values: Visit, quesFor: QuesFor) =>
  isClosing(values, quesFor) || (!values.isChildLive && !values.isMotherLive);

/**
 * Whether a visit closes the child's case by what it says itself. The list tells with each visit whether any of them
 * does. Where a death was taken back, as it stood `before`, the status is that of an earlier visit.
 */
export function closedByItself(visit: Visit, before: readonly Visit[] = []): Pick<Visit, 'isCaseCloser'> {
  const quesFor = quesForSaved(visit.visitDays);
  const isTakenBack = before.some(({ isChildLive }) => isChildLive === false);
  const saysSo = !isTakenBack && quesFor === 'HBYC' && Number(visit.hvStatusId) === Status.childDead;
  return { isCaseCloser: saysSo || closesCase({ ...visit, ...livingIn(visit) }, quesFor) };
}

const isDay28 = ({ visitDays }: Visit) => Number(visitDays) === 28;
const LOW_WEIGHT = 2300;

/** The values that the save of a new visit sets, whatever the form held. */
export const verdictOnNew = (values: Visit, quesFor: QuesFor) => ({
  hvStatusId: statusOf(values, values.plannedStatusId),
  isCaseCloser: closesCase(values, quesFor),
  isHighRisk: isDay28(values) ? (values.weightGram ?? LOW_WEIGHT) < LOW_WEIGHT : !!values.isHighRisk,
});

/** How mother and child were at the child's last visit before this one. */
export const statusBefore = ({ visitDays }: Visit, visits: readonly Visit[]): number | undefined =>
  visits
    .filter((one) => Number(one.visitDays) < Number(visitDays) && one.hvStatusId)
    .sort((one, other) => Number(one.visitDays) - Number(other.visitDays))
    .map(({ hvStatusId }) => Number(hvStatusId))
    .pop();

/**
 * The status whose questions a saved visit brings when she corrects it. A death may be a slip: without the questions of
 * the living she could not take it back.
 */
export function statusToCorrect(visit: Visit, visits: readonly Visit[]): number | null | undefined {
  const { isMotherLive, isChildLive } = livingIn(visit);
  return isMotherLive && isChildLive ? visit.hvStatusId : statusBefore(visit, visits);
}

/**
 * The values that the save of an edited visit sets. A new weight can raise the risk, and nothing takes it back. What
 * an earlier visit said of mother and child stays; a death that this one named by mistake goes with all that it caused.
 */
export function verdictOnSaved(
  values: Visit,
  before: Visit,
  quesFor: QuesFor,
  earlier: number = Status.bothWell,
) {
  const isTakenBack = before.isChildLive === false || before.isMotherLive === false;
  const weight = values.mother3_20 === before.mother3_20 ? NaN : (values.weightGram ?? NaN);
  const isLight = weight < 100 || (isDay28(values) && weight > 100 && weight < LOW_WEIGHT);
  return {
    hvStatusId: statusOf(values, isTakenBack ? earlier : before.hvStatusId),
    isCaseCloser:
      closesCase(values, quesFor) ||
      (quesFor === 'HBYC' && before.isChildLive !== false && Number(before.hvStatusId) === Status.childDead),
    isHighRisk: isLight || before.isHighRisk,
  };
}

export interface Missed {
  hvReasonId: number | null;
  reasonRemarks: string | null;
}

/** The report of a visit that was not made. */
export function missedReport(
  child: ChildFacts,
  entry: ScheduleEntry,
  { hvReasonId, reasonRemarks }: Missed,
): Visit {
  const { ulbId: _ulb, uchcId: _uchc, uphcId: _uphc, ...places } = placesOfVisit();
  return {
    ...stamp(),
    ...places,
    ...planned(child, entry),
    childName: child.childName,
    motherName: child.motherName,
    isHighRisk: entry.isHighRisk,
    isHVMissed: true,
    hvReasonId,
    reasonRemarks: reasonRemarks?.trim() || null,
    workingReasonOnbehalfOthers: acting().worker ? 'on behalf of korvel' : null,
    homeVisitDetails: [],
    isAwcPresent: false,
    supervisedById: NOBODY_SUPERVISED,
  };
}
