import { useEffect, useMemo, useState } from 'react';

import type { AnyRecord, RecordKind } from '@/records/kinds';
import { whenRecordsChange } from '@/records/lists';
import { keepReason } from '@/records/reason';
import { listed, type Listed } from '@/records/rows';
import { isEditHere, standingOf, whyItWaits, type Standing } from '@/records/standing';
import { countActions, store } from '@/state';
import { byKey, countRows, visibleRow, type RecordRow } from '@/store/road';

import { takeOverOlderRows } from './olderRows';
import { waitingRecords } from './upload';

export interface KindCounts {
  syncCount: number;
  notSyncCount: number;
  totalCount: number;
}

/** A record that the server does not have yet, or not as the user has changed it. */
export interface WaitingRecord {
  kind: RecordKind;
  rowKey: number;
  /** The worker whose record it is. */
  owner: string;
  ownerName?: string;
  enteredAt: Date;
  /** The record itself; missing where the row's text cannot be read. */
  record?: Listed<AnyRecord>;
  /** Why the server refused it, as it is kept: see reason.ts. */
  refusal?: string;
  standing: Standing;
  /** The server has an earlier state of the record. */
  isEdit: boolean;
}

/** Whether a record is still to be sent: one that she has decided to leave as it is stays on the phone. */
export const isDue = ({ standing }: Pick<WaitingRecord, 'standing'>): boolean => standing !== 'stays';

interface Held {
  user: string;
  counts: ReadonlyMap<RecordKind, KindCounts>;
  waiting: readonly WaitingRecord[];
}

export function waitingOf(kind: RecordKind, row: RecordRow): WaitingRecord {
  const why = whyItWaits(kind, row);
  return {
    kind,
    record: listed<AnyRecord>(row),
    rowKey: row.rowKey,
    owner: row.userCode,
    ownerName: row.ownerName ?? undefined,
    enteredAt: row.createdAt,
    refusal: why && keepReason(why),
    standing: standingOf(kind, row),
    isEdit: isEditHere(row),
  };
}

/** What a user has entered and the server is still to get, but for what she has decided to leave. */
export const dueRecords = async (kinds: readonly RecordKind[], user: string): Promise<WaitingRecord[]> =>
  (await waitingRecords(kinds, user)).map(({ kind, row }) => waitingOf(kind, row)).filter(isDue);

/** A change of one record, or without a key of any number of its kind. */
interface Change {
  kind: RecordKind;
  rowKey?: number;
}

/** Reads again only what has changed: an upload changes hundreds of rows, one after the other. */
async function readChanged(
  before: readonly WaitingRecord[],
  changes: readonly Change[],
  user: string,
): Promise<readonly WaitingRecord[]> {
  const whole = [...new Set(changes.filter(({ rowKey }) => !rowKey).map(({ kind }) => kind))];
  let waiting = before.filter(({ kind }) => !whole.includes(kind));
  waiting.push(...(await waitingRecords(whole, user)).map(({ kind, row }) => waitingOf(kind, row)));
  for (const { kind, rowKey } of changes) {
    if (!rowKey || whole.includes(kind)) continue;
    const row = await visibleRow(kind, rowKey, user);
    waiting = waiting.filter((one) => one.kind !== kind || ![rowKey, row?.rowKey].includes(one.rowKey));
    if (row?.sync_status === 0) waiting.push(waitingOf(kind, row));
  }
  return waiting.sort((one, other) => byKey(one.rowKey, other.rowKey));
}

async function read(
  kinds: readonly RecordKind[],
  user: string,
  before: readonly WaitingRecord[],
  changes: readonly Change[],
): Promise<Held> {
  const [counts, waiting] = await Promise.all([
    countRows(kinds, { worker: null, user }),
    readChanged(before, changes, user),
  ]);
  return {
    user,
    counts: new Map(
      counts.map(({ copies, unsent }, place) => {
        const kind = kinds[place] as RecordKind;
        const due = unsent - waiting.filter((one) => one.kind === kind && !isDue(one)).length;
        return [kind, { syncCount: copies, notSyncCount: due, totalCount: copies + unsent }];
      }),
    ),
    waiting,
  };
}

function tellProfileTotals({ counts }: Held): void {
  for (const [{ mode }, { totalCount }] of counts) {
    const { profilesRegCount, anmsRegCount } = store.getState().master;
    if (mode?.key === 'profile' && totalCount !== profilesRegCount)
      store.dispatch(countActions.getProfileRegCount(totalCount));
    if (mode?.key === 'anmProfile' && totalCount !== anmsRegCount)
      store.dispatch(countActions.getAnmRegCount(totalCount));
  }
}

/** What the phone holds of each kind, and what of it waits; followed while the screen is open. */
export function useWaiting(all: readonly RecordKind[], user: string): Held | undefined {
  const kinds = useMemo(() => all.filter(({ save }) => save), [all]);
  const [held, setHeld] = useState<Held>();
  useEffect(() => {
    let open = true;
    // Until everything has been read once, a change of one kind would make it look as if no other waited.
    let reading = true;
    let waiting: readonly WaitingRecord[] = [];
    const changes: Change[] = [];
    const changed = async (...more: Change[]) => {
      changes.push(...more);
      if (reading) return;
      reading = true;
      while (open && changes.length > 0) {
        const taken = changes.splice(0);
        const now = await read(kinds, user, waiting, taken).catch(console.warn);
        if (!now) {
          // The next change reads these rows, too.
          changes.push(...taken);
          break;
        }
        waiting = now.waiting;
        if (!open) break;
        setHeld(now);
        tellProfileTotals(now);
      }
      reading = false;
    };
    const readAll = () => {
      reading = false;
      return changed(...kinds.map((kind) => ({ kind })));
    };
    void takeOverOlderRows(kinds, user).catch(console.warn).then(readAll);
    const stops = kinds.map((kind) => whenRecordsChange(kind, (rowKey) => void changed({ kind, rowKey })));
    return () => {
      open = false;
      for (const stop of stops) stop();
    };
  }, [kinds, user]);
  return held?.user === user ? held : undefined;
}
