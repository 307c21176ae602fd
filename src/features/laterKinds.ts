// Kinds whose feature is not built yet: enough to fetch, list, keep and send their records, the stored json
// being the request. A feature that is built takes its kind into its own folder.
import { DateHelper, getMonthName } from '@/base/dates';
import { t, text } from '@/base/texts';
import { acting } from '@/records/acting';
import { ApprovalLevel, RecordStatus, RoleId } from '@/records/chain';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { api, dataOf, isOk, listOf, type ApiReply } from '@/server/api';
import { getRowCounts, store } from '@/state';
import { entities, type EntityName } from '@/store/entities';
import * as names from '@/store/names';

import { eligibleCouple, toCouple } from './couples/couple';
import { family } from './families/family';

const workers = [RoleId.KORVEL_RURAL, RoleId.KORVEL_URBAN];

const korvelSathis = [RoleId.KORVEL_SATHI_RURAL, RoleId.KORVEL_SATHI_URBAN];
const supervisors = [...korvelSathis, RoleId.BAF, RoleId.UCF];

const monthOf = ({ monthId }: AnyRecord) => t(getMonthName(String(monthId)));
const dayOf = (date: unknown) => DateHelper.formatToOnlyDate(date as string);

/** The fields of a record that its flat table has columns for. */
const sameFields = (entity: EntityName) => (record: AnyRecord) =>
  Object.fromEntries(
    Object.keys(entities[entity]).flatMap((name) => (name in record ? [[name, record[name]]] : [])),
  );

export const pregnantWoman = defineKind<AnyRecord>({
  title: text('PW Registration'),
  entity: 'PWRegistration',
  listName: names.PREGNANT_WOMEN_REGISTRATION_LIST,
  mode: 'pregnantWoman',
  save: api.user.savePregnantWomenReg,
  list: api.user.getPwListById,
  anyStatus: true,
  columns: ({ regNo, caseNo }) => ({ regNo: regNo ?? 0, visitNo: 0, caseNo: caseNo ?? 0 }),
  needs: [toCouple],
  identity: ['ecId', 'lmpDate'],
  called: ({ femaleName }) => femaleName,
});

const toPregnancy = {
  kind: pregnantWoman,
  link: 'pwId',
  takes: { pwId: 'id', ecId: 'ecId', familyMbrId: 'familyMbrId', regNo: 'regNo', caseNo: 'caseNo' },
};

export const anc = defineKind<AnyRecord>({
  title: text('ANC Details Registration'),
  entity: 'ANCRegistration',
  listName: names.ANC_DETAILS_LIST,
  mode: 'anc',
  save: api.user.saveAncReg,
  list: api.user.getAncListById,
  anyStatus: true,
  columns: ({ regNo, ancNo, caseNo, pwId, ancDate }) => ({
    ...{ regNo: regNo ?? 0, ancNo: ancNo ?? 0, caseNo: caseNo ?? 0, pwId: pwId ?? 0, ancDate: ancDate ?? 0 },
  }),
  needs: [toPregnancy],
  numberedBy: 'pwId',
  identity: ['pwId', 'ancDate'],
  called: ({ femaleName }) => femaleName,
});

export const delivery = defineKind<AnyRecord>({
  title: text('Delivery Details Registration'),
  entity: 'DeliveryDetails',
  listName: names.DELIVERY_DETAILS_FORM_LIST,
  mode: 'delivery',
  save: api.user.saveDeliveryDetailsReg,
  list: api.user.getDeliveryListById,
  anyStatus: true,
  columns: ({ regNo, caseNo }) => ({ regNo: regNo ?? 0, caseNo: caseNo ?? 0 }),
  needs: [toPregnancy],
  identity: ['pwId', 'deliveryDate'],
  called: ({ femaleName }) => femaleName,
});

export const birth = defineKind<AnyRecord>({
  title: text('Birth Registration'),
  entity: 'BirthRegistration',
  listName: names.BIRTH_REGISTRATION_LIST,
  mode: 'birth',
  save: api.user.saveChildBirthReg,
  list: api.user.getBirthListById,
  needs: [
    { kind: family, link: 'familyMbrId', takes: { familyMbrId: 'familyMbrId' } },
    { kind: eligibleCouple, link: 'ecId', takes: { ecId: 'id', motherRegNo: 'regNo' } },
  ],
  identity: ['familyMbrId', 'childName', 'dob'],
  called: ({ childName }) => childName,
});

const toBirth = { kind: birth, link: 'childId', takes: { childId: 'id', familyMbrId: 'familyMbrId' } };

export const death = defineKind<AnyRecord>({
  title: text('Death Registration'),
  entity: 'DeathRegistration',
  listName: names.DEATH_REGISTRATION_LIST,
  mode: 'death',
  save: api.user.saveChildDeathReg,
  list: api.user.getDeathListById,
  needs: [{ kind: family, link: 'familyMbrId', takes: { familyMbrId: 'familyMbrId' } }],
  identity: ['deceasedName', 'deathDate'],
  called: ({ deceasedName }) => deceasedName,
});

export const childVaccination = defineKind<AnyRecord>({
  title: text('Child Vaccination Registration'),
  entity: 'ChildVaccination',
  listName: names.CHILD_VACCINATION_LIST,
  mode: 'childVaccination',
  save: api.user.saveChildVaccinationReg,
  list: api.user.getChildVaccListById,
  needs: [{ ...toBirth, takes: { ...toBirth.takes, ecId: 'ecId' } }],
  identity: ['childId'],
  called: ({ beneficiaryName }) => beneficiaryName,
});

export const pla = defineKind<AnyRecord>({
  title: text('PLA Registration'),
  entity: 'PLA',
  listName: names.PLA_REGISTRATION_LIST,
  mode: 'pla',
  save: api.user.savePlaReg,
  list: api.user.getPlaListById,
  identity: ['meetingDate', 'villageId', 'wardId'],
  called: ({ meetingDate }) => dayOf(meetingDate),
});

export const hbnc = defineKind<AnyRecord>({
  title: text('HBNC Registration'),
  entity: 'HBNC',
  listName: names.HOME_BASED_LIST,
  mode: 'hbnc',
  save: api.user.saveHbncReg,
  list: api.user.getHbncListById,
  identity: ['monthId', 'fnYearId'],
  called: monthOf,
  countedFor: korvelSathis,
  roles: workers,
});

export const hbyc = defineKind<AnyRecord>({
  title: text('HBYC Registration'),
  entity: 'HBYC',
  listName: names.Home_Based_Child_List,
  mode: 'hbyc',
  save: api.user.saveHbycReg,
  list: api.user.getHbycListById,
  columns: ({ monthId, fnYearId }) => ({ monthId: monthId ?? 0, fnYearId: fnYearId ?? 0 }),
  identity: ['monthId', 'fnYearId'],
  called: monthOf,
  countedFor: korvelSathis,
});

export const homeVisit = defineKind<AnyRecord>({
  title: text('Home Visit Registration'),
  entity: 'HomeVisit',
  listName: names.HOME_VISIT,
  mode: 'homeVisit',
  save: api.user.saveHomeVisit,
  list: api.user.getHomeVisitListById,
  columns: ({ childId }) => ({ childId }),
  needs: [toBirth],
  identity: ['childId', 'visitDays'],
  called: ({ visitDate }) => dayOf(visitDate),
});

export const familyMember = defineKind<AnyRecord>({
  title: text('Family members Registration'),
  entity: 'FamilyMembersData',
  mode: 'familyMember',
  save: api.user.saveFamilyMemberReg,
  list: (_, familyMbrId) => api.user.getFamilyMembersById(familyMbrId),
  each: {
    kind: family,
    item: ({ approvedLevelId, statusId, familyMbrId }) =>
      Number(approvedLevelId) === ApprovalLevel.FullyApproved && Number(statusId) === RecordStatus.Approved
        ? Number(familyMbrId)
        : undefined,
    column: 'familyId',
  },
  // The server lists a member's name under another field than the one in which it takes it.
  read: (reply) =>
    listOf<AnyRecord>(reply).map((member) => ({ ...member, name: member.name ?? member.beneficiaryName })),
  columns: (member) => ({
    ...sameFields('FamilyMembersData')(member),
    beneficiaryName: member.name,
    memberId: member.memberId ?? member.id,
  }),
  needs: [{ kind: family, link: 'familyId', takes: { familyId: 'familyMbrId' } }],
  identity: ['familyId', 'name', 'dob'],
  called: ({ name }) => name,
});

export const homeSurvey = defineKind<AnyRecord>({
  title: text('Home Survey Registration'),
  entity: 'HomeSurveyForm',
  listName: names.HOME_SURVEY,
  mode: 'homeSurvey',
  save: api.user.saveHomeSurveyReg,
  list: api.user.getHomeSurveyListById,
  needs: [{ kind: familyMember, link: 'memberId', takes: { memberId: 'id' } }],
  identity: ['memberId', 'surveyDate'],
  called: ({ bnfName }) => bnfName,
});

export const mtc = defineKind<AnyRecord>({
  title: text('MTC'),
  entity: 'MTC',
  listName: names.MTC_LIST,
  mode: 'mtc',
  save: api.user.saveMTCReg,
  list: api.user.getMtcListById,
  needs: [toBirth],
  identity: ['childId', 'caseNo'],
  called: ({ childName }) => childName,
});

export const maa = defineKind<AnyRecord>({
  title: text('MAA Program'),
  entity: 'MAA',
  listName: names.MAA_LIST,
  mode: 'maa',
  save: api.user.saveMAAReg,
  list: api.user.getMaaListById,
  identity: ['programDateTime', 'meetingPlaceId'],
  called: ({ programDateTime }) => dayOf(programDateTime),
  roles: workers,
});

export const vhsnc = defineKind<AnyRecord>({
  title: text('VHSNC Profile Management'),
  entity: 'VhsncRegistration',
  listName: names.VHSNC_PROFILE_MANAGEMENT_LIST,
  mode: 'vhsnc',
  save: api.user.saveVhsncReg,
  list: api.user.getVhsncListById,
  anyStatus: true,
  identity: ['vhsncName'],
  called: ({ vhsncName }) => vhsncName,
  roles: [RoleId.KORVEL_URBAN, ...supervisors],
});

export const otherMeeting = defineKind<AnyRecord>({
  title: text('Other Meeting'),
  entity: 'OtherMeetingForm',
  listName: names.OTHER_MEETING_LIST,
  mode: 'otherMeeting',
  save: api.user.saveOtherMeetingReg,
  list: api.user.getOtherMeetingListByUserCode,
  columns: ({ meetingTypeId, meetingDate, meetingAgenda }) => ({
    ...{ meetingType: meetingTypeId, meetingDate, agendaofMeeting: meetingAgenda },
  }),
  identity: ['meetingTypeId', 'meetingDate'],
  called: ({ meetingDate }) => dayOf(meetingDate),
  roles: [],
});

export const assessment = defineKind<AnyRecord>({
  title: text('Assessment'),
  entity: 'Assessment',
  listName: names.ASSESSMENT_LIST,
  mode: 'assessment',
  save: api.user.saveAssessmentReg,
  called: ({ fromDate }) => dayOf(fromDate),
});

export const apr = defineKind<AnyRecord>({
  title: text('APR Registration Form'),
  entity: 'APR',
  listName: names.APR_LIST,
  mode: 'apr',
  save: api.user.saveAprReg,
  list: api.user.getAprListById,
  anyStatus: true,
  identity: ['monthId', 'year'],
  called: monthOf,
  roles: supervisors,
});

export const mpr = defineKind<AnyRecord>({
  title: text('MPR Registration Form'),
  entity: 'MPRHistory',
  listName: names.MPR_LIST_HISTORY,
  mode: 'mpr',
  save: api.user.saveMprRegNew,
  list: api.user.getMprListById,
  anyStatus: true,
  // The server writes a month's report bit by bit: what comes again changes nothing.
  harmlessTwice: true,
  called: monthOf,
  roles: supervisors,
});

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
  countedFor: supervisors,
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
  countedFor: supervisors,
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
      ...{ stateId, districtId, districtIds: one(districtId), blockTypeId, blockId, blockIds: one(blockId) },
      ...{ locationTypeId, hierarchyTypeId: null, clusterIds: [], hscHwcIds: [], gpIds: [] },
      clusterId: level === 5 ? user.clusterId : 0,
      hscHWCId: level === 6 ? (user.hscHWCId ?? user.hscHwcId) : 0,
      gpId: level === 7 ? user.gpId : 0,
    },
  };
}

// Lists that are only read on the phone

/** The months whose work can be reported. */
export const approvedPlans = defineKind<AnyRecord>({
  title: text('Approved work plans'),
  entity: 'MPR',
  listName: names.MPR_LIST,
  list: (query) => api.user.getAprListByIdMonth({}, query, { monthId: 0, year: 0, isApproved: true }),
  anyStatus: true,
  keep: ({ approvedLevelId, statusId }) =>
    Number(approvedLevelId) === ApprovalLevel.FullyApproved || Number(statusId) === RecordStatus.Approved,
});

export const diaryMeeting = defineKind<AnyRecord>({
  title: text('Diary meetings'),
  entity: 'KorvelDiaryMeeting',
  listName: names.KORVEL_DIARY_MEETING_REGISTRATION_LIST,
  mode: 'diaryMeeting',
  list: api.master.getAllMeetingList,
  roles: workers,
});

export const ambCurrentYear = defineKind<AnyRecord>({
  title: text('Anaemia reports of this year'),
  entity: 'AMBCurrentDataList',
  listName: names.AMB_CURRENT_DATA_LIST,
  list: api.master.getAMBCurrentQuarters,
  roles: workers,
});

export const ambPreviousYear = defineKind<AnyRecord>({
  title: text('Anaemia reports of last year'),
  entity: 'AMBPreviousDataList',
  listName: names.AMB_PREVIOUS_DATA_LIST,
  list: api.master.getAMBPreviousQuarters,
  roles: workers,
});

export const lockedUsers = defineKind<AnyRecord>({
  title: text('Locked users'),
  entity: 'LockedUsersByUserCode',
  listName: names.LOCKED_USERS_BY_USER_CODE,
  list: api.master.getLockedUsersByUserCode,
  roles: supervisors,
  own: true,
});

export const trainingModules = defineKind<AnyRecord>({
  title: text('Trainings'),
  entity: 'TrainingModuleUserCode',
  listName: names.TRAINING_MODULE_BY_USER_CODE,
  list(query) {
    const id = acting().user?.id;
    const approved = { approvedLevelId: ApprovalLevel.FullyApproved, statusId: RecordStatus.Approved };
    return api.master.getTrainingModuleByUserCode(
      { id },
      { page: 0, size: 150, ...query },
      { ...approved, fromDate: null, toDate: null, userId: id },
    );
  },
  roles: supervisors,
  own: true,
});

export const childList = defineKind<AnyRecord>({
  title: text('Children to visit'),
  entity: 'ChildList',
  list: api.user.getChildListById,
  columns: (child) => ({ ...sameFields('ChildList')(child), id: child.childId }),
});

export const childDetails = defineKind<AnyRecord>({
  title: text('Visits of each child'),
  entity: 'ChildListDetail',
  list: (query, childId) => api.user.getChildDetailById(query, { childId }),
  each: { kind: childList, item: ({ childId }) => Number(childId), column: 'childId' },
  read: (reply) => [dataOf<AnyRecord>(reply) ?? {}],
  columns: (child) => ({
    ...sameFields('ChildListDetail')(child),
    id: child.childId,
    hvDays: JSON.stringify(child.hvDays),
  }),
});

export const birthWithTreatment = defineKind<AnyRecord>({
  title: text('Malnutrition treatment of each child'),
  entity: 'BirthRegistrationmtc',
  listName: names.BIRTH_REGISTRATION_LIST_MTC,
  list: api.user.getMtcListByChildId,
  each: { kind: birth, item: ({ id }) => Number(id), column: 'id' },
  read: (reply, child) => [{ child, treatment: listOf(reply)[0] ?? {} }],
  columns: ({ child, treatment }) => {
    const { isAdmitted = false, isDischarged = false, mtcFollowup, mtcVital } = treatment as AnyRecord;
    return {
      ...{
        id: (child as AnyRecord).id,
        json: JSON.stringify(child),
        isAdmitted,
        isDischarged,
        isCompleted: false,
      },
      ...{ followUp: JSON.stringify(mtcFollowup ?? null), mtcVital: JSON.stringify(mtcVital ?? null) },
    };
  },
});

export const vaccinationOverview = defineKind<AnyRecord>({
  title: text('Vaccinations of the last months'),
  entity: 'ChildVaccinationOverview',
  list(query) {
    const today = new Date();
    const fromDate = new Date(today.getFullYear(), today.getMonth() - 3, today.getDate());
    return api.user.getVaccinesOverviewDetails(query, {
      fromDate: DateHelper.formatToDateYYYYMMDD(fromDate),
      toDate: DateHelper.formatToDateYYYYMMDD(today),
    });
  },
  read: (reply) => Object.entries(dataOf(reply) ?? {}).map(([childId, entry]) => ({ childId, entry })),
  columns: ({ childId, entry }) => ({ id: Number(childId), childId, json: JSON.stringify(entry) }),
  own: true,
});
