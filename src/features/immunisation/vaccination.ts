// The record of one saving: a child, and the vaccines that it was given.
import { DateHelper, DateUtils, storedDay, type DateInput } from '@/base/dates';
import type { Id } from '@/base/values';
import type { ListedRecord } from '@/lists/declaration';
import { acting } from '@/records/acting';
import { urbanRoles } from '@/records/chain';
import { enteringChain, newRecord, openedRecord, villagesOfWork } from '@/records/newRecord';
import { currentYear } from '@/state/labels';

import type { Birth } from '../births-deaths/birth';

export interface Vaccine {
  vaccineId: number;
  vaccineName: string;
  vaccineNameHn?: string | null;
}

export interface VaccineEntry extends Vaccine {
  vaccineStatusId: number;
  /** A day; from a session with many children, an instant. */
  vaccinationDate: string | null;
  processedStatus: unknown;
}

/** One vaccine of one child, as the server's schedules, due lists and overviews have it. */
export interface VaccineRow extends Vaccine {
  vaccineRange: string;
  /** "Yes" or "No" in a schedule and a due list, "true" or "false" in an overview. */
  isVaccinated?: string | null;
  isEligible?: boolean;
  vaccEligStart?: string | null;
  vaccinationDate?: string | null;
  childId: number;
  childName: string;
  dob?: string | null;
  genderId?: Id;
  casteId?: Id;
  religionId?: Id;
  motherName?: string | null;
}

export const YES = 1;
export const NO = 2;

/** What is typed about a session. */
export interface Session {
  sessionName: string | null;
  vaccinationPlace: string | null;
}

export interface VaccinationRecord extends ListedRecord, Session {
  regNo?: Id;
  hashCode: string | null;
  /** The id of the child's birth. */
  childId: Id;
  familyMbrId: Id;
  ecId: Id;
  beneficiaryName: string | null;
  mctsNo: string | null;
  genderId: Id;
  dob?: string | null;
  age: number | string | null;
  mobNo: string | number | null;
  guardianName: string | null;
  tolaName: string | null;
  casteId: Id;
  religionId: Id;
  villageId: Id;
  wardId: Id;
  mohalla: string | null;
  month: number;
  year: number;
  /** The first year of the financial year that was picked over a session. */
  yearLocal?: number;
  entryDate: string;
  workingReasonOnbehalfOthers: string | null;
  vaccinList: readonly VaccineEntry[];
  vaccinationDate: string | null;
  isSessionVaccination: boolean;
  /** A number by which the search finds the card, too. */
  number?: Id;
}

const fixedValues = () => ({
  ...enteringChain(),
  priority: '12',
  requestTypeId: 1,
  viewAll: null,
  vaccineRange: null,
  addVaccine: YES,
});

export function ChildVaccinationFormInitialValues(opened?: VaccinationRecord): VaccinationRecord {
  const today = new Date();
  const [month, year] = [today.getMonth() + 1, today.getFullYear()];
  if (opened) {
    return {
      ...openedRecord(opened),
      ...fixedValues(),
      month: opened.month || month,
      // The year stays that of the record's month.
      year: currentYear(opened.year),
      vaccinList: opened.vaccinList ?? [],
      vaccinationDate: null,
    };
  }
  const { user, worker } = acting();
  const begun = newRecord();
  const [firstPlace] = villagesOfWork();
  return {
    ...begun,
    ...fixedValues(),
    childId: null,
    hashCode: '',
    month,
    year,
    familyMbrId: '',
    beneficiaryName: '',
    mctsNo: '',
    genderId: null,
    age: null,
    mobNo: '',
    guardianName: '',
    tolaName: '',
    casteId: '',
    religionId: '',
    vaccinList: [],
    wardId: firstPlace?.wardId || begun.wardId,
    mohalla: ((worker ?? user) as { mohalla?: string | null } | undefined)?.mohalla ?? null,
    ecId: null,
    vaccinationDate: null,
    isSessionVaccination: false,
    sessionName: null,
    vaccinationPlace: null,
  };
}

export const ChildVaccinationDueFormInitialValues = (): VaccinationRecord => ({
  ...ChildVaccinationFormInitialValues(),
  isSessionVaccination: true,
});

function ageOf(dob: DateInput): number | null {
  const years = DateUtils.getAge(dob);
  return Number.isNaN(years) ? null : Math.max(0, years);
}

/** What a record takes from the birth of its child. */
export const takenFrom = (birth: Birth): Partial<VaccinationRecord> => ({
  beneficiaryName: birth.childName ?? '',
  familyMbrId: birth.familyMbrId ?? '',
  genderId: birth.genderId || null,
  guardianName: birth.motherName ?? '',
  ecId: birth.ecId || null,
  dob: DateHelper.formatToOnlyDate(birth.dob),
  age: String(ageOf(birth.dob) ?? ''),
  casteId: birth.casteId || '',
  religionId: birth.religionId || '',
  villageId: birth.villageId ? String(birth.villageId) : null,
  wardId: birth.wardId || null,
  mobNo: String(birth.mobNo || ''),
  tolaName: urbanRoles.includes(Number(acting().user?.roleId)) ? null : (birth.tolaName ?? ''),
});

export const isSameVaccine = (one: Vaccine, other: Vaccine): boolean =>
  Number(one.vaccineId) === Number(other.vaccineId);

/** A list holds one entry for each vaccine: the last date wins. */
export function withVaccine(
  list: readonly VaccineEntry[],
  vaccine: Vaccine,
  vaccinationDate: string,
): VaccineEntry[] {
  const { vaccineId, vaccineName } = vaccine;
  const entry = { vaccineId, vaccineName, vaccineStatusId: 1, vaccinationDate, processedStatus: null };
  return isAmong(list, vaccine)
    ? list.map((one) => (isSameVaccine(one, vaccine) ? { ...one, ...entry } : one))
    : [...list, entry];
}

export const isAmong = (list: readonly Vaccine[], vaccine: Vaccine): boolean =>
  list.some((one) => isSameVaccine(one, vaccine));

/** The vaccines that stand in a record under another day than in the server's copy of it. */
export const redatedIn = (list: readonly VaccineEntry[], accepted: readonly VaccineEntry[]): VaccineEntry[] =>
  list.filter((one) =>
    accepted.some(
      (other) =>
        isSameVaccine(one, other) && storedDay(one.vaccinationDate) !== storedDay(other.vaccinationDate),
    ),
  );

/** The record of one vaccine that a child of a due list or an overview got at a session. */
export const sessionRecord = (
  begun: VaccinationRecord,
  row: VaccineRow,
  givenAt: string,
): VaccinationRecord => ({
  ...begun,
  sessionName: begun.sessionName?.trim() || null,
  vaccinationPlace: begun.vaccinationPlace?.trim() || null,
  vaccinationDate: DateHelper.formatToDateYYYYMMDD(givenAt),
  childId: row.childId,
  beneficiaryName: row.childName,
  genderId: row.genderId ?? null,
  casteId: row.casteId ?? null,
  religionId: row.religionId ?? null,
  guardianName: row.motherName ?? null,
  age: ageOf(row.dob),
  vaccinList: withVaccine([], row, givenAt),
});

/** A listed record as one begins to give its vaccines other dates. */
export const toBeRedated = (record: VaccinationRecord): VaccinationRecord => ({
  ...ChildVaccinationFormInitialValues(record),
  vaccinationDate: record.vaccinationDate ?? null,
});

/** The same with another date for one of them. */
export const redated = (record: VaccinationRecord, vaccine: Vaccine, date: string): VaccinationRecord => ({
  ...toBeRedated(record),
  vaccinList: withVaccine(record.vaccinList, vaccine, date),
});
