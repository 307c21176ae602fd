import { RoleId } from '@/records/chain';

import { Reply, type Answer, type Call } from './calls';
import { approvalStates, hierarchies } from './lists';
import { anganwadis, liesWithin, locations, places, state } from './places';
import { findUser, inHerTowns, maySee } from './rights';
import { list, type Fields, type Row, type Value } from './store';
import { villagesAt } from './users';

/** The ids in a list: what is null names nothing. */
export const numbers = (value: Value) => (Array.isArray(value) ? value.map(Number).filter(Boolean) : []);

/** A user as lists show her. */
export const shown = (user: Row): Fields => {
  const first = list(user.villageList)[0];
  const status = approvalStates.find((one) => one.id === user.approvedLevelId);
  const { villageName, villageNameHn, wardName, wardNameHn } = first ?? {};
  const { approvalState, approvalStateHn } = status ?? {};
  return { ...user, villageName, villageNameHn, wardName, wardNameHn, approvalState, approvalStateHn };
};

/** Whom a user may find: those she works with, and the ANMs of her district. */
export const mayFind = (user: Row, other: Row) =>
  maySee(user, other) ||
  inHerTowns(user, other) ||
  (other.roleId === RoleId.ANM && other.districtId === user.districtId);

export function people(call: Call, filter: Fields): Row[] {
  const { store, query, body } = call;
  const subject = findUser(store, query.userCode) ?? call.user;
  const user = maySee(call.user, subject) ? subject : call.user;
  const roles = numbers(filter.roleIds ?? body.roleIds);
  const search = (body.search ?? {}) as Fields;
  const holds = (value: Value, ...texts: Value[]) =>
    texts.every((text) => !text || String(value).toLowerCase().includes(String(text).trim().toLowerCase()));
  return store
    .all('users')
    .filter(
      (other) =>
        mayFind(user, other) &&
        (roles.length === 0 || roles.includes(Number(other.roleId))) &&
        liesWithin(other, knownPlaces((filter.location ?? {}) as Fields, other)) &&
        holds(other.name, search.name, search.korvelName) &&
        holds(other.userCode, search.userCode, search.korvelCode) &&
        holds(other.mobile, search.mobile),
    );
}

/** Some screens send a user code as the cluster: it is ignored. Urban filters send wards as villages. */
function knownPlaces(location: Fields, other: Row): Fields {
  const {
    clusterId: _cluster,
    clusterIds,
    villageIds,
    hscHWCId: _centre,
    hscHwcId: _sameCentre,
    ...rest
  } = location;
  const clusters = numbers(clusterIds).filter((id) => places.cluster.some((cluster) => cluster.id === id));
  // A Korvel Sathi has no ward of her own, and a worker may have several.
  const hasWard = list(other.villageList).some(({ wardId }) => numbers(villageIds).includes(Number(wardId)));
  const wards = other.locationTypeId === 2 ? { wardIds: hasWard ? [] : villageIds } : { villageIds };
  return { ...rest, ...wards, clusterIds: clusters };
}

const paged = (rows: Fields[], { query }: Call) => {
  const size = Number(query.size) || rows.length;
  return rows.slice(Number(query.page ?? 0) * size, (Number(query.page ?? 0) + 1) * size);
};

export const peopleAnswers: Record<string, Answer> = {
  getKorvelList: (call) => paged(people(call, call.body).map(shown), call),

  // Places
  getStates: () => [{ id: state.stateId, ...state, label: state.stateName, labelHindi: state.stateNameHn }],
  getDistricts: () => places.district,
  getBlocks: () => places.block,
  getClusters: () => places.cluster,
  getAllLocations: ({ body }) => locations(body),
  getByBlockTypeULB: ({ id }) => hierarchies.filter((one) => Number(id) === 2 || Number(one.id) < 10),
  getAllHscGpByVillageIds({ body, user }) {
    const location = (body.location ?? {}) as Fields;
    const own = new Set(villagesAt(user).map((village) => village.id));
    const villageList = (user.locationTypeId === 2 ? places.ward : places.village).filter(
      (village) =>
        liesWithin(village, location) && (numbers(location.villageIds).length > 0 || own.has(village.id)),
    );
    const around = (level: 'gp' | 'hscHwc', field: string) =>
      places[level].filter((place) => villageList.some((village) => village[field] === place.id));
    const ids = new Set(villageList.map((village) => village.id));
    return {
      // Urban wards stand in for villages.
      villageList: villageList.map((one) => ({
        ...one,
        villageId: one.id,
        villageName: one.villageName ?? one.wardName,
        villageNameHn: one.villageNameHn ?? one.wardNameHn,
      })),
      gpList: around('gp', 'gpId'),
      hscHwcList: around('hscHwc', 'hscHwcId'),
      anwList: anganwadis.filter((centre) => ids.has(Number(centre.villageId ?? centre.wardId))),
    };
  },
  getAllVillagesBAF: ({ body }) => {
    const location = (body.location ?? {}) as Fields;
    return (location.locationTypeId === 2 ? places.ward : places.village)
      .filter((village) => liesWithin(village, location))
      .map((one) => ({
        ...one,
        villageId: one.id,
        villageName: one.villageName ?? one.wardName,
        villageNameHn: one.villageNameHn ?? one.wardNameHn,
      }));
  },
  getAnganwadisByVillageIds: ({ body }) =>
    anganwadis
      .filter((centre) => numbers(body.villageIds).includes(Number(centre.villageId ?? centre.wardId)))
      .map((centre) => ({ ...centre, villageId: centre.villageId ?? centre.wardId })),
  getAnganwadiByVillageId: ({ id }) =>
    anganwadis.filter((centre) => Number(centre.villageId ?? centre.wardId) === Number(id)),
  getWards({ id }) {
    const wards = places.ward.filter((ward) =>
      [ward.blockId, ward.clusterId, ward.ulbId].includes(Number(id)),
    );
    return wards.length > 0 ? wards : places.ward;
  },
  getuchcuphcbyblockid({ id }) {
    const within = (level: 'uchc' | 'uphc') => places[level].filter((place) => place.blockId === Number(id));
    const data = { uchc: within('uchc'), uphc: within('uphc') };
    return new Reply({ status: 'OK', message: 'Success', returnCode: data.uphc.length > 0 ? 1 : 0, data });
  },
};
