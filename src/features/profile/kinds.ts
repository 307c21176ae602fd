import { text } from '@/base/texts';
import { acting } from '@/records/acting';
import { RoleId, supervisorRoles } from '@/records/chain';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { api, isOk, type ApiReply } from '@/server/api';
import { getRowCounts, store } from '@/state';
import * as names from '@/store/names';

async function saveProfile({ userCode }: { userCode: string }, body: object): Promise<ApiReply> {
  const reply = await api.user.createkorvelprofile({}, {}, body);
  if (isOk(reply)) void store.dispatch(getRowCounts(userCode));
  return reply;
}

export const korvelProfile = defineKind<AnyRecord>({
  title: text('Korvel Profile'),
  entity: 'KorvelRegistration',
  listName: names.KORVEL_PROFILE_MANAGAEMENT_LIST,
  mode: 'profile',
  save: saveProfile,
  list: (query) => api.user.getKorvelList({}, query, query),
  keep: ({ modeName }) => modeName === 'KORVEL_REG',
  // The download of the supervised workers brings people of other roles, too.
  partial: true,
  columns: ({ id, name }) => ({ korvelId: id, name }),
  identity: ['userCode'],
  called: ({ name }) => name,
  countedFor: supervisorRoles,
  roles: [],
  own: true,
});

export const anmProfile = defineKind<AnyRecord>({
  title: text('Anm Profile'),
  entity: 'AnmRegistration',
  listName: names.ANM_PROFILE_MANAGEMENT_LIST,
  mode: 'anmProfile',
  save: saveProfile,
  list: (query) => api.user.getKorvelList({}, { ...query, page: 0, size: 1000 }, anmsAround()),
  columns: ({ id }) => ({ anmId: id }),
  identity: ['userCode'],
  called: ({ name }) => name,
  countedFor: supervisorRoles,
  own: true,
});

/** Asks for the ANMs of the place where the signed-in user works. */
function anmsAround() {
  const { user = {} as Record<string, unknown> } = acting();
  const level = user.roleId === RoleId.BAF || user.roleId === RoleId.UCF ? 0 : Number(user.hierarchyTypeId);
  const one = (id: unknown) => (id ? [id] : []);
  const { stateId, districtId, blockTypeId, blockId, locationTypeId, userCode } = user;
  return {
    userCode,
    roleIds: [RoleId.ANM],
    location: {
      stateId,
      districtId,
      districtIds: one(districtId),
      blockTypeId,
      blockId,
      blockIds: one(blockId),
      locationTypeId,
      hierarchyTypeId: null,
      clusterIds: [],
      hscHwcIds: [],
      gpIds: [],
      clusterId: level === 5 ? user.clusterId : 0,
      hscHWCId: level === 6 ? (user.hscHWCId ?? user.hscHwcId) : 0,
      gpId: level === 7 ? user.gpId : 0,
    },
  };
}
