import { useEffect, useMemo, useState } from 'react';

import { isInDoubt } from '@/records/attempts';
import type { AnyRecord, RecordKind } from '@/records/kinds';
import { whenRecordsChange } from '@/records/lists';
import { listed, type Listed } from '@/records/rows';
import { countRows, firstPhoneKey } from '@/store/road';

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
  enteredAt: Date;
  /** Nothing where its text cannot be read. */
  record?: Listed<AnyRecord>;
  /** Why the server refused it, as it is kept: see reason.ts. */
  refusal?: string;
  /** Only the user can tell whether the server has it already. */
  inDoubt: boolean;
  /** The server knows it as it was before. */
  isEdit: boolean;
}

interface Held {
  user: string;
  counts: ReadonlyMap<RecordKind, KindCounts>;
  waiting: readonly WaitingRecord[];
}

async function read(kinds: readonly RecordKind[], user: string): Promise<Held> {
  const [counts, rows] = await Promise.all([countRows(kinds, null, user), waitingRecords(kinds, user)]);
  return {
    user,
    counts: new Map(
      counts.map(({ copies, unsent }, place) => [
        kinds[place] as RecordKind,
        { syncCount: copies, notSyncCount: unsent, totalCount: copies + unsent },
      ]),
    ),
    waiting: rows.map(({ kind, row }) => {
      const record = listed<AnyRecord>(row);
      return {
        kind,
        record,
        rowKey: row.rowKey,
        enteredAt: row.createdAt,
        refusal: row.refusal ?? undefined,
        inDoubt: isInDoubt(kind, row),
        isEdit: row.rowKey < firstPhoneKey,
      };
    }),
  };
}

/** What the phone holds of each kind, and what of it waits; followed while the screen is open. */
export function useWaiting(all: readonly RecordKind[], user: string): Held | undefined {
  const kinds = useMemo(() => all.filter(({ save }) => save), [all]);
  const [held, setHeld] = useState<Held>();
  useEffect(() => {
    let open = true;
    let reading = false;
    let again = false;
    // An upload changes row after row: while one reading runs, one more is enough.
    const follow = async () => {
      again = true;
      if (reading) return;
      reading = true;
      while (open && again) {
        again = false;
        const now = await read(kinds, user).catch(console.warn);
        if (open && now) setHeld(now);
      }
      reading = false;
    };
    void takeOverOlderRows(kinds, user).catch(console.warn).then(follow);
    const stops = kinds.map((kind) => whenRecordsChange(kind, () => void follow()));
    return () => {
      open = false;
      for (const stop of stops) stop();
    };
  }, [kinds, user]);
  return held?.user === user ? held : undefined;
}
