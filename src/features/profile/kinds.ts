import { t, text } from '@/base/texts';
import { without } from '@/base/values';
import { acting } from '@/records/acting';
import { ApprovalDecision, RoleId, supervisorRoles } from '@/records/chain';
import {
  defineKind,
  insertedOrUpdated,
  defineServerKind,
  type DecisionRules,
  type RecordKind,
} from '@/records/kinds';
import { refreshList } from '@/records/lists';
import { isUrban } from '@/records/places';
import { api, isOk, messageOf, when417, type ApiReply } from '@/server/api';
import type { ApprovalRequest } from '@/server/requests';
import { getRowCounts, store } from '@/state';
import * as names from '@/store/names';

import { anmProfileMode, profileMode } from './modes';
import { listAnms, listProfiles } from './people';
import { NONE, notSent, trainings, type Profile } from './profile';
import {
  anmRecord,
  centreFields,
  inAnmOrder,
  namedTrainings,
  ofWardRow,
  primaryOf,
  resultIdOf,
  ruralAnswers,
  ruralBody,
  urbanBody,
} from './requests';
import { ruralFiles, urbanFiles } from './uploads';
import { placeIdOf, placesOfHers } from './villages';

async function saveProfile(
  query: { userCode: string },
  body: Profile,
  sent: Partial<typeof query> = query,
): Promise<ApiReply> {
  const reply = await api.user.createkorvelprofile({}, sent, body);
  if (isOk(reply)) void store.dispatch(getRowCounts(query.userCode));
  return when417(reply, text('Unable to save, please contact Admin'));
}

/** A profile that has waited on the phone goes without the user in its query. */
const uploadProfile = (query: { userCode: string }, body: Profile) => saveProfile(query, body, {});

/** Sends a decision and refreshes the list, which then shows the new level. */
async function sendDecision(
  kind: RecordKind,
  query: { userCode: string },
  body: ApprovalRequest,
): Promise<ApiReply> {
  const reply = await api.user.sendProfileApproval({}, query, body);
  if (isOk(reply)) await refreshList(kind);
  return reply;
}

const deciding = {
  roles: supervisorRoles,
  success: (_, reply) => messageOf(reply),
  tellsSave: true,
  notice: () => null,
} satisfies DecisionRules<Profile>;

declare module '@/server/requests' {
  interface Bodies {
    createkorvelprofile: Profile;
  }
}

/** A vacated post keeps its profile, and gets somebody else. */
const person = ['name', 'aadharNo'] as const;

/** What is asked once a question is answered with "yes", and what follows from others. */
const answeredTogether = [
  ['dob', 'age', 'isOld'],
  ['pvtgs', 'pvtgsTypeId'],
  ['isDisability', 'disabilityTypeId'],
  ['isKorvelGcHolder', 'korvelGcNo'],
  ['goldenCardCreated', 'goldenCardNo'],
];
const followingValues = ['age', 'isOld', 'ashaCertResultId'];

/** Some profiles name the result of her certification by its words alone, and every form sends its id as well. */
const resultIn = (listed: Profile): Partial<Profile> =>
  'ashaCertResult' in listed ? { ashaCertResultId: resultIdOf(listed) } : {};

/**
 * A new worker has no user code yet, and the list of workers need not tell more of her than this. One with another
 * number is not she: were she, the server would refuse her Aadhaar number the second time.
 */
const foundByMobile: Partial<RecordKind<Profile>> = {
  identity: ['name', 'mobile'],
  sortOf: ({ mobile }) => mobile,
};

export const korvelProfile: RecordKind<Profile> = defineKind<Profile>({
  title: text('Korvel Profile'),
  entity: 'KorvelRegistration',
  listName: names.KORVEL_PROFILE_MANAGAEMENT_LIST,
  mode: profileMode,
  form: 'KorvelProfileManagementPage',
  save: saveProfile,
  upload: uploadProfile,
  list: (query) => listProfiles(korvelProfile, query.userCode),
  // The download of the supervised workers brings people of other roles, too.
  partial: true,
  one: ({ userCode }) => api.user.getProfileById(String(userCode)),
  rowColumns: ({ id, name }) => ({ korvelId: id, name }),
  body: ruralBody,
  echo: (listed) => ({
    ...Object.fromEntries(Object.entries(ruralAnswers(listed)).filter(([name]) => name in listed)),
    ...resultIn(listed),
    ...(listed.cphcTrOHList && { cphcTrOHList: namedTrainings(listed) }),
  }),
  rows: {
    // In a town her places are wards.
    get villageList() {
      return isUrban(acting().user) ? 'wardId' : 'villageId';
    },
    // The form for towns numbers these rows anew.
    get cphcTrOHList() {
      return isUrban(acting().user) ? 'topic' : 'id';
    },
  },
  // She only chooses her places. The form asks once for all of them, or fills in, what else their rows hold.
  workedOut: ['isPrimary', 'hscHwcId', 'gpId', ...centreFields, 'isPrimaryWhatsapp', ...followingValues],
  together: [
    ['villageList', 'tolaName', ...placesOfHers],
    ['whatsappNo', 'isPrimaryWhatsapp'],
    ['ashaCertResult', 'ashaCertResultId'],
    ...answeredTogether,
  ],
  files: ruralFiles,
  person,
  ...foundByMobile,
  keptMessage: () => t('Record inserted successfully'),
  called: ({ name }) => name,
  success: (_, reply) => messageOf(reply),
  decision: {
    ...deciding,
    keys: ({ userCode }) => ({ userCode }),
    send: (query, body) => sendDecision(korvelProfile, query, body),
    remark: (approved) => (approved ? 'for profile approval' : 'Rejected'),
    withoutReason: true,
  },
  countedFor: supervisorRoles,
  roles: [],
  own: true,
});

export const anmProfile: RecordKind<Profile> = defineKind<Profile>({
  title: text('Anm Profile'),
  entity: 'AnmRegistration',
  listName: names.ANM_PROFILE_MANAGEMENT_LIST,
  mode: anmProfileMode,
  form: 'ANMProfileManagaementScreen',
  save: saveProfile,
  upload: uploadProfile,
  list: (query) => listAnms(anmProfile, query),
  wholeWhereWaiting: true,
  rowColumns: ({ id }) => ({ anmId: id }),
  body: anmRecord,
  fixed: ['roleId', 'hierarchyTypeId', 'locationTypeId'],
  echo: (listed) => {
    const first = primaryOf(listed) ?? {};
    const villageId = placeIdOf(first);
    // Where nobody has named a parent, her form sends "NA": that is no change.
    const unnamed = ['motherName', 'fatherName'].filter((name) => name in listed && !listed[name]);
    return {
      ...Object.fromEntries(unnamed.map((name) => [name, 'NA'])),
      ...(villageId && { villageId, hscHwcId: first.hscHwcId }),
      ...(listed.villageList && { villageList: inAnmOrder(listed.villageList) }),
    };
  },
  together: [
    [...['districtId', 'blockId', 'clusterId', 'villageId', 'hscHwcId', 'gramPanchayatId'], 'villageList'],
  ],
  person,
  identity: ['userCode'],
  keptMessage: insertedOrUpdated,
  called: ({ name }) => name,
  success: (_, reply) => messageOf(reply),
  decision: {
    ...deciding,
    approveCode: ApprovalDecision.ApproveAnm,
    keys: ({ userCode, status }) => ({ userCode, status }),
    send(query, body) {
      // An approval's remark is the record's own status.
      const { status, ...request } = body;
      const aprRemarks = request.aprStatusId === ApprovalDecision.Reject ? request.aprRemarks : status;
      return sendDecision(anmProfile, query, { ...request, aprRemarks });
    },
    saveFirst: (role) => role !== RoleId.BAF && role !== RoleId.UCF,
  },
  countedFor: supervisorRoles,
  own: true,
});

const isUrbanSathi = ({ roleId }: Profile) => Number(roleId) === RoleId.KORVEL_SATHI_URBAN;

export const urbanProfile: RecordKind<Profile> = defineServerKind<Profile>({
  entity: 'urbanProfile',
  title: text('Korvel Profile'),
  titleOf: (profile) => (isUrbanSathi(profile) ? text('Urban Korvel Sathi') : text('Urban Korvel')),
  form: (profile) => (isUrbanSathi(profile) ? 'UrbanKorvelSathiPage' : 'UrbanKorvelScreen'),
  save: saveProfile,
  body: urbanBody,
  fixed: ['hierarchyTypeId'],
  // Its form writes a year that nobody has named as "None", and shows the ward and the centre of her primary row.
  echo: (listed) => ({
    ...Object.fromEntries(trainings.filter((name) => listed[name] === null).map((name) => [name, NONE])),
    ...(!isUrbanSathi(listed) && ofWardRow(listed)),
    ...resultIn(listed),
    ...(listed.cphcTrOHList && { cphcTrOHList: namedTrainings(listed) }),
  }),
  rows: { cphcTrOHList: 'topic' },
  workedOut: followingValues,
  together: [
    [
      ...['districtId', 'ulbId', 'blockId', 'uchcId', 'uphcId', 'hscHwcId', 'clusterId', 'wardId'],
      ...['tolaName', ...centreFields, 'villageList'],
    ],
    ['ashaCertTrYear', 'ashaCertResult', 'ashaCertResultId', 'ashaEnrNo'],
    ...answeredTogether,
  ],
  files: urbanFiles,
  list: (query) => listProfiles(urbanProfile, query.userCode),
  partial: true,
  person,
  ...foundByMobile,
  called: ({ name }) => name,
  own: true,
});

/** The older screen sends what it holds, with no user in the query and no mode of its own. */
export const olderProfile: RecordKind<Profile> = defineServerKind<Profile>({
  entity: 'olderProfile',
  title: text('Korvel Profile'),
  save: (_, body) => api.user.createkorvelprofile({}, {}, body),
  body: (profile) => without(profile, notSent),
  list: (query) => listProfiles(olderProfile, query.userCode),
  partial: true,
  person,
  identity: ['aadharNo'],
  success: (_, reply) => messageOf(reply),
  own: true,
});
