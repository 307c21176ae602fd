// The days for which due lists and overviews are requested. A day beyond the end of its month runs on into the next.
import { APRIL, DateHelper } from '@/base/dates';

export interface Period {
  fromDate: string;
  toDate: string;
}

const day = (year: number, month: number, date: number) =>
  DateHelper.formatToDateYYYYMMDD(new Date(year, month, date));

export const wholeYear = (year: number): Period => ({
  fromDate: day(year, APRIL, 1),
  toDate: day(year + 1, APRIL, 0),
});

export function yearSoFar(year: number, today = new Date()): Period {
  const last = DateHelper.formatToDateYYYYMMDD(today);
  const { fromDate, toDate } = wholeYear(year);
  return { fromDate: fromDate < last ? fromDate : last, toDate: toDate < last ? toDate : last };
}

/** What the overview shows when it opens. */
export const openingPeriod = (today = new Date()): Period => ({
  fromDate: day(today.getFullYear(), today.getMonth() - 1, 1),
  toDate: day(today.getFullYear(), today.getMonth(), 30),
});

export const pastMonth = (today = new Date()): Period => ({
  fromDate: day(today.getFullYear(), today.getMonth() - 1, today.getDate()),
  toDate: DateHelper.formatToDateYYYYMMDD(today),
});

/** The last month and this one, in another financial year. */
export function sameMonthsOf(year: number, today = new Date()): Period {
  const own = today.getMonth() < APRIL ? year + 1 : year;
  return { fromDate: day(own, today.getMonth() - 1, 1), toDate: day(own, today.getMonth(), 31) };
}

/** A month of a financial year; January is 1. */
export function monthIn(year: number, monthId: number): Period {
  const own = monthId > APRIL ? year : year + 1;
  return { fromDate: day(own, monthId - 1, 1), toDate: day(own, monthId, 0) };
}

export const aYearAgo = (today = new Date()): string =>
  day(today.getFullYear() - 1, today.getMonth(), today.getDate());
