// An edit may wait for days, and the server's record moves on meanwhile. What she changed is laid over the newest
// copy, so that it undoes nothing else.
import { isAadhaarNumber } from '@/server/aadhaar';

import { isAlike } from './alike';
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

/** The request with its own keys, in which the values that she left alone are the newest. */
export function overNewest(
  kind: RecordKind,
  body: AnyRecord,
  changed: readonly string[],
  newest: AnyRecord,
): AnyRecord {
  const now = echoOf(kind, newest);
  const valueOf = (name: string, own: unknown) => {
    if (changed.includes(name) || isFixed(kind, name) || !(name in now)) return own;
    const isNumber = kind.aadhaar?.includes(name) && isAadhaarNumber(now.aadharNo);
    const value = isNumber ? now.aadharNo : now[name];
    if (isAlike(own, value)) return own;
    return typeof own === 'string' && typeof value === 'number' ? String(value) : value;
  };
  return Object.fromEntries(Object.entries(body).map(([name, own]) => [name, valueOf(name, own)]));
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
