// How a record stands after a decision whose answer was lost, or that somebody else made first.
import { useEffect, useMemo, useState } from 'react';

import { publish, subscribe } from '@/base/events';
import { t, text } from '@/base/texts';
import { dataOf, isOk } from '@/server/api';
import { replaceServerCopies, visibleRow } from '@/store/road';

import { ownerOf } from './acting';
import { isAlike } from './alike';
import { isRejected, stepOf, type RecordModeEntry } from './chain';
import { asWhole, type AnyRecord, type RecordKind } from './kinds';
import { listWith } from './lists';
import { readRecord, rowOf } from './rows';

const known = new Map<string, AnyRecord>();
const nameOf = ({ modeId }: RecordModeEntry, id: unknown) => `${modeId}/${String(id)}`;
const ownId = (row: object) => (row as AnyRecord).id;

/** Notes how a record stands by now: lists that were handed over before show it. */
export function noteStanding(mode: RecordModeEntry, record: AnyRecord, now: AnyRecord): void {
  known.set(nameOf(mode, record.id), now);
  publish('SERVER_CHANGED', undefined);
}

/** Forgets these notes: whoever asks the server anew, or signs out, gets the records as they are now. */
export const forgetStandings = (): void => known.clear();

/**
 * Records that a list was handed for a decision, as they stand by now. `idOf` tells the record of a row that has an id
 * of its own, as a month: it has to stand outside the component.
 */
export function useAsTheyStand<Row extends object>(
  mode: RecordModeEntry | undefined,
  handed: readonly Row[],
  idOf: (row: Row) => unknown = ownId,
): readonly Row[] {
  const [times, setTimes] = useState(0);
  useEffect(() => subscribe('SERVER_CHANGED', () => setTimes((before) => before + 1)), []);
  return useMemo(
    () =>
      handed.map((row) => {
        const now = times >= 0 && mode && known.get(nameOf(mode, idOf(row)));
        return now ? { ...row, ...now, id: ownId(row) } : row;
      }),
    [mode, handed, idOf, times],
  );
}

/**
 * The record as the server has it now; nothing where that does not tell. A list with only some of the records may lack
 * this one, and leaves an older copy of it on the phone: then the server is asked for this one alone.
 */
export async function readAgain(
  kind: RecordKind,
  record: AnyRecord,
  worker: string,
): Promise<AnyRecord | undefined> {
  const whole = asWhole(kind);
  if (kind.one) {
    const reply = await kind.one(record);
    const now = isOk(reply) ? dataOf<AnyRecord>(reply) : undefined;
    if (now) await replaceServerCopies(kind, null, [rowOf(kind, now, ownerOf(kind))], Date.now());
    return now;
  }
  if (whole.partial || !whole.list || (await listWith(whole, record, worker).refresh())) return undefined;
  const row = await visibleRow(kind, Number(record.id), '');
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
): 'approve' | 'reject' | 'corrected' | undefined {
  const same = (name: string) => Number(before[name] ?? 0) === Number(now[name] ?? 0);
  if (same('statusId') && same('approvedLevelId')) {
    // Corrected after a rejection, it waits as it did before.
    const isDated = before.modifiedOn && now.modifiedOn;
    return isDated && !isAlike(before.modifiedOn, now.modifiedOn) ? 'corrected' : undefined;
  }
  if (isRejected(now)) return 'reject';
  return stepOf(now) < stepOf(before) ? 'corrected' : 'approve';
}
