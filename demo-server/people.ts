import { RoleId } from '@/records/chain';

import { done, Refusal, Reply, type Answer, type Call } from './calls';
import { approvalStates, hierarchies } from './lists';
import { anganwadis, liesWithin, locations, places, state, type Place } from './places';
import { decided } from './records';
import { answersFor, findUser, inHerTowns, maySee, workersOf } from './rights';
import { list, type Fields, type Row, type Store, type Value } from './store';
import { roleName, villagesAt } from './users';

const numbers = (value: Value) => (Array.isArray(value) ? value.map(Number) : []);

/** A user as lists show her. */
const shown = (user: Row): Fields => {
  const first = list(user.villageList)[0];
  const status = approvalStates.find((one) => one.id === user.approvedLevelId);
  const { villageName, villageNameHn, wardName, wardNameHn } = first ?? {};
  const { approvalState, approvalStateHn } = status ?? {};
  return { ...user, villageName, villageNameHn, wardName, wardNameHn, approvalState, approvalStateHn };
};

/** Whom a user may find: those she works with, and the ANMs of her block. */
const mayFind = (user: Row, other: Row) =>
  maySee(user, other) ||
  inHerTowns(user, other) ||
  (other.roleId === RoleId.ANM && other.districtId === user.districtId);

function people(call: Call, filter: Fields): Row[] {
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

const exists =
  (field: string, what: string, whatHn: string): Answer =>
  ({ store, body, query }) => {
    const number = String(body.number ?? '');
    const taken = store
      .all('users')
      .some((user) => String(user[field]) === number && user.userCode !== query.userCode);
    if (taken) throw new Refusal(`This ${what} is already registered.`, `यह ${whatHn} पहले से दर्ज है।`);
    return done('Available', 'नंबर ठीक है');
  };

const filesOf = (store: Store, userId: number, origin: string): Fields[] =>
  store
    .all('media')
    .filter((file) => file.userId === userId)
    .map((file) => ({ ...file, fileUrl: `${origin}${file.documentPath}` }));

/** A Korvel Sathi's profile goes straight to the block, and that of a block supervisor needs no approval. */
const firstLevels: Record<number, number> = {
  [RoleId.KORVEL_SATHI_RURAL]: 2,
  [RoleId.KORVEL_SATHI_URBAN]: 16,
  [RoleId.BAF]: 8,
  [RoleId.UCF]: 8,
};

const saveProfile: Answer = ({ store, user, body }) => {
  const old = store.get('users', body.userId || body.id);
  const roleId = Number(body.roleId ?? old?.roleId);
  const profile: Fields = { ...old, ...body, roleId };
  // A vacant post comes without its cluster, and stays in it.
  if (old && body.isVacant && body.clusterId === null)
    Object.assign(profile, { clusterId: old.clusterId, hscHwcId: old.hscHwcId, nameHn: null });
  const isOwn = old?.id === user.id;
  if (!isOwn && !answersFor(user, profile) && !inHerTowns(user, profile)) {
    throw new Refusal('You may not save this profile.', 'आप यह प्रोफ़ाइल नहीं बदल सकतीं।');
  }
  if (!String(profile.name ?? '').trim()) throw new Refusal('The name is missing.', 'नाम भरना ज़रूरी है।');
  const isTaken = (field: string) =>
    profile[field] &&
    store.all('users').some((one) => one.id !== old?.id && String(one[field]) === String(profile[field]));
  if (isTaken('aadharNo')) {
    throw new Refusal('This Aadhaar number is already registered.', 'यह आधार नंबर पहले से दर्ज है।');
  }

  const typedCode = roleId === RoleId.ANM && String(body.userCode ?? '').trim();
  if (typedCode && isTaken('userCode')) {
    throw new Refusal('This user code is already in use.', 'यह यूज़र कोड पहले से दर्ज है।');
  }

  const id = old?.id ?? Math.max(...store.all('users').map((one) => one.id)) + 1;
  const villages = list(profile.villageList);
  const firstVillage = places.village.find((village) => village.id === Number(villages[0]?.villageId));
  const approvedLevelId = firstLevels[roleId] ?? 1;
  const saved = store.put('users', {
    ...firstVillage,
    ...profile,
    id,
    userId: id,
    userCode: old?.userCode ?? (typedCode || String(69000000 + id)),
    roleName: roleName(roleId),
    villageList: villages.length > 0 ? villages : villagesAt(profile),
    statusId: approvedLevelId === 8 ? 14 : 13,
    approvedLevelId,
  });
  return done('Profile saved successfully', 'प्रोफ़ाइल सेव हो गई', shown(saved));
};

/** What ties a ward to a cluster of its block. */
export function wardTag(ward: Place, cluster: Place): Fields {
  const { clusterId, clusterName, clusterNameHn, blockId } = cluster;
  const { wardId, wardCode, wardName, wardNameHn } = ward;
  return { clusterId, clusterName, clusterNameHn, blockId, wardId, wardCode, wardName, wardNameHn };
}

export const peopleAnswers: Record<string, Answer> = {
  getProfileById({ store, user, id, origin }) {
    const other = findUser(store, id);
    if (!other || !mayFind(user, other)) {
      throw new Refusal('There is no profile with this user code.', 'इस यूज़र कोड की प्रोफ़ाइल नहीं मिली।');
    }
    return { ...shown(other), mediaFileList: filesOf(store, other.id, origin) };
  },
  createkorvelprofile: saveProfile,
  sendProfileApproval({ store, user, body }) {
    const other = findUser(store, body.userCode) ?? store.get('users', body.id);
    if (!other) throw new Refusal('There is no such profile.', 'यह प्रोफ़ाइल नहीं मिली।');
    const saved = store.put('users', {
      ...other,
      ...decided(user, other, body.aprStatusId, body.aprRemarks),
    });
    return done('Profile updated successfully', 'प्रोफ़ाइल पर फ़ैसला दर्ज हुआ', shown(saved));
  },
  getAllFiles({ store, user, body, origin }) {
    const other = store.get('users', body.userId) ?? user;
    return { FileData: mayFind(user, other) ? filesOf(store, other.id, origin) : [] };
  },

  getAbhaExists: exists('abha', 'ABHA number', 'आभा नंबर'),
  getAdhaarExists: exists('aadharNo', 'Aadhaar number', 'आधार नंबर'),
  getEprnExists: exists('eprn', 'E-Shram number', 'ई-श्रम नंबर'),
  getGoldenCardExists: exists('korvelGcNo', 'golden card', 'गोल्डन कार्ड'),

  getKorvelList: (call) => paged(people(call, call.body).map(shown), call),
  postGetTrainingUsersList: (call) => {
    const location = Object.fromEntries(Object.entries(call.body).filter(([field]) => field !== 'roleId'));
    return people(call, { roleIds: [call.body.roleId], location }).map(shown);
  },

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

  // Wards belong to clusters by tags, which the urban block may change.
  getUrbanClustersByBlockId: ({ id }) =>
    places.cluster.filter((cluster) => cluster.blockId === Number(id) && cluster.locationTypeId === 2),
  getUrbanWardsByBlockId: ({ id }) => places.ward.filter((ward) => ward.blockId === Number(id)),
  getClusterWardTagged: ({ store, id }) => store.all('wardTags').filter((tag) => tag.blockId === Number(id)),
  saveClusterWardTagging({ store, body }) {
    const cluster = places.cluster.find((one) => one.id === Number(body.clusterId));
    const wards = places.ward.filter((ward) => numbers(body.wardIds).includes(ward.id));
    if (!cluster || wards.length === 0) throw new Refusal('Choose a cluster and wards.', 'क्लस्टर और वार्ड चुनें।');
    for (const ward of wards) {
      const old = store.all('wardTags').find((tag) => tag.wardId === ward.id);
      store.put('wardTags', { ...wardTag(ward, cluster), id: old?.id ?? 0 });
    }
    return done('Wards tagged successfully', 'वार्ड क्लस्टर से जुड़ गए');
  },
  releaseClusterWardTagging({ store, body }) {
    for (const id of numbers(body.ids)) store.remove('wardTags', id);
    return done('Ward released successfully', 'वार्ड क्लस्टर से हट गया');
  },
};

/** The users of a role below or at the caller, for the reports that she looks through. */
export const reporters = (call: Call): Row[] => {
  const workers = workersOf(call.store, call.user);
  return workers.includes(call.user) ? workers : [call.user, ...workers];
};
