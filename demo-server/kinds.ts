import type { RecordModeKey } from '@/records/chain';

import { day, readDate, type Call } from './calls';
import {
  approvalStates,
  bloodGroups,
  castes,
  financialYearOf,
  formStatuses,
  genders,
  months,
  otherMeetingTypes,
  referenceLists,
  religions,
  symptoms,
  yearId,
} from './lists';
import { placeNames } from './places';
import { visitDays } from './questions';
import { list, type Fields, type Row, type Store, type Value } from './store';

/** What sets one kind of record apart from the others. */
export interface Kind {
  save: string;
  /** Methods that list a worker's records. */
  lists?: string[];
  /** The method that answers with one record, by its id. */
  one?: string;
  /** Without these nothing is stored. */
  needs?: string[];
  /** Fields that name a record of another kind: by its id, or by the field given. */
  refers?: Record<string, [kind: RecordModeKey, by?: string]>;
  /** A worker has at most one record with the same values here. */
  once?: string[];
  /** The numbers and fields that the server adds. */
  complete?(record: Row, store: Store, isNew: boolean): Fields;
  /** What else changes when a record is saved. */
  after?(record: Row, store: Store, isNew: boolean): void;
  /** Names that only this kind's lists carry. */
  show?(record: Row, store: Store): Fields;
  /** What the reply to a save holds, where it is not the record. */
  reply?(record: Row): Value;
}

const nameOf = (items: Fields[], id: Value, ...fields: string[]): Fields => {
  const item = items.find((one) => String(one.id ?? one.Id) === String(id));
  return Object.fromEntries(item ? fields.map((field) => [field, item[field]]) : []);
};
const listOf = (method: string) => referenceLists[method] as Fields[];

/** The rows of a list inside a record, each with the name that its id stands for. */
const withNames = (rows: Value, id: string, items: Fields[], ...fields: string[]) =>
  list(rows).map((row) => ({ ...row, ...nameOf(items, row[id], ...fields) }));

const monthOf = (record: Fields) => nameOf(months, Number(record.monthId), 'monthName', 'monthNameHn');

/** The fields of another record that a new one takes over where it has none of its own. */
const inherit = (record: Row, from: Row | undefined, ...fields: string[]): Fields =>
  Object.fromEntries(from ? fields.map((field) => [field, record[field] || from[field]]) : []);

const change = (store: Store, kind: RecordModeKey, id: Value, fields: Fields) => {
  const row = store.get(kind, id);
  if (row) store.put(kind, { ...row, ...fields });
};

const daysOf = (record: Fields, tasks: string) => {
  const days = new Set(list(record[tasks]).map((task) => task.date));
  const monthDays = new Date(Number(record.year), Number(record.monthId), 0).getDate();
  return { ...monthOf(record), uniqueDaysTask: days.size, monthDays };
};

export const kinds: Partial<Record<RecordModeKey, Kind>> = {
  family: {
    save: 'saveFamilyReg',
    lists: ['getFamilyListById', 'getFamilyListByIdNew'],
    complete: ({ id }) => ({ familyMbrId: 2000000 + id }),
    after(family, store) {
      // The head of the family is its first member, under the family's own number.
      const { familyMbrId, name, mobNo, aadharNo, userCode, villageId, wardId } = family;
      const head = store.all('familyMember').find((member) => member.familyMbrId === familyMbrId);
      const known = head ?? {
        familyMbrId,
        familyId: familyMbrId,
        isHof: true,
        genderId: 1,
        dob: '1980-01-01',
      };
      store.put('familyMember', { ...known, name, mobNo, aadharNo, userCode, villageId, wardId });
    },
  },
  familyMember: {
    save: 'saveFamilyMemberReg',
    needs: ['familyId'],
    refers: { familyId: ['family', 'familyMbrId'] },
    complete: ({ id }) => ({ familyMbrId: 200000000 + id }),
    reply: () => null,
  },
  eligibleCouple: {
    save: 'saveEligibleCoupleReg',
    lists: ['getEcListById', 'getEcListByIdNew'],
    one: 'getEcDetailsById',
    refers: { familyMbrId: ['family', 'familyMbrId'] },
    complete: (record) => ({
      regNo: 500000 + record.id,
      caseNo: record.caseNo || 1,
      visitNo: record.visitNo ?? 0,
      ecChildBirthDetailModel: record.ecChildBirthDetail ?? record.ecChildBirthDetailModel ?? [],
      ecChildBirthDetail: [],
    }),
  },
  ecTracking: {
    save: 'saveEligibleCoupleTrackingReg',
    lists: ['getEcTrackingListById'],
    needs: ['ecId'],
    refers: { ecId: ['eligibleCouple'] },
    complete(record, store, isNew) {
      const couple = store.get('eligibleCouple', record.ecId);
      const visits = store.all('ecTracking').filter((one) => one.ecId === couple?.id && one.id !== record.id);
      const last = Math.max(0, ...visits.map((visit) => Number(visit.visitNo)));
      return {
        ...inherit(record, couple, 'familyMbrId', 'femaleName', 'husbandName', 'regNo', 'caseNo'),
        ecId: couple?.id,
        visitNo: isNew ? last + 1 : record.visitNo,
      };
    },
    after(visit, store) {
      const { visitNo, isPregnant } = visit;
      change(store, 'eligibleCouple', visit.ecId, { visitNo, ...(isPregnant ? { isPregnant: true } : {}) });
    },
    reply: ({ regNo, visitNo }) => ({ regNo, visitNo }),
  },
  pregnantWoman: {
    save: 'savePregnantWomenReg',
    lists: ['getPwListById'],
    needs: ['ecId'],
    refers: { ecId: ['eligibleCouple'] },
    complete: (record, store) => ({
      ...inherit(record, store.get('eligibleCouple', record.ecId), 'regNo', 'caseNo', 'familyMbrId'),
      pwStatus: record.pwStatus || 'Normal',
    }),
    show: (record) => ({
      ...nameOf(bloodGroups, record.bloodGroupId, 'bloodGroup', 'bloodGroupHn'),
      pwSymptomList: withNames(record.pwSymptomList, 'symptomId', symptoms, 'symptomName', 'symptomNameHn'),
    }),
  },
  anc: {
    save: 'saveAncReg',
    lists: ['getAncListById'],
    needs: ['pwId'],
    refers: { pwId: ['pregnantWoman'] },
    complete: (record, store) => ({
      ...inherit(record, store.get('pregnantWoman', record.pwId), 'regNo', 'caseNo', 'ecId', 'familyMbrId'),
      isDeliveryDone: store.all('delivery').some((one) => Number(one.pwId) === Number(record.pwId)),
    }),
    show: (record) => ({
      ancSymptomList: withNames(record.ancSymptomList, 'symptomId', symptoms, 'symptomName', 'symptomNameHn'),
      ancServiceReceivedList: withNames(
        record.ancServiceReceivedList,
        'serviceReceivedId',
        listOf('getAllServicesReceived'),
        'serviceReceived',
        'serviceReceivedHn',
      ),
    }),
  },
  delivery: {
    save: 'saveDeliveryDetailsReg',
    lists: ['getDeliveryListById'],
    refers: { pwId: ['pregnantWoman'] },
    complete: (record, store) =>
      inherit(record, store.get('pregnantWoman', record.pwId), 'regNo', 'caseNo', 'ecId', 'familyMbrId'),
    after({ pwId, ecId }, store, isNew) {
      if (!pwId || !isNew) return;
      for (const visit of store.all('anc')) {
        if (Number(visit.pwId) === Number(pwId)) store.put('anc', { ...visit, isDeliveryDone: true });
      }
      change(store, 'pregnantWoman', pwId, { isDeliveryDone: true });
      // The couple can be followed up again; its next pregnancy is a new case.
      const couple = store.get('eligibleCouple', ecId);
      change(store, 'eligibleCouple', ecId, { isPregnant: false, caseNo: Number(couple?.caseNo ?? 0) + 1 });
    },
  },
  birth: {
    save: 'saveChildBirthReg',
    lists: ['getBirthListById'],
    needs: ['familyMbrId'],
    refers: { familyMbrId: ['family', 'familyMbrId'], ecId: ['eligibleCouple'] },
    complete: ({ id }) => ({ regNo: 700000 + id }),
    after(birth, store, isNew) {
      // The first home visit is planned with the birth; the phone fills it in under its own id.
      const visit = { childId: birth.id, userCode: birth.userCode, visitNo: 1, isPlanned: true };
      if (isNew) store.put('homeVisit', { ...visit, visitDays: visitDays(birth.isHighRisk === true)[0] });
    },
  },
  death: {
    save: 'saveChildDeathReg',
    lists: ['getDeathListById'],
    needs: ['deceasedName'],
    refers: { familyMbrId: ['family', 'familyMbrId'] },
    complete: ({ id }) => ({ regNo: 800000 + id }),
  },
  childVaccination: {
    save: 'saveChildVaccinationReg',
    lists: ['getChildVaccListById'],
    needs: ['childId'],
    refers: { childId: ['birth'] },
    complete: (record, store) => inherit(record, store.get('birth', record.childId), 'regNo', 'familyMbrId'),
  },
  hbnc: {
    save: 'saveHbncReg',
    lists: ['getHbncListById'],
    needs: ['monthId'],
    once: ['fnYearId', 'monthId'],
  },
  hbyc: {
    save: 'saveHbycReg',
    lists: ['getHbycListById'],
    needs: ['monthId'],
    once: ['fnYearId', 'monthId'],
  },
  homeVisit: {
    save: 'saveHomeVisit',
    lists: ['getHomeVisitListById'],
    needs: ['childId'],
    refers: { childId: ['birth'] },
    once: ['childId', 'visitDays'],
    complete: () => ({ isPlanned: false }),
  },
  vhsnc: { save: 'saveVhsncReg', lists: ['getVhsncListById'], needs: ['vhsncName'] },
  pla: {
    save: 'savePlaReg',
    lists: ['getPlaListById'],
    complete: ({ id, meetingNo }) => ({ meetingNo: meetingNo || id - 1000, regNo: 900000 + id }),
  },
  homeSurvey: {
    save: 'saveHomeSurveyReg',
    lists: ['getHomeSurveyListById', 'getAllMasterFollowupSurvery'],
    refers: { memberId: ['familyMember'] },
    show(record) {
      const diseases = listOf('getAllDiseasesTypes');
      return {
        homeSurveyDiseaseList: list(record.homeSurveyDiseaseList).map((row) => {
          const { diseaseType, diseaseTypeHn } = nameOf(
            diseases,
            row.diseaseId,
            'diseaseType',
            'diseaseTypeHn',
          );
          const named = row.diseaseId === 8 ? {} : { diseaseName: diseaseType, diseaseNameHn: diseaseTypeHn };
          return { ...row, ...named, homeSurveyId: record.id };
        }),
        isCured: list(record.homeSurveyDiseaseList).every((row) => row.isCured === true),
      };
    },
  },
  mtc: {
    save: 'saveMTCReg',
    lists: ['getMtcListById'],
    one: 'getMtcById',
    needs: ['childId'],
    refers: { childId: ['birth'] },
    complete(record) {
      // A discharged child is seen again after 15, 30, 60 and 90 days.
      const discharged = readDate((record.mtcVital as Fields | null)?.dischargeDate);
      const planned = list(record.mtcFollowup);
      if (!discharged || planned.length > 0) return {};
      const mtcFollowup = [15, 30, 60, 90].map((days, index) => ({
        id: record.id * 10 + index,
        followupNo: index + 1,
        schedulePlace: record.centerName,
        scheduleDate: day(days, discharged.toISOString()),
      }));
      return { mtcFollowup };
    },
  },
  maa: {
    save: 'saveMAAReg',
    lists: ['getMaaListById'],
    one: 'getMaaItemById',
    show(record) {
      const held = readDate(record.programDateTime);
      const place = nameOf(listOf('getAllMaaMeetingPlaces'), record.meetingPlaceId, 'placeName');
      return {
        ...nameOf(listOf('getMasterQuarterAll'), record.quarterId, 'quarterName', 'duration'),
        programPlace: record.meetingPlaceId === 5 ? record.otherMeetingPlace : place.placeName,
        meetingMonth: record.meetingMonth ?? (held && months[held.getMonth()]?.monthName),
      };
    },
  },
  amb: {
    save: 'saveAMBReg',
    one: 'getAMBItemById',
    needs: ['monthId', 'fnYearId'],
    once: ['fnYearId', 'monthId'],
  },
  apr: {
    save: 'saveAprReg',
    lists: ['getAprListById'],
    needs: ['monthId', 'year'],
    once: ['year', 'monthId'],
    show(plan) {
      const aprTaskList = list(plan.aprTaskList).map((task) => {
        const work = nameOf(listOf('getAllAdvWorks'), task.advncWorkId, 'workName', 'workNameHn');
        const place = nameOf(listOf('getAllVisitPlaces'), task.placeVisitId, 'placeName', 'placeNameHn');
        const named = { advncWorkName: work.workName, advncWorkNameHn: work.workNameHn, ...place };
        return {
          ...named,
          ...task,
          aprId: plan.id,
          year: plan.year,
          monthId: plan.monthId,
          dayName: task.day,
        };
      });
      return { ...daysOf(plan, 'aprTaskList'), aprTaskList, aprTaskNewList: aprTaskList };
    },
  },
  mpr: {
    save: 'saveMprRegNew',
    lists: ['getMprListById'],
    needs: ['monthId', 'year'],
    once: ['year', 'monthId'],
    show: (report) => daysOf(report, 'mprTaskModelList'),
    reply: ({ id }) => [{ id }],
  },
  otherMeeting: {
    save: 'saveOtherMeetingReg',
    lists: ['getOtherMeetingListByUserCode'],
    needs: ['meetingTypeId'],
    show: (record) => nameOf(otherMeetingTypes, record.meetingTypeId, 'meetingName', 'meetingNameHn'),
  },
  wellness: {
    save: 'saveWellnessActivity',
    lists: ['getWellnessListById'],
    show: (record) =>
      nameOf(listOf('getAllWellnessActivity'), record.activityTypeId, 'activityName', 'activityNameHn'),
  },
  diaryMeeting: {
    save: 'saveKorvelDiaryMeeting',
    lists: ['getAllMeetingList'],
    one: 'getKorvelDiaryMeetingByid',
    needs: ['meetingTypeId'],
    show: (record) => nameOf(listOf('getMeetingType'), record.meetingTypeId, 'meetingName', 'meetingNameHn'),
  },
  incentive: { save: 'saveIncentivesReg', lists: ['getIncentivesListById'], one: 'getIncentiveById' },
  ndd: {
    save: 'saveNDDForms',
    lists: ['getNDDList'],
    once: ['fnYearId', 'monthId'],
    complete({ anganwadiId, nddDetatils, nddDetails, anganWadiId }) {
      // What the phone sends and what it reads are spelled differently.
      const sent = nddDetatils ? list(nddDetatils) : list(nddDetails);
      const rows: Fields[] = sent.map((row) => ({ ...row, ageYears: row.ageYears ?? row.ageyear }));
      return {
        nddDetails: rows,
        nddDetatils: null,
        anganWadiId: anganwadiId ?? anganWadiId,
        totalchild: rows.length,
        childwithwormmed: rows.filter((row) => row.dmMdGiven === true || row.dmMdGiven === 'Yes').length,
      };
    },
  },
  cbac: {
    save: 'saveCbacFamilyReg',
    lists: ['getAllCBACByVillage'],
    complete: (record, store) => ({
      bnfName: record.bnfName ?? memberOf(record, store)?.name,
      visitNo: record.visitNo ?? 1,
      cbacNo: record.cbacNo || 300000 + record.id,
    }),
    reply: () => null,
  },
  assessment: { save: 'saveAssessmentReg' },
  training: {
    save: 'saveTraining',
    needs: ['name'],
    reply: ({ id }) => ({ id }),
  },
  grievance: {
    save: 'postSaveGrievanceData',
    lists: ['getAllGrievanceHistoryByUserCode'],
    needs: ['grvnCategoryId'],
    complete: ({ id }) => ({ grn: `GRN${id}` }),
    show: (record) => ({
      ...nameOf(
        listOf('getAllGrievanceCategoriesByUserCode'),
        record.grvnCategoryId,
        'categoryName',
        'categoryNameHn',
      ),
      ...(Number(record.complaintId) === 2
        ? { complaintName: 'On behalf of others', complaintNameHn: 'दूसरों की ओर से' }
        : { complaintName: 'Self', complaintNameHn: 'स्वयं' }),
      ...(record.statusId === 19
        ? { resolutionName: 'Resolved', resolutionNameHn: 'हल हो गई' }
        : { resolutionName: 'Pending', resolutionNameHn: 'बाकी' }),
    }),
  },
};

const memberOf = (record: Fields, store: Store) =>
  store.all('familyMember').find((member) => String(member.familyMbrId) === String(record.familyMbrId));

const labelsOf = (record: Fields): Fields => {
  const religion = nameOf(religions, record.religionId, 'religion', 'religionHn');
  const caste = nameOf(castes, record.casteId, 'casteName', 'casteNameHn');
  const state = nameOf(approvalStates, record.approvedLevelId, 'approvalState', 'approvalStateHn');
  return {
    ...religion,
    ...caste,
    caste: caste.casteName,
    casteHn: caste.casteNameHn,
    ...nameOf(genders, record.genderId, 'genderType', 'genderTypeHn'),
    ...nameOf(formStatuses, record.statusId, 'formStatus', 'formStatusHn'),
    ...state,
    approvalLevel: state.approvalState,
    approvedLevelState: state.approvalState,
    approvedLevelStateHn: state.approvalStateHn,
  };
};

/** A record as lists and details show it: with the names that its ids stand for, and its owner. */
export function show(kind: RecordModeKey, record: Row, { store }: Pick<Call, 'store'>): Fields {
  const owner = store.all('users').find((user) => user.userCode === record.userCode);
  const fnYear = record.fnYearId
    ? `${2020 + Number(record.fnYearId)}-${21 + Number(record.fnYearId)}`
    : undefined;
  return {
    ...placeNames(record),
    ...(record.monthId ? monthOf(record) : {}),
    ...(fnYear ? { fnYear, financialYear: fnYear } : {}),
    ...record,
    ...labelsOf(record),
    familyMbrIdInt: Number(record.familyMbrId) || null,
    clusterId: owner?.clusterId,
    korvelId: owner?.id,
    korvelCode: owner?.userCode,
    korvelName: owner?.name,
    userName: owner?.name,
    ...kinds[kind]?.show?.(record, store),
  };
}

/** The financial year and month to which a record belongs in the report filters. */
export function periodOf(record: Fields): { fnYearId: number; monthId: number } {
  const date = readDate(record.visitDate) ?? readDate(record.createdOn) ?? new Date();
  return { fnYearId: yearId(financialYearOf(date)), monthId: date.getMonth() + 1 };
}
