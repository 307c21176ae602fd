// Whether two texts tell the same day, moment or time: each server writes them in its own way.
import { DateHelper, toDate } from './dates';

/** A day, in one of the patterns in which forms and lists write it. */
export const day = /^\d{4}-\d\d-\d\d$|^\d{1,2}-\d{1,2}-\d{4}$/;
const moment = /^\d{4}-\d\d-\d\d[T ]\d/;
const zone = /(Z|[+-]\d\d:?\d\d)$/;

/** A server may count the milliseconds. */
const fromCount = (text: string): string =>
  /^\d+$/.test(text) ? (toDate(Number(text))?.toISOString() ?? '') : text;

/**
 * A moment may be written to the second, rounded, and without a zone:
 * then it is that of Greenwich, or that of the phone.
 */
const isSameMoment = (one: string, other: string): boolean =>
  ['', 'Z'].some((own) => {
    const [here = NaN, there = NaN] = [one, other].map((text) =>
      toDate(zone.test(text) ? text : text + own)?.getTime(),
    );
    return Math.abs(here - there) < 1000;
  });

/** A day is the same in each of the patterns in which forms and lists write it, and as any moment of it. */
export function isSameDate(one: string, other: string): boolean {
  const [isDay, isOtherDay] = [day.test(one), day.test(other)];
  const [isDate, isOtherDate] = [isDay || moment.test(one), isOtherDay || moment.test(other)];
  // A household's number is as long as such a count: only beside a date it is a moment.
  if (isDate !== isOtherDate) {
    const [date, listed] = isDate ? [one, other] : [other, one];
    return fromCount(listed) !== listed && isSameDate(date, fromCount(listed));
  }
  if (!isDate) return false;
  if (!isDay && !isOtherDay) return isSameMoment(one, other);
  const [here, there] = [one, other].map(DateHelper.formatToDateYYYYMMDD) as [string, string];
  if (!here || !there) return false;
  // The server may write a day as its midnight in Greenwich.
  const isMidnightOf = (text: string, its: string) => text.replace(' ', 'T').startsWith(`${its}T00:00`);
  return here === there || isMidnightOf(one, there) || isMidnightOf(other, here);
}

/** Whether a value tells a moment, and not only a day: that, too, may be written as the moment at which it began. */
export function isMoment(value: unknown): boolean {
  const text = fromCount(String(value ?? '').trim()).replace(' ', 'T');
  const isMidnight = /T00:00:00/.test(text) || DateHelper.formatToOnlyTimeUpload(text) === '00:00:00';
  return moment.test(text) && !isMidnight;
}

const time = /^\d\d:\d\d(:\d\d)?$/;

/** A time of the day may be stored with its seconds. */
export const isSameTime = (one: string, other: string): boolean =>
  time.test(one) && time.test(other) && (`${one}:00` === other || `${other}:00` === one);
