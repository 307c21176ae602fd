// Lists inside a record, as the members of a committee. Others add rows to them and change them while an edit waits.
import { without } from '@/base/values';

import { inPlaceOf, isAlike, isLeft, isLeftAsWas, isNameOfId, isNothing, isOpen } from './alike';
import { isAsItWas } from './compare';
import type { AnyRecord } from './kinds';

type Rows = readonly AnyRecord[];

/** One list of a record that she has edited. */
export interface InnerRows {
  /** The field that tells one row from another. */
  key: string;
  /** Several rows may have the same key: those that agree in less than half of the rest are not each other's. */
  isShared?: boolean;
  /** Fields that each request works out anew. */
  workedOut?: readonly string[];
  /** The rows as she has them now. */
  own: Rows;
  /** The rows as they were when she opened the record, and as the server has them now. */
  then: Rows;
  now: Rows;
  /** The rows that her form would have sent as it began, where that is known. */
  began?: Rows;
  /** The rows as she had them at each request that went unanswered. */
  typed: readonly Rows[];
  /** Whether the last of those requests has arrived for certain. */
  hasCome: boolean;
  /** The numbers of rows that were new in one of them, and have arrived. */
  arrived?: readonly unknown[];
  /** The newest rows are not the server's, but what waits on this phone. */
  waits?: boolean;
}

const isNumbered = (key: string) => (row: AnyRecord) => !isNothing(row[key]);

/** The row under the same number. Rows without one are not each other's. */
export const twinIn = (key: string, rows: Rows, row: AnyRecord) =>
  isNothing(row[key]) ? undefined : rows.find((one) => isAlike(one[key], row[key]));

type Telling = Pick<InnerRows, 'key' | 'workedOut'>;

/** What tells a row from others: not the server's words for its ids, nor what is worked out. */
export const telling = ({ workedOut = [] }: Pick<Telling, 'workedOut'>, row: AnyRecord): AnyRecord =>
  Object.fromEntries(
    Object.entries(row).filter(([name]) => !isNameOfId(name, row) && !workedOut.includes(name)),
  );

/** In how many fields a row reads as another. */
const likeness = (of: Telling, row: AnyRecord, other: AnyRecord): number =>
  Object.entries(telling(of, row)).filter(([name, value]) => !isNothing(value) && isAlike(value, other[name]))
    .length;

/**
 * Gives each row without a number that of the row `among` others which reads the same. Where they are `surely` there,
 * the rest get the numbers that are left: each that of the row which comes nearest, and agrees with it in at `least` this share
 * of its fields.
 */
function numbered(of: Telling, rows: Rows, among: Rows, surely: boolean, least = 0): Rows {
  const { key } = of;
  const free = among.filter((row) => isNumbered(key)(row) && !twinIn(key, rows, row));
  if (free.length === 0) return rows;
  const given = new Map<AnyRecord, AnyRecord>();
  const give = (row: AnyRecord, other: AnyRecord) => {
    given.set(row, { ...row, [key]: other[key] });
    free.splice(free.indexOf(other), 1);
  };
  const left = rows.filter((row) => {
    const same = isNumbered(key)(row) || free.find((one) => isLeftAsWas(telling(of, row), one));
    if (typeof same === 'object') give(row, same);
    return !same;
  });
  const pairs = surely
    ? left.flatMap((row) => free.map((other) => ({ row, other, like: likeness(of, row, other) })))
    : [];
  // A row that says a single thing, as the year of a child, has nothing left that could agree.
  const enough = (row: AnyRecord) => Math.min(least * likeness(of, row, row), likeness(of, row, row) - 1);
  for (const { row, other, like } of pairs.sort((one, next) => next.like - one.like)) {
    if (like >= enough(row) && !given.has(row) && free.includes(other)) give(row, other);
  }
  return rows.map((row) => given.get(row) ?? row);
}

const byNumber = (key: string, rows: Rows) =>
  [...rows].sort((one, other) => Number(one[key]) - Number(other[key]));

/**
 * Tells the rows that others have taken out. Only a request that has arrived leaves rows without a number in what she began
 * from: what stands there no more gets none.
 */
const wereThere = (of: Telling & Pick<InnerRows, 'waits'>, then: Rows) => {
  const gone = of.waits ? [] : then.filter((row) => !isNumbered(of.key)(row));
  return (row: AnyRecord) =>
    !isNumbered(of.key)(row) && gone.some((one) => isLeftAsWas(telling(of, row), one));
};

/** Gives rows that arrived without an answer the numbers that they have on the server. */
export function withNumbersGiven(rows: InnerRows): InnerRows {
  const { key, own, then, now, typed, hasCome } = rows;
  const listed = byNumber(key, now);
  const isNew = (row: AnyRecord) => !twinIn(key, then, row);
  // The server has accepted the record that she opened, so its rows are there, unless somebody took them out: then what is
  // left there may be another's.
  const began = numbered(rows, then, listed.filter(isNew), true, 1 / 2);
  const others = listed.filter((row) => !twinIn(key, began, row));
  // Each request had the rows of the one before, as she had corrected them by then.
  let known = began;
  // One that agrees in little with what she had sent is another: she has taken that out.
  const ofBefore = (list: Rows) => numbered(rows, list, known.filter(isNew), true, 1 / 2);
  const sent = typed.map((request, place) => {
    const isLast = place === typed.length - 1;
    known = numbered(rows, ofBefore(request), others, isLast && hasCome);
    return known;
  });
  const arrived = sent.flatMap((request, place) =>
    request.filter((_, row) => !isNumbered(key)(typed[place]![row]!)).map((row) => row[key]),
  );
  // What two people have entered alike is one: both have heard of the same newborn.
  const mine = numbered(rows, ofBefore(own), others, false);
  const isGone = wereThere(rows, began);
  return {
    ...rows,
    then: began,
    typed: sent,
    arrived,
    own: mine.map((row, place) => (isGone(own[place]!) ? own[place]! : row)),
  };
}

/** Her new row with the ids of the one that somebody else has added under the same key: they are one row. */
const withIdsOf = (own: AnyRecord, newest: AnyRecord): AnyRecord => ({
  ...own,
  ...Object.fromEntries(
    Object.entries(newest).filter(
      ([name]) => (name === 'id' || (/Id$/.test(name) && name in own)) && isNothing(own[name]),
    ),
  ),
});

/** Her row or group of fields, in which those that no `versions` of hers have changed are the newest. */
export function fieldsOver(
  own: AnyRecord,
  before: AnyRecord,
  newest: AnyRecord,
  versions: readonly AnyRecord[],
  began?: AnyRecord,
): AnyRecord {
  const isLeftAlone = (name: string) =>
    versions.every((one) => isLeft(one[name], before[name], began && { value: began[name] }));
  const fields = Object.entries(own).map(([name, value]) => [
    name,
    // What nobody else has changed goes as her form has it.
    name in newest && isLeftAlone(name) && !isAsItWas(newest[name], before[name])
      ? inPlaceOf(value, newest[name], before[name])
      : value,
  ]);
  // A list may leave out what is blank: then only the newest has what somebody else has filled in. A request that names no
  // number gets none.
  const filledIn = Object.entries(newest).filter(
    ([name, value]) => name !== 'id' && !(name in own) && isOpen(before[name]) && !isOpen(value),
  );
  return Object.fromEntries([...fields, ...filledIn]) as AnyRecord;
}

/** Whether she has left a row alone: it reads as `before`, or as her form would have sent it when it began. */
export const isLeftRow = (
  { began = [], ...of }: Telling & Pick<InnerRows, 'began'>,
  row: AnyRecord,
  before: AnyRecord,
): boolean => [before, twinIn(of.key, began, row)].some((one) => !!one && isLeftAsWas(telling(of, row), one));

function overNumbered(rows: InnerRows, keeps: boolean): Rows {
  const { key, isShared, workedOut = [], own, then, now, typed, began = [], arrived = [], waits } = rows;
  const find = (rows: Rows, row: AnyRecord) => twinIn(key, rows, row);
  const isOut = (row?: AnyRecord) => !row || row.isDeleted === true;
  // A server may number all rows anew at a save, which shows in one that reads as before.
  const isBack = (row: AnyRecord) =>
    now.some((one) => isAlike(telling({ workedOut }, { ...row, id: null }), one));
  const areGone = then.every((row) => isNumbered(key)(row) && !find(now, row));
  if (key === 'id' && areGone && then.some(isBack)) return overNumberedAnew(rows, keeps);
  // A word can be corrected, and two rows may have the same key.
  const isUnsure = [own, then, now].some((list) =>
    list.filter(isNumbered(key)).some((row) => Number.isNaN(Number(row[key])) || find(list, row) !== row),
  );
  if (isShared || isUnsure) return overUnsure(rows, keeps);

  // What an unanswered request changed stays hers, also where she has since changed it back.
  const hers = [own, ...typed];
  const firstSent = (row: AnyRecord) => typed.flatMap<AnyRecord>((rows) => find(rows, row) ?? [])[0];
  const wasThere = wereThere({ key, workedOut, waits }, then);
  const kept = own.flatMap<AnyRecord>((row) => {
    const newest = find(now, row);
    if (wasThere(row)) return [];
    if (!newest && row.isDeleted === true && isNumbered(key)(row)) return [];
    // A row that came after she began: her first request tells how it was. Where the server did not number it, it may not
    // have been there.
    const isLater = key === 'id' && (!newest || arrived.some((number) => isAlike(number, row.id)));
    const before = find(then, row) ?? (isLater ? firstSent(row) : undefined);
    const versions = hers.flatMap<AnyRecord>((rows) => find(rows, row) ?? []);
    // What somebody has taken out is there anew where she has entered it since.
    if (!before && isOut(newest)) return row;
    // A form may have a row for each question: one that she has left open is no answer to what somebody else has entered.
    if (!before)
      return withIdsOf(fieldsOver(row, without(newest!, Object.keys(row)), newest!, versions), newest!);
    // A request of hers has taken it out, and she gives it back: the server is to have it anew.
    if (!newest && find(then, row) && typed.some((rows) => isOut(find(rows, row))))
      return key === 'id' ? { ...row, id: null } : row;
    if (!newest) return versions.every((one) => isLeftRow({ key, workedOut, began }, one, before)) ? [] : row;
    return fieldsOver(row, before, newest, versions, find(began, row));
  });
  const isHers = (row: AnyRecord) => [then, ...typed].some((rows) => find(rows, row));
  const missing = now.filter((row) => !find(own, row));
  const added = missing.filter((row) => !isHers(row));
  const takenOut = keeps ? missing.filter(isHers).map((row) => ({ ...row, isDeleted: true })) : [];
  // The rows stand as the server will list them, with her new ones last.
  const place = kept.findLastIndex((row) => find(then, row)) + 1;
  return [...kept.slice(0, place), ...takenOut, ...added, ...kept.slice(place)];
}

/** The same over a list whose rows have other numbers by now: each row gets that of the one which comes nearest. */
function overNumberedAnew(rows: InnerRows, keeps: boolean): Rows {
  const { key, then, now } = rows;
  const again = numbered(
    rows,
    then.map((row) => ({ ...row, [key]: null })),
    now,
    true,
    1 / 2,
  );
  if (!again.some(isNumbered(key))) return rows.own;
  const withNew = (list: Rows = []) =>
    list.map((row) => {
      const number = again[then.findIndex((one) => isAlike(one[key], row[key]))]?.[key];
      return number ? { ...row, [key]: number } : row;
    });
  const [own, typed, began] = [withNew(rows.own), rows.typed.map(withNew), withNew(rows.began)];
  return overNumbered({ ...rows, own, typed, began, then: withNew(then) }, keeps);
}

/**
 * The same over a list whose keys do not tell its rows apart, as a word that can be corrected: each gets a mark, first by its key,
 * and what is left over by what it comes nearest to.
 */
function overUnsure(rows: InnerRows, keeps: boolean): Rows {
  const { key, isShared, workedOut = [], own, then, now, typed, began } = rows;
  const of = { key: 'rowMark', workedOut: [...workedOut, 'id'] };
  let last = 0;
  const marked = (rows: Rows) =>
    rows.map((row) => (isNumbered(of.key)(row) ? row : { ...row, rowMark: (last += 1) }));
  const byKey = (among: Rows, rows: Rows, surely: boolean) => {
    const ofKey = (list: Rows, row: AnyRecord) => list.filter((one) => isAlike(one[key], row[key]));
    return rows.map((row) => {
      const [group, others] = [ofKey(rows, row), ofKey(among, row)];
      const isFree = (one: AnyRecord) => !!twinIn(of.key, group, one) || !twinIn(of.key, rows, one);
      // Where several have the same key, somebody may have entered another in place of one.
      const least = isShared || group.length > 1 || others.length > 1 ? 1 / 2 : 0;
      return numbered(of, group, others.filter(isFree), surely, least)[group.indexOf(row)]!;
    });
  };
  const before = marked(then);
  const asBefore = (rows: Rows) => numbered(of, byKey(before, rows, true), before, true, 1 / 2);
  const mine = asBefore(own);
  const isKnown = (row: AnyRecord) => before.some((one) => isAlike(one[key], row[key]));
  // Somebody may have entered another row in place of one that she has taken out.
  const isAnother = (row: AnyRecord) => !isKnown(row) && !twinIn(of.key, mine, row);
  const newest = marked(asBefore(now).map((row) => (isAnother(row) ? without(row, [of.key]) : row)));
  const [hers, atFirst, ...sent] = [own, began ?? [], ...typed].map((rows) =>
    marked(byKey(newest, asBefore(rows), false)),
  );
  const marks = { ...of, own: hers!, then: before, now: newest, began: atFirst, typed: sent, hasCome: false };
  return overNumbered(marks, keeps).map((row) => without(row, [of.key]));
}

/** The same over a list with new rows that have no number yet: each gets a mark for the comparison. */
function overMarked({ key, workedOut, own, then, now }: InnerRows, keeps: boolean): Rows {
  const of = { key: 'rowMark', workedOut };
  let last = 0;
  const withMark = (row: AnyRecord) => ({ ...row, rowMark: row[key] || (last -= 1) });
  const withNumbers = (rows: Rows) =>
    rows.map((row) => (isNumbered(key)(row) ? { ...row, rowMark: row[key] } : row));
  const marked = (rows: Rows) => rows.map((row) => (isNumbered(of.key)(row) ? row : withMark(row)));

  const began = then.map(withMark);
  const wereNew = began.filter((row) => !isNumbered(key)(row));
  const asBefore = (rows: Rows) => numbered(of, numbered(of, withNumbers(rows), began, false), wereNew, true);
  const waiting = marked(asBefore(now));
  const hers = numbered(of, asBefore(own), waiting, false);
  const rows = { ...of, own: hers, then: began, now: waiting, typed: [], hasCome: false };
  return overNumbered(rows, keeps).map((row) => without(row, [of.key]));
}

/**
 * Her rows, with what others have added, changed and taken out since she began. The server is told of those that she
 * took out where it `keeps` them otherwise.
 */
export function rowsOver(given: InnerRows, keeps = false): Rows {
  const rows = withNumbersGiven(given);
  const { key, now, own, waits } = rows;
  if (now.every(isNumbered(key))) return overNumbered(rows, keeps);
  // A server that numbers no rows may write them anew at each save.
  return waits || now.some(isNumbered(key)) ? overMarked(rows, keeps) : own;
}

/**
 * What two people have chosen, where no number tells the rows apart: hers, with what somebody else has added since she
 * opened the record, and without what was taken out. `sent`: what stood in each request of hers that went unanswered. It may
 * have brought a choice that she has taken back since, and taken out one that she gives back.
 */
export function chosenByBoth<Row>(
  {
    own,
    then,
    now,
    sent = [],
  }: Record<'own' | 'then' | 'now', readonly Row[]> & { sent?: readonly (readonly Row[])[] },
  isSame: (one: Row, other: Row) => boolean,
): { chosen: Row[]; added: Row[] } {
  const has = (rows: readonly Row[], row: Row) => rows.some((one) => isSame(one, row));
  const hers = [then, ...sent];
  const added = now.filter((row) => !has(own, row) && !hers.some((rows) => has(rows, row)));
  const kept = own.filter((row) => has(now, row) || !hers.every((rows) => has(rows, row)));
  return { chosen: [...kept, ...added], added };
}
