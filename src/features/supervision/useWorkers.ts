import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useRef, useState } from 'react';

import { endActing } from '@/records/acting';
import { RoleId } from '@/records/chain';
import { getKorvelList } from '@/records/workers';
import { store, type Worker } from '@/state';

import type { Person } from './people';

/** A block supervisor sees the workers of the Korvel Sathi whom she picked; everybody else her own. */
const korvelSathi = () => {
  const { loginData, korvelSathiSelected } = store.getState().auth;
  return loginData?.roleId === RoleId.BAF ? korvelSathiSelected : undefined;
};

/**
 * The workers whom a supervisor can pick, fetched anew whenever the list comes to the front. Here she stops
 * acting for the one whom she picked before.
 */
export function useWorkers(given: readonly Worker[] | undefined, approval = false) {
  const [found, setFound] = useState<{ workers: readonly Worker[]; message?: string } | undefined>(
    given && { workers: given },
  );
  const [loading, setLoading] = useState(!given);
  const isFresh = useRef(!!given);

  const refresh = useCallback(async () => {
    setLoading(true);
    const sathi = korvelSathi();
    const { workers, message } = await getKorvelList(sathi);
    // She may have records of her own that wait for the block.
    setFound({ workers: approval && sathi ? [...workers, sathi] : workers, message });
    setLoading(false);
  }, [approval]);

  useFocusEffect(
    useCallback(() => {
      endActing();
      if (!isFresh.current) void refresh();
      isFresh.current = false;
    }, [refresh]),
  );
  return { records: (found?.workers ?? []) as readonly Person[], loading, problem: found?.message, refresh };
}
