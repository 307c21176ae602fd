// Two people may correct one record. What only one of them has changed is taken from that one. Where both have changed what
// belongs together, nothing is merged: she is asked, once. `corrections.test.ts` has the cases as a table.
import { without } from '@/base/values';
import { isAadhaarNumber } from '@/server/aadhaar';
import { SENT } from '@/store/road';

import {
  inPlaceOf,
  isAlike,
  isAnsweredInOne,
  isGroup,
  isLeft,
  isLeftAsWas,
  isNameOfId,
  isNothing,
  isNumberedThere,
  isOpen,
} from './alike';
import { echoOf, holds, isAsItWas, type Request } from './compare';
import { links, type AnyRecord, type RecordKind } from './kinds';
import { noAnswers, tellsMoment } from './matching';
import { ofDecision, withoutDecision } from './rows';

/** Keys that describe the request, not the record. */
const fixedForAll = [
  ...['id', 'modeId', 'modeName', 'statusId', 'requestTypeId', 'priority', 'rejectReason'],
  ...['entryDate', 'createdBy', 'isWorkForOther', 'workForUserCode', 'workingReasonOnbehalfOthers'],
];

export const isFixed = (kind: RecordKind, name: string) =>
  fixedForAll.includes(name) || !!kind.fixed?.includes(name);

/** When the server changed a record, and what it calls its status: an opened record takes them along as they were. */
const ofServer = { test: (name: string) => name === 'modifiedOn' || ofDecision.test(name) };

/** The links of files. */
export const ofFiles = /(Url|Path|FileList|FileDetails)$/i;

/** What a server may write anew at each reading: a cipher, the link of a file, the days that have passed. */
export const writtenAnew = new RegExp(`aadha?ar|breached|${ofFiles.source}|^modifiedOn$`, 'i');

/**
 * In a record that she has opened: the request that her form would have made as it began. What still reads so is not hers,
 * though the server may write it otherwise, or her form has filled it in where nothing stood.
 */
export const BEGAN = '@began';

/** A record under the keys of its request. */
export const asRequest = (kind: RecordKind, record: AnyRecord): AnyRecord =>
  SENT in record ? record : echoOf(kind, record);

/** The record as her form was opened with it, her request, and the server's newest copy. */
export interface Copies {
  base: AnyRecord;
  mine: AnyRecord;
  theirs: AnyRecord;
}

/** One answer as each copy has it. A row of a list is one, too, where only some of them have it. */
interface Answer {
  /** "mobNo"; in a list or a group "aprTaskList.workDone". A row itself has the name of its list. */
  name: string;
  /** The place of its row in the list, and what that is called: "homeVisitDetails/71". */
  row?: number;
  of?: string;
  own: unknown;
  then: unknown;
  now: unknown;
  isHers: boolean;
  isTheirs: boolean;
  /** The copy that she has opened tells it: what that lacks, nobody has changed for certain. */
  isSure: boolean;
}

/** Gives what is to stand, of the two that an answer has. */
type Take = (answer: Answer) => unknown;

type Rows = readonly AnyRecord[];

export const rowsIn = (record: AnyRecord, name: string): Rows =>
  Array.isArray(record[name]) ? (record[name] as Rows) : [];

/** Whether a list has rows that its key tells apart. One of plain numbers, or of words, is one answer. */
const hasRows = (kind: RecordKind, name: string, ...lists: unknown[]): boolean =>
  !!kind.rows?.[name] &&
  lists.every((list) => isNothing(list) || (Array.isArray(list) && list.every(isGroup)));

const isNumbered = (key: string) => (row: AnyRecord) => !isNothing(row[key]);

/** The row under the same number. Rows without one are not each other's. */
export const twinIn = (key: string, rows: Rows, row: AnyRecord): AnyRecord | undefined =>
  isNothing(row[key]) ? undefined : rows.find((one) => isAlike(one[key], row[key]));

/** What tells a row from others: not its number, the server's words for its ids, nor what is worked out. */
const telling = ({ workedOut = [] }: RecordKind, key: string, row: AnyRecord): AnyRecord =>
  Object.fromEntries(
    Object.entries(row).filter(
      ([name]) => name !== key && name !== 'id' && !isNameOfId(name, row) && !workedOut.includes(name),
    ),
  );

/** Finds for each row the one among `others` that reads the same, and for the rest, where `least` is given, that which comes nearest. */
function pairs(kind: RecordKind, key: string, rows: Rows, others: Rows, least?: number) {
  const found = new Map<AnyRecord, AnyRecord>();
  const free = [...others];
  const pair = (row: AnyRecord, other: AnyRecord) => {
    found.set(row, other);
    free.splice(free.indexOf(other), 1);
  };
  for (const row of rows) {
    const same = free.find((one) => isLeftAsWas(telling(kind, key, row), one));
    if (same) pair(row, same);
  }
  if (least === undefined) return found;
  const told = (row: AnyRecord) =>
    Object.entries(telling(kind, key, row)).filter(([, value]) => !isNothing(value));
  const near = rows
    .filter((row) => !found.has(row))
    .flatMap((row) =>
      free.map((other) => ({
        row,
        other,
        like: told(row).filter(([name, value]) => isAlike(value, other[name])).length,
      })),
    );
  for (const { row, other, like } of near.sort((one, next) => next.like - one.like)) {
    // A row that says a single thing, as the year of a child, has nothing left that could agree.
    const enough = Math.min(least * told(row).length, told(row).length - 1);
    if (like >= enough && !found.has(row) && free.includes(other)) pair(row, other);
  }
  return found;
}

/** A row of a list as each copy has it. */
export interface Twins {
  own?: AnyRecord;
  then?: AnyRecord;
  began?: AnyRecord;
  now?: AnyRecord;
}

/**
 * Finds each row of a list in all copies: by its number, and where it had none yet, by its words. Each is found once, or a child would
 * be there twice. Hers come first, in their order.
 */
export function twinsIn(kind: RecordKind, name: string, { base, mine, theirs }: Copies): Twins[] {
  const key = kind.rows![name]!;
  // What waits may tell of rows that were taken out.
  const [then, now] = [base, theirs].map((copy) =>
    rowsIn(asRequest(kind, copy), name).filter((row) => row.isDeleted !== true),
  ) as unknown as [Rows, Rows];
  const own = rowsIn(mine, name);
  const all: Twins[] = then.map((row) => ({ then: row }));
  type Copy = keyof Twins;
  type Find = (rows: Rows, others: Rows) => (row: AnyRecord) => AnyRecord | undefined;
  /** Puts rows of a copy beside those that they are in another one. Gives those that are left. */
  const add = (copy: Copy, rows: Rows, beside: Copy, finding: Find): Rows => {
    const find = finding(
      rows,
      all.flatMap((one): Rows => (one[copy] ? [] : [one[beside] ?? []].flat())),
    );
    return rows.filter((row) => {
      const other = find(row);
      const its = other && all.find((one) => one[beside] === other && !one[copy]);
      if (its) its[copy] = row;
      return !its;
    });
  };
  const isNew = (row: AnyRecord) => !isNumbered(key)(row);
  const byNumber: Find = (_, others) => (row) => twinIn(key, others, row);
  const alike: Find = (rows, others) => {
    const found = pairs(kind, key, rows.filter(isNew), others);
    return (row) => found.get(row);
  };
  /** What she stands on has been accepted, so its new rows are there, unless somebody has taken them out. */
  const ofNew: Find = (rows, others) => anew(rows, others.filter(isNew));
  /** A row of hers says less than the server's. */
  const anew: Find = (rows, others) => {
    const found = [...pairs(kind, key, others, rows, 1 / 2)];
    return (row) => found.find(([, its]) => its === row)?.[0];
  };

  let left = add('now', now, 'then', byNumber);
  // A server may also number all rows anew at a save, which shows in one that reads as before.
  const isAnew = key === 'id' && left.length === now.length && pairs(kind, key, then, now).size > 0;
  left = add('now', left, 'then', isAnew ? anew : ofNew);
  all.push(...left.map((row) => ({ now: row })));
  const began = add('began', rowsIn((base[BEGAN] ?? {}) as AnyRecord, name), 'then', byNumber);
  left = add('own', own, 'then', byNumber);
  left = add('own', left, 'now', byNumber);
  left = add('own', left, 'then', ofNew);
  // What two people have entered alike is one: both have heard of the same newborn.
  left = add('own', left, 'now', alike);
  all.push(...left.map((row): Twins => ({ own: row })));
  add('began', add('began', add('began', began, 'then', ofNew), 'own', byNumber), 'own', alike);
  return [...own.map((row) => all.find((one) => one.own === row)!), ...all.filter((one) => !one.own)];
}

/** A value without what was decided on the rows of a list: that is nobody's correction. */
const bare = (value: unknown): unknown =>
  Array.isArray(value) ? value.map((row) => (isGroup(row) ? withoutDecision(row) : row)) : value;

/** Goes through all answers of her request, and gives the record that is made of what `take` gives for each. */
function through(kind: RecordKind, { base, mine, theirs }: Copies, take: Take): AnyRecord {
  const [then, now] = [asRequest(kind, base), asRequest(kind, theirs)];
  const began = base[BEGAN] as AnyRecord | undefined;
  const isWorkedOut = (name: string) => !!kind.workedOut?.includes(name);

  const isHers = (name: string, [own, was, atFirst]: readonly (AnyRecord | undefined)[]) =>
    !isWorkedOut(name) &&
    !isLeft(own?.[name], was?.[name], atFirst && name in atFirst ? { value: atFirst[name] } : undefined);
  /** The server takes over what somebody has corrected in the record above. */
  const isCopied = (name: string) =>
    !!kind.needs?.some(({ link, copies }) => name !== link && !!copies && name in copies);
  const isTheirs = (name: string, was: AnyRecord, is: AnyRecord) =>
    name in is && !isNameOfId(name, is) && !isAsItWas(bare(is[name]), bare(was[name]));

  /** The fields of a row, or those that stand together under one name. */
  const fieldsOf = (
    path: string,
    copies: readonly (AnyRecord | undefined)[],
    { row, of }: Pick<Answer, 'row' | 'of'> = {},
  ) => {
    const [own = {}, was = {}, atFirst, is = {}] = copies;
    const fields = Object.entries(own).map(([name, value]) => {
      const taken = take({
        name: `${path}.${name}`,
        row,
        of,
        own: value,
        then: was[name],
        now: name in is ? is[name] : value,
        isHers: isHers(name, [own, was, atFirst]),
        isTheirs: isTheirs(name, was, is) && !writtenAnew.test(name),
        isSure: name in was && !ofServer.test(name),
      });
      return [name, kind.fixed?.includes(name) ? value : taken];
    });
    // A list may leave out what is blank: then only the newest has what somebody else has filled in.
    const filledIn = Object.entries(is).filter(
      ([name, value]) => name !== 'id' && !(name in own) && isOpen(was[name]) && !isOpen(value),
    );
    return Object.fromEntries([...fields, ...filledIn]) as AnyRecord;
  };

  const rowsOf = (name: string): Rows => {
    const key = kind.rows![name]!;
    const twins = twinsIn(kind, name, { base, mine, theirs });
    const isSure = name in then;
    // A request that only adds rows, as a follow-up, leaves the earlier ones to the server.
    const its = twins.filter((one) => one.own);
    const addsOnly = its.length > 0 && its.every((one) => !one.then && 'id' in one.own!);
    const laid = twins.map(({ own, then: was, began: atFirst, now: is }, place) => {
      const answer = { name, row: place + 1, own, then: was, now: is, isSure };
      if (own && is) {
        const fields = fieldsOf(name, [own, was, atFirst, is], {
          row: place + 1,
          of: `${name}/${String(own[key])}`,
        });
        return isNothing(own[key]) && !isNothing(is[key]) ? { ...fields, [key]: is[key] } : fields;
      }
      if (own) {
        if (own.isDeleted === true && isNumbered(key)(own)) return undefined;
        const isLeftRow = [was, atFirst].some((one) => !!one && isLeftAsWas(telling(kind, key, own), one));
        if (!take({ ...answer, isHers: !isLeftRow, isTheirs: !!was })) return undefined;
        // Somebody has taken it out, and she has corrected it: the server is to have it anew.
        return was && key === 'id' ? { ...own, id: 0 } : own;
      }
      if (!is || take({ ...answer, isHers: !!was && !addsOnly, isTheirs: !was })) return is;
      return kind.keepsRows?.includes(name) ? { ...is, isDeleted: true } : undefined;
    });
    // The rows stand as the server will list them, with her new ones last.
    const known = twins.findLastIndex((one) => !!one.own && !!(one.then ?? one.now)) + 1;
    const hers = its.length;
    const inOrder = [...laid.slice(0, known), ...laid.slice(hers), ...laid.slice(known, hers)];
    return inOrder.flatMap<AnyRecord>((row) => row ?? []);
  };

  // An Aadhaar number goes under two keys, as it was typed and as its cipher: who has changed one has changed both.
  const numbers = kind.aadhaar ? [...kind.aadhaar, 'aadharNo'] : [];
  const isNewNumber = (name: string) =>
    isHers(name, [mine, then, began]) &&
    !(isAadhaarNumber(then.aadharNo) && isAlike(mine[name], then.aadharNo));
  const hasNewNumber = numbers.some((name) => name in mine && isNewNumber(name));

  const valueOf = (name: string, own: unknown): unknown => {
    if (isFixed(kind, name)) return own;
    // Some lists tell less than the form has asked for.
    const [was, is] = [name in then ? then[name] : began?.[name], now[name]];
    if (name in now && hasRows(kind, name, own, was, is)) return rowsOf(name);
    if (isGroup(own) && isGroup(is))
      return fieldsOf(name, [own, isGroup(was) ? was : {}, began?.[name] as AnyRecord, is]);
    const isNumber = numbers.includes(name);
    // Where the number stands there in the clear, it has no cipher that could tell.
    const isClear = isNumber && isAadhaarNumber(now.aadharNo);
    const [before, newest] = isClear ? [then.aadharNo, now.aadharNo] : [was, is];
    const isTold = name in now || isClear;
    return take({
      name,
      own,
      then: before,
      now: isTold ? newest : own,
      isHers: isNumber ? hasNewNumber : isHers(name, [mine, then, began]),
      isTheirs: isClear ? !isAlike(newest, before) : isTheirs(name, { [name]: was }, now),
      isSure: name in then && !ofServer.test(name) && !isCopied(name) && (isClear || !writtenAnew.test(name)),
    });
  };
  return Object.fromEntries(Object.entries(mine).map(([name, own]) => [name, valueOf(name, own)]));
}

function answersIn(kind: RecordKind, copies: Copies): Answer[] {
  const answers: Answer[] = [];
  through(kind, copies, (one) => (answers.push(one), one.own ?? one.now));
  return answers;
}

const isSame = ({ own, now }: Answer): boolean => isAlike(own, now) && !isAnsweredInOne(own, now);

/** The answers that stand or fall together. In each row of a list they do so by themselves. */
function groupsIn(
  { together = [], rows = {}, saveAgain }: RecordKind,
  answers: readonly Answer[],
): Answer[][] {
  const declared = together.flatMap((names) => {
    const its = answers.filter(({ name, of }) => names.some((one) => name === one || of === one));
    const isOfRow = names.every((one) => one.includes('.') && one.split('.')[0]! in rows);
    if (!isOfRow) return [its];
    return [...new Set(its.map(({ row }) => row))].map((row) => its.filter((one) => one.row === row));
  });
  // A kind that lays its rows over the server's by itself has them told apart.
  return [...declared, ...(saveAgain ? [] : answers.filter(isList).map((one) => [one]))];
}

/** Whether nothing tells the rows of a list apart, so that it is one answer. Some are kept as one text. */
const isList = ({ row, own, now }: Answer): boolean =>
  !row && [own, now].some((value) => Array.isArray(value) || String(value).startsWith('[{'));

/**
 * The answers that stand with hers, whoever has changed them: what follows from them and, where both have changed what belongs
 * together, all of that. The same single answer is nothing to ask about: hers stands.
 */
function standingWithHers(kind: RecordKind, answers: readonly Answer[]) {
  const [hers, both] = [new Set<Answer>(), new Set<Answer>()];
  const isWorkedOut = ({ name }: Answer) => !!kind.workedOut?.includes(name.split('.').at(-1)!);
  const isLink = ({ name }: Answer) => !!kind.needs?.some(({ link }) => name === link);
  for (const group of groupsIn(kind, answers)) {
    const own = group.filter((one) => one.isHers && !isSame(one));
    // An age may read otherwise each day.
    const others = group.filter((one) => one.isTheirs && one.isSure && !isSame(one) && !isWorkedOut(one));
    if (own.length === 0) continue;
    const entered = [...new Set([...own, ...others])];
    const isOfBoth = others.length > 0 && (entered.length > 1 || entered.some(isList));
    // Both have moved a couple to another household: it is in hers, and so is what others have copied of theirs.
    const isMoved = own.some((one) => one.isTheirs && isLink(one));
    const goesAlong = (one: Answer) => isWorkedOut(one) || (isMoved && one.then !== undefined);
    for (const one of group) if (isOfBoth || goesAlong(one)) hers.add(one);
    if (isOfBoth) for (const one of others) both.add(one);
  }
  return { hers, both };
}

export interface Laid {
  /** Her request, in which all that she has left alone is as others have it by now. */
  body: AnyRecord;
  /** What somebody else has made of the answers that belong together with hers, where both have changed some. */
  both: unknown[];
  /** Something is left in it that the server does not have. */
  isNews: boolean;
  /** The keys of her request under which she has changed something. */
  changed: string[];
}

/** Lays her request over the newest copy. Where both have changed what belongs together, hers stands. */
export function laidOver(kind: RecordKind, copies: Copies): Laid {
  const answers = answersIn(kind, copies);
  const { hers, both } = standingWithHers(kind, answers);
  const changed = answers.filter((one) => one.isHers);
  let place = 0;
  const body = through(kind, copies, (one) => {
    const isHers = one.isHers || hers.has(answers[place]!);
    place += 1;
    // What another form of hers has added to what waits stays in any case.
    const isAdded = SENT in copies.theirs && one.own === undefined && one.then === undefined;
    if (isHers && !isAdded) return one.own;
    return one.isTheirs ? inPlaceOf(one.own, one.now, one.then) : one.own;
  });
  return {
    body,
    both: [...both].map(({ now }) => now ?? null),
    isNews: changed.some((one) => !isSame(one)),
    changed: [...new Set(changed.map(({ name }) => name.split('.')[0]!))],
  };
}

/** A request that went out without an answer. */
export interface Lost extends Request {
  /** The row's text at the time: what she had typed. */
  json: string;
}

/** How a request that went unanswered reads in the newest copy. Nothing: that does not tell. */
export type Fate = 'there' | 'unchanged' | 'before' | 'before, and saved since' | 'otherwise' | undefined;

/** Whether a row that is there reads as a new one of hers in most: then it may be that, corrected since. */
function isNear(row: AnyRecord, other: AnyRecord): boolean {
  const told = Object.entries(row).filter(([, value]) => !isNothing(value) && typeof value !== 'object');
  if (links.some((name) => !isAlike(row[name], other[name]))) return false;
  const same = told.filter(([name, value]) => isAlike(value, other[name]));
  return 3 * same.length >= 2 * told.length;
}

/** What became of a request: all that she had changed in it reads there as she has sent it, as before, or otherwise. */
export function fateOf(kind: RecordKind, lost: Lost, { base, theirs }: Omit<Copies, 'mine'>): Fate {
  const typed = JSON.parse(lost.json) as AnyRecord;
  // The list tells the digits of a number that went out as a cipher.
  const digits = (kind.aadhaar ?? []).filter((name) => isAadhaarNumber(typed[name]));
  const mine = { ...lost.body, ...Object.fromEntries(digits.map((name) => [name, typed[name]])) };
  const under = lost.over ? underRequest(kind, lost.over, base) : base;
  const answers = answersIn(kind, { base: under, mine, theirs });
  const now = asRequest(kind, theirs);
  const isTold = ({ name, own }: Answer) => {
    const [field = ''] = name.split('.').slice(-1);
    const isPlain = isAadhaarNumber(own) && isAadhaarNumber(now.aadharNo);
    return (
      name.split('.')[0]! in now &&
      !ofServer.test(field) &&
      !isNumberedThere(field, own) &&
      !isNameOfId(field, mine) &&
      (isPlain || !writtenAnew.test(field))
    );
  };
  // What her form has written by itself, as the next follow-up of an illness, tells where nothing is sure to be entered by her.
  const entered = answers.filter((one) => one.isHers);
  const written = answers.filter((one) => !isAlike(bare(one.own), bare(one.then)));
  const changed = entered.some((one) => one.isSure) ? entered : [...new Set([...entered, ...written])];
  if (changed.length === 0) return 'unchanged';
  const hers = changed.filter(isTold);
  const added = answers.filter((one) => one.own === undefined && one.then === undefined);
  const readingOf = (one: Answer): Fate => {
    const { name, own, then, now: is } = one;
    // What did not leave the phone tells the request by another name, or not at all.
    const sent = lost.outgoing && name in lost.outgoing ? [lost.outgoing[name], own] : [own];
    if (sent.some((value) => value !== undefined && holds(is, bare(value))))
      // A server may write "no" as a blank: then the list does not tell which of them it has.
      return isAnsweredInOne(own, is) && !isGroup(own) ? undefined : 'there';
    if (own === undefined) return is === undefined ? 'there' : 'before';
    const isCorrected = isGroup(own) && !then && added.some((row) => isNear(own, row.now as AnyRecord));
    if (isCorrected || (isGroup(own) && then)) return 'otherwise';
    // A server may work out anew what her form has worked out.
    return isAlike(bare(then), is) ? 'before' : one.isHers ? 'otherwise' : undefined;
  };
  const readings = hers.map((one) => ({ fate: readingOf(one), isSure: one.isSure }));
  const reads = (wanted: Fate, isSure = false) =>
    readings.some((one) => one.fate === wanted && (one.isSure || !isSure));
  // What the copy that she has opened did not tell may read as hers all the same.
  const isMixed = reads('before') && reads('there', true);
  const fate =
    reads('otherwise') || isMixed
      ? 'otherwise'
      : reads('before')
        ? 'before'
        : readings.find((one) => one.fate)?.fate;
  return fate === 'before' && isSavedSince(kind, { base: under, mine, theirs }, answers)
    ? 'before, and saved since'
    : fate;
}

/** The copy over which a request was laid, with the request that her form would have made of that. */
function underRequest(kind: RecordKind, over: AnyRecord, base: AnyRecord): AnyRecord {
  const began = base[BEGAN] as AnyRecord | undefined;
  if (!began) return over;
  return {
    ...over,
    [BEGAN]: laidOver(kind, { base: without(base, [BEGAN]), mine: began, theirs: over }).body,
  };
}

/**
 * Whether somebody has saved the record since a copy of it: its moment tells that or, where the list has none, any answer that is not
 * hers.
 */
function isSavedSince(kind: RecordKind, { base, mine, theirs }: Copies, answers: readonly Answer[]): boolean {
  const [then, now] = [asRequest(kind, base), asRequest(kind, theirs)];
  if (tellsMoment(now))
    return (
      !isNothing(then.entryDate) && ![then, mine].some(({ entryDate }) => isAlike(entryDate, now.entryDate))
    );
  // A server works some out anew, has words of its own for an id, and takes over what is corrected in the record above.
  const isWrittenThere = (name: string) =>
    [...noAnswers, 'isPregnant'].includes(name) ||
    `${name}Id` in mine ||
    !!kind.workedOut?.includes(name) ||
    !!kind.needs?.some(({ takes, copies }) => name in { ...takes, ...copies });
  return answers.some((one) => one.isTheirs && one.isSure && !one.isHers && !isWrittenThere(one.name));
}

/**
 * What her edit stands on, after requests of it went unanswered: the last one that has arrived whole is the new base, as an answer would
 * have made it. Gives what became of the last one after that, and whether what she has typed by now is there.
 */
export function afterLost(
  kind: RecordKind,
  lost: readonly Lost[],
  { base, theirs }: Omit<Copies, 'mine'>,
): { base: AnyRecord; hasArrived: boolean; fate?: Fate } {
  const arrived = lost.findLastIndex((one) =>
    ['there', 'unchanged'].includes(fateOf(kind, one, { base, theirs }) ?? ''),
  );
  const there = lost[arrived];
  const from = there ? { ...(JSON.parse(there.json) as AnyRecord), [SENT]: true } : base;
  const last = lost.slice(arrived + 1).at(-1);
  return { base: from, hasArrived: !!there, fate: last && fateOf(kind, last, { base: from, theirs }) };
}

/**
 * Whether only a list will tell the rows of a copy: after a save that the server has just taken, new ones have no number yet,
 * and would be new once more; and some lists bring the rows of a record only while that waits. Days of a plan are decided one by
 * one, and stay so: she is to know before she reads that hers are saved.
 */
export const lacksRows = (kind: RecordKind, copy: AnyRecord, base: AnyRecord): boolean => {
  const [there, then] = [copy, base].map((one) => asRequest(kind, one)) as [AnyRecord, AnyRecord];
  return Object.entries(kind.rows ?? {}).some(
    ([name, key = '']) =>
      rowsIn(there, name).some(
        (row) => isNothing(row[key]) || !isNothing(row.approvedLevelId) || hasNew(row),
      ) ||
      (rowsIn(then, name).length > 0 && !Array.isArray(there[name])),
  );
};

/** Whether a row has a list with one that has no number yet, as a new follow-up of an illness. */
const hasNew = (row: AnyRecord): boolean =>
  Object.keys(row).some((name) => rowsIn(row, name).some((one) => isGroup(one) && 'id' in one && !one.id));

/** Whether two readings of a record agree in all that both tell. */
export function saysTheSame(kind: RecordKind, one: AnyRecord, other: AnyRecord): boolean {
  const [here, there] = [one, other].map((copy) => asRequest(kind, copy)) as [AnyRecord, AnyRecord];
  const isWrittenAnew = (name: string) =>
    writtenAnew.test(name) && ![here[name], there[name]].every(isAadhaarNumber);
  return Object.keys(here).every(
    (name) => !(name in there) || isWrittenAnew(name) || isAlike(here[name], there[name]),
  );
}
