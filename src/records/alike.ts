// The server does not hand a value back letter by letter: "4" returns as 4, false as null, a list with names added.
//
// Is it the same? What asks that, and of what:
//
// | `isAlike`         | what was sent, and what the server lists: that may tell less                         |
// | `isLeftAsWas`     | what she has typed, and what she has opened: what that left out was blank            |
// | `isLeft`          | the same, where it is known with what her form began                                 |
// | `isAsItWas`       | a value in two of the server's copies: a "no" where nothing stood is a change        |
// | `isAnsweredInOne` | two that are alike, of which one may be that "no"                                    |
// | `isSame`          | in `corrections.ts`: what she and somebody else have answered                        |
// | `saysTheSame`     | in `corrections.ts`: two readings of a whole record, in all that both tell           |
// | `isSameReading`   | in `decide.ts`: a value in two readings that came by the same way                    |
// | `holds`           | in `compare.ts`: what was sent, and a listed value that may hold more                |
// | `saysOf`          | in `compare.ts`: the same for a request's value, of which the list may tell nothing   |
import { DateHelper, toDate } from '@/base/dates';

import type { AnyRecord } from './kinds';

const textOf = (value: unknown): string => String(value ?? '').trim();

/** Whether a value says "nothing", in one of the ways in which forms and the server write that. */
export const isNothing = (value: unknown): boolean =>
  Array.isArray(value) ? value.length === 0 : !value || ['', '0'].includes(textOf(value));

const isObject = (value: unknown): value is AnyRecord => typeof value === 'object' && value !== null;

/** Whether a value is a record of its own: a row of a list, or several fields under one name. */
export const isGroup = (value: unknown): value is AnyRecord => isObject(value) && !Array.isArray(value);
const day = /^\d{4}-\d\d-\d\d$|^\d{1,2}-\d{1,2}-\d{4}$/;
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
function isSameDate(one: string, other: string): boolean {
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
  const text = fromCount(textOf(value)).replace(' ', 'T');
  const isMidnight = /T00:00:00/.test(text) || DateHelper.formatToOnlyTimeUpload(text) === '00:00:00';
  return moment.test(text) && !isMidnight;
}

const time = /^\d\d:\d\d(:\d\d)?$/;

/** A time of the day may be stored with its seconds. */
const isSameTime = (one: string, other: string): boolean =>
  time.test(one) && time.test(other) && (`${one}:00` === other || `${other}:00` === one);

const figure = /^\d+(\.\d+)?$/;

/** What is typed as "050" or "12.0", a server may keep as a number. */
const isSameNumber = (one: unknown, other: unknown): boolean =>
  [one, other].some((value) => typeof value === 'number') &&
  [one, other].every((value) => figure.test(textOf(value))) &&
  Number(one) === Number(other);

/** What a request names by an id alone, the server may list as an entry with that id in it. */
const isEntryOf = (id: unknown, listed: unknown): boolean =>
  typeof id === 'number' &&
  isObject(listed) &&
  Object.entries(listed).some(([name, value]) => /Id$/.test(name) && Number(value) === id);

/** Whether the server gives this number, which a request leaves blank. */
export const isNumberedThere = (name: string, value: unknown): boolean =>
  /^id$|Id$/.test(name) && isNothing(value);

/**
 * Whether a value only names what an id beside it tells, as the work of a planned day: the server has words of its own
 * for that, or none. What she has chosen has a name in both languages, what she has typed has one.
 */
export function isNameOfId(name: string, record: AnyRecord): boolean {
  const base = name.replace(/Name(Hn)?$/, '');
  return base !== name && `${base}NameHn` in record && !isNothing(record[`${base}Id`]);
}

function compare(sent: unknown, listed: unknown, isWhole: boolean): boolean {
  // A server may write its "no" as a word.
  if (!isObject(sent) && !isObject(listed) && textOf(sent) === textOf(listed)) return true;
  if (isNothing(sent) || isNothing(listed)) return isNothing(sent) && isNothing(listed);
  if (Array.isArray(sent) && Array.isArray(listed)) {
    return (
      sent.length === listed.length && sent.every((entry, place) => compare(entry, listed[place], isWhole))
    );
  }
  if (isObject(sent) && isObject(listed)) {
    return Object.entries(sent).every(([name, value]) => {
      const isToldThere = isWhole || name === 'isDeleted' || name in listed;
      return isNumberedThere(name, value) || !isToldThere || compare(value, listed[name], isWhole);
    });
  }
  const [one, other] = [textOf(sent), textOf(listed)];
  return (
    one === other ||
    isSameNumber(sent, listed) ||
    isSameDate(one, other) ||
    isSameTime(one, other) ||
    isEntryOf(sent, listed)
  );
}

/**
 * Whether a value of a request says the same as the one that the server lists. What that leaves out, it may not tell.
 */
export const isAlike = (sent: unknown, listed: unknown): boolean => compare(sent, listed, false);

/** Whether she has left a value as it was when she opened it. What that left out was blank. */
export const isLeftAsWas = (typed: unknown, opened: unknown): boolean => compare(typed, opened, true);

/** Whether a value leaves its question open: "no" and 0 are answers. */
export const isOpen = (value: unknown): boolean =>
  Array.isArray(value) ? value.length === 0 : String(value ?? '').trim() === '';

/** Whether one of two values that are alike says "no", or 0, where the other leaves the question open. */
export const isAnsweredInOne = (one: unknown, other: unknown): boolean => isOpen(one) !== isOpen(other);

/** Whether a value is just as it was. An answer where that had none is a change, but no number of a new row. */
export function isAsItWas(newest: unknown, opened: unknown): boolean {
  if (Array.isArray(newest) && Array.isArray(opened)) {
    return newest.length === opened.length && newest.every((one, place) => isAsItWas(one, opened[place]));
  }
  if (!isGroup(newest) || !isGroup(opened))
    return isAlike(newest, opened) && !isAnsweredInOne(newest, opened);
  return Object.entries(newest).every(
    ([name, one]) =>
      isNumberedThere(name, one) || (name === 'id' && isNothing(opened.id)) || isAsItWas(one, opened[name]),
  );
}

/**
 * A reading without what a second one tells otherwise: a server may have fields of its own in each row, as the moment
 * of the reading, and nobody has corrected those.
 */
export function steady<Value>(value: Value, again: unknown): Value {
  if (Array.isArray(value) && Array.isArray(again)) {
    const sameRow = (row: unknown, place: number) =>
      again.find((one) => isGroup(row) && isGroup(one) && !isNothing(row.id) && one.id === row.id) ??
      again[place];
    return value.map((row, place) => steady(row, sameRow(row, place))) as Value;
  }
  if (!isGroup(value) || !isGroup(again)) return value;
  const stays = ([name, one]: [string, unknown]) =>
    isObject(one) || !(name in again) || isAlike(one, again[name]);
  const fields = Object.entries(value).filter(stays);
  return Object.fromEntries(fields.map(([name, one]) => [name, steady(one, again[name])])) as Value;
}

/**
 * Whether she has left alone what she had `opened`. What her form `began` with is surer, where that is known: the
 * server may write it otherwise, or tell nothing where her form has filled it in. But a tick box makes a "no" of a
 * blank by itself, and both read alike: there only a change in her form tells.
 */
export function isLeft(hers: unknown, opened: unknown, began?: { value: unknown }): boolean {
  if (began && isLeftAsWas(hers, began.value)) return !isAnsweredInOne(hers, began.value);
  // A blank, or a "no" where nothing stood, is her answer to what the form had filled in.
  const isAnswer = !!began && !isOpen(began.value) && (isOpen(hers) || isAnsweredInOne(hers, opened));
  return !isAnswer && isLeftAsWas(hers, opened);
}

/** Whether somebody has chosen in a list what she has left blank there, as the ANM of a meeting. */
const fillsIn = (hers: unknown, newest: unknown): boolean =>
  isObject(hers) &&
  isObject(newest) &&
  Object.entries(hers).some(
    ([name, one]) =>
      (/Id$/.test(name) && isNothing(one) && !isNothing(newest[name])) || fillsIn(one, newest[name]),
  );

/** The server's newest value, written as she would have sent it. `opened` is what stood there when she began. */
export function inPlaceOf(hers: unknown, newest: unknown, opened?: unknown): unknown {
  // Where she left a question open, somebody else's "no" is an answer, if it has come since.
  if (isAlike(hers, newest) && !fillsIn(hers, newest))
    return isOpen(hers) && isOpen(opened) && !isOpen(newest) ? newest : hers;
  if (newest === undefined) return null;
  if (typeof hers !== 'string') return newest;
  if (typeof newest === 'number') return String(newest);
  if (!day.test(hers) || typeof newest !== 'string') return newest;
  const date = hers.startsWith(String(toDate(hers)?.getFullYear()))
    ? 'formatToDateYYYYMMDD'
    : 'formatToOnlyDate';
  return DateHelper[date](newest) || newest;
}
