// What was decided on a record, or filled in, while she corrected it: she is to read that before her edit goes.
import { isAadhaarNumber } from '@/server/aadhaar';

import { isAlike, isGroup, isLeftAsWas, isNothing, isOpen } from './alike';
import { asRequest, isFixed, rowsOfAll, writtenAnew, type Copies } from './answers';
import { beginsWithBlock, isDecided, isRejected, rejectRemark, stepOf } from './chain';
import type { AnyRecord, RecordKind } from './kinds';
import { withoutDecision } from './rows';
import { rowsIn, rowUnder } from './sameRows';

/**
 * What was decided on a record, for her to read before her edit goes: an approval or a rejection. Any save takes a
 * decision back, so one that comes after another save is a new one, whatever its remark.
 */
export const decisionOn = (record: AnyRecord): string =>
  [
    Number(record.approvedLevelId) || 0,
    ...(isRejected(record) ? [rejectRemark(record) ?? ''] : []),
    record.entryDate ?? '',
  ].join('/');

/**
 * What was decided after she opened a record. Her edit would take that back. `role`: hers, where the record is her own.
 */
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

/**
 * The rows that she has changed or taken out, and on which somebody has decided since she began, as on one day of a
 * plan. The server keeps them as they were decided.
 */
export const rowsDecidedSince = (kind: RecordKind, copies: Copies): AnyRecord[] =>
  Object.keys(kind.rows ?? {}).flatMap((name) => {
    if (!Array.isArray(copies.hers[name])) return [];
    return rowsOfAll(kind, name, copies).flatMap(({ hers, opened, began, newest }) => {
      const isThere = (one?: AnyRecord) => !!hers && !!one && isLeftAsWas(withoutDecision(hers), one);
      const isDecidedSince = newest && isDecided(newest) && opened && !isDecided(opened);
      return isDecidedSince && ![opened, began, newest].some(isThere) ? [newest] : [];
    });
  });

/**
 * Whether nothing is left of an edit but rows that were decided since, as days of a plan that was approved whole. They
 * stay as they are, and any save would take back what was decided on the whole.
 */
export function isOnlyOfDecided(kind: RecordKind, copies: Copies, changed: readonly string[]): boolean {
  const decided = rowsDecidedSince(kind, copies);
  const { hers } = copies;
  const newest = asRequest(kind, copies.newest);
  const isThere = (name: string) => {
    const [key, herRows, newestRows] = [kind.rows?.[name], rowsIn(hers, name), rowsIn(newest, name)];
    if (!key) return isAlike(hers[name], newest[name]);
    const isSettled = (row: AnyRecord) => !!rowUnder(key, decided, row);
    return (
      herRows.every((row) => isSettled(row) || isLeftAsWas(row, rowUnder(key, newestRows, row))) &&
      newestRows.every((row) => isSettled(row) || !!rowUnder(key, herRows, row))
    );
  };
  return decided.length > 0 && changed.every(isThere);
}

/**
 * Whether a profile that read so `before` is another person's by now, as these fields of it tell: a post can get
 * somebody else. `hers`: what she has sent and typed herself.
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
