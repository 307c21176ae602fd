import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useMemo } from 'react';

import { endActing } from '@/records/acting';
import { useAnswer } from '@/records/asking';
import { defineQuestion } from '@/records/questions';
import { getKorvelList } from '@/records/workers';
import { useAppSelector, type Worker } from '@/state';

import type { Person } from './people';

const workersOf = defineQuestion(
  async (sathi: Worker | undefined) => {
    const found = await getKorvelList(sathi);
    // A failed load keeps the workers that are already shown.
    if (found.message && found.workers.length === 0) throw new Error(found.message);
    return found;
  },
  { own: true },
);

/**
 * The workers whom a supervisor can pick: her own, or those of the Korvel Sathi whom she picked. They are
 * fetched anew whenever the list comes to the front. Here she stops acting for the last one.
 */
export function useWorkers(given: readonly Worker[] | undefined, approval = false) {
  const sathi = useAppSelector(({ auth }) => auth.korvelSathiSelected);
  const { answer, loading, problem, refresh } = useAnswer(workersOf(sathi), {
    known: given && { workers: given },
  });
  useFocusEffect(useCallback(() => endActing(), []));
  const records = useMemo(
    // She may have records of her own that wait for the block.
    () => [...(answer?.workers ?? []), ...(answer && approval && sathi ? [sathi] : [])] as readonly Person[],
    [answer, approval, sathi],
  );
  return { records, loading, problem: problem ?? answer?.message, refresh };
}
