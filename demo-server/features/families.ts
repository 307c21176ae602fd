import type { DemoFeature } from '../feature';

export const familiesDemo: DemoFeature = {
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
