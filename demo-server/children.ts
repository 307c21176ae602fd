import { day, readDate, type Answer, type Call } from './calls';
import { show } from './kinds';
import { approvalStates, vaccines } from './lists';
import { visitDays } from './questions';
import { recordById, recordsOf } from './records';
import { userOf, workersOf } from './rights';
import { list, type Fields, type Row, type Store } from './store';

const dayMs = 86_400_000;
const ageInDays = (birth: Fields) =>
  Math.floor((Date.now() - (readDate(birth.dob)?.getTime() ?? Date.now())) / dayMs);

const childrenOf = (call: Call): Row[] => {
  const user = userOf(call, call.query.userCode);
  return workersOf(call.store, user).flatMap((worker) => recordsOf(call.store, 'birth', worker));
};

/** Every vaccine of a child: when it may be given, and when it was. */
function vaccineRows(store: Store, birth: Row): (Fields & { vaccineId: number; isGiven: boolean })[] {
  const given = store
    .all('childVaccination')
    .filter((record) => Number(record.childId) === birth.id)
    .flatMap((record) => list(record.vaccinList));
  const born = readDate(birth.dob)?.toISOString();
  const { dob, genderId, casteId, religionId, motherName, childName } = birth;
  return vaccines.map((vaccine) => {
    const entry = given.find((one) => Number(one.vaccineId) === vaccine.id);
    const age = ageInDays(birth);
    return {
      childId: birth.id,
      childName,
      dob,
      genderId,
      casteId,
      religionId,
      motherName,
      vaccineId: Number(vaccine.id),
      vaccineName: vaccine.vaccineName,
      vaccineNameHn: vaccine.vaccineNameHn,
      vaccineRange: vaccine.vaccineRange,
      vaccEligStart: day(Number(vaccine.from), born),
      vaccEligEnd: day(Number(vaccine.until), born),
      vaccinationDate: entry?.vaccinationDate ?? null,
      isGiven: entry !== undefined,
      isEligible: age >= Number(vaccine.from) && age <= Number(vaccine.until),
    };
  });
}

/** The vaccines that fall due for a user's children between two days. */
function dueRows(call: Call) {
  const from = String(call.body.fromDate ?? day());
  const until = String(call.body.toDate ?? day());
  return childrenOf(call)
    .flatMap((birth) => vaccineRows(call.store, birth))
    .filter((row) => !row.isGiven && String(row.vaccEligStart) <= until && String(row.vaccEligEnd) >= from);
}

const isCaseClosed = (store: Store, birth: Row) =>
  store.all('homeVisit').some((visit) => Number(visit.childId) === birth.id && visit.isCaseCloser === true);

/** A child's home visits, planned from its birth and joined with those that were held. */
function schedule(store: Store, birth: Row): Fields[] {
  const visits = store.all('homeVisit').filter((visit) => Number(visit.childId) === birth.id);
  const isHighRisk = birth.isHighRisk === true;
  const isClosed = isCaseClosed(store, birth);
  const last = visits.filter((visit) => visit.hvStatusId).at(-1);
  return visitDays(isHighRisk).map((days, index) => {
    const visit = visits.find((one) => Number(one.visitDays) === days);
    const isVisitDone = visit !== undefined && visit.isPlanned !== true;
    const state = approvalStates.find((one) => isVisitDone && one.id === visit.approvedLevelId);
    const visitDate = day(days, readDate(birth.dob)?.toISOString());
    return {
      id: visit?.id ?? birth.id * 100 + index,
      childId: birth.id,
      visitNo: index + 1,
      visitDays: days,
      visitDate,
      hvStatusId: last?.hvStatusId ?? 1,
      isHighRisk,
      isVisitDone,
      approvalState: state?.approvalState ?? null,
      approvalStateHn: state?.approvalStateHn ?? null,
      isVisitAllowed: !isVisitDone && !isClosed && visitDate <= day(),
    };
  });
}

function childRow(call: Call, birth: Row): Fields {
  const { store } = call;
  const visits = schedule(store, birth);
  const held = visits.filter((visit) => visit.isVisitDone);
  const newborn = held.filter((visit) => Number(visit.visitDays) <= 42);
  const young = held.length - newborn.length;
  const isCaseCloser = isCaseClosed(store, birth);
  // The phone sorts the children by this number: to 42 the newborn visits, above the young child's, 56 is the end.
  const isYoung = young > 0 || ageInDays(birth) >= 90;
  const totalVisits = isYoung ? Math.min(56, 43 + young * 3) : Number(newborn.at(-1)?.visitDays ?? 0);
  const owner = show('birth', birth, call);
  return {
    childId: birth.id,
    childName: birth.childName,
    childDOB: birth.dob,
    familyMbrId: birth.familyMbrId,
    motherName: birth.motherName,
    motherAadhaar: birth.motherAadhaar,
    motherMobNo: birth.mobNo,
    korvelId: owner.korvelId,
    korvelName: owner.korvelName,
    totalVisits,
    visitDone: held.length,
    isCaseCloser,
    nextVisit: visits.find((visit) => !visit.isVisitDone)?.visitDate ?? null,
    birthType: birth.isHighRisk ? 'High Risk' : 'Normal',
    birthTypeHn: birth.isHighRisk ? 'ज़्यादा जोखिम' : 'सामान्य',
    hvDays: visits,
  };
}

const isLiving = (birth: Fields) =>
  !list(birth.birthStatusList).some((status) => Number(status.birthStatusId) === 6);

export const childAnswers: Record<string, Answer> = {
  getChildListById: (call) =>
    childrenOf(call)
      .filter(isLiving)
      .map((birth) => {
        const { hvDays: _days, ...row } = childRow(call, birth);
        return row;
      }),
  getChildDetailById: (call) => childRow(call, recordById(call, 'birth', call.body.childId)),
  getHomeVisitListByChildId: (call) => {
    const birth = recordById(call, 'birth', call.id);
    const visits = call.store.all('homeVisit').filter((visit) => Number(visit.childId) === birth.id);
    return visits.filter((visit) => visit.isPlanned !== true).map((visit) => show('homeVisit', visit, call));
  },
  getMtcListByChildId: (call) => {
    const birth = recordById(call, 'birth', call.id);
    const cases = call.store.all('mtc').filter((one) => Number(one.childId) === birth.id);
    return cases.reverse().map((one) => show('mtc', one, call));
  },

  getVaacinationListByChildId: (call) => {
    const birth = recordById(call, 'birth', call.id);
    const record = call.store.all('childVaccination').findLast((one) => Number(one.childId) === birth.id);
    const vaccinList = vaccineRows(call.store, birth).map(({ isGiven, ...row }) => ({
      ...row,
      isVaccinated: isGiven ? 'Yes' : 'No',
    }));
    return { ...(record ? show('childVaccination', record, call) : {}), childId: birth.id, vaccinList };
  },
  getVaccinesDueListCount: (call) => {
    const due = dueRows(call);
    return vaccines.map(({ id, vaccineName, vaccineNameHn, vaccineRange }) => {
      const count = due.filter((row) => row.vaccineId === id).length;
      return { vaccineId: id, vaccineName, vaccineNameHn, vaccineRange, count };
    });
  },
  getVaccinesDueListDetails: (call) => {
    const wanted = Number(call.body.vaccineId ?? 0);
    const rows: Record<string, Fields[]> = {};
    for (const { isGiven: _given, ...row } of dueRows(call)) {
      if (wanted === 0 || wanted === row.vaccineId)
        (rows[row.vaccineId] ??= []).push({ ...row, isVaccinated: 'No' });
    }
    return rows;
  },
  getVaccinesOverviewDetails: (call) =>
    Object.fromEntries(
      childrenOf(call).map((birth) => [
        String(birth.id),
        vaccineRows(call.store, birth).map(({ isGiven, ...row }) => ({
          ...row,
          isVaccinated: String(isGiven),
        })),
      ]),
    ),
  getAllChildCountByUserCode: (call) => {
    const young = childrenOf(call).filter((birth) => ageInDays(birth) >= 180 && ageInDays(birth) < 1825);
    const Male = young.filter((birth) => Number(birth.genderId) === 1).length;
    return { Male, Female: young.length - Male, Total: young.length };
  },
};
