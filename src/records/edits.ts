// An edit may wait for days, and the server's record moves on meanwhile. What she changed is laid over the newest
// copy, so that it undoes nothing else.
import { without, withOnly } from '@/base/values';
import { isAadhaarNumber } from '@/server/aadhaar';

import { inPlaceOf, isAlike, isGroup, isLeft, isLeftAsWas, isNothing, isOpen } from './alike';
import { ApprovalLevel, beginsWithBlock, isRejected, rejectRemark, stepOf } from './chain';
import { echoOf, isAsItWas } from './compare';
import {
  fieldsOver,
  isLeftRow,
  rowsOver,
  telling,
  twinIn,
  withNumbersGiven,
  type InnerRows,
} from './innerRows';
import type { AnyRecord, Follows, RecordKind } from './kinds';
import { isSameMoment } from './matching';
import { withoutDecision } from './rows';

/** Keys that describe the request, not the record. */
const fixedForAll = [
  ...['id', 'modeId', 'modeName', 'statusId', 'requestTypeId', 'priority', 'rejectReason'],
  ...['entryDate', 'createdBy', 'isWorkForOther', 'workForUserCode', 'workingReasonOnbehalfOthers'],
];

/**
 * In a record that she has opened: the request that her form would have made as it began. What still reads so is not hers,
 * though the server may write it otherwise, or her form has filled it in where nothing stood.
 */
export const BEGAN = '@began';

/** The record that she opened, with the request as her form began. */
export const withBegan = (opened: AnyRecord, request?: AnyRecord): AnyRecord => ({
  ...opened,
  [BEGAN]: request,
});

/** The keys of a request in which she has changed the record that it was made from. */
export function changedKeys(kind: RecordKind, body: AnyRecord, madeFrom: AnyRecord): string[] {
  const then = echoOf(kind, madeFrom);
  const began = madeFrom[BEGAN] as AnyRecord | undefined;
  // Some forms fill in the number where others have a cipher, or nothing.
  const isSameNumber = (name: string) =>
    !!kind.aadhaar?.includes(name) && isAadhaarNumber(then.aadharNo) && isAlike(body[name], then.aadharNo);
  return Object.keys(body).filter(
    (name) => !isSameNumber(name) && !isLeft(body[name], then[name], began && { value: began[name] }),
  );
}

export const isFixed = (kind: RecordKind, name: string) =>
  fixedForAll.includes(name) || !!kind.fixed?.includes(name);

/** When the server changed a record, and what it calls its status: an opened record takes them along as they were. */
export const ofServer = /^(modifiedOn$|formStatus|approv)/;

export interface Copies {
  /** The requests of this edit that have gone out, where they are known: what `newest` tells may come from them. */
  sent?: readonly AnyRecord[];
  madeFrom: AnyRecord;
  newest: AnyRecord;
  /** Earlier requests of the same edit, which may have arrived. */
  unanswered?: readonly AnyRecord[];
  /** What she had typed for each of those requests. */
  typed?: readonly AnyRecord[];
  /** The newest copy is not the server's, but what waits on this phone. */
  waits?: boolean;
}

const rowsIn = (record: AnyRecord, name: string) =>
  Array.isArray(record[name]) ? (record[name] as AnyRecord[]) : [];

/** The lists of a row with one that has no number yet, as a new follow-up of an illness. */
const listsWithNew = (row: AnyRecord): string[] =>
  Object.keys(row).filter((name) => rowsIn(row, name).some((one) => isGroup(one) && 'id' in one && !one.id));

/** A list inside the record as she has it, and the versions of it that are compared with hers. */
function innerRows(
  kind: RecordKind,
  name: string,
  body: AnyRecord,
  { madeFrom, newest, typed = [], waits }: Copies,
): InnerRows {
  const [then, now] = [echoOf(kind, madeFrom), echoOf(kind, newest)];
  return {
    key: kind.rows?.[name] ?? '',
    isShared: kind.shareKeys?.includes(name),
    workedOut: kind.workedOut,
    own: rowsIn(body, name),
    then: rowsIn(then, name),
    // What a save adds to a row, as the next follow-up of a disease, goes out whether she has changed it or not.
    began: rowsIn((madeFrom[BEGAN] ?? {}) as AnyRecord, name).map((row) => without(row, listsWithNew(row))),
    now: rowsIn(now, name),
    typed: typed.map((record) => rowsIn(record, name)),
    hasCome: isSameMoment(typed.at(-1) ?? {}, newest),
    waits,
  };
}

/**
 * Whether only a list will tell the rows of a copy: after a save that the server has just taken, new ones have no number yet,
 * and would be new once more; and some lists bring the rows of a record only while that waits. Days of a plan are decided one by
 * one, and stay so: she is to know before she reads that hers are saved.
 */
export const lacksRows = (kind: RecordKind, copy: AnyRecord, madeFrom: AnyRecord): boolean => {
  const [there, then] = [echoOf(kind, copy), echoOf(kind, madeFrom)];
  return Object.entries(kind.rows ?? {}).some(
    ([name, key = '']) =>
      rowsIn(there, name).some(
        (row) => isNothing(row[key]) || !isNothing(row.approvedLevelId) || listsWithNew(row).length > 0,
      ) ||
      (rowsIn(then, name).length > 0 && !Array.isArray(there[name])),
  );
};

/** What she typed, with the server's numbers in rows that arrived without an answer. */
export const withKnownRows = (kind: RecordKind, body: AnyRecord, copies: Copies): AnyRecord => ({
  ...body,
  ...Object.fromEntries(
    Object.keys(kind.rows ?? {})
      .filter((name) => Array.isArray(body[name]))
      .map((name) => [name, withNumbersGiven(innerRows(kind, name, body, copies)).own]),
  ),
});

const groupIn = (record: unknown, name: string) =>
  isGroup(record) && isGroup(record[name]) ? record[name] : undefined;

/** A row whose answers follow from others is laid over the newest as a record is. */
const kindOfRow = ({ title, entity, inRows = {} }: RecordKind, name: string): RecordKind | undefined =>
  inRows[name] && { title, entity, follows: inRows[name] };

/** The request with its own keys, in which the values that she left alone are the newest. */
export function overNewest(
  kind: RecordKind,
  body: AnyRecord,
  changed: readonly string[],
  copies: Copies,
): AnyRecord {
  const { madeFrom, unanswered = [] } = copies;
  const [then, now] = [echoOf(kind, madeFrom), echoOf(kind, copies.newest)];
  // An Aadhaar number goes under two keys, as it was typed and as its cipher: who has changed one has changed both.
  const ofNumber = kind.aadhaar ? [...kind.aadhaar, 'aadharNo'] : [];
  // Both have given the same answer since. A blank below hers is what her form has made of it by itself.
  const isLeftOpen = (name: string) =>
    !!copies.sent &&
    isOpen(body[name]) &&
    (kind.follows ?? []).some(
      ({ from, gives, by }) =>
        !by &&
        gives.includes(name) &&
        from.some((one) => changed.includes(one)) &&
        from.every((one) => one !== name && one in now && isAlike(body[one], now[one])) &&
        !copies.sent?.some((request) => from.every((one) => isAlike(body[one], request[one]))),
    );
  // Her form has only brought a value into line with another answer, as no more live births than pregnancies: somebody else has
  // changed the value itself.
  const isFitted = (name: string) =>
    (kind.follows ?? []).some(({ from, gives, by }) => {
      if (!by || !gives.includes(name) || from.includes(name) || Array.isArray(body[name])) return false;
      // It reads as it did: she has put it back, or it stands with the answer above it.
      if (isAlike(body[name], then[name])) return false;
      if (!from.some((one) => changed.includes(one))) return false;
      const [ofThen, ofNone] = [then[name], undefined].map(
        (value) => by({ ...body, [name]: value }) as AnyRecord,
      );
      return isAlike(ofThen![name], body[name]) && !isAlike(ofNone![name], body[name]);
    });
  const isHers = (name: string) =>
    (changed.includes(name) && !isLeftOpen(name) && !isFitted(name)) ||
    (ofNumber.includes(name) && ofNumber.some((one) => changed.includes(one)));
  const valueOf = (name: string, own: unknown) => {
    if (isFixed(kind, name) || !(name in now)) return own;
    const [before, newest] = [then[name], now[name]];
    // Somebody else may have filled in what the older list left out: so these are compared field by field in any case.
    if (isGroup(own) && isGroup(before) && isGroup(newest)) {
      const versions = [own, ...(copies.typed ?? []).map((record) => record[name]).filter(isGroup)];
      return fieldsOver(own, before, newest, versions, groupIn(madeFrom[BEGAN], name));
    }
    // A server may write an empty list as a blank.
    if (kind.rows?.[name] && Array.isArray(own) && (Array.isArray(newest) || isNothing(newest))) {
      const rows = innerRows(kind, name, body, copies);
      const laid = rowsOver(rows, kind.keepsRows?.includes(name));
      if (laid.length === 0 && own.length > 0 && kind.neverEmpty?.includes(name)) return own;
      const ofRow = kindOfRow(kind, name);
      return ofRow
        ? laid.map((row) => {
            const [its, theirs] = [rows.own, rows.now].map((list) => twinIn(rows.key, list, row));
            return its && theirs ? workedOutAgain(ofRow, its, row, theirs) : row;
          })
        : laid;
    }
    if (isHers(name)) return own;
    // Where the number stands there in the clear, it has no cipher that could tell.
    const isNumber = kind.aadhaar?.includes(name) && isAadhaarNumber(now.aadharNo);
    const [was, is] = isNumber ? [then.aadharNo, now.aadharNo] : [before, newest];
    // What neither she nor anybody else has changed goes as her form has it.
    return isAsItWas(is, was) ? own : inPlaceOf(own, is, was);
  };
  const merged = Object.fromEntries(Object.entries(body).map(([name, own]) => [name, valueOf(name, own)]));
  const laid = workedOutAgain(kind, body, merged, now, { changed, then, sent: copies.sent });
  // What she changed while a request was on its way was typed over that request, so it counts among the earlier ones.
  return kind.overNewest?.(laid, copies.newest, [madeFrom, ...unanswered], copies.typed ?? []) ?? laid;
}

/**
 * The request of her form laid over the one that waits, which another form may have changed since hers `began`. Both are hers:
 * what she has entered last stands, with the answers above it. What only the server's newest copy tells is looked at when it
 * is sent.
 */
export function overHeld(
  { echo: _listed, fixed: _fixed, keepsRows: _keeps, overNewest: _last, ...kind }: RecordKind,
  request: AnyRecord,
  began: AnyRecord,
  waiting: AnyRecord,
): AnyRecord {
  const copies = { madeFrom: began, newest: waiting, waits: true };
  const changed = Object.keys(request).filter((name) => !isAsItWas(request[name], began[name]));
  const laid = { changed, body: overNewest(kind, request, changed, copies) };
  const { body } = withAnswersAbove(kind, request, copies, laid);
  // What this form has filled in by itself, where the other one left the question open, is no answer.
  const isLeft = (name: string) => !changed.includes(name) && isAlike(body[name], waiting[name]);
  return { ...waiting, ...without(body, Object.keys(body).filter(isLeft)) };
}

/** An edit that waits, and what it was begun from, with the numbers that their new rows have by now, as a report tells. */
export function withNumbersSeen(
  kind: RecordKind,
  waits: { held: AnyRecord; madeFrom: AnyRecord; typed?: readonly AnyRecord[] },
  seen: AnyRecord,
): { held: AnyRecord; madeFrom: AnyRecord } {
  const { held, madeFrom, typed } = waits;
  const rows = Object.keys(kind.rows ?? {})
    .filter((name) => Array.isArray(held[name]))
    .map(
      (name) =>
        [name, withNumbersGiven(innerRows(kind, name, held, { madeFrom, newest: seen, typed }))] as const,
    );
  return {
    held: { ...held, ...Object.fromEntries(rows.map(([name, { own }]) => [name, own])) },
    madeFrom: { ...madeFrom, ...Object.fromEntries(rows.map(([name, { then }]) => [name, then])) },
  };
}

/**
 * What an edit that waits stands on, once she has corrected it from the server's record, as a report shows it: what she has
 * changed there counts against that. Else a value that she gives back would read as never changed.
 */
export function standingOnBoth(
  kind: RecordKind,
  madeFrom: AnyRecord,
  seen: AnyRecord,
  typed: AnyRecord,
): AnyRecord {
  const [then, shown] = [echoOf(kind, madeFrom), echoOf(kind, seen)];
  /** A list as it was, with the rows as she has seen them `since`, where she has changed those. */
  const rowsOfBoth = (
    key: string,
    name: string,
    before: readonly AnyRecord[],
    since: readonly AnyRecord[],
  ) => {
    const rows = innerRows(kind, name, typed, { madeFrom: seen, newest: {} });
    const isLeftAlone = (row: AnyRecord) => {
      const own = twinIn(key, rows.own, row);
      return !!own && isLeftRow(rows, own, row);
    };
    const isThere = (row: AnyRecord) => before.some((one) => isLeftAsWas(row, one));
    const changed = rows.then.filter((row) => !isLeftAlone(row) && !isThere(row));
    // A row that was taken out since, and that she gives back, is new.
    const isIn = (list: readonly AnyRecord[], row: AnyRecord) =>
      key !== 'id' || twinIn(key, list, row)
        ? !!twinIn(key, list, row)
        : list.some((one) => isAlike(telling(kind, { ...row, id: null }), one));
    const isBack = (row: AnyRecord) => !isIn(rows.then, row) && isIn(rows.own, row);
    /** The row as it was, with the fields as she has seen them that she has changed. */
    const onWhatSheChanged = (row: AnyRecord) => {
      const [shown = row, was, own] = [since, before, rows.own].map((list) => twinIn(key, list, row));
      if (!was || !own) return shown;
      const hers = Object.keys(own).filter((field) => !isLeftAsWas(own[field], row[field]));
      return { ...was, ...Object.fromEntries(hers.map((field) => [field, shown[field]])) };
    };
    return [
      ...before.filter((row) => !twinIn(key, changed, row) && !isBack(row)),
      ...changed.map(onWhatSheChanged),
    ];
  };
  const changed = changedKeys(kind, typed, seen);
  const onBoth = (before: AnyRecord, since: AnyRecord, names: readonly string[]) =>
    Object.fromEntries(
      names.map((name) => {
        const key = kind.rows?.[name];
        return [name, key ? rowsOfBoth(key, name, rowsIn(before, name), rowsIn(since, name)) : since[name]];
      }),
    );
  const [earlier, began = {}] = [madeFrom, seen].map((one) => one[BEGAN] as AnyRecord | undefined);
  const known = changed.filter((name) => name in began);
  return {
    ...madeFrom,
    ...onBoth(then, shown, changed),
    ...(earlier && { [BEGAN]: { ...earlier, ...onBoth(earlier, began, known) } }),
  };
}

/** Works out anew what follows from other values, since some of them are hers by now and some the server's. */
export function workedOutAgain(
  { follows = [], rows = {}, keepsRows = [] }: Pick<RecordKind, 'follows' | 'rows' | 'keepsRows'>,
  body: AnyRecord,
  merged: AnyRecord,
  now: AnyRecord,
  since?: { changed: readonly string[]; then: AnyRecord; sent?: readonly AnyRecord[] },
): AnyRecord {
  /** Her values. Where the server keeps the rows that a request leaves out, it is told of those that she does not have. */
  const hers = (name: string) => {
    const [own, key = ''] = [rowsIn(body, name), rows[name]];
    const others = keepsRows.includes(name) ? rowsIn(now, name).filter((row) => !twinIn(key, own, row)) : [];
    return others.length > 0 ? [...own, ...others.map((row) => ({ ...row, isDeleted: true }))] : body[name];
  };
  /** Those of the server, which may leave out a blank. */
  const theirs = (name: string) => now[name] ?? (Array.isArray(body[name]) ? [] : null);
  const both = since && { hers: body, theirs: now, then: since.then, sent: since.sent };
  let laid = merged;
  for (const { from, gives, by, onlyHides } of follows) {
    const isAs = (record: AnyRecord) => from.every((name) => isAlike(laid[name], record[name]));
    const [isHers, isTheirs] = [isAs(body), isAs(now)];
    const isNobodys = isHers && !by && !!since && !from.some((name) => since.changed.includes(name));
    if ((isHers && isTheirs) || isNobodys) continue;
    // What stands as it was below another answer need not hang on it: ticks that her form or somebody else's has not emptied, and
    // what stood below a question that was open.
    const isLeftStanding = (name: string) => {
      if (by || !since) return false;
      const { then, changed } = since;
      if (!isHers) return rowsIn(now, name).length > 0 && isAlike(now[name], then[name]);
      const isFree = !!onlyHides || name in rows || from.every((one) => isOpen(then[one]));
      return isFree && !changed.includes(name) && from.every((one) => isAlike(now[one], then[one]));
    };
    /** Whether somebody has typed another value than the form works out. */
    const isTyped = (name: string, record: AnyRecord) => {
      const usual = (by?.(record) ?? {}) as AnyRecord;
      return name in record && name in usual && !isAlike(usual[name], record[name]);
    };
    // From hers her form has worked them out: only where somebody else's has come in is that done again.
    const isDone = (name: string) =>
      !!by &&
      ((isHers && (isLeftAsWas(laid[name], body[name]) || isTyped(name, body))) ||
        [body, now].some((one) => isAlike(laid[name], one[name]) && isTyped(name, one)));
    const known = gives.filter((name) => name in body && !isDone(name) && !isLeftStanding(name));
    const values: AnyRecord =
      isHers && !by
        ? Object.fromEntries(gives.map((name) => [name, hers(name)]))
        : { ...laid, ...(by?.(laid, both) ?? Object.fromEntries(gives.map((name) => [name, theirs(name)]))) };
    laid = { ...laid, ...withOnly(values, known) };
  }
  return laid;
}

/** Tells which values she has changed herself. What her form has worked out from others is none of them. */
export function enteredIn({ follows = [] }: RecordKind, typed: AnyRecord, changed: readonly string[]) {
  const isWorkedOut = (name: string, { from, gives, by }: Follows<AnyRecord>): boolean => {
    if (!by || !gives.includes(name) || from.includes(name)) return false;
    // Where she has changed none of the others, her form has worked out nothing: she has typed it.
    if (!from.some((one) => changed.includes(one))) return false;
    // Of a list, a form only takes out what others rule out.
    const others = Array.isArray(typed[name]) ? typed : { ...typed, [name]: undefined };
    const made = by(others) as AnyRecord;
    return name in made && isAlike(made[name], typed[name]);
  };
  return (name: string): boolean => changed.includes(name) && !follows.some((one) => isWorkedOut(name, one));
}

/**
 * Her edit with the answers that she left alone, and somebody else has changed: where a child was born at home, the hospital
 * that she has named would be gone from the `laid` record. Nothing where that is not so, or would not help.
 */
export function withAnswersAbove(
  kind: RecordKind,
  typed: AnyRecord,
  copies: Copies,
  laid: { changed: string[]; body: AnyRecord },
): { called: readonly string[]; changed: string[]; body: AnyRecord } {
  const madeFrom = echoOf(kind, copies.madeFrom);
  const isOther = (record: AnyRecord) => (name: string) => !isAlike(record[name], typed[name]);
  const isEntered = enteredIn(kind, typed, laid.changed);
  // A form that only takes out what an answer rules out leaves the rest of a list as she has entered it.
  const isAddedTo = (name: string) =>
    laid.changed.includes(name) &&
    !!kind.rows?.[name] &&
    rowsIn(typed, name).some((row) => !twinIn(kind.rows![name]!, rowsIn(madeFrom, name), row));
  const isHers = (name: string) => (isEntered(name) || isAddedTo(name)) && !isOpen(typed[name]);
  const loses = ({ gives }: Follows<AnyRecord>, record: AnyRecord) =>
    gives.some((name) => isHers(name) && isOther(record)(name));
  let whole = { called: [] as readonly string[], ...laid };
  // Among those that she is asked about, a blank of hers counts as her answer.
  const asHers = { ...copies, sent: undefined };
  const isAbove = (follow: Follows<AnyRecord>): boolean =>
    !!follow.called &&
    !follow.from.some((name) => whole.changed.includes(name)) &&
    follow.from.some(isOther(whole.body)) &&
    loses(follow, whole.body);
  /** Gives her answers back, and what she has entered below them, where nothing of that is lost then. */
  const giveBack = (follows: readonly Follows<AnyRecord>[]) => {
    const given = follows.flatMap(({ from, gives }) => [...from, ...gives]);
    const changed = [...new Set([...whole.changed, ...given])];
    const body = overNewest(kind, typed, changed, asHers);
    if (follows.length === 0 || follows.some((one) => loses(one, body))) return;
    const names = follows.flatMap(({ called = '' }) =>
      typeof called === 'function' ? called(typed) : called,
    );
    whole = { called: [...whole.called, ...names], changed, body };
  };
  for (const follow of kind.follows ?? []) if (isAbove(follow)) giveBack([follow]);
  // Somebody may have changed several of them at once, as the age and the gender of somebody who has died.
  giveBack((kind.follows ?? []).filter(isAbove));
  for (const name of Object.keys(kind.amongRows ?? {})) {
    const { called, newest } = answersAmongRows(kind, name, typed, copies);
    if (called.length > 0)
      whole = {
        ...whole,
        called: [...whole.called, ...called],
        body: overNewest(kind, typed, whole.changed, { ...copies, newest }),
      };
  }
  for (const name of Object.keys(kind.inRows ?? {})) {
    const rows = rowsWithAnswersAbove(kind, name, typed, copies, rowsIn(whole.body, name));
    const called = [...new Set([...whole.called, ...rows.flatMap((row) => row.called)])];
    if (called.length > whole.called.length)
      whole = { ...whole, called, body: { ...whole.body, [name]: rows.map(({ body }) => body) } };
  }
  return whole;
}

/**
 * The same where an answer of a list hangs on another one of it. `newest`: the newest copy as it would read, had nobody changed
 * those above hers.
 */
function answersAmongRows(
  kind: RecordKind,
  name: string,
  typed: AnyRecord,
  copies: Copies,
): { called: readonly string[]; newest: AnyRecord } {
  const { key, own, then, now, began = [], typed: sent } = innerRows(kind, name, typed, copies);
  const answersIn = (rows: readonly AnyRecord[]): AnyRecord =>
    Object.fromEntries(rows.map((row) => [String(row[key]), row.answer]));
  const [hers, madeFrom, atFirst] = [answersIn(own), answersIn(then), answersIn(began)];
  const versions = [hers, ...sent.map(answersIn)];
  const changed = Object.keys(hers).filter((one) =>
    versions.some(
      (its) => !isLeft(its[one], madeFrom[one], one in atFirst ? { value: atFirst[one] } : undefined),
    ),
  );
  const { title, entity, amongRows = {} } = kind;
  let left: { called: readonly string[]; rows: readonly AnyRecord[] } = { called: [], rows: now };
  for (const follow of amongRows[name]!) {
    const [ofList, its] = [
      { title, entity, follows: [follow] },
      { madeFrom, newest: answersIn(now) },
    ];
    const laid = { changed, body: overNewest(ofList, hers, changed, its) };
    const { called } = withAnswersAbove(ofList, hers, its, laid);
    const isAsked = (row: AnyRecord) => [...follow.from, ...follow.gives].includes(String(row[key]));
    if (called.length > 0)
      left = {
        called: [...new Set([...left.called, ...called])],
        rows: [...left.rows.filter((row) => !isAsked(row)), ...then.filter(isAsked)],
      };
  }
  return { called: left.called, newest: { ...copies.newest, [name]: left.rows } };
}

/** The same for the rows of a list inside the record. */
function rowsWithAnswersAbove(
  kind: RecordKind,
  name: string,
  typed: AnyRecord,
  copies: Copies,
  laid: readonly AnyRecord[],
): { called: readonly string[]; body: AnyRecord }[] {
  const rows = innerRows(kind, name, typed, copies);
  const ofRow = kindOfRow(kind, name)!;
  const answers = ofRow.follows!.flatMap(({ from, gives }) => [...from, ...gives]);
  return laid.map((row) => {
    const [own, madeFrom, newest] = [rows.own, rows.then, rows.now].map((list) =>
      twinIn(rows.key, list, row),
    );
    if (!own || !madeFrom || !newest) return { called: [], body: row };
    const versions = [own, ...rows.typed.flatMap<AnyRecord>((list) => twinIn(rows.key, list, row) ?? [])];
    const changed = answers.filter((one) => versions.some((its) => !isLeftAsWas(its[one], madeFrom[one])));
    const { called, body } = withAnswersAbove(ofRow, own, { madeFrom, newest }, { changed, body: row });
    return { called, body: called.length > 0 ? { ...row, ...withOnly(body, answers) } : row };
  });
}

/** A new record with what it has copied from others as it reads there by now, and what follows from that. */
export function withCopied({ follows = [] }: RecordKind, body: AnyRecord, copied: AnyRecord): AnyRecord {
  let laid: AnyRecord = { ...body, ...copied };
  for (const { from, gives, by } of follows) {
    if (!by || from.every((name) => isAlike(laid[name], body[name]))) continue;
    const known = gives.filter((name) => name in body);
    laid = { ...laid, ...withOnly({ ...laid, ...by(laid) }, known) };
  }
  return laid;
}

/**
 * What was decided on a record, for her to read before her edit goes: an approval or a rejection. Any save takes a decision back, so
 * one that comes after another save is a new one, whatever its remark.
 */
export const decisionOn = (record: AnyRecord): string =>
  [
    Number(record.approvedLevelId) || 0,
    ...(isRejected(record) ? [rejectRemark(record) ?? ''] : []),
    record.entryDate ?? '',
  ].join('/');

/**
 * The rows that she has changed or taken out, and on which somebody has decided since she began, as on one day of a
 * plan. The server keeps them as they were decided.
 */
export function rowsDecidedSince(kind: RecordKind, typed: AnyRecord, copies: Copies): AnyRecord[] {
  const isDecided = (row: AnyRecord) => stepOf(row) === ApprovalLevel.FullyApproved || isRejected(row);
  return Object.keys(kind.rows ?? {}).flatMap((name) => {
    const rows = withNumbersGiven(innerRows(kind, name, typed, copies));
    const { key, own, then, now, typed: sent } = rows;
    const isLost = (row: AnyRecord) => {
      // A row that came with an unanswered request of hers is as that had it.
      const before = [then, ...sent].flatMap<AnyRecord>((rows) => twinIn(key, rows, row) ?? [])[0];
      const hers = twinIn(key, own, row);
      const isThere = (one: AnyRecord) => !!hers && isLeftRow(rows, withoutDecision(hers), one);
      return !!before && !isDecided(before) && !isThere(before) && !isThere(row);
    };
    return Array.isArray(typed[name]) ? now.filter(isDecided).filter(isLost) : [];
  });
}

/**
 * Whether nothing is left of an edit but rows that were decided since, as days of a plan that was approved whole. They stay as they
 * are, and any save would take back what was decided on the whole.
 */
export function isOnlyOfDecided(
  kind: RecordKind,
  body: AnyRecord,
  changed: readonly string[],
  copies: Copies,
): boolean {
  const decided = rowsDecidedSince(kind, body, copies);
  const now = echoOf(kind, copies.newest);
  const isThere = (name: string) => {
    const [key, own, theirs] = [kind.rows?.[name], rowsIn(body, name), rowsIn(now, name)];
    if (!key) return isAlike(body[name], now[name]);
    const isSettled = (row: AnyRecord) => !!twinIn(key, decided, row);
    return (
      own.every((row) => isSettled(row) || isLeftAsWas(row, twinIn(key, theirs, row))) &&
      theirs.every((row) => isSettled(row) || !!twinIn(key, own, row))
    );
  };
  return decided.length > 0 && changed.every(isThere);
}

/** The links of files. */
export const ofFiles = /(Url|Path|FileList|FileDetails)$/i;

/** What a server may write anew at each reading: a cipher, the link of a file, the days that have passed. */
export const writtenAnew = new RegExp(`aadha?ar|breached|${ofFiles.source}|^modifiedOn$`, 'i');

/** A value with its fields in one order, and without its blanks: some lists tell those, and others do not. */
function inOrder(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(inOrder);
  if (!isGroup(value)) return value;
  const told = Object.entries(value).filter(([name, one]) => !writtenAnew.test(name) && !isOpen(one));
  return told.map(([name, one]) => [name, inOrder(one)]).sort();
}

/** A short mark of what a record says: where she has read of one with another mark, somebody has changed it since. */
export const markOf = (record: AnyRecord): string =>
  [...JSON.stringify(inOrder(record))]
    .reduce((mark, sign) => (mark * 31 + sign.charCodeAt(0)) | 0, 0)
    .toString(36);

/** Whether two readings of a record agree in all that both tell. */
export function saysTheSame(kind: RecordKind, one: AnyRecord, other: AnyRecord): boolean {
  const [here, there] = [echoOf(kind, one), echoOf(kind, other)];
  const isWrittenAnew = (name: string) =>
    writtenAnew.test(name) && ![here[name], there[name]].every(isAadhaarNumber);
  return Object.keys(here).every(
    (name) => !(name in there) || isWrittenAnew(name) || isAlike(here[name], there[name]),
  );
}

/**
 * Whether a profile that read so `before` is another person's by now, as these fields of it tell: a post can get somebody else.
 * `hers`: what she has sent and typed herself.
 */
export function isAnotherPerson(
  person: readonly string[],
  before: AnyRecord,
  newest: AnyRecord,
  hers: readonly AnyRecord[] = [],
): boolean {
  // A masked number does not tell.
  const tells = (value: unknown) => !isNothing(value) && !/[*x]{4}/i.test(String(value));
  const isAnothers = (name: string) =>
    [before[name], newest[name]].every(tells) &&
    ![before, ...hers].some((one) => isAlike(one[name], newest[name]));
  // Where both copies tell the whole number and it is the same, only the spelling of the name was corrected.
  const isSame = (name: string) => isAadhaarNumber(before[name]) && isAlike(before[name], newest[name]);
  return !person.some(isSame) && person.some(isAnothers);
}

/** What was decided after she opened a record. Her edit would take that back. `role`: hers, where the record is her own. */
export function decidedSince(
  kind: RecordKind,
  madeFrom: AnyRecord,
  newest: AnyRecord,
  { role, changed }: { role: unknown; changed: readonly string[] },
): 'approved' | 'rejected' | undefined {
  if (isRejected(newest)) {
    return isRejected(madeFrom) && decisionOn(madeFrom) === decisionOn(newest) ? undefined : 'rejected';
  }
  const own = changed.filter((name) => !isFixed(kind, name));
  if (kind.afterApproval && own.length > 0 && own.every((name) => kind.afterApproval?.includes(name)))
    return undefined;
  // A record that came back begins anew, and one that was just made has no step yet.
  // What a Korvel Sathi enters for a worker may begin with the block, too; an edit of the worker's own takes that back.
  const isPastSathi =
    (role === undefined && isAlike(newest.isWorkForOther, true)) ||
    beginsWithBlock(kind.mode?.key, newest.roleId ?? role);
  // A save of somebody else has taken back what was decided before it.
  const isSavedSince =
    [madeFrom, newest].every(({ entryDate }) => !isNothing(entryDate)) &&
    !isAlike(madeFrom.entryDate, newest.entryDate);
  const before = (!isSavedSince && stepOf(madeFrom)) || (isPastSathi ? 2 : 1);
  return stepOf(newest) > before ? 'approved' : undefined;
}
