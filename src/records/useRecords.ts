import { useCallback, useEffect, useState } from 'react';

import { isConnectedToInternet } from '@/server/network';

import { ownerOf, useActing } from './acting';
import type { AnyRecord, RecordKind } from './kinds';
import { listRecords, refreshList, whenRecordsChange } from './lists';
import type { Listed } from './rows';

export interface Records<Rec extends object> {
  records: readonly Listed<Rec>[];
  /** The phone's own records are still being read, or newer ones are on their way. */
  loading: boolean;
  /** Why the server's records did not come; those of the phone are shown. */
  problem?: string;
  refresh: () => void;
}

/**
 * The records of the worker for whom the user acts, as this phone holds them, and whatever changes in them while
 * the screen is open; nothing until they are read. `match` names looked-up columns, as { familyId: 5 }.
 */
export function useHeldRecords<Rec extends object>(
  kind: RecordKind<Rec>,
  match?: AnyRecord,
): readonly Listed<Rec>[] | undefined {
  const asked = JSON.stringify([ownerOf(kind, useActing()), match ?? {}]);
  const [held, setHeld] = useState<{ asked: string; records: readonly Listed<Rec>[] }>();

  useEffect(() => {
    let open = true;
    const read = () => {
      listRecords(kind, JSON.parse(asked)[1])
        .then((records) => open && setHeld({ asked, records }))
        .catch(console.warn);
    };
    read();
    const stop = whenRecordsChange(kind, read);
    return () => {
      open = false;
      stop();
    };
  }, [kind, asked]);

  // What was read for another worker is never shown as this one's.
  return held?.asked === asked ? held.records : undefined;
}

const none: readonly never[] = [];

/** The same, and then what the server has. */
export function useRecords<Rec extends object>(kind: RecordKind<Rec>, match?: AnyRecord): Records<Rec> {
  const worker = ownerOf(kind, useActing());
  const held = useHeldRecords(kind, match);
  const [times, setTimes] = useState(0);
  const [fetched, setFetched] = useState<{ worker: string; times: number; problem?: string }>();

  useEffect(() => {
    let open = true;
    const fetchList = async () => {
      const problem = (await isConnectedToInternet()) ? await refreshList(kind, worker) : undefined;
      if (open) setFetched({ worker, times, problem });
    };
    void fetchList();
    return () => {
      open = false;
    };
  }, [kind, worker, times]);

  const isFetched = fetched?.worker === worker && fetched.times === times;
  return {
    records: held ?? none,
    loading: !held || !isFetched,
    problem: isFetched ? fetched.problem : undefined,
    refresh: useCallback(() => setTimes((before) => before + 1), []),
  };
}
