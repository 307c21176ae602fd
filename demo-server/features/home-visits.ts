import { day, readDate, type Call } from '../calls';
import type { DemoFeature } from '../feature';
import { show } from '../kinds';
import { approvalStates } from '../lists';
import { visitDays } from '../questions';
import { recordById } from '../records';
import { birthOf } from '../seeding';
import { list, type Fields, type Row, type Store } from '../store';

import { ageInDays, childrenOf } from './shared';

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

export const homeVisitsDemo: DemoFeature = {
  kinds: {
    homeVisit: {
      save: 'saveHomeVisit',
      lists: ['getHomeVisitListById'],
      needs: ['childId'],
      refers: { childId: ['birth'] },
      once: ['childId', 'visitDays'],
      complete: () => ({ isPlanned: false }),
    },
  },
  answers: {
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
      return visits
        .filter((visit) => visit.isPlanned !== true)
        .map((visit) => show('homeVisit', visit, call));
    },
  },
  perCouple({ store, put, woman, index }) {
    const birth = birthOf(store, woman);
    if (!birth) return;
    const { id: childId, familyMbrId, dob } = birth;
    const isHighRisk = birth.isHighRisk === true;
    const isNewborn = index % 2 === 1;
    const firstDay = visitDays(isHighRisk)[0];
    const visit = {
      visitNo: 1,
      visitDays: firstDay,
      visitDate: day(firstDay, dob),
      hvStatusId: 1,
      isHighRisk,
    };
    const alive = { isHVMissed: false, isMotherLive: true, isChildLive: true, isCaseCloser: false };
    const answers = { 1: '3', 5: '8', 20: '2800' };
    const homeVisitDetails = Object.entries(answers).map(([quesId, answer]) => ({
      quesId: Number(quesId),
      answer,
    }));
    const seen = { isAwcPresent: true, supervisedById: 8, weightGram: birth.brWeightGram, homeVisitDetails };
    put('homeVisit', { childId, familyMbrId, ...visit, ...alive, ...seen }, isNewborn ? 'new' : 'approved');
  },
};
