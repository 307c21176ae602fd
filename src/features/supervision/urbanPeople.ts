// The urban workers and Korvel Sathis of a district, as the server finds them.
import { publish } from '@/base/events';
import { acting } from '@/records/acting';
import { RoleId } from '@/records/chain';
import { isUrban } from '@/records/places';
import { defineQuery, listFrom } from '@/records/queries';
import { supervisedArea } from '@/records/workers';
import { api, isOk, listOf } from '@/server/api';
import type { LoginData } from '@/state';

import type { Person } from './people';

declare module '@/base/events' {
  interface Topics {
    URBAN_KORVEL_LIST: { clusterWardData: readonly Person[] };
  }
}

type Chosen = number | string | null;

export interface UrbanKorvelFilter {
  ulbId: Chosen;
  blockId: Chosen;
  clusterId: Chosen;
  uchcId: Chosen;
  uphcId: Chosen;
  wardId: Chosen;
  korvelName: string | null;
  korvelCode: string | null;
}

/** The id of the item "All", which narrows nothing. */
export const ALL = 'null';

export const placeOf = (id: Chosen): Chosen => (id && id !== ALL ? id : null);
const ids = (id: Chosen) => (placeOf(id) ? [id] : []);

/** What differs between the requests of the two lists. */
const requests = {
  workers: {
    roleId: RoleId.KORVEL_URBAN,
    size: 50,
    unfiltered: () => ({ search: { mobile: null, name: null, userCode: null } }),
  },
  sathis: {
    roleId: RoleId.KORVEL_SATHI_URBAN,
    size: 1000,
    unfiltered: ({ userCode }: LoginData) => ({ userCode, search: {} }),
  },
};
export type UrbanRole = keyof typeof requests;

export function urbanRequest(who: UrbanRole, user: LoginData, filter?: UrbanKorvelFilter) {
  const { roleId, size, unfiltered } = requests[who];
  const { stateId, districtIds, blockTypeId, locationTypeId } = supervisedArea(user);
  const district = {
    stateId,
    districtIds,
    blockTypeId,
    locationTypeId,
    hierarchyTypeId: null,
    getTaggedBlocks: false,
    getTaggedClusters: false,
    blockIds: [],
    clusterIds: [],
    hscHwcIds: [],
    gpIds: [],
    villageIds: [],
  };
  const query = { userCode: user.userCode, page: 0, size };
  if (!filter) return { query, body: { ...unfiltered(user), roleIds: [roleId], location: district } };
  const location = {
    ...district,
    blockIds: ids(filter.blockId),
    clusterIds: ids(filter.clusterId),
    uchcIds: ids(filter.uchcId),
    ulbIds: ids(filter.ulbId),
    uphcIds: ids(filter.uphcId),
    // The server takes wards as villages.
    villageIds: ids(filter.wardId),
  };
  const search = {
    name: null,
    korvelName: filter.korvelName?.trimEnd() || null,
    korvelCode: filter.korvelCode || null,
  };
  return { query, body: { roleIds: [roleId], location, search } };
}

export const urbanPeople = defineQuery(
  async (who: UrbanRole, filter?: UrbanKorvelFilter) => {
    const { user } = acting();
    if (!user) return [];
    const { query, body } = urbanRequest(who, user, filter);
    return listFrom<Person>(api.user.getKorvelList({}, query, body));
  },
  { own: true },
);

/** Hands the workers of her block to the urban list, which shows them until it has an answer of its own. */
export async function getUrbanKorvelListNew(): Promise<void> {
  const { user } = acting();
  if (!user) return;
  const { userCode } = user;
  const { blockId: _blockId, ...area } = supervisedArea(user);
  const reply = await api.user.getKorvelList(
    {},
    { userCode, page: 0, size: 1000 },
    {
      userCode,
      roleIds: [isUrban(user) ? RoleId.KORVEL_URBAN : RoleId.KORVEL_RURAL],
      location: { ...area, hierarchyTypeId: null, clusterIds: [], hscHwcIds: [], gpIds: [] },
      search: { name: null, userCode: null, mobile: null },
    },
  );
  if (isOk(reply) && acting().user?.userCode === userCode)
    publish('URBAN_KORVEL_LIST', { clusterWardData: listOf<Person>(reply) });
}
