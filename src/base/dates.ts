import dayjs from 'dayjs';

/** A date, milliseconds since 1970, or a text in one of the forms below. */
export type DateInput = Date | number | string | null | undefined;

const shown = /^(\d{1,2})-(\d{1,2})-(\d{4})$/;
const stored =
  /^(\d{4})-(\d{1,2})-(\d{1,2})(?:[T ](\d{1,2}):(\d{2})(?::(\d{2})(?:\.(\d{1,3})\d*)?)?(Z|[+-]\d{2}:?\d{2})?)?$/;

/**
 * Reads "2024-09-05" and "05-09-2024" as that day here, whatever the time zone, and a text with a time as
 * that moment. Anything else, a 31 February too, is no date: never another one that looks like it.
 */
export function toDate(input: DateInput): Date | undefined {
  if (typeof input !== 'string') {
    const date = input === null || input === undefined ? undefined : new Date(input);
    return date && !Number.isNaN(date.getTime()) ? date : undefined;
  }
  const text = input.trim();
  const [, day, month, year] = shown.exec(text) ?? [];
  if (year) return localDate(Number(year), Number(month), Number(day));
  const parts = stored.exec(text);
  if (!parts) return undefined;
  const number = (place: number) => Number(parts[place] ?? 0);
  const date = localDate(number(1), number(2), number(3));
  if (!date || parts[4] === undefined) return date;
  const time = [number(4), number(5), number(6), Number((parts[7] ?? '').padEnd(3, '0'))] as const;
  const zone = parts[8];
  if (!zone) {
    date.setHours(...time);
    return date;
  }
  const ahead = zone === 'Z' ? 0 : Number(zone.slice(1, 3)) * 60 + Number(zone.slice(-2));
  const moment = Date.UTC(number(1), number(2) - 1, number(3), ...time);
  return new Date(moment - (zone.startsWith('-') ? -ahead : ahead) * 60_000);
}

function localDate(year: number, month: number, day: number): Date | undefined {
  const date = new Date(year, month - 1, day);
  return date.getMonth() === month - 1 && date.getDate() === day ? date : undefined;
}

/** The text of a date; empty where there is none. */
const as =
  (pattern: string) =>
  (input: DateInput): string => {
    const date = toDate(input);
    return date ? dayjs(date).format(pattern) : '';
  };

const dayShown = as('DD-MM-YYYY');
const dayStored = as('YYYY-MM-DD');
const clock = as('hh:mm:ss A');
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

export const monthNames = [
  'Jan',
  'Feb',
  'Mar',
  'Apr',
  'May',
  'Jun',
  'Jul',
  'Aug',
  'Sept',
  'Oct',
  'Nov',
  'Dec',
] as const;

/** The English name of a month given as "01" to "12", which the caller translates. */
export function getMonthName(month: string): string {
  const date = localDate(2000, Number(month), 1);
  return date ? dayjs(date).format('MMMM') : '';
}

/** "DD-MM-YYYY" of a Date object; texts and numbers are not accepted. */
export const formatDate = (date: unknown): string | undefined =>
  date instanceof Date ? dayShown(date) : undefined;

export const DateHelper = {
  formatToDateYYYYMMDD: dayStored,
  formatToDateYYMMDD: dayStored,
  formatToYYYYMMDD: dayStored,
  formatToOnlyDate: dayShown,
  formatToOnlyDate1: dayShown,
  formatToDate: dayShown,
  formatToDDMMYYYY: dayShown,
  formatToDateDDMMYYYY: dayShown,
  formatToDateAMPM: as('DD-MM-YYYY hh:mm a'),
  formatToDateHHmi: as('DD-MM-YYYY hh:mm a'),
  formatToOnlyTime: as('hh:mm A'),
  formatToOnlyTimeUpload: as('HH:mm:ss'),
  formatNewAMPM: clock,
  getCurrentDateTime: (): string => as('YYYY-MM-DDTHH:mm:ss')(new Date()),

  /** Today at a time like "03:07:09" with "AM" or "PM". */
  getDateFromTime(time: string, meridian: string): Date {
    const [hour = 0, minute = 0, second = 0] = time.split(':').map(Number);
    const date = new Date();
    const hours = meridian === 'PM' && hour < 12 ? hour + 12 : meridian === 'AM' && hour === 12 ? 0 : hour;
    date.setHours(hours, minute, second);
    return date;
  },

  convertToDate: toDate,
  getDateFromFormat: toDate,
  /** Reads month, day, year. */
  getDateFromFormatLabel(text: string): Date | undefined {
    const [month, day, year] = text.split('-').map(Number);
    return localDate(year ?? NaN, month ?? NaN, day ?? NaN);
  },
  getDDMMYYYYFormatLabel: (text: string): string => text.split('-').reverse().join('-'),
  getMonthFromDateFormat: (text: string): string => monthNames[Number(text.split('-')[1]) - 1] ?? '',
  getDayFromDateFormat: (text: string): string => String(Number(text.split('-')[2]) || ''),
  formatToHHMM: (time: string): string => /^(\d+:\d+):\d+$/.exec(time)?.[1] ?? '',
  getDifferenceBtwDate(from: DateInput, to: DateInput): number {
    const [first, second] = [toDate(from), toDate(to)];
    return first && second ? Math.ceil(Math.abs(second.getTime() - first.getTime()) / 86_400_000) : NaN;
  },
  getFirstAndLastDateOfMonth: () => ({
    firstDay: dayjs().startOf('month').toDate(),
    lastDay: dayjs().endOf('month').startOf('day').toDate(),
  }),
  getParsedYYYYMYDDHHMMSSToDate(text: string): Date | undefined {
    const date = toDate(text);
    date?.setHours(23, 59, 59, 0);
    return date;
  },
  isOlderThan60(birth: DateInput): boolean {
    const date = toDate(birth);
    return !!date && dayjs().diff(date, 'year') > 60;
  },
  formatDateTime: (text?: string | null): string => (text ? as('DD-MM-YYYY h:mm A')(text) : 'N/A'),
};

export const years = [2020, 2019, 2018] as const;

/** A day as a record holds it, "YYYY-MM-DD"; null where there is none. */
export const storedDay = (date: DateInput): string | null => dayStored(date) || null;

/** The month in which a financial year begins, January being 0. */
export const APRIL = 3;

/** The calendar year in which the financial year of a day began. */
export const financialYearOf = (day = new Date()): number =>
  day.getFullYear() - (day.getMonth() < APRIL ? 1 : 0);

const YEARS_BACK = 25;

/** This year and the 25 before it, the oldest first. */
export const generateYears = (today = new Date()): number[] =>
  Array.from({ length: YEARS_BACK + 1 }, (_, place) => today.getFullYear() - YEARS_BACK + place);

/** Moves the given date itself by some years, and gives a copy of it. What is no date gives today. */
export function add_years(date: Date | null | undefined, count: number): Date {
  if (!date || Number.isNaN(date.getTime())) return new Date();
  return new Date(date.setFullYear(date.getFullYear() + count));
}
export const remove_years = (date: Date | null | undefined, count: number): Date => add_years(date, -count);

export const DateUtils = {
  formatToDateYYYYMMDD: dayStored,
  formatToDateYYMMDD: dayStored,
  formatToOnlyDate: dayShown,
  formatToOnlyDate1: dayShown,
  formatToDateDDMMYYYY: dayShown,
  formatToDateDD_MM_YYYY: dayShown,
  formatToDDMMYYYYNew: dayShown,
  formatToDirectDateAppointment1: dayShown,
  formatNewAMPM: clock,
  formatToLocalTime: as('hh:mm A'),
  formatDateDDMMYYYY_YYYYMMDD: dayStored,
  getTodayDateNew: (): string => dayStored(new Date()),
  formatToYYYYMMDDHHMM: as('YYYY-MM-DD HH:mm'),
  formatToYYYYMMDDHHMMSS: as('YYYY-MM-DD HH:mm:ss'),
  formatToYYYYMMDDHHMMSSTS: as('HHmmss'),
  formatToYYYYMMDDHHMMSSTSDATE: as('YYYYMMDDHHmmss'),
  formatToYYYYMMDDHHMMSSNew: as('YYYY-MM-DD [00:00:00]'),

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

  getMonthName,
  /** The English name of the weekday. */
  getDay: as('dddd'),
  /** The day of the month, counted from 0. */
  getDayId: (date: DateInput): number => (toDate(date)?.getDate() ?? NaN) - 1,
  /** The local month, January being 0. Not UTC, despite the name: early on the 1st, UTC is still in the last one. */
  getMonthFormUTC: (date: DateInput): number => toDate(date)?.getMonth() ?? NaN,

  // Days reckoned from others, as "YYYY-MM-DD".
  addDays: (date: DateInput, days: number): string => shifted(days, 'day')(date),
  getDateAfter29Days: shifted(29, 'day'),
  formatToOnlyDateNext6monthsISO: shifted(6, 'month'),
  /** A day beyond the end of its month runs on into the next. */
  convertDateToYYYYMMDD(text: string): string {
    const [day, month, year] = text.split('-').map(Number);
    return dayStored(new Date(year ?? NaN, (month ?? NaN) - 1, day));
  },

  /** Reads "2024-09-05 03:07" as a time of the morning, or of the afternoon. */
  getParsedDate1(text: string, pm: boolean): Date | undefined {
    const date = toDate(text);
    if (date && pm) date.setHours((date.getHours() + 12) % 24);
    return date;
  },
  getParsedDate(text: string, pm: boolean): number[] {
    const date = DateUtils.getParsedDate1(text, pm);
    return date
      ? [date.getFullYear(), date.getMonth(), date.getDate(), date.getHours(), date.getMinutes()]
      : [];
  },
  /** "10:00:00-12:30:00" without its seconds. */
  formatHHMMSSToHHMM: (times?: string): string =>
    times?.replace(/^(\d+:\d+):\d+-(\d+:\d+):\d+$/, '$1 -$2') ?? '',
};
