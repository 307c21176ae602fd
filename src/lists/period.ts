import { toDate, type DateInput } from '@/base/dates';

/**
 * The records whose date lies in a financial year, which runs from April of `firstYear` to March, and in one of
 * the months, 1 to 12. What is not chosen narrows nothing.
 */
export function inPeriod<Row extends object>(
  records: readonly Row[],
  dateField: string,
  firstYear: number | undefined,
  months: readonly (number | string)[],
): Row[] {
  return records.filter((record) => {
    const date = toDate((record as Record<string, DateInput>)[dateField]);
    if (!date) return false;
    const month = date.getMonth() + 1;
    const year = date.getFullYear() - (month < 4 ? 1 : 0);
    return (!firstYear || year === firstYear) && (months.length === 0 || months.map(Number).includes(month));
  });
}
