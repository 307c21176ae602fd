import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useMemo } from 'react';

import { endActing } from '@/records/acting';
import { isWorker, RoleId } from '@/records/chain';
import { defineQuery } from '@/records/queries';
import { useHeldRecords, useRecords } from '@/records/useRecords';
import { useServerQuery } from '@/records/useServerQuery';
import { getKorvelList } from '@/records/workers';
import { useAppSelector, type Worker } from '@/state';

import { anmProfile, korvelProfile } from '../profile/kinds';

import type { Person } from './people';
import { urbanPeople } from './urbanPeople';

const workersOf = defineQuery(
  async (sathi: Worker | undefined) => {
    const found = await getKorvelList(sathi);
    // A failed load keeps the workers that are already shown.
    if (found.message && found.workers.length === 0) throw new Error(found.message);
    return found;
  },
  { own: true },
);

const asPeople = (records: readonly object[] = []) => records as readonly Person[];

/** The profiles that she has not sent yet stand first, each in place of the server's. */
function withUnsent(workers: readonly Person[], held: readonly Person[], own?: string, sathi?: Worker) {
  const unsent = held.filter(
    ({ sync_status, roleId, userCode, clusterId }) =>
      sync_status === 0 &&
      isWorker(Number(roleId)) &&
      userCode !== own &&
      (!sathi || !clusterId || Number(clusterId) === Number(sathi.clusterId)),
  );
  const edited = new Set(unsent.map(({ userCode }) => userCode));
  return [...unsent, ...workers.filter(({ userCode }) => !edited.has(userCode))];
}

/**
 * The workers whom a supervisor can pick: her own, or those of the Korvel Sathi whom she picked. They are
 * fetched anew whenever the list comes to the front, which also ends her acting for the last one.
 */
export function useWorkers(given: readonly Worker[] | undefined, approval = false, forProfiles = false) {
  const { userCode: own, roleId, blockId } = useAppSelector(({ auth }) => auth.loginData) ?? {};
  const held = useHeldRecords(korvelProfile);
  const sathi = useAppSelector(({ auth }) => auth.korvelSathiSelected);
  const { answer, loading, problem, refresh } = useServerQuery(workersOf(sathi), {
    known: given && { workers: given },
  });
  // The UCF picks no Korvel Sathi on her way here: hers are listed, too, since their own reports wait for her.
  const inTowns = useServerQuery(approval && !sathi && roleId === RoleId.UCF && urbanPeople('sathis'));
  useFocusEffect(useCallback(() => endActing(), []));
  const records = useMemo(() => {
    // Nobody can act for a worker whom the server has not accepted yet.
    const workers = asPeople(answer?.workers).filter(({ userCode }) => userCode && userCode !== own);
    if (forProfiles) return withUnsent(workers, asPeople(held), own, sathi);
    // A Korvel Sathi may have records of her own that wait for the block.
    const sathis = sathi
      ? [sathi as Person]
      : (inTowns.answer ?? []).filter((one) => Number(one.blockId) === Number(blockId));
    return answer && approval ? [...workers, ...sathis] : workers;
  }, [answer, approval, sathi, forProfiles, held, own, inTowns.answer, blockId]);
  return {
    records,
    loading,
    problem: problem ?? answer?.message ?? inTowns.problem,
    refresh() {
      refresh();
      inTowns.refresh();
    },
  };
}

/** The ANMs of the user's place. */
export function useAnms() {
  const source = useRecords(anmProfile);
  useFocusEffect(useCallback(() => endActing(), []));
  return { ...source, records: asPeople(source.records) };
}
