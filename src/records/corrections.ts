// Two people may correct one record. What only one of them has changed is taken from that one. Where both have changed what
// belongs together, nothing is merged: she is asked, once. `corrections.test.ts` has the cases as tables.
//
// `answersIn` tells of each answer whether it is hers, somebody else's, or both; `standingWithHers` finds what belongs
// together; `laidOver` makes the request of that. `afterLost` tells on what it stands where earlier ones got no answer.
import { without, withOnly } from '@/base/values';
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
import { isDecided } from './chain';
import { echoOf, holds, isAsItWas, type Request } from './compare';
import { links, type AnyRecord, type RecordKind } from './kinds';
import { noAnswers, tellsMoment } from './matching';
import { ofDecision, withoutDecision } from './rows';
import { rowsIn, sameRows, telling, type SameRow } from './sameRows';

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

/** A record in its three copies, as each answer and each row of it has them, too. */
export interface Copies {
  /** As her form was opened with it, or as an earlier request of hers has left it since. */
  opened: AnyRecord;
  /** Her request. */
  hers: AnyRecord;
  /** As the server has it by now. */
  newest: AnyRecord;
}

/** Whether the newest copy is what waits on this phone, from another form of hers: of that nobody is asked. */
const isOwn = ({ newest }: Copies): boolean => SENT in newest;

/** Whether a key tells the rows of these lists apart. Else a list is one answer, as one of plain numbers. */
const areApart = (key: string | undefined, lists: readonly unknown[]): key is string =>
  !!key &&
  lists.every((list) => {
    if (isNothing(list)) return true;
    if (!Array.isArray(list) || !list.every(isGroup)) return false;
    // A word can be corrected, and two rows may have the same.
    const numbers = list.flatMap((row) => (isNothing(row[key]) ? [] : Number(row[key])));
    return !numbers.some(Number.isNaN) && new Set(numbers).size === numbers.length;
  });

/** The rows of a list in all copies. */
export function rowsOfAll(kind: RecordKind, name: string, { opened, hers, newest }: Copies): SameRow[] {
  // What waits may tell of rows that were taken out.
  const there = (copy: AnyRecord) =>
    rowsIn(asRequest(kind, copy), name).filter((row) => row.isDeleted !== true);
  const began = rowsIn((opened[BEGAN] ?? {}) as AnyRecord, name);
  const lists = { hers: rowsIn(hers, name), opened: there(opened), began, newest: there(newest) };
  return sameRows(kind, kind.rows![name]!, lists);
}

/** A value without what was decided on the rows of a list: that is nobody's correction. */
const bare = (value: unknown): unknown =>
  Array.isArray(value) ? value.map((row) => (isGroup(row) ? withoutDecision(row) : row)) : value;

/** One answer as each copy has it. A row of a list is one, too, where only some of them have it. */
interface Answer {
  /** "mobNo"; in a list or a group "aprTaskList.workDone". A row itself has the name of its list. */
  name: string;
  /** The place of its row in the list, and what that is called: "homeVisitDetails/71". */
  row?: number;
  of?: string;
  /** Its row was decided on by itself, as a day of a plan: the server keeps that as it was then. */
  isSettled?: boolean;
  opened: unknown;
  hers: unknown;
  newest: unknown;
  isHers: boolean;
  /** It reads otherwise in her request, but her form may have worked that out. */
  isWritten?: boolean;
  isTheirs: boolean;
  /** The copy that she has opened tells it: what that lacks, nobody has changed for certain. */
  isSure: boolean;
  /** The newest copy tells it, too. */
  isTold: boolean;
}

/** Gives what is to stand, of the two that an answer has. */
type Take = (answer: Answer) => unknown;

/** What is at hand on the way through a record. */
interface Way {
  kind: RecordKind;
  copies: Copies;
  /** The copies under the keys of her request, and that as it was when her form began. */
  whole: Copies & { began?: AnyRecord };
  take: Take;
}

const isWorkedOut = ({ workedOut = [] }: RecordKind, name: string): boolean => workedOut.includes(name);

/** Whether she has changed a field of the record, or of a row, or may have: her form works some out. */
function changeOf(kind: RecordKind, name: string, { opened = {}, began, hers = {} }: SameRow) {
  const start = began && (name in began || !(name in opened)) ? { value: began[name] } : undefined;
  const isChanged = !isLeft(hers[name], opened[name], start);
  return { isHers: isChanged && !isWorkedOut(kind, name), isWritten: isChanged && isWorkedOut(kind, name) };
}

/** Whether somebody else has changed it. */
const isTheirs = (name: string, { opened = {}, newest = {} }: SameRow): boolean =>
  name in newest && !isNameOfId(name, newest) && !isAsItWas(bare(newest[name]), bare(opened[name]));

/** The fields of a row, or those that stand together under one name. */
function fieldsOf(
  { kind, copies, take }: Way,
  list: string,
  its: SameRow,
  at: Pick<Answer, 'row' | 'of' | 'isSettled'> = {},
): AnyRecord {
  const { opened = {}, hers = {}, newest = {} } = its;
  const fields = Object.entries(hers).map(([name, value]) => {
    const taken = take({
      ...at,
      name: `${list}.${name}`,
      opened: opened[name],
      hers: value,
      newest: name in newest ? newest[name] : value,
      ...changeOf(kind, name, its),
      isTheirs: isTheirs(name, its) && !writtenAnew.test(name),
      isSure: name in opened && !ofServer.test(name),
      isTold: name in newest,
    });
    return [name, kind.fixed?.includes(name) ? value : taken];
  });
  // A list may leave out what is blank: then only the newest has what somebody else has filled in.
  const filledIn = Object.entries(newest).filter(
    ([name, value]) => name !== 'id' && !(name in hers) && isOpen(opened[name]) && !isOpen(value),
  );
  // What was new has got its numbers there. Else a request that names none gets none.
  const numbers = [kind.rows?.[list], ...(!its.opened || SENT in copies.opened ? ['id'] : [])];
  const given = numbers.filter((one) => one && isNothing(hers[one]) && !isNothing(newest[one])) as string[];
  return { ...Object.fromEntries([...fields, ...filledIn]), ...withOnly(newest, given) };
}

/** Whether somebody has corrected a row. A list may leave out blanks, and a request what only the server tells. */
const isCorrected = ({ kind, copies }: Way, its: SameRow): boolean =>
  Object.keys((SENT in copies.opened ? its.opened : its.newest) ?? {}).some(
    (name) =>
      !isNumberedThere(name, its.opened?.[name]) &&
      !isWorkedOut(kind, name) &&
      !writtenAnew.test(name) &&
      isTheirs(name, its),
  );

/** The rows of a list, which the field `key` tells apart. */
function rowsOf(way: Way, name: string, key: string): AnyRecord[] {
  const { kind, copies, whole, take } = way;
  const rows = rowsOfAll(kind, name, copies);
  const entered = rows.filter((one) => one.hers);
  // A request that only adds rows, as a follow-up, leaves the earlier ones to the server.
  const addsOnly = entered.length > 0 && entered.every((one) => !one.opened && 'id' in one.hers!);
  const laid = rows.map((its, place): AnyRecord | undefined => {
    const { opened, began, hers, newest } = its;
    const row = place + 1;
    const answer = { name, row, opened, hers, newest, isSure: name in whole.opened, isTold: true };
    if (hers && newest) {
      const of = `${name}/${String(hers[key])}`;
      return fieldsOf(way, name, its, { row, of, isSettled: isDecided(newest) });
    }
    if (hers) {
      if (hers.isDeleted === true && !isNothing(hers[key]) && !isOwn(copies)) return undefined;
      const isLeftRow = [opened, began].some((one) => one && isLeftAsWas(telling(kind, key, hers), one));
      if (!take({ ...answer, isHers: !isLeftRow, isTheirs: !!opened })) return undefined;
      // Somebody has taken it out, and she has corrected it: the server is to have it anew.
      return opened && key === 'id' && !isOwn(copies) ? { ...hers, id: 0 } : hers;
    }
    const isOthers = !opened || !newest || (!addsOnly && isCorrected(way, its));
    const stays = take({ ...answer, isHers: !!opened && !addsOnly, isTheirs: isOthers });
    if (stays || !newest) return newest;
    return kind.keepsRows?.includes(name) ? { ...newest, isDeleted: true } : undefined;
  });
  // The rows stand as the server will list them, with her new ones last.
  const known = rows.findLastIndex((one) => one.hers && (one.opened ?? one.newest)) + 1;
  const added = laid.slice(known, entered.length);
  const inOrder = [...laid.slice(0, known), ...laid.slice(entered.length), ...added];
  return inOrder.flatMap<AnyRecord>((row) => row ?? []);
}

/** An Aadhaar number goes under two keys, as it was typed and as its cipher: who has changed one has changed both. */
const numbersIn = ({ aadhaar }: RecordKind): readonly string[] => (aadhaar ? [...aadhaar, 'aadharNo'] : []);

const hasNewNumber = ({ kind, whole }: Way): boolean =>
  numbersIn(kind).some(
    (name) =>
      name in whole.hers &&
      changeOf(kind, name, whole).isHers &&
      !(isAadhaarNumber(whole.opened.aadharNo) && isAlike(whole.hers[name], whole.opened.aadharNo)),
  );

/** Whether the server takes over what somebody has corrected in the record above. */
const isCopied = ({ needs = [] }: RecordKind, name: string): boolean =>
  needs.some(({ link, copies }) => name !== link && !!copies && name in copies);

/** What stands under one key of the record. */
function valueOf(way: Way, name: string): unknown {
  const { kind, whole, take } = way;
  const { opened, began, newest } = whole;
  const hers = whole.hers[name];
  if (isFixed(kind, name)) return hers;
  // Some lists tell less than the form has asked for.
  const [was, is] = [name in opened ? opened[name] : began?.[name], newest[name]];
  const key = kind.rows?.[name];
  if (name in newest && areApart(key, [hers, was, is])) return rowsOf(way, name, key);
  if (isGroup(hers) && isGroup(is)) {
    const atFirst = began?.[name] as AnyRecord | undefined;
    return fieldsOf(way, name, { opened: isGroup(was) ? was : {}, began: atFirst, hers, newest: is });
  }
  const isNumber = numbersIn(kind).includes(name);
  const answer = {
    name,
    hers,
    ...changeOf(kind, name, whole),
    ...(isNumber && { isHers: hasNewNumber(way) }),
    isSure: name in opened && !ofServer.test(name) && !isCopied(kind, name),
  };
  // Where the number stands there in the clear, it has no cipher that could tell.
  if (isNumber && isAadhaarNumber(newest.aadharNo)) {
    const [before, now] = [opened.aadharNo, newest.aadharNo];
    return take({ ...answer, opened: before, newest: now, isTheirs: !isAlike(now, before), isTold: true });
  }
  return take({
    ...answer,
    opened: was,
    newest: name in newest ? is : hers,
    isTheirs: isTheirs(name, { opened: { [name]: was }, newest }),
    isSure: answer.isSure && !writtenAnew.test(name),
    isTold: name in newest,
  });
}

/** Goes through all answers of her request, and gives the record that is made of what `take` gives for each. */
function through(kind: RecordKind, copies: Copies, take: Take): AnyRecord {
  const whole = {
    opened: asRequest(kind, copies.opened),
    began: copies.opened[BEGAN] as AnyRecord | undefined,
    hers: copies.hers,
    newest: asRequest(kind, copies.newest),
  };
  const way = { kind, copies, whole, take };
  return Object.fromEntries(Object.keys(copies.hers).map((name) => [name, valueOf(way, name)]));
}

function answersIn(kind: RecordKind, copies: Copies): Answer[] {
  const answers: Answer[] = [];
  through(kind, copies, (one) => (answers.push(one), one.hers ?? one.newest));
  return answers;
}

const isSame = ({ hers, newest }: Answer): boolean => isAlike(hers, newest) && !isAnsweredInOne(hers, newest);

/** Whether nothing tells the rows of a list apart, so that it is one answer. Some go as a text. */
const isList = ({ row, hers, newest }: Answer): boolean =>
  !row && [hers, newest].some((value) => Array.isArray(value) || /^\[/.test(String(value)));

/** The answers that stand or fall together. In each row of a list they do so by themselves. */
function groupsIn(
  { together = [], rows = {}, saveAgain }: RecordKind,
  answers: readonly Answer[],
): Answer[][] {
  const declared = together.flatMap((names) => {
    const isOf = ({ name, of }: Answer, one: string) => name === one || (of === one && !name.endsWith('.id'));
    const its = answers.filter((answer) => names.some((one) => isOf(answer, one)));
    const isOfRow = names.every((one) => one.includes('.') && one.split('.')[0]! in rows);
    if (!isOfRow) return [its];
    return [...new Set(its.map(({ row }) => row))].map((row) => its.filter((one) => one.row === row));
  });
  // A kind that lays its rows over the server's by itself has them told apart.
  return [...declared, ...(saveAgain ? [] : answers.filter(isList).map((one) => [one]))];
}

/** Names an answer among all of a record. */
const placeOf = ({ name, row }: Answer) => `${name}/${row ?? ''}`;

/**
 * The answers that stand with hers, whoever has changed them: what follows from them and, where both have changed what
 * belongs together, all of that. The same single answer is nothing to ask about: hers stands.
 */
function standingWithHers(kind: RecordKind, answers: readonly Answer[], areBothHers: boolean) {
  const [withHers, both] = [new Set<string>(), new Set<Answer>()];
  const follows = ({ name }: Answer) => isWorkedOut(kind, name.split('.').at(-1)!);
  const isLink = ({ name }: Answer) => !!kind.needs?.some(({ link }) => name === link);
  for (const group of groupsIn(kind, answers)) {
    const own = group.filter((one) => one.isHers && !isSame(one));
    // An age may read otherwise each day.
    const others = group.filter((one) => one.isTheirs && one.isSure && !isSame(one) && !follows(one));
    if (own.length === 0) continue;
    const entered = [...new Set([...own, ...others])];
    // Each of her own forms keeps the rows that it has changed.
    const isApart = areBothHers && entered.every(({ row }) => row);
    const isOfBoth = others.length > 0 && !isApart && (entered.length > 1 || entered.some(isList));
    // Both have moved a couple to another household: it is in hers, and so is what others have copied of theirs.
    const isMoved = own.some((one) => one.isTheirs && isLink(one));
    const goesAlong = (one: Answer) => follows(one) || (isMoved && one.opened !== undefined);
    for (const one of group) if (isOfBoth || goesAlong(one)) withHers.add(placeOf(one));
    if (isOfBoth) for (const one of others) both.add(one);
  }
  return { withHers, both };
}

/** Whether she has typed what her form else works out, as an age: she has changed nothing from which that could follow. */
function isTyped(kind: RecordKind, answers: readonly Answer[], one: Answer): boolean {
  if (!one.isWritten) return false;
  const its = groupsIn(kind, answers).filter((group) => group.includes(one));
  return !(its.length > 0 ? its.flat() : answers).some(({ isHers }) => isHers);
}

export interface Laid {
  /** Her request, in which all that she has left alone is as others have it by now. */
  body: AnyRecord;
  /** What somebody else has made of what belongs together with hers, where both have changed some: she is asked. */
  both: unknown[];
  /** Something is left in it that the server does not have. */
  isNews: boolean;
  /** The keys of her request under which she has changed something. */
  changed: string[];
}

/** Lays her request over the newest copy. Where both have changed what belongs together, hers stands. */
export function laidOver(kind: RecordKind, copies: Copies): Laid {
  const answers = answersIn(kind, copies);
  const { withHers, both } = standingWithHers(kind, answers, isOwn(copies));
  const changed = answers.filter((one) => one.isHers || isTyped(kind, answers, one));
  const stands = new Set([...withHers, ...changed.map(placeOf)]);
  const body = through(kind, copies, (one) => {
    // Rows that somebody else has added stay in any case.
    const isAdded = one.hers === undefined && one.opened === undefined;
    if (stands.has(placeOf(one)) && !isAdded) return one.hers;
    return one.isTheirs ? inPlaceOf(one.hers, one.newest, one.opened) : one.hers;
  });
  return {
    body,
    both: [...both].map(({ newest }) => newest ?? null),
    // What a list never tells, as that a row is taken out, it does not show to be there.
    isNews: changed.some((one) => !one.isTold || !isSame(one)),
    changed: [...new Set(changed.map(({ name }) => name.split('.')[0]!))],
  };
}

/** A request that went out without an answer. */
export interface Lost extends Request {
  /** The row's text at the time: what she had typed. */
  json: string;
}

/** What her edit stands on, after requests of it went unanswered. */
export interface Stands {
  opened: AnyRecord;
  /** One of them is there: whatever was decided before it is taken back. */
  hasArrived: boolean;
  /** Nothing was changed in one of them, so that it does not matter whether it is there. */
  isUnchanged: boolean;
  /** What she has sent after that may have come, too, and somebody has changed it since. */
  isCorrected: boolean;
}

/** Each request that has arrived whole counts from then on as what she has opened, as an answer would have made it. */
export function afterLost(
  kind: RecordKind,
  lost: readonly Lost[],
  { opened, newest }: Omit<Copies, 'hers'>,
): Stands {
  let stands: Stands = { opened, hasArrived: false, isUnchanged: false, isCorrected: false };
  for (const one of lost) {
    const fate = fateOf(kind, one, { opened: stands.opened, newest });
    if (fate === 'there')
      stands = { ...stands, opened: { ...JSON.parse(one.json), [SENT]: true }, hasArrived: true };
    stands = { ...stands, isUnchanged: fate === 'unchanged', isCorrected: fate === 'corrected' };
  }
  return stands;
}

/** How a request that went unanswered reads in the newest copy. Nothing: that does not tell. */
type Fate = 'there' | 'unchanged' | 'before' | 'corrected' | undefined;

/** What became of a request: all that she had changed in it reads there as she has sent it, as before, or otherwise. */
function fateOf(kind: RecordKind, lost: Lost, { opened, newest }: Omit<Copies, 'hers'>): Fate {
  const typed = JSON.parse(lost.json) as AnyRecord;
  // The list tells the digits of a number that went out as a cipher.
  const digits = (kind.aadhaar ?? []).filter((name) => isAadhaarNumber(typed[name]));
  const copies = {
    opened: lost.over ? underRequest(kind, lost.over, opened) : opened,
    hers: { ...lost.body, ...withOnly(typed, digits) },
    newest,
  };
  const answers = answersIn(kind, copies);
  // What her form has written by itself, as the next follow-up of an illness, tells only where she has entered nothing:
  // others may have come to the same.
  const entered = answers.filter((one) => one.isHers);
  const written = answers.filter((one) => !isAlike(bare(one.hers), bare(one.opened)));
  const changed = entered.length > 0 ? entered : written;
  if (changed.length === 0) return 'unchanged';

  const isPlain = isAadhaarNumber(asRequest(kind, newest).aadharNo);
  const tells = ({ name, hers, isTold }: Answer) => {
    const field = name.split('.').at(-1)!;
    const isAnew = writtenAnew.test(field) && !(isPlain && isAadhaarNumber(hers));
    return (
      isTold &&
      !isAnew &&
      !ofServer.test(field) &&
      !isNumberedThere(field, hers) &&
      !isNameOfId(field, copies.hers)
    );
  };
  const readings = changed
    .filter(tells)
    .map((one) => ({ fate: readingOf(one, lost, answers), isSure: one.isSure }));
  const isThere = readings.some(({ fate, isSure }) => fate === 'there' && isSure);
  const isBefore = readings.some(({ fate }) => fate === 'before');
  // A request arrives whole: what reads as before beside that was put back after it.
  if (readings.some(({ fate }) => fate === 'corrected') || (isBefore && isThere)) return 'corrected';
  // Where somebody has saved the record since, her slip may have been put right.
  if (isBefore) return isSavedSince(kind, copies, answers) ? 'corrected' : 'before';
  return readings.find(({ fate }) => fate)?.fate;
}

/** How one answer of a lost request reads in the newest copy. */
function readingOf(answer: Answer, { outgoing = {} }: Lost, answers: readonly Answer[]): Fate {
  const { name, hers, opened, newest, isHers, isTheirs } = answer;
  // What did not leave the phone tells the request by another name, or not at all.
  const sent = name in outgoing ? [outgoing[name], hers] : [hers];
  if (sent.some((value) => value !== undefined && holds(newest, bare(value))))
    // A server may write "no" as a blank: then the list does not tell which of them it has.
    return isAnsweredInOne(hers, newest) && !isGroup(hers) ? undefined : 'there';
  // She has taken a row out.
  if (hers === undefined) return newest === undefined ? 'there' : isTheirs ? 'corrected' : 'before';
  if (isGroup(hers)) {
    const isNear = (one: Answer) =>
      one.hers === undefined && one.opened === undefined && isNearly(hers, one.newest as AnyRecord);
    if (opened || answers.some(isNear)) return 'corrected';
  }
  if (isAlike(bare(opened), newest)) return answer.isSettled ? undefined : 'before';
  // A server may work out anew what her form has worked out.
  return isHers ? 'corrected' : undefined;
}

/** Whether a row that somebody has added reads as a new one of hers in most: then it may be that, corrected since. */
function isNearly(row: AnyRecord, other: AnyRecord): boolean {
  const told = Object.entries(row).filter(([, value]) => !isNothing(value) && typeof value !== 'object');
  if (links.some((name) => !isAlike(row[name], other[name]))) return false;
  const same = told.filter(([name, value]) => isAlike(value, other[name]));
  return 3 * same.length >= 2 * told.length;
}

/**
 * The copy over which a request was laid, with the request that her form would have made of that. What that copy leaves
 * out is as she has seen it.
 */
function underRequest(kind: RecordKind, over: AnyRecord, opened: AnyRecord): AnyRecord {
  const began = opened[BEGAN] as AnyRecord | undefined;
  if (!began) return { ...without(opened, [SENT, ...Object.keys(asRequest(kind, over))]), ...over };
  return {
    ...over,
    [BEGAN]: laidOver(kind, { opened: without(opened, [BEGAN]), hers: began, newest: over }).body,
  };
}

/**
 * Whether somebody has saved the record since a copy of it: its moment tells that or, where the list has none, any
 * answer that is not hers.
 */
function isSavedSince(kind: RecordKind, copies: Copies, answers: readonly Answer[]): boolean {
  const { hers } = copies;
  const [opened, newest] = [asRequest(kind, copies.opened), asRequest(kind, copies.newest)];
  if (tellsMoment(newest))
    return ![opened, hers].some(({ entryDate }) => isAlike(entryDate, newest.entryDate));
  // A server works some out anew, has words of its own for an id, and takes over what is corrected in the record above.
  const isWrittenThere = (name: string) =>
    [...noAnswers, 'isPregnant'].includes(name) ||
    `${name}Id` in hers ||
    isWorkedOut(kind, name) ||
    !!kind.needs?.some((need) => name in { ...need.takes, ...need.copies });
  return answers.some((one) => one.isTheirs && one.isSure && !one.isHers && !isWrittenThere(one.name));
}

/**
 * Whether only a list will tell the rows of a copy: after a save that the server has just taken, new ones have no
 * number yet, and would be new once more; and some lists bring the rows of a record only while that waits. Days of a
 * plan are decided one by one, and stay so: she is to know before she reads that hers are saved.
 */
export const lacksRows = (kind: RecordKind, copy: AnyRecord, opened: AnyRecord): boolean => {
  const [there, then] = [copy, opened].map((one) => asRequest(kind, one)) as [AnyRecord, AnyRecord];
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
