import { withoutPlaceNames } from '@/records/newRecord';
import { requestOf } from '@/records/request';

import { all, always, signInAsWorker, user } from '../../../testing/requests';

import { checklist } from './DiseasesScreen';
import { family, startOfFamily, type Family } from './family';

beforeEach(signInAsWorker);

const fixed = {
  ...always,
  ...all(false, 'isIntraStateMigrated isInterStateMigrated isFamilyHeadChanged'),
  ...all(0, 'fcounts mcounts transCount childs0to9 mchild fchild transChild totalMbrCounts'),
  ...all(0, 'adolescents madolescent fadolescent transAdolescent'),
  year: new Date().getFullYear(),
  priority: 2,
  hierarchyTypeId: 5,
  createdBy: 9,
  isHof: true,
  rejectReason: null,
  familyRegistrationStatus: [],
};
const listed = {
  id: 5,
  familyMbrId: 2000005,
  name: 'Ganga',
  villageId: 602,
  villageName: 'Tilauli',
  dengue: 'Yes',
};

test.each<[string, object | undefined, object]>([
  [
    'a new family',
    undefined,
    {
      ...fixed,
      ...all(null, 'hscHwcId gpId wardId remarks houseNo familyMbrId name hofId mobile'),
      ...all(null, 'aadharNo encrAadharNo abhaNumber abhaAddress disabilityType disabilityTypeId'),
      ...all('', 'status familyIdLocal chcName tolaName mohalla religionId casteId pvgts disabilityTypeHn'),
      ...all('', 'familyStatusSingle familyStatusDivorcee familyStatusWidow familyStatusOldAge'),
      ...all('', 'familyStatusDisease familyStatusNone'),
      id: 0,
      statusId: 13,
      districtId: 101,
      villageId: 601,
      mobNo: 0,
      isDisability: false,
      isMigrated: false,
      monthId: expect.any(Number),
      nextSurveyDate: expect.any(String),
    },
  ],
  ['one whose list echoes nothing', listed, { ...fixed, ...listed, familyIdLocal: 2000005 }],
  [
    'one of another block, with stale fixed values',
    { ...listed, blockId: 7, createdBy: 1, rejectReason: 'old' },
    { ...fixed, ...listed, blockId: 7, familyIdLocal: 2000005 },
  ],
  [
    'one of last December',
    { ...listed, monthId: 12, year: 2024 },
    { ...fixed, ...listed, monthId: 12, year: 2024, familyIdLocal: 2000005 },
  ],
])('the request of %s', (_, opened, expected) => {
  const values = startOfFamily(opened as Family | undefined, [{ id: 601, label: 'Amarpur' }]);
  expect(withoutPlaceNames(family.body!(values))).toEqual(expected);
});

test.each([
  ['its form', family],
  ['the list of diseases', checklist],
])('saved from %s, a family goes as one, whatever mode the list gave it', (_, kind) => {
  for (const mode of [{}, { modeId: null, modeName: null }]) {
    const values = startOfFamily({ ...listed, ...mode } as unknown as Family, []);
    expect(requestOf(kind, values, { worker: user.userCode, user: user.userCode })).toMatchObject({
      modeId: 2,
      modeName: 'FAMILY_REG',
    });
  }
});
