import { DateHelper } from '@/base/dates';
import { text } from '@/base/texts';
import type { Id } from '@/base/values';
import { sameId, type PickItem } from '@/components/pickers/items';
import type { ListedRecord } from '@/lists/declaration';
import { defineKind } from '@/records/kinds';
import { newRecord, openedRecord, withoutPlaceNames } from '@/records/newRecord';
import type { Listed } from '@/records/rows';
import { api } from '@/server/api';
import { ELIGIBLE_COUPLE_TRACKING_LIST } from '@/store/names';

import { homeOfFamily } from '../families/family';
import type { OfFamily } from '../families/familyChoice';

import {
  decision,
  eligibleCouple,
  methodsLeft,
  toCouple,
  withHusband,
  type Couple,
  type Method,
} from './couple';
import { ecTrackingMode } from './modes';
import { findPregnancies } from './pregnancies';

interface DatedMethod extends Method {
  conMethodDate?: string | null;
}

/** A follow-up visit to an eligible couple. */
export interface Visit extends ListedRecord, OfFamily {
  /** The id of the woman's couple. */
  ecId: Id;
  regNo?: Id;
  caseNo?: Id;
  femaleName: string | null;
  isMarried?: boolean | null;
  husbandName: string | null;
  ecdob?: string | null;
  visitNo: number | null;
  visitDate: string | null;
  /** The earliest day on which the visit can lie. */
  preVisitDate?: string | null;
  isPregnant: boolean | null;
  enrollmentRemovalDate: string | null;
  isFamilyPlanning: boolean | '' | null;
  ecTrackingConMethodList: readonly DatedMethod[];
  workingReasonOnbehalfOthers: string | null;
  year?: number | null;
  // Keys that the server expects and no field shows.
  methodId?: number;
  priority?: string;
  remarks?: string | null;
  fpInstrumentNameId?: number | null;
}

/** A woman who is found pregnant leaves the register on that day, and her family planning ends. */
function followsPregnancy(visit: Visit) {
  const { isPregnant, isFamilyPlanning, visitDate, ecTrackingConMethodList } = visit;
  return {
    enrollmentRemovalDate: isPregnant ? visitDate : null,
    isFamilyPlanning: isPregnant ? false : isFamilyPlanning,
    ecTrackingConMethodList: methodsLeft(ecTrackingConMethodList ?? [], isPregnant),
  };
}

declare module '@/server/requests' {
  interface Bodies {
    saveEligibleCoupleTrackingReg: Partial<Visit>;
  }
}

const husbandIn = ({ isMarried, husbandName }: Partial<Couple>) => (isMarried ? husbandName : 'NA');

/** The method "None". */
export const NO_METHOD = 11;

export const ecTracking = defineKind<Visit>({
  title: text('Eligible Couple Tracking'),
  entity: 'EligibleCoupleTrackingRegistration',
  listName: ELIGIBLE_COUPLE_TRACKING_LIST,
  mode: ecTrackingMode,
  form: 'ECTrackingScreen',
  save: (query, body) => api.user.saveEligibleCoupleTrackingReg(query, withoutPlaceNames(body)),
  list: api.user.getEcTrackingListById,
  body: (visit) => ({ ...visit, ...followsPregnancy(visit) }),
  rows: { ecTrackingConMethodList: 'conMethodId' },
  keepsRows: ['ecTrackingConMethodList'],
  together: [
    ['isPregnant', 'visitDate', 'enrollmentRemovalDate'],
    // A pregnancy that somebody else has found is not undone by a means that she has ticked.
    ['isFamilyPlanning', 'ecTrackingConMethodList'],
  ],
  workedOut: ['enrollmentRemovalDate'],
  rowColumns: ({ regNo, visitNo, caseNo, isPregnant, ecId, visitDate }) => ({
    regNo: regNo ?? 0,
    visitNo: visitNo ?? 0,
    caseNo: caseNo ?? 0,
    isPregnant: isPregnant ?? false,
    ecId,
    visitDate,
  }),
  needs: [
    {
      ...toCouple,
      copies: {
        ...homeOfFamily,
        hofName: 'hofName',
        femaleName: 'femaleName',
        isMarried: 'isMarried',
        husbandName: husbandIn,
        ecdob: 'dob',
      },
    },
  ],
  // The server marks her couple: she is not offered for visits any more, until a correction takes the pregnancy back.
  changes: ({ id, isPregnant }) => (id || isPregnant ? [eligibleCouple] : []),
  numberedBy: 'ecId',
  identity: ['ecId', 'visitDate'],
  called: withHusband,
  also: findPregnancies,
  decision,
});

/** What the phone holds of the worker's couples and their visits. */
export interface Known {
  couples: readonly Listed<Couple>[];
  visits: readonly Listed<Visit>[];
  /** The keys of the opened visit: the server may have numbered it since. */
  ownKeys?: readonly number[];
  /** True until the visits of the chosen woman are read. */
  isReading?: boolean;
}
interface Around {
  values: Readonly<Visit>;
  given: Known;
}

/** A woman as she is chosen for a visit, with what the visit takes over of her couple. */
export interface WomanItem extends PickItem {
  taken: Partial<Visit>;
}

/**
 * The women of the chosen household who are not pregnant. A pregnancy that an unsent visit has found counts, too. The
 * woman whose visit is open is always among them.
 */
export function womenOf({ values, given: { couples, visits } }: Around): readonly WomanItem[] {
  const { ecId, femaleName, familyMbrId } = values;
  const isPregnant = ({ isPregnant: known, rowKey }: Listed<Couple>) =>
    known ||
    visits.some((visit) => visit.isPregnant && visit.sync_status === 0 && sameId(visit.ecId, rowKey));
  const women = couples
    .filter((couple) => sameId(couple.familyMbrId, familyMbrId) && !isPregnant(couple))
    .map(({ rowKey, femaleName: name, isMarried, husbandName, regNo, caseNo, dob }) => ({
      id: rowKey,
      label: withHusband({ femaleName: name, husbandName: isMarried ? husbandName : null }),
      taken: {
        femaleName: name,
        isMarried,
        husbandName: husbandIn({ isMarried, husbandName }),
        regNo,
        caseNo,
        ecdob: dob,
        visitDate: null,
      },
    }));
  if (!ecId || women.some(({ id }) => sameId(id, ecId))) return women;
  return [{ id: ecId, label: femaleName ?? '', taken: {} }, ...women];
}

const numberOf = ({ visitNo }: { visitNo?: number | null }) => Number(visitNo) || 0;

/** The other visits to the same woman, in their order. */
const othersOf = ({ values: { ecId, rowKey }, given: { visits, ownKeys = [] } }: Around) =>
  visits
    .filter((visit) => sameId(visit.ecId, ecId) && ![rowKey, ...ownKeys].includes(visit.rowKey))
    .sort((one, other) => numberOf(one) - numberOf(other));

const coupleOf = ({ values: { ecId }, given: { couples } }: Around) =>
  couples.find(({ rowKey }) => sameId(rowKey, ecId));

/** The number of a new visit: one more than the last has, sent or not. */
export function nextNumber(at: Around): number | null {
  if (!at.values.ecId || at.given.isReading) return null;
  const last = Math.max(numberOf(coupleOf(at) ?? {}), ...othersOf(at).map(numberOf));
  return last + 1;
}

/** The days between which a visit lies: those of the visits before and after it, or her enrolment and today. */
export function limitsOf(at: Around): { from?: string | null; to: string | Date } {
  const others = othersOf(at);
  const own = at.values.rowKey === undefined ? Infinity : numberOf(at.values);
  const before = others.findLast((visit) => numberOf(visit) < own);
  const after = others.find((visit) => numberOf(visit) > own);
  return { from: before?.visitDate ?? coupleOf(at)?.enrollmentDate, to: after?.visitDate ?? new Date() };
}

/** The name of the woman's husband. Where the visit has none, one that was added to her couple since counts. */
export function husbandOf(at: Around): string | null {
  const couple = coupleOf(at);
  return at.values.husbandName || (couple && (couple.isMarried ? couple.husbandName : 'NA')) || '';
}

/** At most one visit a day; the enrolment does not count as a visit. */
export function sameDay(date: unknown, at: Around): string | undefined {
  const day = DateHelper.formatToDateYYYYMMDD(date as string);
  return othersOf(at).some(({ visitDate }) => DateHelper.formatToDateYYYYMMDD(visitDate) === day)
    ? text('Same Visit cannot be created again but can be edited on the same day')
    : undefined;
}

/** Methods that need the date on which they were carried out. */
const dated: readonly (readonly [id: number, message: string])[] = [
  [1, text('Please enter date for Male Sterilization')],
  [2, text('Please enter date for Female Sterilization')],
  [6, text('Please enter date for Antara')],
  [12, text('Please enter date for P.A. On pressing for IUCD')],
  [13, text('Please enter date for P.P. On pressing for IUCD')],
];

export function missingDate(methods: unknown): string | undefined {
  const undated = (methods as readonly DatedMethod[]).filter(
    ({ conMethodDate, isDeleted }) => !conMethodDate && !isDeleted,
  );
  return dated.find(([id]) => undated.some(({ conMethodId }) => sameId(conMethodId, id)))?.[1];
}

/** The values with which the form opens, for a new visit or an opened one. */
export function startOfVisit(opened?: Visit): Visit {
  const blank = {
    ...newRecord(),
    regNo: null,
    caseNo: 1,
    remarks: null,
    fpInstrumentNameId: null,
    familyMbrId: null,
    ecId: null,
    femaleName: null,
    husbandName: '',
    visitNo: null,
    visitDate: null,
    isPregnant: null,
    enrollmentRemovalDate: '',
    isFamilyPlanning: null,
    ecTrackingConMethodList: [],
  } satisfies Partial<Visit>;
  // Values that every request carries, whatever the server's list has handed back.
  const fixed = { methodId: 1, priority: '' } satisfies Partial<Visit>;
  if (!opened) return { ...blank, ...fixed, hofName: null, casteId: null, religionId: null };
  return {
    ...blank,
    ...openedRecord(opened),
    ...fixed,
    isMarried: opened.isMarried ?? opened.husbandName !== 'NA',
    ecTrackingConMethodList: opened.ecTrackingConMethodList ?? [],
  };
}
