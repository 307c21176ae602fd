import { without } from '@/base/values';
import { isAadhaarNumber } from '@/server/aadhaar';
import { currentYear } from '@/state/labels';

import { acting, type Acting } from './acting';
import { RecordStatus } from './chain';

/** The villages, or in a town the wards, of the worker for whom the user acts. */
export const villagesOfWork = ({ user, worker }: Pick<Acting, 'user' | 'worker'> = acting()) =>
  (worker ? worker.villageList : user?.profileData?.villageList) ?? [];

/** The places of the worker whose record it is. The server writes 0 where there is no such place. */
export function placesOfWork({ user, worker }: Acting = acting()) {
  const owner = worker ?? user;
  return {
    stateId: owner?.stateId || null,
    districtId: owner?.districtId || null,
    blockId: owner?.blockId || null,
    clusterId: owner?.clusterId || null,
    hscHwcId: owner?.hscHwcId || null,
    gpId: owner?.gpId || null,
    villageId: owner?.villageId || null,
    ulbId: owner?.ulbId || null,
    uchcId: owner?.uchcId || null,
    uphcId: owner?.uphcId || null,
    wardId: owner?.wardId || null,
    locationTypeId: Number(owner?.locationTypeId ?? user?.locationTypeId) || null,
    blockTypeId: Number(owner?.blockTypeId ?? user?.blockTypeId) || null,
  };
}

type Places = ReturnType<typeof placesOfWork>;

/** A record's own places, and the worker's where it names none. */
export const placesOfRecord = (record?: Partial<Places>): Places =>
  Object.fromEntries(
    Object.entries(placesOfWork()).map(([name, own]) => [name, record?.[name as keyof Places] || own]),
  ) as Places;

/** For the requests that name the signed-in user's own places, for whomever she acts, and none of a town. */
export function placesOfUser() {
  const { user } = acting();
  return {
    stateId: user?.stateId || null,
    districtId: user?.districtId || null,
    blockId: user?.blockId || null,
    clusterId: user?.clusterId || null,
    hierarchyTypeId: user?.hierarchyTypeId || null,
    locationTypeId: user?.locationTypeId || null,
    gpId: user?.gpId || null,
    blockTypeId: user?.blockTypeId || null,
    villageId: user?.villageId || null,
    hscHwcId: user?.hscHwcId || null,
  };
}

/**
 * What a request says of its own making, new or edited. Some older kinds name a value of their own for a user without
 * a `hierarchyTypeId`; a new one needs none.
 */
const stamp = ({ user }: Acting) => ({
  requestTypeId: Number(user?.requestTypeId ?? 1),
  hierarchyTypeId: user?.hierarchyTypeId ?? null,
  entryDate: new Date().toISOString(),
  year: currentYear(),
});

/** What every new record begins with. Fixed values, as `statusId` and `createdBy`, are each kind's own. */
export const newRecord = () => ({
  id: 0,
  ...stamp(acting()),
  ...placesOfWork(),
  workingReasonOnbehalfOthers: null as string | null,
});

/** The fixed values of the kinds whose request itself says that the record now waits for approval. */
export const enteringChain = () => ({
  requestLogId: 1,
  statusId: RecordStatus.InChain,
  createdBy: acting().user?.id ?? null,
  rejectReason: null,
});

interface Opened {
  id?: unknown;
  aadharNo?: string | number | null;
  encrAadharNo?: string | null;
}

/**
 * What the form of every opened record begins with. It keeps all its keys and its own places; the server's lists
 * need not hand back the wider ones, which are then the worker's.
 */
export function openedRecord<Rec extends Opened>(record: Rec): Rec {
  const { stateId, blockId, clusterId, ulbId, uchcId, uphcId, locationTypeId, blockTypeId } = placesOfWork();
  const area = { stateId, blockId, clusterId, ulbId, uchcId, uphcId, locationTypeId, blockTypeId };
  return {
    ...area,
    workingReasonOnbehalfOthers: null,
    ...record,
    ...stamp(acting()),
    // Where the server gives the clear number, its last digits tell her which one it is.
    ...(isAadhaarNumber(record.aadharNo) && { encrAadharNo: String(record.aadharNo) }),
  };
}

const placeNames = ['villageName', 'villageNameHn', 'wardName', 'wardNameHn'];

/** A new record holds the names of its place for the lists of this phone: the server is sent the ids alone. */
export const withoutPlaceNames = <Body extends object>(body: Body): Partial<Body> =>
  'id' in body && body.id ? body : without(body, placeNames);
