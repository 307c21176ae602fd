import dayjs from 'dayjs';

import { dayShown, dayStored, textIn, toDate, type DateInput } from './dateTexts';
import { spareDateHelper, spareDateUtils } from './spareDates';

export { getMonthName, monthNames, toDate, type DateInput } from './dateTexts';
export { formatDate, years } from './spareDates';

/** A day as a record holds it, "YYYY-MM-DD"; null where there is none. */
export const storedDay = (date: DateInput): string | null => dayStored(date) || null;

/** The month in which a financial year begins, January being 0. */
export const APRIL = 3;

/** The calendar year in which the financial year of a day began. */
export const financialYearOf = (day = new Date()): number =>
  day.getFullYear() - (day.getMonth() < APRIL ? 1 : 0);

/** A month's place in the financial year, April being 0. */
export const placeInYear = (monthId: unknown): number => (Number(monthId) + 8) % 12;

/** The calendar year in which a financial year like "2025-26" begins; nothing where the name tells no year. */
export const firstYearOf = (financialYear: unknown): number | undefined =>
  Number(/\d{4}/.exec(String(financialYear))?.[0]) || undefined;

/** How many months of a financial year have begun, by its name; 12 where that tells no year. */
export function monthsBegun(financialYear: unknown, today = new Date()): number {
  const first = firstYearOf(financialYear);
  return first ? Math.min(12, (today.getFullYear() - first) * 12 + today.getMonth() - 2) : 12;
}

const YEARS_BACK = 25;

/** This year and the 25 before it, the oldest first. No caller in the app. */
export const generateYears = (today = new Date()): number[] =>
  Array.from({ length: YEARS_BACK + 1 }, (_, place) => today.getFullYear() - YEARS_BACK + place);

/** Moves the given date itself by some years, and gives a copy of it. What is no date gives today. */
export function add_years(date: Date | null | undefined, count: number): Date {
  if (!date || Number.isNaN(date.getTime())) return new Date();
  return new Date(date.setFullYear(date.getFullYear() + count));
}
export const remove_years = (date: Date | null | undefined, count: number): Date => add_years(date, -count);

/** Dates and times as texts. */
export const DateHelper = {
  ...spareDateHelper,
  formatToDateYYYYMMDD: dayStored,
  formatToOnlyDate: dayShown,
  formatToDateAMPM: textIn('DD-MM-YYYY hh:mm a'),
  formatToOnlyTimeUpload: textIn('HH:mm:ss'),
  formatNewAMPM: textIn('hh:mm:ss A'),
  getCurrentDateTime: (): string => textIn('YYYY-MM-DDTHH:mm:ss')(new Date()),

  /** Today at a time like "03:07:09" with "AM" or "PM". */
  getDateFromTime(time: string, meridian: string): Date {
    const [hour = 0, minute = 0, second = 0] = time.split(':').map(Number);
    const date = new Date();
    const hours = meridian === 'PM' && hour < 12 ? hour + 12 : meridian === 'AM' && hour === 12 ? 0 : hour;
    date.setHours(hours, minute, second);
    return date;
  },
};

const shifted =
  (amount: number, unit: 'day' | 'month') =>
  (input: DateInput): string => {
    const date = toDate(input);
    return date ? dayStored(dayjs(date).add(amount, unit).toDate()) : '';
  };

const wholeSteps = (unit: 'day' | 'week' | 'year', from: DateInput, to: DateInput): number => {
  const [first, second] = [toDate(from), toDate(to)];
  // A day with a change to summer time counts as a day.
  return first && second ? Math.floor(dayjs(second).diff(first, unit, true)) : NaN;
};

/** What is reckoned from dates. */
export const DateUtils = {
  ...spareDateUtils,
  getTodayDateNew: (): string => dayStored(new Date()),
  /** Whether a moment still lies ahead. */
  getCompareTodayDate: (text: DateInput): boolean => (toDate(text)?.getTime() ?? 0) > Date.now(),
  calculateWeeks: (from: DateInput, to: DateInput): number => wholeSteps('week', from, to),
  getDaysDiff: (from: DateInput, to: DateInput): number => wholeSteps('day', from, to),
  /** In whole years, as people count it. */
  getAge: (birth: DateInput): number => wholeSteps('year', birth, new Date()),
  /** The days of a month given as "2024-9". */
  calculateNumberOfDays(month: string): number {
    const first = toDate(`${month}-1`);
    return first ? dayjs(first).daysInMonth() : NaN;
  },

  /** The English name of the weekday. */
  getDay: textIn('dddd'),
  /** The day of the month, counted from 0. */
  getDayId: (date: DateInput): number => (toDate(date)?.getDate() ?? NaN) - 1,

  // Days reckoned from others, as "YYYY-MM-DD".
  addDays: (date: DateInput, days: number): string => shifted(days, 'day')(date),
  getDateAfter29Days: shifted(29, 'day'),
  formatToOnlyDateNext6monthsISO: shifted(6, 'month'),
};
