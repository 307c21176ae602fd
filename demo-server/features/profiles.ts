import { ApprovalLevel, isKorvelSathi, isWorker, RecordStatus, RoleId } from '@/records/chain';

import { closeAccount } from '../accounts';
import { done, Refusal, type Answer } from '../calls';
import type { DemoFeature } from '../feature';
import { both, table } from '../lists';
import { mayFind, shown } from '../people';
import { anganwadis, places } from '../places';
import { decided, numberRows, tellOwner } from '../records';
import { answersFor, findUser, inHerTowns, maySee } from '../rights';
import { list, type Fields, type Row, type Store } from '../store';
import { attach, keep, stored } from '../uploads';
import { roleName, villagesAt } from '../users';

const lists = {
  getEducationLevel: both(
    'educationLevel',
    `Class 5 | पाँचवीं
    Class 8 | आठवीं
    Class 10 | दसवीं
    Class 12 | बारहवीं
    Graduate | स्नातक
    Postgraduate | स्नातकोत्तर`,
  ),
  getMaritalStatus: both(
    'maritalStatus',
    'Married | शादीशुदा\nUnmarried | शादी नहीं हुई\nWidow | विधवा\nDivorced | तलाकशुदा\nSeparated | पति से अलग',
  ),
  getAllAshaCertResult: both('certResult', 'Passed | पास\nNot passed | पास नहीं\nNot taken | परीक्षा नहीं दी'),
  getAllKorvelBadges: table(
    'badgeName badgeNameHn score',
    'Gold | सोना | 90\nSilver | चाँदी | 75\nBronze | काँसा | 60\nWhite | सफ़ेद | 0',
  ),
  getAllPvtgsTypes: table(
    'pvtgsType pvtgsTypeHn casteId',
    'Forest people | वनवासी | 4\nHill people | पहाड़ी | 4\nOther | अन्य | 4',
  ),
  getResidential: both('trainingType', 'Residential | आवासीय\nNon-residential | गैर आवासीय\nVirtual | ऑनलाइन'),
};

const all = (value: Fields[string], names: string) =>
  Object.fromEntries(names.split(' ').map((name) => [name, value]));

/** Whom a worker can call. */
const contacts: Fields = Object.fromEntries(
  [
    ['awwSevikaName', 'awwSevikaMob', 'Kamla Bai'],
    ['vhsncName', 'vhsncMob', 'Dhaniram Sahu'],
    ['ksName', 'ksMob', 'Pushpa Thakur'],
    ['rbttName', 'rbttMob', 'Dinesh Rao'],
    ['ubttName', 'ubttMob', 'Reena Jain'],
    ['fpBttName', 'fpBttMob', 'Alok Shukla'],
    ['rkskBttName', 'rkskBttMobile', 'Pooja Nayak'],
    ['sttName', 'sttMob', 'Vikas Gupta'],
    ['moicName', 'moicMob', 'Anil Kujur'],
    ['anmName', 'anmMobile', 'Sister Rosy Minj'],
    ['dpcName', 'dpcMob', 'Sanjay Mishra'],
  ].flatMap(([name, number, who], index) => [
    [name, who],
    [number, `98765010${index + 10}`],
  ]),
);

/** The answers to what the profile forms ask beyond a person's particulars. */
function answers(user: Row): Fields {
  const inTown = user.locationTypeId === 2;
  const tolaName = inTown ? 'Shiv Mandir' : 'Upar Para';
  const villageList = list(user.villageList).map((place) => {
    const centre: Fields | undefined = anganwadis.find((one) => (one.villageId ?? one.wardId) === place.id);
    const { anganwadiCode, anganwadiCenterName, anganwadiSevikaName } = { ...centre };
    return { ...place, tolaName, anganwadiCode, anganwadiCenterName, anganwadiSevikaName };
  });
  return {
    tolaName,
    villageList,
    ...contacts,
    ...(inTown && { ksName: 'Farida Begum', anmName: 'Sister Anita Toppo' }),
    pvtgs: false,
    ...all('2021', 'plaTrYear hbncTrYear ncdTrYear'),
    ...all('2023', 'hbycTrYear cphcTrMH cphcTrOH ashaCertTrYear'),
    ...all(null, 'cphcTrPC cphcTrSC cphcTrEC cphcTrECY cphcTrENT eatRightTr'),
    ashaCertResult: inTown ? 1 : 'Passed',
    ashaEnrNo: `30000000${String(user.id).padStart(4, '0')}`,
    cphcTrOHList: [{ id: 1, topic: 'Malaria', trainingYear: 2022, trainingMode: 1 }],
    ...all(true, 'drugKit hbncKit hbycKit goldenCardCreated'),
    ...all(false, 'cycle korvelBandi isKorvelGcHolder'),
    goldenCardNo: 12,
  };
}

const waiting: Record<string, number> = {
  61000002: ApprovalLevel.PendingKorvelSathi,
  61000003: ApprovalLevel.ApprovedByKorvelSathi,
  62000002: ApprovalLevel.PendingUcf,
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

/**
 * A Korvel Sathi's profile goes straight to the block. In a town no screen decides on hers, nor on that of a block
 * supervisor anywhere.
 */
const firstLevels: Record<number, number> = {
  [RoleId.KORVEL_SATHI_RURAL]: 2,
  [RoleId.KORVEL_SATHI_URBAN]: 8,
  [RoleId.BAF]: 8,
  [RoleId.UCF]: 8,
};

/** What is about the woman who has left a post, and not named in the request that makes it vacant. */
const hers = 'nameHn whatsappNo isPrimaryWhatsapp ashaEnrNo korvelBadgeId pvtgsTypeId eatRightTr';

/** She no longer reads the families of her post, and whoever takes it over finds nothing of hers. */
function leavePost(store: Store, userId: number) {
  closeAccount(store, userId);
  for (const file of store.all('media')) if (file.userId === userId) store.remove('media', file.id);
  // One text for both languages: no other is promised here.
  return [
    'The post is vacant. Whoever takes it over needs a password of her own: press "New Password".',
    'पद खाली हो गया। जो नई आएँगी, उनके लिए "नया पासवर्ड" दबाकर पासवर्ड बनाएँ।',
  ].join('\n');
}

const saveProfile: Answer = ({ store, user, body }) => {
  const old = store.get('users', body.userId || body.id);
  const roleId = Number(body.roleId ?? old?.roleId);
  const profile: Fields = { ...old, ...body, roleId };
  // The request for a vacant post names no cluster: the post stays in its own.
  if (old && body.isVacant && body.clusterId === null)
    Object.assign(profile, { clusterId: old.clusterId, hscHwcId: old.hscHwcId }, all(null, hers));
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
    ...(!old && firstVillage),
    ...profile,
    ...numberRows({ cphcTrOHList: profile.cphcTrOHList }, id, store),
    id,
    userId: id,
    userCode: old?.userCode ?? (typedCode || String(69000000 + id)),
    roleName: roleName(roleId),
    // A new person gets the villages of her place.
    villageList: old || villages.length > 0 ? villages : villagesAt(profile),
    statusId: approvedLevelId === 8 ? 14 : 13,
    approvedLevelId,
  });
  const message = saved.isVacant === true ? leavePost(store, id) : 'Profile saved successfully';
  return done(message, 'प्रोफ़ाइल सेव हो गई', shown(saved));
};

export const profilesDemo: DemoFeature = {
  answers: {
    getProfileById({ store, user, id, origin }) {
      const other = findUser(store, id);
      if (!other || !mayFind(user, other)) {
        throw new Refusal('There is no profile with this user code.', 'इस यूज़र कोड की प्रोफ़ाइल नहीं मिली।');
      }
      return { ...shown(other), mediaFileList: filesOf(store, other.id, origin) };
    },
    createkorvelprofile: saveProfile,
    sendProfileApproval(call) {
      const { store, user, body } = call;
      const other = findUser(store, body.userCode) ?? store.get('users', body.id);
      if (!other) throw new Refusal('There is no such profile.', 'यह प्रोफ़ाइल नहीं मिली।');
      const saved = store.put('users', {
        ...other,
        ...decided(user, other, body.aprStatusId, body.aprRemarks),
      });
      const key = isKorvelSathi(Number(other.roleId)) ? 'korvelSathiProfile' : 'profile';
      // An ANM reads it at home, above her tiles.
      if (other.roleId !== RoleId.ANM) tellOwner(call, key, saved);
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
    async saveProfilePic(call) {
      const { form, store, user } = call;
      if (form.has('mprId')) return attach(call);
      const other = store.get('users', form.get('userId')) ?? user;
      if (!maySee(user, other)) {
        throw new Refusal('You may not change this profile.', 'आप यह प्रोफ़ाइल नहीं बदल सकतीं।');
      }
      const file = await keep(call);
      store.put('media', {
        ...file,
        userId: other.id,
        serviceTypeId: Number(form.get('serviceTypeId')) || 1,
      });
      return stored();
    },
  },
  lists,
  seed(store) {
    for (const user of store.all('users')) {
      if (user.roleId === RoleId.ANM) {
        store.put('users', { ...user, emailId: 'anm@example.org' });
        continue;
      }
      const approvedLevelId = waiting[String(user.userCode)];
      const level = approvedLevelId ? { approvedLevelId, statusId: RecordStatus.InChain } : {};
      store.put('users', { ...user, ...answers(user), ...level });
      if (!isWorker(Number(user.roleId)) && user.locationTypeId !== 2) continue;
      store.put('media', {
        userId: user.id,
        serviceTypeId: 4,
        fileTypeId: 3,
        documentPath: '/files/demo-poster.png',
      });
    }
  },
};
