// Two people may correct one record. What only one of them has changed is taken from that one. Where both have changed
// what belongs together, nothing is merged: she is asked, once. `corrections.test.ts` has the cases as tables.
//
// `answersIn` in `answers.ts` tells of each answer whether it is hers, somebody else's, or both; `togetherWithHers`
// finds what belongs together; `laidOver` makes the request of that. `afterLost` tells on what it stands where earlier
// ones got no answer.
//
// `through`, beside `answersIn`, makes the request anew from what is chosen for each answer; `bare` leaves out what was
// decided on rows. `inPlaceOf` in `alike.ts` writes a value of the server's as her form would have sent it.
import { without, withOnly } from '@/base/values';
import { isAadhaarNumber } from '@/server/aadhaar';
import { SENT } from '@/store/road';

import {
  inPlaceOf,
  isAlike,
  isAnsweredInOne,
  isGroup,
  isNameOfId,
  isNothing,
  isNumberedThere,
} from './alike';
import {
  answersIn,
  asRequest,
  bare,
  BEGAN,
  isOwn,
  isWorkedOut,
  ofServer,
  through,
  writtenAnew,
  type Answer,
  type Copies,
} from './answers';
import { holds, type Request } from './compare';
import { links, type AnyRecord, type RecordKind } from './kinds';
import { noAnswers, tellsMoment } from './matching';
import { rowsIn } from './sameRows';

/** Whether both have come to the same. */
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
function togetherWithHers(kind: RecordKind, answers: readonly Answer[], areBothHers: boolean) {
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

/**
 * Whether she has typed what her form else works out, as an age: she has changed nothing from which that could follow.
 */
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
  const { withHers, both } = togetherWithHers(kind, answers, isOwn(copies));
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
interface Judged {
  opened: AnyRecord;
  /** One of them is there: whatever was decided before it is taken back. */
  hasArrived: boolean;
  /** She had changed nothing in the last one, so that it does not matter whether it is there. */
  isUnchanged: boolean;
  /** The last one may have arrived, and somebody has corrected the record since. */
  isCorrected: boolean;
}

/**
 * Judges the requests of an edit that got no answer, the oldest first, and tells on what it stands by now: one that has
 * arrived counts from then on as what she has opened, as an answer would have made it.
 */
export function afterLost(
  kind: RecordKind,
  lost: readonly Lost[],
  { opened, newest }: Omit<Copies, 'hers'>,
): Judged {
  let judged: Judged = { opened, hasArrived: false, isUnchanged: false, isCorrected: false };
  for (const one of lost) {
    const fate = fateOf(kind, one, { opened: judged.opened, newest });
    if (fate === 'arrived')
      judged = { ...judged, opened: { ...JSON.parse(one.json), [SENT]: true }, hasArrived: true };
    judged = { ...judged, isUnchanged: fate === 'unchanged', isCorrected: fate === 'corrected' };
  }
  return judged;
}

/** What became of a request that went unanswered, as the newest copy tells it. Nothing: that does not tell. */
type Fate =
  /** What she had changed reads there as she has sent it. */
  | 'arrived'
  /** It reads as before, and nobody has saved the record since: her request has not arrived. */
  | 'missing'
  /** It reads otherwise, or as before though somebody has saved the record since: hers may have been there. */
  | 'corrected'
  /** She had changed nothing in it. */
  | 'unchanged';

/** Looks in the newest copy for all that she had changed in one request. */
function fateOf(kind: RecordKind, lost: Lost, { opened, newest }: Omit<Copies, 'hers'>): Fate | undefined {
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

  const told = changed
    .filter((one) => canTell(kind, copies, one))
    .map((one) => ({ reads: howItReads(one, lost, answers), isSure: one.isSure }));
  const some = (reads: Reads) => told.some((one) => one.reads === reads);
  const isSurelyThere = told.some((one) => one.reads === 'asSent' && one.isSure);
  // A request arrives whole: what reads as before beside that was put back after it.
  if (some('otherwise') || (some('asBefore') && isSurelyThere)) return 'corrected';
  // Where somebody has saved the record since, her slip may have been put right.
  if (some('asBefore')) return isSavedSince(kind, copies, answers) ? 'corrected' : 'missing';
  return some('asSent') ? 'arrived' : undefined;
}

/** Whether the newest copy has an answer, and a server writes that as it was sent. */
function canTell(kind: RecordKind, { hers, newest }: Copies, answer: Answer): boolean {
  const field = answer.name.split('.').at(-1)!;
  const isPlain = isAadhaarNumber(asRequest(kind, newest).aadharNo);
  const isAnew = writtenAnew.test(field) && !(isPlain && isAadhaarNumber(answer.hers));
  const isOfServer = ofServer.test(field) || isNumberedThere(field, answer.hers) || isNameOfId(field, hers);
  return answer.isTold && !isAnew && !isOfServer;
}

type Reads = 'asSent' | 'asBefore' | 'otherwise' | undefined;

/** How one answer of a lost request reads in the newest copy. Nothing: that does not tell. */
function howItReads(answer: Answer, { outgoing = {} }: Lost, answers: readonly Answer[]): Reads {
  const { name, hers, opened, newest, isHers, isTheirs } = answer;
  // What did not leave the phone tells the request by another name, or not at all.
  const sent = name in outgoing ? [outgoing[name], hers] : [hers];
  if (sent.some((value) => value !== undefined && holds(newest, bare(value))))
    // A server may write "no" as a blank: then the list does not tell which of them it has.
    return isAnsweredInOne(hers, newest) && !isGroup(hers) ? undefined : 'asSent';
  // She has taken a row out.
  if (hers === undefined) return newest === undefined ? 'asSent' : isTheirs ? 'otherwise' : 'asBefore';
  if (isGroup(hers)) {
    const isNear = (one: Answer) =>
      one.hers === undefined && one.opened === undefined && isNearly(hers, one.newest as AnyRecord);
    if (opened || answers.some(isNear)) return 'otherwise';
  }
  if (isAlike(bare(opened), newest)) return answer.isSettled ? undefined : 'asBefore';
  // A server may work out anew what her form has worked out.
  return isHers ? 'otherwise' : undefined;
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
