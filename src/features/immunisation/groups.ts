// The server's rows, regrouped for the tables. Children are told apart by their ids: many share a name.
import { DateHelper, DateUtils } from '@/base/dates';

import { isSameVaccine, type VaccinationRecord, type Vaccine, type VaccineRow } from './vaccination';

/** Rows under the id of their child or of their vaccine. */
export type RowGroups = Readonly<Record<string, readonly VaccineRow[] | undefined>>;

export interface RowSection {
  title: string;
  data: VaccineRow[];
}

export interface VaccineSummary extends Vaccine {
  vaccinatedChildCount: number;
  notVaccinatedChildCount: number;
  isVaccinated: string;
  isEligible: boolean;
}

const walk = (groups: RowGroups): VaccineRow[] => Object.values(groups).flatMap((rows) => rows ?? []);

/** Puts rows with the same key under one title, in the order in which the titles first appear. */
function sections(rows: readonly VaccineRow[], key: 'childId' | 'vaccineId' | 'vaccineRange'): RowSection[] {
  const found = new Map<string, RowSection>();
  for (const row of rows) {
    const title = String(row[key] ?? '');
    const section = found.get(title) ?? { title, data: [] };
    section.data.push(row);
    found.set(title, section);
  }
  return [...found.values()];
}

const isNumbered = ({ title }: RowSection) => /^\d+$/.test(title);
const numbersFirst = (all: readonly RowSection[]) => [
  ...all.filter(isNumbered).sort((one, other) => Number(one.title) - Number(other.title)),
  ...all.filter((one) => !isNumbered(one)),
];

/** A child's vaccines by age range. */
export const rangesOf = (rows: readonly VaccineRow[]): RowSection[] =>
  numbersFirst(sections(rows, 'vaccineRange'));

export const getVaccineArrayOverview = (
  groups: RowGroups,
  key: number,
  fallback: VaccineRow[] = [],
): VaccineRow[] => groups[key]?.slice() ?? fallback;

/** The children who are due for a vaccine; with the id 0, for any. */
export const getVaccineArray = (groups: RowGroups, vaccineId: number): VaccineRow[] =>
  (Number(vaccineId) ? getVaccineArrayOverview(groups, vaccineId) : walk(groups)).map((row) => ({
    ...row,
    isVaccinated: 'No',
  }));

export const groupedChildData = (groups: RowGroups): (RowSection & { id: number })[] =>
  sections(walk(groups), 'childId').map(({ data }) => ({
    title: data[0]!.childName,
    data,
    id: data[0]!.childId,
  }));

export const groupedData = (groups: RowGroups): RowSection[] => sections(walk(groups), 'vaccineRange');

export const groupedVaccineData = (groups: RowGroups): RowSection[] => sections(walk(groups), 'vaccineId');

export const groupByVaccineId = (groups: RowGroups): RowSection[] => numbersFirst(groupedVaccineData(groups));

export const childrenOfVaccine = (groups: RowGroups, { vaccineId }: Vaccine): VaccineRow[] =>
  groupByVaccineId(groups).find(({ title }) => title === String(vaccineId))?.data ?? [];

/** The head of the grid: each vaccine once, under its range. */
export const headingsOf = (groups: RowGroups): RowSection[] =>
  groupedData({ vaccines: groupByVaccineId(groups).map(({ data }) => data[0]!) });

export const groupByVaccineIdNew = (groups: RowGroups): VaccineSummary[] =>
  groupByVaccineId(groups).map(({ title, data }) => {
    const count = (status: string) =>
      new Set(
        data.filter(({ isVaccinated }) => isVaccinated === status).map(({ childId }) => String(childId)),
      ).size;
    const { vaccineName, vaccineNameHn, isVaccinated } = data[data.length - 1]!;
    return {
      vaccineName,
      vaccineNameHn,
      vaccineId: Number(title),
      vaccinatedChildCount: count('true'),
      notVaccinatedChildCount: count('false'),
      isVaccinated: isVaccinated ?? 'false',
      isEligible: true,
    };
  });

type CellState = 'done' | 'due' | 'notEligible';

/** What the grid shows of a child under a vaccine; nothing where the server has no entry. */
export function cellOf(child: RowSection, vaccine: Vaccine): CellState | undefined {
  const entry = child.data.find((one) => isSameVaccine(one, vaccine));
  if (!entry) return undefined;
  if (entry.isVaccinated === 'true') return 'done';
  return entry.isEligible === true ? 'due' : 'notEligible';
}

export type Entered = Pick<VaccinationRecord, 'childId' | 'vaccinList'>;

/** The rows, with what was entered on this phone marked as given: the server's answer may not know of it yet. */
export const marked = (rows: readonly VaccineRow[], entered: readonly Entered[]): VaccineRow[] =>
  rows.map((row) => {
    const entry = entered
      .filter(({ childId }) => String(childId) === String(row.childId))
      .flatMap(({ vaccinList }) => vaccinList ?? [])
      .find((one) => isSameVaccine(one, row));
    return entry ? { ...row, isVaccinated: 'Yes', vaccinationDate: entry.vaccinationDate } : row;
  });

export const isGiven = ({ isVaccinated }: VaccineRow): boolean => isVaccinated === 'Yes';

/** The days from the vaccination to today: not the age of the child on that day. */
export function ageOnVaccination({ vaccinationDate }: VaccineRow): number | undefined {
  const day = DateHelper.formatToDateYYYYMMDD(vaccinationDate);
  return day ? DateUtils.getDaysDiff(day, DateUtils.getTodayDateNew()) : undefined;
}
