import { day, type Call } from '../calls';
import type { DemoFeature } from '../feature';
import { show } from '../kinds';
import { cbacGroup, cbacPart, cbacQuestions, questionLists } from '../questions';
import { recordAnswers, recordsOf } from '../records';
import { userOf, workersOf } from '../rights';
import { reportMonth } from '../seeding';
import { list, type Fields, type Row, type Store, type Value } from '../store';

import { dayMs, isVisible, membersOf, same, years } from './shared';

const household = (store: Store, familyMbrId: Value) =>
  store.all('familyMember').filter(({ familyId }) => same(familyId, familyMbrId));

/** A record names the family, but not the member. */
function memberOf(record: Fields, store: Store): Row | undefined {
  const members = household(store, record.familyMbrId);
  return (
    members.find(({ aadharNo }) => aadharNo && same(aadharNo, record.aadharNo)) ??
    members.find(({ dob, genderId }) => dob === record.dob && same(genderId, record.genderId))
  );
}

const families = (call: Call): Fields[] => {
  const user = userOf(call, call.query.userCode);
  return workersOf(call.store, user)
    .flatMap((worker) => recordsOf(call.store, 'family', worker))
    .map((family) => ({ ...show('family', family, call), familyId: family.familyMbrId }));
};

const isTrue = (flag: Value) => String(flag) === 'true';

/** The method and the position of the chosen option, by the number of the question. */
const chosen: Record<number, [method: string, place: number]> = {
  1: ['getMasterAgeGroup', 1],
  2: ['getCbacgutkaorKhaini', 1],
  4: ['getCbacMeasureMentofWaist', 0],
  57: ['getCbacCookingFuelQuests', 0],
  58: ['getCbacOcupationExpQuests', 2],
  59: ['getAllCbacDepress', 1],
  60: ['getAllCbacDepress', 0],
};

function answered(question: Fields, ageGroup: number): Fields {
  const queNo = Number(question.queNo);
  const row = { ...question, id: 0, questionId: queNo };
  const [method, place] = chosen[queNo] ?? [];
  if (!method) return { ...row, answer: String(queNo === 5), score: queNo === 5 ? 1 : 0 };
  const option = list(questionLists[method] as Value)[queNo === 1 ? ageGroup : (place ?? 0)];
  return question.answerType === 'multiselect'
    ? { ...row, answer: JSON.stringify([option]), score: 0 }
    : { ...row, answer: JSON.stringify(option), score: option?.score };
}

function checklistOf(member: Row, daysAgo: number): Fields {
  const { familyId, aadharNo, mobNo, dob, genderId, isHof } = member;
  const age = years(dob) ?? 0;
  const cbacDetailsList = cbacQuestions.map((one) => answered(one, Math.min(4, Math.floor(age / 10) - 2)));
  const score = (part: number) =>
    cbacDetailsList.filter(({ partId }) => partId === part).reduce((sum, row) => sum + Number(row.score), 0);
  const { fnYearId, monthId } = reportMonth(new Date(Date.now() - daysAgo * dayMs));
  return {
    familyId,
    familyMbrId: familyId,
    aadharNo,
    mobNo,
    dob,
    age,
    genderId,
    isHof,
    visitDate: day(-daysAgo),
    fnYearId,
    monthId,
    isFollowup: false,
    cbacDetailsList,
    partAScore: score(1),
    partBScore: score(2),
    partCScore: score(3),
    partDScore: score(4),
  };
}

export const cbacDemo: DemoFeature = {
  kinds: {
    cbac: {
      save: 'saveCbacFamilyReg',
      lists: ['getAllCBACByVillage'],
      complete: (record, store) => ({
        bnfName: memberOf(record, store)?.name ?? record.bnfName,
        visitNo: record.visitNo ?? 1,
        cbacNo: record.cbacNo || 300000 + record.id,
        isHof: isTrue(record.isHof),
        isStateHltInsScheme: isTrue(record.isStateHltInsScheme),
        isDisability: isTrue(record.isDisability),
      }),
      reply: () => null,
    },
  },
  answers: {
    saveCbacFamilyReg(call) {
      if (!('nameofkorvel' in call.body)) return recordAnswers().saveCbacFamilyReg?.(call);
      // The fixed-field form has no answer rows: no list could show it.
      const { userCode } = userOf(call, call.body.workForUserCode || call.query.userCode);
      const { id: _id, ...values } = call.body;
      const known = call.store.get('cbacFixedForms', call.body.id);
      const own = known?.userCode === userCode ? known : undefined;
      return { id: call.store.put('cbacFixedForms', { ...own, ...values, userCode }).id };
    },
    getCbacFamilyListById: families,
    getCbacFamilyDetailsList: families,
    getCbacHeadMemberList(call) {
      const records = call.store.all('cbac').filter(({ familyMbrId }) => same(familyMbrId, call.id));
      return membersOf(call, call.id).map((member) => ({
        ...member,
        familyMbrId: member.familyId,
        approvedLevelId: records.findLast((one) => memberOf(one, call.store)?.id === member.id)
          ?.approvedLevelId,
      }));
    },
    getCbacAllQuestionList: ({ id }) => cbacPart(Number(id)),
    getCbacGroupQuestnsubQuests: ({ id }) => cbacGroup(Number(id)),
    getFollowUpByCBACId: (call) => {
      const record = call.store.get('cbac', call.id);
      const latest = call.store.all('cbac').findLast((one) => record && one.cbacNo === record.cbacNo);
      return latest && isVisible(call, latest) ? show('cbac', latest, call) : {};
    },
  },
  perWorker({ store, worker, put }) {
    const [first, second] = recordsOf(store, 'family', worker).filter((one) => one.approvedLevelId === 8);
    if (!first || !second) return;
    const [head] = household(store, first.familyMbrId);
    const [, wife] = household(store, second.familyMbrId);
    const name = `Aarti ${String(first.name).split(' ')[1]}`;
    const daughter = { name, dob: day(-8 * 365), genderId: 2, isHof: false };
    put('familyMember', { ...daughter, familyId: first.familyMbrId }, 'approved');
    if (wife) put('cbac', checklistOf(wife, 60), 'approved');
    if (head) put('cbac', checklistOf(head, 9));
  },
};
