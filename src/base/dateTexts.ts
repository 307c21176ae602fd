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

/** A day here; nothing where the month has no such day. */
export function localDate(year: number, month: number, day: number): Date | undefined {
  const date = new Date(year, month - 1, day);
  return date.getMonth() === month - 1 && date.getDate() === day ? date : undefined;
}

/** The text of a date; empty where there is none. */
export const textIn =
  (pattern: string) =>
  (input: DateInput): string => {
    const date = toDate(input);
    return date ? dayjs(date).format(pattern) : '';
  };

export const dayShown = textIn('DD-MM-YYYY');
export const dayStored = textIn('YYYY-MM-DD');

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
