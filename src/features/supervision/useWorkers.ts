import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useRef, useState } from 'react';

import { useLoading } from '@/components/frames/Loader';
import { endActing } from '@/records/acting';
import { getKorvelList } from '@/records/workers';
import { store, type Worker } from '@/state';

import type { Person } from './people';

/**
 * The workers whom a supervisor can pick: her own, or those of the Korvel Sathi whom she picked. They are
 * fetched anew whenever the list comes to the front. Here she stops acting for the last one.
 */
export function useWorkers(given: readonly Worker[] | undefined, approval = false) {
  const [found, setFound] = useState<{ workers: readonly Worker[]; message?: string } | undefined>(
    given && { workers: given },
  );
  const [loading, during] = useLoading();
  const isFresh = useRef(!!given);

  const refresh = useCallback(
    () =>
      void during(async () => {
        const sathi = store.getState().auth.korvelSathiSelected;
        const { workers, message } = await getKorvelList(sathi);
        setFound((known) => {
          // A failed load keeps the workers that are already shown.
          if (message && workers.length === 0 && known) return { ...known, message };
          // She may have records of her own that wait for the block.
          return { workers: approval && sathi ? [...workers, sathi] : workers, message };
        });
      }),
    [approval, during],
  );

  useFocusEffect(
    useCallback(() => {
      endActing();
      if (!isFresh.current) refresh();
      isFresh.current = false;
    }, [refresh]),
  );
  const records = (found?.workers ?? []) as readonly Person[];
  return { records, loading: loading || !found, problem: found?.message, refresh };
}
