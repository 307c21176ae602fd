// An edit may wait for days, and the server's record moves on meanwhile. What she changed is laid over the newest
// copy, so that it undoes nothing else.
import { isAadhaarNumber } from '@/server/aadhaar';

import { isAlike, isNothing } from './alike';
import { ApprovalLevel, RecordStatus } from './chain';
import type { AnyRecord, RecordKind } from './kinds';

/** These describe the request, not the record. */
const fixedForAll = [
  ...['id', 'modeId', 'modeName', 'statusId', 'requestTypeId', 'priority', 'rejectReason'],
  ...['entryDate', 'createdBy', 'isWorkForOther', 'workForUserCode', 'workingReasonOnbehalfOthers'],
];

/** A listed record under the keys of its request. */
export const echoOf = (kind: RecordKind, listed: AnyRecord): AnyRecord => ({
  ...listed,
  ...kind.echo?.(listed),
});

/** The keys of a request in which it differs from the record that it was made from. */
export function changedKeys(kind: RecordKind, body: AnyRecord, madeFrom: AnyRecord): string[] {
  const then = echoOf(kind, madeFrom);
  // A form shows the clear number in the place of its cipher.
  const isShownNumber = (name: string) =>
    !!kind.aadhaar?.includes(name) && isAadhaarNumber(body[name]) && isAlike(body[name], then.aadharNo);
  return Object.keys(body).filter((name) => !isAlike(body[name], then[name]) && !isShownNumber(name));
}

const isFixed = (kind: RecordKind, name: string) =>
  fixedForAll.includes(name) || !!kind.fixed?.includes(name);

/** The server's value, written as she would have sent it. */
function inPlaceOf(own: unknown, value: unknown): unknown {
  if (isAlike(own, value)) return own;
  return typeof own === 'string' && typeof value === 'number' ? String(value) : value;
}

/** One list of rows: as she has it, had it when unanswered requests went out, and as it was `sent` in those. */
type Lists = Record<'own' | 'then' | 'now' | 'sent', AnyRecord[]> & { typed: AnyRecord[][] };

/** Her rows, with what others have added, changed and taken out between `then` and `now`. */
function rowsOver(key: string, { own, then, now, sent, typed }: Lists): AnyRecord[] {
  // What an unanswered request changed stays hers, also where she has since changed it back.
  const hers = [own, ...typed];
  const isNumbered = (row: AnyRecord) => !isNothing(row[key]);
  const twinIn = (rows: AnyRecord[], row: AnyRecord) =>
    isNumbered(row) ? rows.find((one) => isAlike(one[key], row[key])) : undefined;
  // Rows that went out without a number come back with one, and cannot be told from those of others.
  const mayBeHers = (row: AnyRecord) => ![...then, ...sent].every(isNumbered) && !twinIn(sent, row);
  const added = now.filter(
    (row) => isNumbered(row) && !twinIn(then, row) && !twinIn(hers.flat(), row) && !mayBeHers(row),
  );
  const gone = then.filter((row) => isNumbered(row) && !twinIn(now, row));
  // A server may number all rows anew at a save: then none of hers can be found, and hers stand.
  const isRenumbered =
    gone.length > 0 && gone.length === then.length && now.some((row) => !twinIn(then, row));
  if (isRenumbered || !now.every(isNumbered)) return own;

  const kept = own.flatMap<AnyRecord>((row) => {
    const [before, newest] = [twinIn(then, row), twinIn(now, row)];
    if (!before) return row;
    const versions = hers.map((rows) => twinIn(rows, row));
    if (!newest) return versions.every((one) => isAlike(one, before)) ? [] : row;
    const isLeftAlone = (name: string) => versions.every((one) => isAlike(one?.[name], before[name]));
    const fields = Object.entries(row).map(([name, value]) => [
      name,
      name in newest && isLeftAlone(name) ? inPlaceOf(value, newest[name]) : value,
    ]);
    return Object.fromEntries(fields) as AnyRecord;
  });
  // As the server will list them: hers come last.
  const place = kept.findLastIndex((row) => twinIn(then, row)) + 1;
  return [...kept.slice(0, place), ...added, ...kept.slice(place)];
}

interface Copies {
  madeFrom: AnyRecord;
  newest: AnyRecord;
  /** Its earlier requests, which may have arrived. */
  unanswered?: readonly AnyRecord[];
  /** What she had typed for each of them. */
  typed?: readonly AnyRecord[];
}

/** The request with its own keys, in which the values that she left alone are the newest. */
export function overNewest(
  kind: RecordKind,
  body: AnyRecord,
  changed: readonly string[],
  { madeFrom, newest, unanswered = [], typed = [] }: Copies,
): AnyRecord {
  const [then, now] = [echoOf(kind, madeFrom), echoOf(kind, newest)];
  const valueOf = (name: string, own: unknown) => {
    if (isFixed(kind, name) || !(name in now)) return own;
    if (!changed.includes(name)) {
      const isNumber = kind.aadhaar?.includes(name) && isAadhaarNumber(now.aadharNo);
      return inPlaceOf(own, isNumber ? now.aadharNo : now[name]);
    }
    const key = kind.rows?.[name];
    if (!key || !Array.isArray(own) || !Array.isArray(now[name])) return own;
    const rowsOf = (record: AnyRecord) => (Array.isArray(record[name]) ? (record[name] as AnyRecord[]) : []);
    return rowsOver(key, {
      own: rowsOf(body),
      then: rowsOf(then),
      now: rowsOf(now),
      sent: unanswered.flatMap(rowsOf),
      typed: typed.map(rowsOf),
    });
  };
  const laid = Object.fromEntries(Object.entries(body).map(([name, own]) => [name, valueOf(name, own)]));
  // An edit made while the one before was on its way stands on that request.
  return kind.overNewest?.(laid, newest, [madeFrom, ...unanswered]) ?? laid;
}

/** Whether the server's record shows all her changes already. */
export function hasArrived(
  kind: RecordKind,
  body: AnyRecord,
  changed: readonly string[],
  newest: AnyRecord,
): boolean {
  const now = echoOf(kind, newest);
  const own = changed.filter((name) => !isFixed(kind, name));
  // A correction is sent to take the rejection away, too.
  const isRejected = Number(newest.statusId) === RecordStatus.Rejected;
  return !isRejected && own.length > 0 && own.every((name) => isAlike(body[name], now[name]));
}

/** Whether a record was approved after she opened it: her edit would take that approval back. */
export function wasApprovedSince(madeFrom: AnyRecord, newest: AnyRecord): boolean {
  const [then, now] = [Number(madeFrom.approvedLevelId), Number(newest.approvedLevelId)];
  if (now === then) return false;
  const approvedOnce: number[] = [ApprovalLevel.ApprovedByKorvelSathi, ApprovalLevel.PendingUcf];
  return now === ApprovalLevel.FullyApproved || (!!then && approvedOnce.includes(now));
}
