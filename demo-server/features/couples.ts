import type { DemoFeature } from '../feature';
import { change, inherit } from '../kinds';
import { table } from '../lists';

const conMethods = table(
  'conMethodsEng conMethodsHn',
  `Male Sterilization | पुरुष नसबंदी
  Female Sterilization | महिला नसबंदी
  Copper-T | कॉपर-टी
  Contraceptive Pill | गर्भनिरोधक गोली
  Condom | कंडोम
  Antara | अंतरा इंजेक्शन
  Chhaya | छाया गोली
  Emergency Pill | इमरजेंसी गोली
  Natural method | प्राकृतिक तरीका
  Other | अन्य
  None | कोई नहीं
  P.A. insertion (IUCD) | गर्भपात के बाद आईयूसीडी
  P.P. insertion (IUCD) | प्रसव के बाद आईयूसीडी`,
);

const lists = {
  getAllConMethods: conMethods,
};

export const couplesDemo: DemoFeature = {
  lists,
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
