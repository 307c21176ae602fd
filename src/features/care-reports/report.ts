import type { Id } from '@/base/values';
import type { ListedRecord } from '@/lists/declaration';
import { acting } from '@/records/acting';

export const requiredPlaces = ['stateId', 'districtId', 'blockId', 'blockTypeId', 'locationTypeId'] as const;
export type Place =
  (typeof requiredPlaces)[number] | 'clusterId' | 'hscHwcId' | 'ulbId' | 'uchcId' | 'uphcId' | 'wardId';

/** The part that both reports share: the month of a financial year, and the places that it is about. */
export interface Report extends ListedRecord, Partial<Record<Place, Id>> {
  fnYearId: Id;
  monthId: Id;
  hashCode: unknown;
  hierarchyTypeId: Id;
  requestTypeId: number;
  workingReasonOnbehalfOthers: string | null;
  // Keys that the server adds.
  createdOn?: string | null;
  userName?: string;
  monthName?: string;
  formStatus?: string;
  approvedLevelState?: string;
}

/** Stands in for the reason of a supervisor who saves a record that she opened for approval. */
export const NO_REASON = 'due to approval flow no reason';

/** An opened report keeps all its keys and its own places. Missing places are those of the person it is about. */
export function startOfReport(opened: Partial<Report> | undefined, places: readonly Place[]): Report {
  const { user, worker } = acting();
  const placeOf = (name: Place) => opened?.[name] ?? worker?.[name] ?? user?.[name] ?? null;
  return {
    id: 0,
    hashCode: null,
    fnYearId: null,
    monthId: null,
    hierarchyTypeId: user?.hierarchyTypeId || null,
    workingReasonOnbehalfOthers: null,
    ...opened,
    ...Object.fromEntries(places.map((name) => [name, placeOf(name)])),
    requestTypeId: 1,
  };
}

/** Each of these problems of a newborn is counted twice: identified, and referred. */
const problems = [
  'newborn',
  'lowBirth',
  'visibleBrt',
  'newbornBfeed',
  'sepsis',
  'sick',
  'pneumonia',
  'diarrohea',
] as const;
export type Problem = (typeof problems)[number];

/** The counts, in the order in which they are checked. */
export const hbncCounts = [
  ...(['stillBirthCount', 'mdrCount', 'hvKorvel', 'newbornReported', 'newbornHvHbnc'] as const),
  ...problems.flatMap((problem) => [`${problem}Idfd`, `${problem}Rfrd`] as const),
  ...(['death_0_42_days', 'death_43_1_year', 'death_1_5_year', 'sncuDischarge'] as const),
];
export type HbncCount = (typeof hbncCounts)[number];

/** A month of home-based newborn care. */
export interface HbncReport extends Report, Record<HbncCount, number | null> {
  entryDate: string;
  totalKorvel: number;
  requestLogId: Id;
}

export function HouseBasedFormInitialValues(opened: HbncReport | undefined, korvelCount: number): HbncReport {
  const countOf = (held: unknown) => ((held ?? '') === '' ? null : Number(held));
  const counts = Object.fromEntries(hbncCounts.map((name) => [name, countOf(opened?.[name])]));
  return {
    totalKorvel: korvelCount,
    requestLogId: Number(acting().user?.requestLogId) || null,
    ...startOfReport(opened, [...requiredPlaces, 'clusterId', 'ulbId', 'uchcId', 'uphcId', 'wardId']),
    ...(counts as Record<HbncCount, number | null>),
    entryDate: new Date().toISOString(),
    workingReasonOnbehalfOthers: NO_REASON,
  };
}
