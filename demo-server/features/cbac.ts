import { day, type Call } from '../calls';
import type { DemoFeature } from '../feature';
import { show } from '../kinds';
import { cbacGroup, cbacPart } from '../questions';
import { recordsOf } from '../records';
import { userOf, workersOf } from '../rights';
import type { Fields, Store } from '../store';

import { membersOf, isVisible } from './shared';

const memberOf = (record: Fields, store: Store) =>
  store.all('familyMember').find((member) => String(member.familyMbrId) === String(record.familyMbrId));

const families = (call: Call): Fields[] => {
  const user = userOf(call, call.query.userCode);
  return workersOf(call.store, user)
    .flatMap((worker) => recordsOf(call.store, 'family', worker))
    .map((family) => ({ ...show('family', family, call), familyId: family.familyMbrId }));
};

export const cbacDemo: DemoFeature = {
  kinds: {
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
  },
  answers: {
    getCbacFamilyListById: families,
    getCbacFamilyDetailsList: families,
    getCbacHeadMemberList: (call) => membersOf(call, call.id),
    getCbacAllQuestionList: ({ id }) => cbacPart(Number(id)),
    getCbacGroupQuestnsubQuests: ({ id }) => cbacGroup(Number(id)),
    getFollowUpByCBACId: (call) => {
      const record = call.store.get('cbac', call.id);
      const latest = call.store.all('cbac').findLast((one) => record && one.cbacNo === record.cbacNo);
      return latest && isVisible(call, latest) ? show('cbac', latest, call) : {};
    },
  },
  perWorker({ put, headOfFamily: person }) {
    const scores = { partAScore: 3, partBScore: 0, partCScore: 0, partDScore: 1 };
    const cbacDetailsList = [{ queNo: 3, questionId: 3, answer: 'true', partId: 1, score: 1 }];
    put('cbac', { ...person, visitDate: day(-9), dob: '1980-01-01', age: 46, ...scores, cbacDetailsList });
  },
};
