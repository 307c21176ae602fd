// What became of an edit whose answer was lost: whether it has arrived, and what somebody else has made of it since.
import { without, withOnly } from '@/base/values';
import { isAadhaarNumber } from '@/server/aadhaar';

import {
  isGroup,
  isAlike,
  isAnsweredInOne,
  isLeftAsWas,
  isNameOfId,
  isNothing,
  isNumberedThere,
} from './alike';
import { isRejected } from './chain';
import { echoOf, holds, isAsItWas, type Request, type Says } from './compare';
import { BEGAN, enteredIn, isFixed, markOf, ofServer, writtenAnew, type Copies } from './edits';
import { telling, twinIn } from './innerRows';
import type { AnyRecord, RecordKind } from './kinds';
import { noAnswers, tellsMoment } from './matching';
import { links } from './needs';
import { readRecord } from './rows';

/** One value of the request, with the same as it stood before that, as the server has it now, and as she has it now. */
interface Turns {
  sent: unknown;
  before: unknown;
  /** As her form would have sent it when it began. */
  began: unknown;
  now: unknown;
  own: unknown;
}

/** What became of a value that she had changed. */
interface Fate {
  now: unknown;
  isHers: boolean;
  /** It is neither hers nor as before. */
  isAnothers: boolean;
  /** She has left it alone since, or put it back. */
  isStill: boolean;
  /** A row that somebody has added, and that reads nearly so. */
  near?: unknown;
}

const inEach = (turns: Turns, value: (turn: unknown) => unknown): Turns =>
  Object.fromEntries(Object.entries(turns).map(([turn, one]) => [turn, value(one)])) as never;

const at = (turns: Turns, name: string): Turns =>
  inEach(turns, (one) => (isGroup(one) ? one[name] : undefined));

/**
 * Whether a row that is there reads as a new one of hers in most: then it may be that, corrected since. Of one that says a
 * single thing, as the year of a child or a tick, nothing else tells.
 */
function isNear(row: AnyRecord, other: unknown): boolean {
  const told = Object.entries(row).filter(([, value]) => !isNothing(value) && typeof value !== 'object');
  if (!isGroup(other) || links.some((name) => !isAlike(row[name], other[name]))) return false;
  const same = told.filter(([name, value]) => isAlike(value, other[name]));
  return 3 * same.length >= 2 * told.length || told.length === 1;
}

function ofRows(kind: RecordKind, turns: Turns, key: string): Fate[] {
  const [sent, before, began, now, own] = [turns.sent, turns.before, turns.began, turns.now, turns.own].map(
    (rows) =>
      (Array.isArray(rows) ? (rows as unknown[]) : []).filter((row) => !isGroup(row) || !row.isDeleted),
  ) as [unknown[], unknown[], unknown[], unknown[], unknown[]];
  /** What a row says, without the number that a server may give it anew at each save. */
  const reads = (row: unknown) =>
    isGroup(row) ? telling(kind, key === 'id' ? { ...row, id: null } : row) : row;
  const isNumbered = (row: unknown) => isGroup(row) && !isNothing(row[key]);
  const find = (rows: unknown[], row: unknown) =>
    (isGroup(row) && twinIn(key, rows.filter(isGroup), row)) || rows.find((one) => isAlike(reads(row), one));
  const fates = sent.flatMap((row): Fate[] => {
    const its = { before: find(before, row), now: find(now, row), own: find(own, row) };
    // A new row is there only where it reads so in all: a namesake may have no mobile number.
    if (its.before === undefined && !isNumbered(row) && !holds(its.now, reads(row), true))
      its.now = undefined;
    const isStill = its.own !== undefined && isAlike(row, its.own);
    if (its.now !== undefined && isGroup(row))
      return fatesOf(kind, { sent: row, ...its, began: find(began, row) }, key);
    if (its.now !== undefined)
      return its.before === undefined ? [{ now: row, isHers: true, isAnothers: false, isStill }] : [];
    const isLeft = [its.before, find(began, row)].some((one) => one !== undefined && isLeftAsWas(row, one));
    if (isLeft) return [];
    // It was taken out, or has not come, or reads otherwise by now.
    const isLike = (one: unknown) =>
      isGroup(row) && find(before, one) === undefined && isNear(reads(row) as AnyRecord, one);
    // She may have corrected her row since. One that she has taken out again is no matter, nor is a tick, which nobody corrects.
    const near = isStill || (key === 'id' && own.some(isLike)) ? now.find(isLike) : undefined;
    const isAnothers = its.before !== undefined || near !== undefined;
    return [{ now: undefined, isHers: false, isAnothers, isStill, near }];
  });
  // A request that only adds rows leaves the earlier ones to the server. What is ticked has no number of its own.
  const addsOnly = (row: unknown) => isGroup(row) && 'id' in row && find(before, row) === undefined;
  const isWhole = sent.length === 0 || !sent.every(addsOnly);
  // Where the server numbers all rows anew, nothing tells which one is gone.
  const isRenumbered =
    now.length > 0 &&
    before.every((row) => isNumbered(row) && !twinIn(key, now.filter(isGroup), row as AnyRecord));
  const takenOut =
    isWhole && !(key === 'id' && isRenumbered)
      ? before.filter((row) => !sent.some((one) => find([row], one) !== undefined))
      : [];
  // Of a request that numbers no rows, one that she has corrected reads as taken out.
  const namesRows = sent.length === 0 || sent.some(isNumbered);
  return [
    ...fates,
    ...takenOut.map((row): Fate => {
      const there = find(now, row);
      const isStill = !own.some((one) => find([row], one) !== undefined);
      // After a save that the server has just taken, a row tells neither its number nor the blanks that the server adds.
      const was = (isGroup(row) ? row : {}) as AnyRecord;
      const isTold = ([name, value]: [string, unknown]) =>
        !isNumberedThere(name, was[name]) && ![value, was[name]].every(isNothing);
      const its = isGroup(there) ? Object.fromEntries(Object.entries(there).filter(isTold)) : there;
      const asThere = { sent: its, now: its, own: its, before: row, began: undefined };
      const isAnothers = isGroup(there) && namesRows && fatesOf(kind, asThere, key).length > 0;
      return { now: there, isHers: there === undefined, isAnothers, isStill };
    }),
  ];
}

function fatesOf(kind: RecordKind, turns: Turns, key = 'id'): Fate[] {
  const { sent, before, began, now, own } = turns;
  if (Array.isArray(sent)) return Array.isArray(now) ? ofRows(kind, turns, key) : [];
  if (isGroup(sent) && isGroup(now)) {
    const tells = (name: string) =>
      !isNumberedThere(name, sent[name]) &&
      !isNameOfId(name, sent) &&
      !writtenAnew.test(name) &&
      !kind.workedOut?.includes(name) &&
      (name in now || (isGroup(before) && name in before));
    return Object.keys(sent)
      .filter(tells)
      .flatMap((name) => fatesOf(kind, at(turns, name)));
  }
  const stood = began === undefined ? [before] : [before, began];
  const isLeft = stood.some((value) => isAlike(sent, value) && !isAnsweredInOne(sent, value));
  if (isLeft) return [];
  const isHers = isAlike(sent, now);
  // A server may write "no" as a blank: then the list does not tell which of them it has.
  if (isHers && isAnsweredInOne(sent, now)) return [];
  // What she has put back meanwhile is to be told, too, where somebody else has given another value since.
  const isPutBack = isAlike(own, before) && !isAlike(own, now);
  const isStill = isAlike(own, sent) || isPutBack;
  return [{ now, isHers, isAnothers: !isHers && !isAlike(before, now), isStill }];
}

/**
 * The rows whose answer follows from others of their list, as the number of a newborn's signs of infection. Two people may come to
 * the same by different answers.
 */
function keysWorkedOut({ rows = {}, amongRows, follows = [] }: RecordKind, name: string, body: AnyRecord) {
  const [key, given] = [rows[name]!, body[name]];
  if (!amongRows?.[name] || !Array.isArray(given)) return [];
  const answers = given as readonly AnyRecord[];
  const isWorkedOut = (row: AnyRecord, place: number) =>
    follows.some(({ from, gives, by }) => {
      if (!by || ![from, gives].every((names) => names.includes(name))) return false;
      const others = answers.map((one) => (one === row ? { ...one, answer: undefined } : one));
      const { answer } = ((by({ ...body, [name]: others }) as AnyRecord)[name] as AnyRecord[])[place]!;
      return answer !== undefined && isAlike(answer, row.answer);
    });
  return answers.filter(isWorkedOut).map((row) => row[key]);
}

/** A request of an edit, and the text of its row at the time, where that is known. */
type Sent = Request & { json?: string };

/** What became of the values of a request under these `names`. */
function fatesIn(
  kind: RecordKind,
  sent: Sent,
  names: readonly string[],
  { madeFrom, newest }: Pick<Copies, 'madeFrom' | 'newest'>,
  typed: AnyRecord = sent.body,
): (Fate & { name: string })[] {
  const began = (madeFrom[BEGAN] ?? {}) as AnyRecord;
  const json = readRecord(sent.json ?? null);
  // Of a number that went out encrypted, the list tells the digits, as the phone knows them. Some forms send those.
  const isPlain = isAadhaarNumber(sent.body.aadharNo);
  const numbers = isAadhaarNumber(newest.aadharNo)
    ? [...((json && kind.aadhaar) ?? []), ...(isPlain ? ['aadharNo'] : [])]
    : [];
  const told = (copy: AnyRecord): AnyRecord => ({
    ...echoOf(kind, copy),
    ...(isAadhaarNumber(copy.aadharNo) && Object.fromEntries(numbers.map((name) => [name, copy.aadharNo]))),
  });
  const [then, over, now] = [told(madeFrom), sent.over ? told(sent.over) : {}, told(newest)];
  // The copy that lay under the request may tell less than the one that she opened: some lists leave out the rows.
  const isWhole = (value: unknown) => typeof value === 'object' && value !== null;
  const isUntold = (name: string) => isWhole(then[name]) && !isWhole(over[name]);
  const before = { ...began, ...then, ...without(over, Object.keys(over).filter(isUntold)) };
  const fatesUnder = (name: string, body: AnyRecord) => {
    const turns: Turns = {
      sent: { ...body, ...withOnly(json ?? {}, numbers) },
      before,
      began,
      now,
      own: typed,
    };
    const key = kind.rows?.[name];
    const counted = keysWorkedOut(kind, name, body);
    const isCounted = (row: AnyRecord) => counted.some((one) => isAlike(one, row[key!]));
    const its = inEach(at(turns, name), (rows) =>
      counted.length > 0 && Array.isArray(rows)
        ? (rows as AnyRecord[]).filter((row) => !isCounted(row))
        : rows,
    );
    // That she has changed a single value is known, also where she has put it back since.
    const isSingle = !isWhole(its.sent);
    const fates = fatesOf(kind, isSingle ? { ...its, began: undefined } : its, key).map((fate) => ({
      ...fate,
      name,
    }));
    // What a server writes anew at each reading shows at most that it has come.
    return writtenAnew.test(name) && !numbers.includes(name) ? fates.filter(({ isHers }) => isHers) : fates;
  };
  return names
    .filter((name) => name in now && !isNameOfId(name, sent.body))
    .flatMap((name) => {
      const { body, outgoing } = sent;
      if (!outgoing) return fatesUnder(name, body);
      // What did not leave the phone tells the request by another name, as the time of a meeting, or not at all.
      if (!(name in outgoing))
        return fatesUnder(name, body).filter(({ isHers, isAnothers }) => isHers || isAnothers);
      const both = [outgoing, body].map((one) => fatesUnder(name, one));
      return both.find((fates) => fates.every(({ isHers }) => isHers)) ?? both[0]!;
    });
}

/** Tells which values show that a request has arrived: those that she has entered, and the lists in which she has chosen. */
function tellsIn(kind: RecordKind, body: AnyRecord, changed: readonly string[]) {
  const isEntered = enteredIn(kind, body, changed);
  const isWorkedOut = (name: string) =>
    kind.follows?.some(
      ({ from, gives, by }) =>
        by &&
        gives.includes(name) &&
        !from.includes(name) &&
        isAlike((by({ ...body, [name]: [] }) as AnyRecord)[name], body[name]),
    );
  return (name: string): boolean =>
    isEntered(name) || (changed.includes(name) && Array.isArray(body[name]) && !isWorkedOut(name));
}

/**
 * What the server's record says to an edit: `unchanged` where she has changed nothing that it could tell. `sent` is the last
 * request, unless she has changed the record since: then the record must say all that the edit holds by now.
 */
export function saysToEdit(
  kind: RecordKind,
  body: AnyRecord,
  changed: readonly string[],
  { madeFrom, newest }: Pick<Copies, 'madeFrom' | 'newest'>,
  sent?: Sent,
): Says | 'unchanged' {
  // What others had changed before the request, or an earlier one of hers had brought, tells nothing of this one.
  const under = sent?.over ?? madeFrom;
  const [then, now] = [echoOf(kind, under), echoOf(kind, newest)];
  const request = sent?.body ?? body;
  // Each save makes another cipher of the same number.
  const isSameNumber = (name: string) =>
    !!kind.aadhaar?.includes(name) &&
    isAadhaarNumber(under.aadharNo) &&
    isAlike(readRecord(sent?.json ?? null)?.[name], under.aadharNo);
  const own = Object.keys(request).filter(
    (name) =>
      !isFixed(kind, name) &&
      !ofServer.test(name) &&
      !isSameNumber(name) &&
      (changed.includes(name) || !isAsItWas(request[name], then[name])),
  );
  if (!sent) {
    const isThere = (name: string) => name in now && isAsItWas(body[name], now[name]);
    return (own.length > 0 || isRejected(madeFrom)) && own.every(isThere) ? 'hers' : 'other';
  }
  if (own.length === 0) return 'unchanged';
  // What she has changed back was there before the request, too: only another value tells.
  const isBack = (name: string) => isAsItWas(request[name], then[name]);
  if (own.some((name) => isBack(name) && name in now && !isAlike(request[name], now[name]))) return 'other';
  // What her form has written by itself, or worked out, tells only where she has changed nothing: others may have come to the same.
  const isNews = tellsIn(kind, request, changed);
  const news = own.filter(isNews);
  const [names, from] = news.length > 0 ? [news, madeFrom] : [own, without(madeFrom, [BEGAN])];
  const told = names.filter((name) => !isBack(name));
  const fates = fatesIn(kind, sent, told, { madeFrom: from, newest });
  // What each save adds, as the next follow-up of a disease, tells only where she has entered nothing else.
  if (fates.length === 0 && kind.workedOut)
    fates.push(...fatesIn({ ...kind, workedOut: [] }, sent, told, { madeFrom: from, newest }));
  return fates.length === 0 ? undefined : fates.every(({ isHers }) => isHers) ? 'hers' : 'other';
}

/** Whether the server's record shows that an edit has arrived. One that is rejected never does: she is to read why. */
export const hasArrived = (...edit: Parameters<typeof saysToEdit>): boolean =>
  !isRejected(edit[3].newest) && ['hers', 'unchanged'].includes(saysToEdit(...edit) ?? '');

/**
 * What she has changed, and the copy under her last request had just so, can only have been corrected since: gives that, also for
 * single fields of rows.
 */
function correctedSince(
  kind: RecordKind,
  name: string,
  turns: Record<'sent' | 'before' | 'over' | 'now' | 'own', AnyRecord>,
): unknown[] {
  const { sent, before, over, now, own } = turns;
  const key = kind.rows?.[name];
  const isAnew = writtenAnew.test(name) && ![sent, now].every((one) => isAadhaarNumber(one[name]));
  const isTold = [over, now].every((one) => name in one) && !isAnew && !isNameOfId(name, sent);
  if (!isTold || (typeof sent[name] === 'object' && sent[name] !== null && !key)) return [];
  if (!key) {
    const isCorrected =
      isAlike(sent[name], over[name]) && isAlike(own[name], sent[name]) && !isAlike(sent[name], now[name]);
    return isCorrected ? [now[name]] : [];
  }
  const rowsIn = (record: AnyRecord) => (Array.isArray(record[name]) ? (record[name] as AnyRecord[]) : []);
  const counted = keysWorkedOut(kind, name, sent);
  return rowsIn(sent).flatMap((row) => {
    const its = (record: AnyRecord) => twinIn(key, rowsIn(record), row);
    const [first, there, newest] = [before, over, now].map(its);
    // A row that was new in an earlier request has its number in this one alone.
    const mine =
      its(own) ?? rowsIn(own).find((one) => isNothing(one[key]) && isAlike({ ...row, [key]: null }, one));
    if (!there || !newest || !mine || counted.some((one) => isAlike(one, row[key]))) return [];
    const changed = Object.keys(row).filter(
      (field) => !kind.workedOut?.includes(field) && !(first && isAlike(row[field], first[field])),
    );
    const ofRow = { sent: row, before: first ?? {}, over: there, now: newest, own: mine };
    return changed.flatMap((field) => correctedSince({ ...kind, rows: {} }, field, ofRow));
  });
}

/**
 * Marks what somebody else has made of the values that she changed in a request that went unanswered, and has left alone since;
 * nothing where nobody has. `isAsBefore`: all of them read as before her request, which may never have come; `isAdded`: there
 * is a row that reads nearly as a new one of hers; `isAlone`: and nothing else.
 */
export function overtakenIn(
  kind: RecordKind,
  sent: Sent,
  changed: readonly string[],
  copies: Pick<Copies, 'madeFrom' | 'newest'>,
  typed: AnyRecord,
): { hasCome: boolean; mark: string; isAsBefore: boolean; isAdded: boolean; isAlone: boolean } | undefined {
  const names = changed.filter((name) => !isFixed(kind, name) && !ofServer.test(name));
  const isEntered = enteredIn(kind, sent.body, changed);
  const fates = fatesIn(kind, sent, names, copies, typed);
  // A request arrives whole: once one value shows that it has, what reads as before was put back after it. But two people may
  // come to one total by different counts.
  const tells = tellsIn(kind, sent.body, changed);
  const hasCome = fates.some(({ name, isHers }) => isHers && tells(name));
  // And none of it has, where another value still reads as before: then a row that reads nearly as hers is another one. That a
  // row is not there does not show it: somebody may have taken it out.
  const isMissing =
    !hasCome &&
    fates.some(
      ({ name, now, isHers, isAnothers }) => tells(name) && now !== undefined && !isHers && !isAnothers,
    );
  const { over = {}, body } = sent;
  const [then, there, now] = [copies.madeFrom, over, copies.newest].map((one) => echoOf(kind, one)) as [
    AnyRecord,
    AnyRecord,
    AnyRecord,
  ];
  // A server may work out an age anew as the days pass, has words of its own for an id, notes with a couple what
  // became of it, and takes over what is corrected in the record above.
  const isWrittenThere = (name: string) =>
    [...noAnswers, 'isPregnant'].includes(name) ||
    isNameOfId(name, body) ||
    `${name}Id` in body ||
    !!kind.needs?.some(({ takes, copies }) => name in { ...takes, ...copies }) ||
    !!kind.follows?.some(({ gives, by }) => by && gives.includes(name));
  const isCorrected = (name: string) =>
    [there, now].every((one) => name in one) &&
    ![changed.includes(name), isFixed(kind, name), isWrittenThere(name)].includes(true) &&
    ![ofServer, writtenAnew].some((names) => names.test(name)) &&
    !isAsItWas(now[name], there[name]);
  const isLater =
    !isNothing(now.entryDate) && ![over, body].some(({ entryDate }) => isAlike(entryDate, now.entryDate));
  // Where somebody has saved the record since, what reads as before may have been put back: nothing tells whether hers had come.
  // Its moment shows that or, where the list has none, another value that was corrected.
  const isSavedSince =
    !hasCome &&
    (fates.some(({ name, isAnothers, near }) => tells(name) && isAnothers && near === undefined) ||
      (!!sent.over && (isLater || (!tellsMoment(now) && Object.keys(body).some(isCorrected)))));
  const theirs = fates.filter(
    ({ name, isHers, isAnothers, isStill, near }) =>
      // A new row that both have corrected is to be told, too: without a number, hers would undo the other's, or stand beside it.
      tells(name) &&
      (isStill || near !== undefined) &&
      !isHers &&
      ((isAnothers && !(near !== undefined && isMissing)) || hasCome || isSavedSince),
  );
  const turns = { sent: body, before: then, over: there, now, own: typed };
  const corrected = names.filter(isEntered).flatMap((name) => correctedSince(kind, name, turns));
  const values = [...theirs.map((fate) => fate.near ?? fate.now), ...corrected];
  if (values.length === 0) return undefined;
  const isAsBefore =
    !hasCome && theirs.length === values.length && theirs.every(({ isAnothers }) => !isAnothers);
  return {
    hasCome,
    mark: markOf({ ...values, ...(isAsBefore && { entryDate: copies.newest.entryDate }) }),
    isAsBefore,
    isAdded: theirs.some(({ near }) => near !== undefined),
    isAlone: theirs.length === values.length && theirs.every(({ near }) => near !== undefined),
  };
}
