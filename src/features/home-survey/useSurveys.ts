// Where the lists of this feature get their records.
import { useMemo } from 'react';

import { sideBySide } from '@/base/sideBySide';
import type { Id } from '@/base/values';
import { acting } from '@/records/acting';
import { listRecords, tryList } from '@/records/lists';
import { isPhoneKey } from '@/records/needs';
import { defineQuery } from '@/records/queries';
import type { ListFailure } from '@/records/recent';
import { useHeldRecords, useRecords } from '@/records/useRecords';
import { useServerQuery } from '@/records/useServerQuery';
import { isTurnedDown } from '@/server/api';
import { isConnectedToInternet } from '@/server/network';

import { family, type Family } from '../families/family';

import { homeSurvey, isApprovedFamily, surveysByMember, surveysOnServer } from './kinds';

export const allSurveys = defineQuery(() => surveysOnServer(acting()));

/** Brings the surveys of some members onto the phone. True where the server has said that they have none. */
const fetchSurveys = defineQuery(async (...memberIds: number[]) => {
  if (!(await isConnectedToInternet())) return false;
  const { userCode } = acting();
  const failures = new Map<number, ListFailure>();
  await sideBySide(4, memberIds, async (id) => {
    const failure = await tryList(surveysByMember, userCode, id);
    if (failure) failures.set(id, failure);
  });
  const held = new Set((await listRecords(homeSurvey)).map(({ memberId }) => Number(memberId)));
  // The server may refuse where a member has none: that is no alarm above the others.
  const real = [...failures].find(([id, { reply }]) => !isTurnedDown(reply) || held.has(id));
  if (real) throw real[1];
  return !memberIds.some((id) => held.has(id));
});

const none: readonly never[] = [];

/** The worker's surveys as the phone holds them, while those of these members come anew. */
export function useSurveys(memberKeys: readonly (number | undefined)[]) {
  const held = useHeldRecords(homeSurvey);
  const ids = memberKeys.filter((key): key is number => !!key && !isPhoneKey(key));
  const { answer, loading, problem, refresh } = useServerQuery(ids.length > 0 && fetchSurveys(...ids));
  return { records: held ?? none, loading: loading || !held, problem, refresh, hasNone: answer === true };
}

/** The fully approved families, the newest first. */
export function useApprovedFamilies() {
  const source = useRecords(family);
  const records = useMemo(
    () => source.records.filter(isApprovedFamily).sort((one, other) => Number(other.id) - Number(one.id)),
    [source.records],
  );
  return { ...source, records };
}

/** The family of this number. A form that was opened from Sync Data is handed none. */
export function useFamily(familyId: Id | undefined, handed?: Family): Family | undefined {
  const held = useHeldRecords(family, handed ? { familyId: 0 } : undefined);
  return handed ?? held?.find(({ familyMbrId }) => String(familyMbrId) === String(familyId));
}
