// Lists inside a record: finds each row in all copies of it. A new row gets its number late, and some servers number
// all of them anew at each save. A row that is not found would be there twice, as a child of a couple; one that is
// mistaken would take another's place.
import { isAlike, isLeftAsWas, isNameOfId, isNothing } from './alike';
import type { AnyRecord, RecordKind } from './kinds';

type Rows = readonly AnyRecord[];

export const rowsIn = (record: AnyRecord, name: string): Rows =>
  Array.isArray(record[name]) ? (record[name] as Rows) : [];

/** The row under the same number. Rows without one are not each other's. */
export const rowUnder = (key: string, rows: Rows, row: AnyRecord): AnyRecord | undefined =>
  isNothing(row[key]) ? undefined : rows.find((one) => isAlike(one[key], row[key]));

/** What tells a row from others: not its number, the server's words for its ids, nor what is worked out. */
export const telling = ({ workedOut = [] }: RecordKind, key: string, row: AnyRecord): AnyRecord =>
  Object.fromEntries(
    Object.entries(row).filter(
      ([name]) => name !== key && name !== 'id' && !isNameOfId(name, row) && !workedOut.includes(name),
    ),
  );

/** A row in each copy: the record as she has opened it, her form as it began, her request, and the server's newest. */
export interface SameRow {
  opened?: AnyRecord;
  began?: AnyRecord;
  hers?: AnyRecord;
  newest?: AnyRecord;
}
type Copy = keyof SameRow;
type Pair = [row: AnyRecord, other: AnyRecord];

/** Finds the rows of a list in all copies, each once. Hers come first, in their order. */
export function sameRows(kind: RecordKind, key: string, copies: Readonly<Record<Copy, Rows>>): SameRow[] {
  // A form may show several blank rows that are one and the same object.
  const each = (rows: Rows) => rows.map((row) => ({ ...row }));
  const lists = {
    hers: each(copies.hers),
    opened: each(copies.opened),
    began: each(copies.began),
    newest: each(copies.newest),
  };
  const found: SameRow[] = lists.opened.map((row) => ({ opened: row }));
  const leftIn = (copy: Copy) => lists[copy].filter((row) => !found.some((one) => one[copy] === row));
  /** Puts what is left of a copy beside the same rows of another one. */
  const find = (copy: Copy, beside: Copy, match: (rows: Rows, others: Rows) => Pair[]) => {
    const free = found.filter((one) => one[beside] && !one[copy]);
    const others = free.map((one) => one[beside]!);
    for (const [row, other] of match(leftIn(copy), others)) free[others.indexOf(other)]![copy] = row;
  };
  const addLeft = (copy: Copy) => found.push(...leftIn(copy).map((row): SameRow => ({ [copy]: row })));

  const isNew = (row: AnyRecord) => isNothing(row[key]);
  const byNumber = (rows: Rows, others: Rows) =>
    rows.flatMap((row): Pair[] => {
      const other = rowUnder(key, others, row);
      return other ? [[row, other]] : [];
    });
  const byAllWords = (rows: Rows, others: Rows) => alike(kind, key, rows.filter(isNew), others);
  // A row that she has opened or sent tells less than the server's: so its fields are those that have to agree.
  const nearest = (rows: Rows, others: Rows) =>
    nearestOf(kind, key, others, rows).map(([other, row]): Pair => [row, other]);
  /** The server has the record that she has opened: so it has the new rows, unless somebody has taken them out. */
  const nearestOfNew = (rows: Rows, others: Rows) => nearest(rows, others.filter(isNew));

  find('newest', 'opened', byNumber);
  // Where a server has numbered all rows anew, one of them still reads as before.
  const isNumberedAnew =
    key === 'id' &&
    leftIn('newest').length === lists.newest.length &&
    alike(kind, key, lists.opened, lists.newest).length > 0;
  find('newest', 'opened', isNumberedAnew ? nearest : nearestOfNew);
  // What waits on the phone may lack a number that the server's list has told since.
  find('newest', 'opened', byAllWords);
  addLeft('newest');

  find('began', 'opened', byNumber);
  find('hers', 'opened', byNumber);
  find('hers', 'newest', byNumber);
  find('hers', 'opened', nearestOfNew);
  // What two people have entered alike is one: both have heard of the same newborn.
  find('hers', 'newest', byAllWords);
  addLeft('hers');

  find('began', 'opened', nearestOfNew);
  find('began', 'hers', byNumber);
  find('began', 'hers', byAllWords);
  return [
    ...lists.hers.map((row) => found.find((one) => one.hers === row)!),
    ...found.filter((one) => !one.hers),
  ];
}

/** Pairs each row with one that reads the same. */
function alike(kind: RecordKind, key: string, rows: Rows, others: Rows): Pair[] {
  const free = [...others];
  return rows.flatMap((row): Pair[] => {
    const place = free.findIndex((one) => isLeftAsWas(telling(kind, key, row), one));
    return place < 0 ? [] : [[row, free.splice(place, 1)[0]!]];
  });
}

/** Pairs the rest, too, each with that which comes nearest, and agrees in half of what it tells. */
function nearestOf(kind: RecordKind, key: string, rows: Rows, others: Rows): Pair[] {
  const found = alike(kind, key, rows, others);
  const isFree = (row: AnyRecord, other: AnyRecord) =>
    !found.some(([one, its]) => one === row || its === other);
  const near = rows.flatMap((row) => {
    const told = Object.entries(telling(kind, key, row)).filter(([, value]) => !isNothing(value));
    // A blank row, which a form shows to be filled in, is nobody's.
    if (told.length === 0) return [];
    // One that says a single thing, as the year of a child, has nothing left that could agree.
    const enough = Math.min(told.length / 2, told.length - 1);
    return others.flatMap((other) => {
      const like = told.filter(([name, value]) => isAlike(value, other[name])).length;
      return like >= enough && isFree(row, other) ? [{ row, other, like }] : [];
    });
  });
  for (const { row, other } of near.sort((one, next) => next.like - one.like))
    if (isFree(row, other)) found.push([row, other]);
  return found;
}
