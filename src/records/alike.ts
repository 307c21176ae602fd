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
import { day, isSameDate, isSameTime } from '@/base/sameDates';

import type { AnyRecord } from './kinds';

const textOf = (value: unknown): string => String(value ?? '').trim();

/** Whether a value says "nothing", in one of the ways in which forms and the server write that. */
export const isNothing = (value: unknown): boolean =>
  Array.isArray(value) ? value.length === 0 : !value || ['', '0'].includes(textOf(value));

const isObject = (value: unknown): value is AnyRecord => typeof value === 'object' && value !== null;

/** Whether a value is a record of its own: a row of a list, or several fields under one name. */
export const isGroup = (value: unknown): value is AnyRecord => isObject(value) && !Array.isArray(value);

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

/** Whether a value of a request says the same as the listed one. What that leaves out, it may not tell. */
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

/** A reading in which what a second one tells otherwise, as a server's own field, is as it `was`, or left out. */
export function steady<Value>(value: Value, again: unknown, was?: unknown): Value {
  if (Array.isArray(value) && Array.isArray(again)) {
    const rowIn = (rows: unknown, row: unknown, place: number) =>
      Array.isArray(rows)
        ? (rows.find((one) => isGroup(row) && !isNothing(row.id) && one?.id === row.id) ?? rows[place])
        : undefined;
    return value.map((row, at) => steady(row, rowIn(again, row, at), rowIn(was, row, at))) as Value;
  }
  if (!isGroup(value) || !isGroup(again)) return value;
  const fields = Object.entries(value).flatMap(([name, one]) => {
    const before = isGroup(was) ? was[name] : undefined;
    const isOwn = !isObject(one) && name in again && !isAlike(one, again[name]);
    // A key without a value tells that somebody has emptied it: only a field of the server's own is left out.
    if (isOwn && before === undefined) return [];
    return [[name, isOwn ? before : steady(one, again[name], before)]];
  });
  return Object.fromEntries(fields) as Value;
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
