// Lists that a screen was handed show what became of their records since: after a decision whose answer was lost, or
// that somebody else made first.
import { useEffect, useMemo, useState } from 'react';

import { publish, subscribe } from '@/base/events';

import type { RecordModeEntry } from './chain';
import type { AnyRecord } from './kinds';

const known = new Map<string, AnyRecord>();
const noteName = ({ modeId }: RecordModeEntry, id: unknown) => `${modeId}/${String(id)}`;
const ownId = (row: object) => (row as AnyRecord).id;

/** The records that an approver was handed, as they stood at that time. */
const handedOver = new Map<string, { record: AnyRecord; at: number }>();

/** Notes what an approver is handed: she decides on that, whatever becomes of it meanwhile. */
export function noteHanded(mode: RecordModeEntry, records: readonly AnyRecord[]): void {
  for (const record of records) handedOver.set(noteName(mode, record.id), { record, at: Date.now() });
}

/** What an approver knows of a record, and since when. */
export const handedOf = (mode: RecordModeEntry, { id }: AnyRecord) => handedOver.get(noteName(mode, id));

export const forgetHanded = (mode: RecordModeEntry, { id }: AnyRecord): void =>
  void handedOver.delete(noteName(mode, id));

/** Notes how a record stands by now: lists that were handed over before show it. */
export function noteStanding(mode: RecordModeEntry, record: AnyRecord, now: AnyRecord): void {
  known.set(noteName(mode, record.id), now);
  if (handedOf(mode, record)) noteHanded(mode, [{ ...now, id: record.id }]);
  publish('SERVER_CHANGED', undefined);
}

/** Forgets these notes: whoever asks the server anew, or signs out, gets the records as they are now. */
export function forgetStandings(): void {
  known.clear();
  handedOver.clear();
}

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
        const now = times >= 0 && mode && known.get(noteName(mode, idOf(row)));
        return now ? { ...row, ...now, id: ownId(row) } : row;
      }),
    [mode, handed, idOf, times],
  );
}
