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
 * The records of the worker for whom the user acts: at once what the phone holds, then what the server has,
 * and whatever changes while the list is open. `match` names looked-up columns, as { familyId: 5 }.
 */
export function useRecords<Rec extends object>(kind: RecordKind<Rec>, match?: AnyRecord): Records<Rec> {
  const worker = ownerOf(kind, useActing());
  const asked = JSON.stringify([worker, match ?? {}]);
  const [held, setHeld] = useState<{ asked: string; records: readonly Listed<Rec>[] }>();
  const [times, setTimes] = useState(0);
  const [fetched, setFetched] = useState<{ asked: string; times: number; problem?: string }>();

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

  useEffect(() => {
    let open = true;
    const fetchList = async () => {
      const problem = (await isConnectedToInternet()) ? await refreshList(kind, worker) : undefined;
      if (open) setFetched({ asked, times, problem });
    };
    void fetchList();
    return () => {
      open = false;
    };
  }, [kind, worker, asked, times]);

  // What was read for another worker is never shown as this one's.
  const isHeld = held?.asked === asked;
  const isFetched = fetched?.asked === asked && fetched.times === times;
  return {
    records: isHeld ? held.records : [],
    loading: !isHeld || !isFetched,
    problem: isFetched ? fetched.problem : undefined,
    refresh: useCallback(() => setTimes((before) => before + 1), []),
  };
}
