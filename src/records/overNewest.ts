// An edit before it goes. The server may have got earlier requests of it without an answer, and somebody else may have
// changed the same record since. So it is laid over the server's newest copy, and where both have changed what belongs
// together, she is asked. The rule for that stands in `corrections.ts`, the questions in `askAbout.ts`.
import { serverCopyOf, type RecordRow } from '@/store/road';

import { steady } from './alike';
import type { Copies } from './answers';
import { askAboutBoth, askAboutDecision, askAboutOther, isAskedAlready } from './askAbout';
import { attemptOfEdit, noteSent, type Going } from './attempts';
import { isRejected } from './chain';
import { afterLost, laidOver, type Laid, type Lost } from './corrections';
import { isOnlyOfDecided } from './decisions';
import type { AnyRecord, RecordKind } from './kinds';
import { upToDate } from './lists';
import { copyWithBlanks } from './loaded';
import { withNumbers } from './needs';
import { readRecord } from './rows';
import { staysUnanswered, type Step, type Trip } from './trip';

/** A row that is to be sent. */
export interface Seen {
  row: RecordRow;
  record: AnyRecord;
  /** The server may still be at work on the last request: nothing is sent yet. */
  isEarly: boolean;
}

/** The server has the edit already, as this copy of the record shows. */
interface Arrived {
  there: AnyRecord;
}

/** Whether a record fills in what the server has planned. Several people may do that, and a form shows none of them. */
export const isOnPlan = (kind: RecordKind, { madeFrom }: RecordRow): boolean =>
  !!kind.isFilledIn && !kind.isFilledIn(readRecord(madeFrom) ?? {});

/** Gives the request that is to go out: an edit laid over the newest copy, a new record as it is. */
export async function layOverNewest(
  trip: Trip,
  kind: RecordKind,
  seen: Seen,
): Promise<Step<Going | Arrived>> {
  const { row, record, isEarly } = seen;
  const found = Number(record.id) ? await compareWithNewest(trip, kind, seen) : undefined;
  if (found?.edit?.isThere) {
    noteSent(kind, row);
    return { there: found.edit.copies.newest };
  }
  if (isEarly) return { ends: staysUnanswered() };
  if (!found) return { body: record };
  return found.edit ? askOrCorrect(trip, kind, row, found.edit) : askOrFillIn(trip, kind, row, found);
}

/** What the phone has of a record that the server knows. */
interface KnownCopies {
  /** Her request. */
  hers: AnyRecord;
  /** The record with which her form was opened. One that the server has planned, and she has filled in, has none. */
  madeFrom?: AnyRecord;
  /** The row of the server's copy, and the record in it. */
  copy?: RecordRow;
  newest?: AnyRecord;
  /** The same record, as the note of the request keeps it. */
  over?: AnyRecord;
}

/** An edit, laid over the newest copy. */
interface LaidEdit {
  madeFrom: AnyRecord;
  /** Its requests without an answer. */
  lost: readonly Lost[];
  /** One of them is there. */
  hasArrived: boolean;
  /** The last one may be, and somebody has corrected the record since. */
  isCorrected: boolean;
  copies: Copies;
  laid: Laid;
  over?: AnyRecord;
  /** The newest copy has all of the edit. */
  isThere: boolean;
}

interface Comparison extends KnownCopies {
  /** Nothing where the server has planned the record, or the phone has no copy of it. */
  edit?: LaidEdit;
  /** Somebody else seems to have changed the same: she would be asked. */
  isOfOthers: boolean;
}

/**
 * Compares a record with the newest copy. Before she is asked about others, the list comes anew: the phone's copy may
 * be minutes old. If she would still be asked, the list comes once more: what a server writes otherwise at each reading
 * is nobody's correction. The same question that is open already is worth no more lists.
 */
async function compareWithNewest(trip: Trip, kind: RecordKind, seen: Seen): Promise<Comparison> {
  const { row } = seen;
  const comesAnew = async ({ isOfOthers, hers, newest, edit }: Comparison) =>
    isOfOthers &&
    !isAskedAlready(kind, row, newest!, edit && { ...edit.laid, isCorrected: edit.isCorrected }) &&
    !(await upToDate(kind, hers, row.userCode, { since: Infinity }));
  const known = await compareOnce(trip, kind, seen);
  if (!(await comesAnew(known))) return known;
  const fresh = await compareOnce(trip, kind, seen);
  if (!(await comesAnew(fresh))) return fresh;
  return compareOnce(trip, kind, seen, fresh.newest);
}

/** Compares a record with the copy that the phone has just now, or with what that and the one `before` tell alike. */
async function compareOnce(
  trip: Trip,
  kind: RecordKind,
  seen: Seen,
  before?: AnyRecord,
): Promise<Comparison> {
  const { row, record, isEarly } = seen;
  const held = await readCopies(trip, kind, seen, before);
  const { madeFrom, newest } = held;
  const isFilledIn = !!newest && !!kind.isFilledIn?.(newest);
  if (!madeFrom || !newest) return { ...held, isOfOthers: !isEarly && isFilledIn };
  const edit = layEdit(kind, row, record, { ...held, madeFrom, newest });
  const isOfBoth = edit.laid.both.length > 0 || edit.isCorrected || (isOnPlan(kind, row) && isFilledIn);
  return { ...held, edit, isOfOthers: !isEarly && !edit.isThere && isOfBoth };
}

/** Reads the copies of a record from the phone. */
async function readCopies(
  { user }: Trip,
  kind: RecordKind,
  { row, record }: Seen,
  before?: AnyRecord,
): Promise<KnownCopies> {
  // The server may have numbered the mother or the household since: under either key it is the same.
  const hers = await withNumbers(kind, record, user);
  const opened = readRecord(row.madeFrom);
  const madeFrom = opened && (await withNumbers(kind, opened, user));
  // What the server has planned is listed under its id there, whatever key hers has on this phone.
  const copy = await serverCopyOf(kind, madeFrom ? row.rowKey : Number(hers.id));
  const listed = copy && copy.createdAt.getTime() > 0 ? copyWithBlanks(kind, copy) : undefined;
  if (!before || !listed) return { hers, madeFrom, copy, newest: listed, over: listed };
  // What two readings tell otherwise is the server's own: the newest copy lacks it, the note has it as she opened it.
  return {
    hers,
    madeFrom,
    copy,
    newest: steady(before, listed),
    over: steady(before, listed, madeFrom),
  };
}

/** Judges the lost requests of an edit, and lays it over the newest copy. */
function layEdit(
  kind: RecordKind,
  row: RecordRow,
  record: AnyRecord,
  { hers, madeFrom, copy, newest, over }: KnownCopies & { madeFrom: AnyRecord; newest: AnyRecord },
): LaidEdit {
  const { lost, sentAt = 0 } = attemptOfEdit(row);
  const asSaved = kind.savedAs?.(record) ?? kind;
  const { opened, hasArrived, isUnchanged, isCorrected } = afterLost(asSaved, lost, {
    opened: madeFrom,
    newest,
  });
  const copies = { opened, hers, newest };
  const laid = laidOver(kind, copies);
  // A copy from before her last request does not tell what became of that. Of a rejection she is to read why.
  const isTold = copy!.createdAt.getTime() >= sentAt;
  const isThere = (hasArrived || isUnchanged) && isTold && !laid.isNews && !isRejected(newest);
  return { madeFrom, lost, hasArrived, isCorrected, copies, laid, over, isThere };
}

/** Asks her about an edit where somebody else has decided on the record or changed the same. Else the edit goes. */
async function askOrCorrect(
  trip: Trip,
  kind: RecordKind,
  row: RecordRow,
  edit: LaidEdit,
): Promise<Step<Going | Arrived>> {
  const { madeFrom, lost, hasArrived, isCorrected, copies, laid, over } = edit;
  const { newest } = copies;
  const { changed } = laid;
  const question =
    (await askAboutDecision(trip, kind, row, copies, { madeFrom, lost, hasArrived, changed })) ??
    (await askAboutBoth(trip, kind, row, newest, { ...laid, isCorrected }));
  if (question) return { ends: question };
  if (isOnlyOfDecided(kind, { ...copies, hers: laid.body }, changed)) return { there: newest };
  const earlier = [madeFrom, ...lost.map(({ body }) => body)];
  return { body: kind.overNewest?.(laid.body, newest, earlier) ?? laid.body, isEdit: true, over };
}

/** Asks her where somebody else has filled in what was planned. Else hers goes as it is, also without a copy. */
async function askOrFillIn(
  trip: Trip,
  kind: RecordKind,
  row: RecordRow,
  { hers, madeFrom, newest }: KnownCopies,
): Promise<Step<Going>> {
  const question = newest && (await askAboutOther(trip, kind, row, newest));
  return question ? { ends: question } : { body: hers, isEdit: !!madeFrom };
}
