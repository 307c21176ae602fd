import { day, readDate, type Call } from '../calls';
import type { DemoFeature } from '../feature';
import { nameOf, show } from '../kinds';
import { approvalStates } from '../lists';
import { questionLists, visitDays } from '../questions';
import { recordById } from '../records';
import { birthOf, type Put, type Stage } from '../seeding';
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
  const dateOf = (days: number) => day(days, readDate(birth.dob)?.toISOString());
  const isDone = (days: number) => visits.some((one) => Number(one.visitDays) === days && !one.isPlanned);
  // She may know beforehand that she will miss it.
  const next = visitDays(isHighRisk).find((days) => !isDone(days));
  return visitDays(isHighRisk).map((days, index) => {
    const visit = visits.find((one) => Number(one.visitDays) === days);
    const isVisitDone = visit !== undefined && visit.isPlanned !== true;
    const state = approvalStates.find((one) => isVisitDone && one.id === visit.approvedLevelId);
    const visitDate = dateOf(days);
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
      isVisitAllowed: !isVisitDone && !isClosed && (visitDate <= day() || days === next),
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

const NOT_FILLED = 18;
const master = (method: string) => questionLists[method] as Fields[];
const kindOf = (days: number) => (days > 42 ? 'HBYC' : 'HBNC');

const warm = JSON.stringify([{ id: 2, answer: 'Blanket' }]);
const typed: Record<number, string> = {
  1: '3',
  3: '2',
  4: warm,
  5: '8',
  7: '6',
  9: '98.4',
  22: '98.6',
  36: '0',
  63: '4',
};
const answeredYes = [16, 17, 27, 28, 45, 46, 50, 58, 61, 62, 77];
const followUps = [67, 68, 69, 70, 73, 76, 108, 110];

/** Enters the visit of a day on which all was well. */
function putVisit(put: Put, birth: Row, days: number, stage: Stage, more: Fields = {}): void {
  const isHighRisk = birth.isHighRisk === true;
  const weightGram = Number(birth.brWeightGram) + days * 20;
  const homeVisitDetails = master('getAllHomeVisitQuestions')
    .filter(({ id, quesFor }) => quesFor === kindOf(days) && !followUps.includes(Number(id)))
    .map(({ id }) => ({
      quesId: id,
      answer: id === 20 ? weightGram : (typed[Number(id)] ?? answeredYes.includes(Number(id))),
      remarks: null,
    }));
  const visit = {
    childId: birth.id,
    familyMbrId: birth.familyMbrId,
    visitNo: visitDays(isHighRisk).indexOf(days) + 1,
    visitDays: days,
    visitDate: day(days, readDate(birth.dob)?.toISOString()),
    hvStatusId: 1,
    isHighRisk,
    isHVMissed: false,
    isMotherLive: true,
    isChildLive: true,
    isCaseCloser: false,
    isAwcPresent: true,
    supervisedById: 8,
    weightGram: days > 42 ? null : weightGram,
    homeVisitDetails,
  };
  put('homeVisit', { ...visit, ...more }, stage);
}

/** Every visit before today was made. The last child's case is closed. */
const children: [child: string, mother: string, age: number, isHighRisk?: boolean][] = [
  ['Gudiya', 'Savita Dhruw', 1],
  ['Kanha', 'Anita Sori', 28],
  ['Pari', 'Durga Mandavi', 90],
  ['Golu', 'Hemlata Nag', 3, true],
  ['Tara', 'Basanti Korram', 50],
  ['Monu', 'Urmila Salam', 90],
];

export const homeVisitsDemo: DemoFeature = {
  kinds: {
    homeVisit: {
      save: 'saveHomeVisit',
      lists: ['getHomeVisitListById'],
      needs: ['childId'],
      refers: { childId: ['birth'] },
      once: ['childId', 'visitDays'],
      complete: (visit) => ({
        isPlanned: false,
        ...(visit.isHVMissed === true && { approvedLevelId: NOT_FILLED }),
        homeVisitDetails: list(visit.homeVisitDetails).map((entry) => ({
          ...entry,
          answer: String(entry.answer),
          quesFor: kindOf(Number(visit.visitDays)),
        })),
      }),
      show(visit, store) {
        const birth = store.get('birth', visit.childId);
        return {
          childName: birth?.childName,
          childDOB: birth?.dob,
          motherName: birth?.motherName,
          motherMobNo: birth?.mobNo,
          ...nameOf(master('getAllHomeVisitStatus'), visit.hvStatusId, 'hvStatus', 'hvStatusHn'),
          ...nameOf(master('getAllMissedReasons'), visit.hvReasonId, 'reason', 'reasonHn'),
          isCaseCloser: !!birth && isCaseClosed(store, birth),
        };
      },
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
    putVisit(put, birth, visitDays(birth.isHighRisk === true)[0]!, index % 2 === 1 ? 'new' : 'approved');
  },
  perWorker({ store, worker, put }) {
    if (worker.userCode !== '61000001' && worker.userCode !== '62000001') return;
    const like = store.all('birth').find((one) => one.userCode === worker.userCode && !one.isHighRisk);
    for (const [place, [childName, motherName, age, isHighRisk = false]] of children.entries()) {
      const digits = String(worker.id * 100 + place).padStart(6, '0');
      const mother = {
        motherName,
        motherAadhaar: `700077${digits}`,
        mobNo: `9877${digits}`,
        motherRegNo: null,
        ecId: null,
      };
      const brWeightGram = isHighRisk ? 1750 : 2600;
      const child = { childName, genderId: place % 2 === 0 ? 2 : 1, dob: day(-age), visitDate: day(-age) };
      const weight = { isHighRisk, brWeightGram, brWeightKg: brWeightGram / 1000 };
      const birth = put('birth', { ...like, ...mother, ...child, ...weight }, 'approved');
      for (const days of visitDays(isHighRisk)) if (days < age) putVisit(put, birth, days, 'approved');
      const closing = { isChildLive: false, isCaseCloser: true, hvStatusId: 4, homeVisitDetails: [] };
      if (place === children.length - 1) putVisit(put, birth, age, 'approved', closing);
    }
  },
};
