import { useCallback, useEffect, useRef, useState } from 'react';

import type { ListedRecord } from './declaration';
import { keyOf } from './texts';

interface Press<Row> {
  pressed: Row;
  key: string;
  then: (row: Row) => void;
  /** The newer rows have come, or will not. */
  isDue?: true;
}

/**
 * Has a press on a row wait while the rows may be older than her last save: begun on the older one, her next save would
 * undo it. `renew` gives nothing where they are new.
 */
export function useNewestRow<Row extends ListedRecord>(
  rows: readonly Row[],
  renew?: () => Promise<unknown> | undefined,
) {
  const [waiting, setWaiting] = useState<Press<Row>>();
  const done = useRef<Press<Row>>(undefined);
  useEffect(() => {
    if (!waiting?.isDue || waiting === done.current) return;
    done.current = waiting;
    // A row without an id is known by its place, which changes where one above it has gone.
    const { pressed, key } = waiting;
    const row = rows.includes(pressed) ? pressed : rows.find((one, place) => keyOf(one, place) === key);
    if (row) waiting.then(row);
  }, [waiting, rows]);

  const onNewest = useCallback(
    (then: (row: Row) => void) => (row: Row) => {
      const place = rows.indexOf(row);
      const coming = place >= 0 ? renew?.() : undefined;
      if (!coming) return then(row);
      const press = { pressed: row, key: keyOf(row, place), then };
      setWaiting(press);
      void coming.finally(() => setWaiting((now) => (now === press ? { ...press, isDue: true } : now)));
    },
    [rows, renew],
  );
  const stopWaiting = useCallback(() => setWaiting(undefined), []);
  return { isWaiting: !!waiting && !waiting.isDue, stopWaiting, onNewest };
}
