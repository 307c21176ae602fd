// The anaemia report of one month: its six indicators, its batch numbers and its request.
import { text } from '@/base/texts';
import { acting } from '@/records/acting';
import { placesOfRecord, placesOfWork } from '@/records/newRecord';
import { onBehalf } from '@/records/request';

import type { Month } from './months';

export const indicators = [
  {
    description: text('Children (6-59 months)'),
    male: 'month6To59M',
    female: 'month6To59F',
    total: 'month6To59Total',
  },
  {
    description: text('Children (6-59 months) took 8-10 IFA doses'),
    male: 'month6To59MDose',
    female: 'month6To59FDose',
    total: 'month6To59TotalDose',
  },
  {
    description: text('Total non-schoolgoing children (5-9 years)'),
    male: 'year5To9MNonSchool',
    female: 'year5To9FNonSchool',
    total: 'year5To9TotalNonSchool',
  },
  {
    description: text('Children (5-9 Years) took 4-5 IFA Pink Tablets'),
    male: 'ifa4To5MPink',
    female: 'ifa4To5FPink',
    total: 'ifa4To5TotalPink',
  },
  {
    description: text('Eligible women of 20 to 49 years (not lactating and not PW)'),
    male: 'year20To49PwLactM',
    female: 'year20To49PwLactF',
    total: 'year20To49PwLactTotal',
    womenOnly: true,
  },
  {
    description: text('During meeting 4 to 5 IFA red tablet received by 20 to 49 years eligible women'),
    male: 'ifa4To5MRed',
    female: 'ifa4To5FRed',
    total: 'ifa4To5TotalRed',
    womenOnly: true,
  },
] as const;

export type Indicator = (typeof indicators)[number];
type CountName = Indicator['male' | 'female' | 'total'];
type Counts = Record<CountName, number | null>;

export const countNames: readonly CountName[] = indicators.flatMap(({ male, female, total }) => [
  male,
  female,
  total,
]);
export const isWomenOnly = (row: Indicator): boolean => 'womenOnly' in row;

/** What is counted together. The totals of the first row come from the server. */
export const countedTogether = indicators
  .slice(1)
  .map((row) => (isWomenOnly(row) ? [row.female, row.total] : [row.male, row.female, row.total]));

export interface Batch {
  id: number;
  batchNum: string | null;
}

type Places = ReturnType<typeof placesOfWork>;

export interface Report extends Counts, Places {
  id: number;
  fnYearId: number | null;
  monthId: number | null;
  /** The id of the quarter, in the server's spelling. */
  quaterId: number | null;
  hierarchyTypeId: number;
  batchNumbers: Batch[];
  createdOn?: string | null;
  modifiedOn?: string | null;
}

const counts = (countOf: (name: CountName) => number | null) =>
  Object.fromEntries(countNames.map((name) => [name, countOf(name)])) as Counts;

export const BATCH_SLOTS = 5;
export const emptyBatch = (): Batch => ({ id: 0, batchNum: '' });
export const isFilled = ({ batchNum }: Batch): boolean => !!batchNum?.trim();

/** The counts of a new report are empty; those that a stored one lacks are 0. */
export function startOfReport(stored?: Partial<Report>, month?: Month): Report {
  const batches = (stored?.batchNumbers ?? []).map(({ id, batchNum }) => ({ id, batchNum: batchNum ?? '' }));
  return {
    id: stored?.id ?? 0,
    fnYearId: stored?.fnYearId || month?.fnYearId || null,
    monthId: stored?.monthId || month?.monthId || null,
    quaterId: stored?.quaterId || month?.quarterId || null,
    ...counts((name) => (stored ? Number(stored[name]) || 0 : null)),
    ...placesOfRecord(stored),
    hierarchyTypeId: stored?.hierarchyTypeId || acting().user?.hierarchyTypeId || 1,
    batchNumbers: [...batches, ...Array.from({ length: BATCH_SLOTS - batches.length }, emptyBatch)],
  };
}

const menOfWomensRows: readonly CountName[] = indicators.filter(isWomenOnly).map(({ male }) => male);

export const reportBody = (values: Report): object => ({
  id: values.id,
  fnYearId: values.fnYearId,
  monthId: values.monthId,
  quaterId: values.quaterId,
  ...counts((name) => (menOfWomensRows.includes(name) ? 0 : Number(values[name]) || 0)),
  ...placesOfRecord(values),
  hierarchyTypeId: values.hierarchyTypeId,
  modeId: 51,
  modeName: 'IFA',
  batchNumbers: values.batchNumbers.flatMap(({ id, batchNum }): object[] => {
    if (isFilled({ id, batchNum })) return [{ id, batchNum }];
    return id ? [{ id, batchNum: '', isDeleted: true }] : [];
  }),
  ...onBehalf(values),
});
