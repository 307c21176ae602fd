import { day } from '../calls';
import type { DemoFeature } from '../feature';
import { change, inherit } from '../kinds';
import { table } from '../lists';
import { stageAt, type Put } from '../seeding';

import { seedFamily } from './families';
import { years } from './shared';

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

/** Enters the couple of a household, and the first visit to it. */
export function seedCouple(put: Put, household: ReturnType<typeof seedFamily>, index: number) {
  const { familyMbrId, name, femaleName, woman, group, year } = household;
  const isPregnant = index % 3 === 0;
  const marriage = {
    husbandName: name,
    hofName: name,
    isHofHusband: true,
    isMarried: true,
    marriageDate: '2015-05-10',
  };
  const born = [5, 3].map((age, at) => ({
    noOfChild: at + 1,
    childDob: day(-Math.ceil(365.25 * age)),
    age,
    pregnant: false,
  }));
  const youngest = { youngestChildAgeId: 2, childAgeGroup: '<=5', ecChildBirthDetail: born };
  const living = { boyCount: 1, girlCount: 1, survivingChild: 2, ...youngest };
  const method = isPregnant ? [] : [{ conMethodId: 5 }];
  const planning = { isPregnant, isFamilyPlanning: !isPregnant, ecRegConMethodList: method };
  const enrolled = { enrollmentDate: day(-200), visitDate: day(-30 * index - 5), year };
  const couple = put(
    'eligibleCouple',
    {
      ...woman,
      ...group,
      familyMbrId,
      femaleName,
      age: years(woman.dob),
      ...marriage,
      ...living,
      ...planning,
      ...enrolled,
    },
    stageAt(index + 1),
  );

  const mother = { ...group, familyMbrId, ecId: couple.id, femaleName, aadharNo: woman.aadharNo };
  const visit = { isPregnant, isFamilyPlanning: !isPregnant, ecTrackingConMethodList: method };
  put('ecTracking', { ...mother, ...visit, visitDate: day(-20 * index - 3) }, stageAt(index + 2));

  return { woman: mother, isPregnant };
}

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
      after({ ecId, caseNo, visitNo, isPregnant }, store, before) {
        if (!before) change(store, 'eligibleCouple', ecId, { visitNo });
        // An older visit says nothing of the pregnancy after it.
        const isCurrent = Number(store.get('eligibleCouple', ecId)?.caseNo) === Number(caseNo);
        if (isPregnant && !before?.isPregnant) change(store, 'eligibleCouple', ecId, { isPregnant: true });
        if (!isPregnant && before?.isPregnant && isCurrent) {
          change(store, 'eligibleCouple', ecId, { isPregnant: false });
        }
      },
      reply: ({ regNo, visitNo }) => ({ regNo, visitNo }),
    },
  },
};
