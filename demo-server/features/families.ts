import type { DemoFeature } from '../feature';
import { table } from '../lists';

const lists = {
  getFamilyStatus: table(
    'id familyStatus familyStatusHn',
    `1 | Single | अकेली
    2 | Divorcee | तलाकशुदा
    3 | Widow | विधवा
    4 | Old age | बुज़ुर्ग
    5 | Disease | बीमारी
    7 | None | कोई नहीं`,
  ),
};

export const familiesDemo: DemoFeature = {
  lists,
  kinds: {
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
  },
};
