// Lists that a screen was handed show what became of their records since: after a decision whose answer was lost, or
// that somebody else made first.
import { useEffect, useMemo, useState } from 'react';

import { subscribe } from '@/base/events';

import type { RecordModeEntry } from './chain';
import type { AnyRecord } from './kinds';
import { latestKnown } from './shown';

const ownId = (row: object) => (row as AnyRecord).id;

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
        const now = times >= 0 && mode && latestKnown(mode, idOf(row));
        return now ? { ...row, ...now, id: ownId(row) } : row;
      }),
    [mode, handed, idOf, times],
  );
}
