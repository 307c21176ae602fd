// Looks on the server what became of a decision, or of another request that is sent at once or not at all: its answer
// was lost, or somebody else was first. Of a record that waits on the phone, `attempts.ts` finds that out.
import { publish } from '@/base/events';
import { t, text } from '@/base/texts';
import { dataOf, isOk } from '@/server/api';
import { replaceServerCopies, serverCopyOf } from '@/store/road';

import { ownerOf } from './acting';
import { isAlike } from './alike';
import { isRejected, stepOf } from './chain';
import { asWhole, type AnyRecord, type RecordKind } from './kinds';
import { listWith } from './lists';
import { ofDecision, readRecord, rowOf } from './rows';

/**
 * The record as the server has it now; nothing where that does not tell. A list with only some of the records may lack
 * this one, and leaves an older copy of it on the phone: then this one alone is requested.
 */
export async function readAgain(
  kind: RecordKind,
  record: AnyRecord,
  worker: string,
): Promise<AnyRecord | undefined> {
  const whole = asWhole(kind);
  if (kind.one) {
    const owner = ownerOf(kind);
    const reply = await kind.one(record);
    const now = isOk(reply) ? dataOf<AnyRecord>(reply) : undefined;
    if (now) await replaceServerCopies(kind, null, [rowOf(kind, now, owner)], Date.now());
    return now;
  }
  if (whole.partial || !whole.list || (await listWith(whole, record, worker).refresh())) return undefined;
  const row = await serverCopyOf(kind, Number(record.id));
  return row && readRecord(row.json);
}

const looksAgain = text('The server did not answer. The app looks again in a minute and tells you.');
const unknown = text('The server did not answer. It is not known whether it has done this.');

/**
 * Finds out whether the server has done what it did not answer: now, or in a minute, when she is told. `look` gives
 * nothing where it cannot tell.
 */
export async function findOut(
  look: () => Promise<boolean | undefined>,
  done: string,
  notDone: string,
): Promise<{ isDone: boolean; message: string }> {
  if (await look()) return { isDone: true, message: t(done) };
  publish('LOOK_LATER', async () => {
    const isDone = await look();
    return t(isDone === undefined ? unknown : isDone ? done : notDone);
  });
  return { isDone: false, message: t(looksAgain) };
}

/**
 * What became of a record between two readings: a decision, or a correction, behind which nobody can tell whether there
 * was one before it; nothing where it stands as it did.
 */
export function fateBetween(
  before: AnyRecord,
  now: AnyRecord,
  isSame = isAlike,
): 'approve' | 'reject' | 'corrected' | undefined {
  // Not every reading tells how far a record has come.
  const same = (name: string) => !(name in now) || Number(before[name] ?? 0) === Number(now[name] ?? 0);
  if (same('statusId') && same('approvedLevelId')) {
    // Corrected after a rejection, it waits as it did before. No list has to tell when a record was changed.
    const isNew = (name: string) =>
      name in before && !ofDecision.test(name) && !isSame(before[name], now[name]);
    return Object.keys(now).some(isNew) ? 'corrected' : undefined;
  }
  if (isRejected(now)) return 'reject';
  return stepOf(now) < stepOf(before) ? 'corrected' : 'approve';
}
