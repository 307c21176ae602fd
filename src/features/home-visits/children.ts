// The children whom a worker visits, and the days on which she does.
import { DateHelper } from '@/base/dates';
import type { ListedRecord } from '@/lists/declaration';

export const HOME_VISITS = 29;

/** What the box with a child's details shows. A visit tells some of it, too. */
export interface ChildFacts {
  childId: number;
  childName?: string | null;
  childDOB?: string | null;
  korvelName?: string | null;
  motherName?: string | null;
  motherMobNo?: string | number | null;
  motherAadhaar?: string | number | null;
  familyMbrId?: number | string | null;
}

export interface Child extends ChildFacts, ListedRecord {
  totalVisits?: number | string | null;
  visitDone?: number | string | null;
  nextVisit?: string | null;
  birthType?: string | null;
  birthTypeHn?: string | null;
  isCaseCloser?: boolean | null;
  /** Her visits that were rejected, and not corrected yet. */
  returned?: readonly ListedRecord[];
}

/** One planned visit of a child. */
export interface ScheduleEntry extends ListedRecord {
  id: number;
  childId?: number;
  visitNo?: number | null;
  visitDays: number;
  visitDate?: string | null;
  hvStatusId?: number | null;
  isHighRisk?: boolean | null;
  approvalState?: string | null;
  approvalStateHn?: string | null;
  isVisitDone?: boolean | null;
  isVisitAllowed?: boolean | null;
}

export interface ChildDetail extends ChildFacts {
  hvDays?: readonly ScheduleEntry[] | string | null;
}

export type QuesFor = 'HBNC' | 'HBYC';

export const quesForPlanned = (visitDays: unknown): QuesFor => (Number(visitDays) > 42 ? 'HBYC' : 'HBNC');
export const quesForSaved = (visitDays: unknown): QuesFor => (Number(visitDays) > 56 ? 'HBYC' : 'HBNC');

/** The id under which a visit is sent. The server makes the first one with the birth; every other one is new. */
export function idOfVisit({ id, visitDays, visitNo, isHighRisk }: ScheduleEntry): number {
  const day = Number(visitDays);
  return day === (isHighRisk ? 2 : 1) || (day === 3 && Number(visitNo) === 1) ? id : 0;
}

function entriesOf(hvDays: ChildDetail['hvDays']): readonly ScheduleEntry[] {
  try {
    const entries: unknown = typeof hvDays === 'string' ? JSON.parse(hvDays) : hvDays;
    return Array.isArray(entries) ? entries : [];
  } catch {
    return [];
  }
}

interface HeldVisit extends ListedRecord {
  visitDays?: number | null;
  isCaseCloser?: boolean | null;
  homeVisitDetails?: readonly unknown[] | null;
}

/**
 * A child's schedule, with what the phone knows beyond it: the visits that it holds, and the days that were just
 * `reported` as missed. None of those days invites a second visit.
 */
export function scheduleOf(
  { hvDays }: ChildDetail,
  visits: readonly HeldVisit[],
  reported: readonly number[] = [],
): ScheduleEntry[] {
  const isClosed = visits.some(({ isCaseCloser }) => isCaseCloser === true);
  return entriesOf(hvDays).map((entry) => {
    const day = Number(entry.visitDays);
    const held = visits.filter(({ visitDays }) => Number(visitDays) === day);
    const waiting = held.find(({ sync_status }) => sync_status === 0);
    const isMade = !!waiting || held.some(({ homeVisitDetails }) => homeVisitDetails?.length);
    return {
      ...entry,
      isVisitDone: entry.isVisitDone || isMade || reported.includes(day),
      isVisitAllowed: entry.isVisitAllowed && !isClosed,
      sync_status: waiting?.sync_status,
      refusal: waiting?.refusal,
    };
  });
}

export const canReport = ({ isVisitDone, isVisitAllowed }: ScheduleEntry): boolean =>
  isVisitDone !== true && isVisitAllowed === true;

/**
 * Whether the next visit opens only after a sync: the server opens each once it has the one before, and a child's first
 * schedule comes from there, too.
 */
export const opensAfterSync = (entries: readonly ScheduleEntry[], isPlanned: boolean): boolean =>
  !entries.some(canReport) &&
  entries.some(({ isVisitDone }) => isVisitDone !== true) &&
  (!isPlanned || entries.some(({ sync_status }) => sync_status === 0));

export function canFill(entry: ScheduleEntry): boolean {
  const day = DateHelper.formatToDateYYYYMMDD(entry.visitDate);
  return canReport(entry) && !!day && day <= DateHelper.formatToDateYYYYMMDD(new Date());
}
