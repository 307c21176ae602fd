import { settings } from '@/base/settings';

import type { Acting } from './acting';
import { RecordStatus } from './chain';

const places = [
  ...(['districtId', 'blockId', 'clusterId', 'hscHwcId', 'gpId', 'villageId'] as const),
  ...(['ulbId', 'uchcId', 'uphcId', 'wardId'] as const),
];

/** What every new record begins with. It belongs to the places of the worker whose record it is. */
export function newRecord({ user, worker }: Acting) {
  const owner = worker ?? user;
  // The server writes 0 where there is no such place.
  const around = Object.fromEntries(places.map((place) => [place, owner?.[place] || null]));
  return {
    id: 0,
    statusId: RecordStatus.InChain as number,
    requestTypeId: Number(user?.requestTypeId ?? 1),
    hierarchyTypeId: Number(owner?.hierarchyTypeId ?? 5),
    entryDate: new Date().toISOString(),
    createdBy: user?.id ?? null,
    stateId: owner?.stateId || settings.STATE_ID,
    ...(around as Record<(typeof places)[number], number | null>),
    locationTypeId: Number(owner?.locationTypeId ?? user?.locationTypeId ?? 1),
    blockTypeId: Number(owner?.blockTypeId ?? user?.blockTypeId) || null,
    workingReasonOnbehalfOthers: null as string | null,
  };
}
