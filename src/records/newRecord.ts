import { settings } from '@/base/settings';
import { isAadhaarNumber } from '@/server/aadhaar';
import { store } from '@/state';
import { currentYear } from '@/state/labels';

import type { Acting } from './acting';
import { RecordStatus } from './chain';

const places = [
  ...(['districtId', 'blockId', 'clusterId', 'hscHwcId', 'gpId', 'villageId'] as const),
  ...(['ulbId', 'uchcId', 'uphcId', 'wardId'] as const),
];

const thisYear = () => currentYear(store.getState().master.financialYearsList);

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
    year: thisYear(),
    createdBy: user?.id ?? null,
    stateId: owner?.stateId || settings.STATE_ID,
    ...(around as Record<(typeof places)[number], number | null>),
    locationTypeId: Number(owner?.locationTypeId ?? user?.locationTypeId ?? 1),
    blockTypeId: Number(owner?.blockTypeId ?? user?.blockTypeId) || null,
    workingReasonOnbehalfOthers: null as string | null,
  };
}

interface Opened {
  year?: number | null;
  aadharNo?: string | number | null;
  encrAadharNo?: string | null;
}

/** What the form of every opened record begins with. */
export const openedRecord = <Rec extends Opened>(record: Rec): Rec => ({
  ...record,
  entryDate: new Date().toISOString(),
  year: thisYear() ?? record.year,
  // Where the server gives the clear number, its last digits tell her which one it is.
  ...(isAadhaarNumber(record.aadharNo) && { encrAadharNo: String(record.aadharNo) }),
});
