import { day } from '../calls';
import type { DemoFeature } from '../feature';
import { table, yearId } from '../lists';
import { stageAt, type Put } from '../seeding';
import type { Row } from '../store';
import { keep, stored } from '../uploads';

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

const heads = [
  ['Ramesh', 'Kamla'],
  ['Suresh', 'Meera'],
  ['Budhram', 'Sonbai'],
  ['Mohan', 'Rukmini'],
  ['Dinesh', 'Poonam'],
  ['Ganesh', 'Laxmi'],
  ['Santosh', 'Rajkumari'],
  ['Prakash', 'Seema'],
] as const;

const surnames = ['Markam', 'Netam', 'Sahu', 'Yadav', 'Kosle', 'Baghel', 'Khan'];

/** Enters a worker's household, with the wife of its head as a second member. */
export function seedFamily(put: Put, worker: Row, index: number) {
  const monthId = new Date().getMonth() + 1;
  const year = yearId(new Date().getFullYear());
  const [head, wife] = heads[index % heads.length] ?? heads[0];
  const surname = surnames[(index + worker.id) % surnames.length];
  const digits = String(worker.id * 100 + index).padStart(6, '0');
  const [name, femaleName, mobNo] = [`${head} ${surname}`, `${wife} ${surname}`, `9876${digits}`];
  const group = { religionId: surname === 'Khan' ? 2 : 1, casteId: (index % 4) + 1 };

  const identity = {
    name,
    mobNo,
    aadharNo: `700055${digits}`,
    abhaNumber: `91000000${digits}`,
    isHof: true,
  };
  const adults = { totalMbrCounts: 4, fcounts: 1, mcounts: 1, transCount: 0 };
  const children = { childs0to9: 2, mchild: 1, fchild: 1, transChild: 0 };
  const adolescents = { adolescents: 0, madolescent: 0, fadolescent: 0, transAdolescent: 0 };
  const status = {
    isDisability: false,
    isMigrated: false,
    familyRegistrationStatus: [{ familyStatusId: 7 }],
  };
  const part = worker.locationTypeId === 2 ? { mohalla: 'Shiv Mandir' } : { tolaName: 'Upar Para' };
  const house = { houseNo: String(index + 1), tolaName: '', mohalla: '', ...part };
  const dates = { year, monthId, visitDate: day(-30 * index), nextSurveyDate: day(150) };
  const people = { ...identity, ...group, ...adults, ...children, ...adolescents };
  const { familyMbrId } = put('family', { ...people, ...status, ...house, ...dates }, stageAt(index));

  const woman = { aadharNo: `700066${digits}`, dob: '1992-04-12', mobNo };
  put('familyMember', { ...woman, familyId: familyMbrId, isHof: false, name: femaleName, genderId: 2 });

  return { familyMbrId, name, femaleName, woman, group, year, home: { tolaName: house.tolaName, mobNo } };
}

export const familiesDemo: DemoFeature = {
  answers: {
    async saveEkycProfilePic(call) {
      const file = await keep(call);
      call.store.put('ekycPhotos', { ...file, aadharNo: String(call.form.get('aadharNo')) });
      return stored();
    },
  },
  lists,
  kinds: {
    family: {
      save: 'saveFamilyReg',
      lists: ['getFamilyListById', 'getFamilyListByIdNew'],
      // The worker's code and five digits more.
      complete: ({ id, userCode }) => ({
        familyMbrId: Number(`${userCode}${String(id % 100_000).padStart(5, '0')}`),
      }),
      after(family, store, before) {
        // The head of the family is its first member, under the family's own number.
        const { familyMbrId, userCode } = family;
        const head = store.all('familyMember').find((member) => member.familyMbrId === familyMbrId);
        const known = head ?? {
          familyMbrId,
          familyId: familyMbrId,
          isHof: true,
          genderId: 1,
          dob: day(-45 * 365),
        };
        const fields = ['name', 'mobNo', 'aadharNo', 'villageId', 'wardId'].filter(
          (field) => !head || family[field] !== before?.[field],
        );
        store.put('familyMember', {
          ...known,
          userCode,
          ...Object.fromEntries(fields.map((field) => [field, family[field] ?? null])),
        });
      },
    },
  },
};
