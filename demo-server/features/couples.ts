import type { DemoFeature } from '../feature';
import { change, inherit } from '../kinds';

export const couplesDemo: DemoFeature = {
  kinds: {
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
        const visits = store
          .all('ecTracking')
          .filter((one) => one.ecId === couple?.id && one.id !== record.id);
        const last = Math.max(0, ...visits.map((visit) => Number(visit.visitNo)));
        return {
          ...inherit(
            record,
            couple,
            'familyMbrId',
            'femaleName',
            'husbandName',
            'hofName',
            'regNo',
            'caseNo',
          ),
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
  },
};
