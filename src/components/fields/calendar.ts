// Days are compared as whole days of the phone's own calendar: a bound's time of day cuts nothing off.

export type Bounds = { from?: Date | null; to?: Date | null };

const dayNumber = (date: Date): number =>
  date.getFullYear() * 10_000 + date.getMonth() * 100 + date.getDate();
const monthNumber = (date: Date): number => date.getFullYear() * 12 + date.getMonth();

export const sameDay = (one: Date, other: Date): boolean => dayNumber(one) === dayNumber(other);

export const isOffered = (date: Date, { from, to }: Bounds): boolean =>
  (!from || dayNumber(date) >= dayNumber(from)) && (!to || dayNumber(date) <= dayNumber(to));

/** Whether any day of the month that `date` lies in can be picked. */
export const isMonthOffered = (date: Date, { from, to }: Bounds): boolean =>
  (!from || monthNumber(date) >= monthNumber(from)) && (!to || monthNumber(date) <= monthNumber(to));

/** The nearest date that can be picked. */
export function within(date: Date, { from, to }: Bounds): Date {
  if (to && dayNumber(date) > dayNumber(to)) return new Date(to);
  if (from && dayNumber(date) < dayNumber(from)) return new Date(from);
  return date;
}

/** Most dates that are picked are dates of birth of grown women. */
export function eighteenYearsAgo(): Date {
  const date = new Date();
  date.setFullYear(date.getFullYear() - 18);
  return date;
}

/** The same time on another day; a month too short for the day gives its last one. */
export function onDay(date: Date, year: number, month: number, day: number): Date {
  const last = new Date(year, month + 1, 0).getDate();
  return new Date(year, month, Math.min(day, last), date.getHours(), date.getMinutes(), date.getSeconds());
}

/** The same day at a time of the 12-hour clock, where 12 comes before 1. */
export function atTime(date: Date, hour: number, minute: number, half: 'AM' | 'PM'): Date {
  const changed = new Date(date);
  changed.setHours((hour % 12) + (half === 'PM' ? 12 : 0), minute, 0, 0);
  return changed;
}

/** The weeks of a month, Sunday first, with gaps before its first day and after its last. */
export function weeksOf(year: number, month: number): (number | null)[][] {
  const gap = new Date(year, month, 1).getDay();
  const last = new Date(year, month + 1, 0).getDate();
  const weeks = Math.ceil((gap + last) / 7);
  return Array.from({ length: weeks }, (_, week) =>
    Array.from({ length: 7 }, (_day, weekday) => {
      const day = week * 7 + weekday - gap + 1;
      return day >= 1 && day <= last ? day : null;
    }),
  );
}
