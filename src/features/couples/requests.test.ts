import { withoutPlaceNames } from '@/records/newRecord';

import { all, always, signInAsWorker } from '../../../testing/requests';
import { calledAs, familiesOf } from '../families/familyChoice';

import { eligibleCouple, startOfCouple, type Couple } from './couple';
import { ecTracking, startOfVisit, type Visit } from './visit';

beforeEach(signInAsWorker);

const home = {
  familyMbrId: 2000005,
  hofName: 'Ramesh',
  casteId: 4,
  religionId: 1,
  villageId: 602,
  villageName: 'Tilauli',
  wardId: 0,
};
const picked = familiesOf([home])[0]!.taken;
const ofFamily = {
  familyMbrId: 2000005,
  hofName: 'Ramesh',
  casteId: '4',
  religionId: '1',
  villageId: '602',
  wardId: null,
};
const listed = { id: 5, femaleName: 'Kamla', villageId: 602, statusId: 5, own: 'kept' };

const ofCouples = {
  ...always,
  year: new Date().getFullYear(),
  priority: '3',
  statusId: 13,
  hierarchyTypeId: 1,
  districtId: 101,
  createdBy: 9,
  rejectReason: null,
  isPregnant: false,
  ecChildBirthDetail: [],
  ecRegConMethodList: [],
};

test.each<[string, () => Couple, object]>([
  [
    'a new couple without children',
    () => ({ ...startOfCouple(), ...picked }),
    {
      ...ofCouples,
      ...ofFamily,
      ...all(null, 'hscHwcId gpId hashCode regNo husbandName fpInstrumentNameId marriageDate'),
      ...all(null, 'pregnantFirstChild mobNo encrAadharNo'),
      ...all('', 'femaleName aadharNo dob age enrollmentRemovalDate isFamilyPlanning'),
      ...all('', 'youngestChildAgeId childAgeGroup'),
      ...all(0, 'id boyCount girlCount survivingChild'),
      caseNo: 1,
      isMarried: false,
      isHofHusband: false,
      enrollmentDate: expect.any(String),
    },
  ],
  [
    'a couple whose list echoes nothing',
    () => startOfCouple(listed as unknown as Couple),
    { ...listed, ...ofCouples, youngestChildAgeId: 5, childAgeGroup: '>10' },
  ],
])('the request of %s', (_, values, expected) => {
  expect(withoutPlaceNames(eligibleCouple.body!(values()))).toEqual(expected);
});

const ofVisits = {
  ...always,
  year: new Date().getFullYear(),
  ...all(
    null,
    'hierarchyTypeId hscHwcId gpId wardId ecId visitDate visitNo familyMbrId femaleName remarks regNo',
  ),
  ...all(null, 'enrollmentRemovalDate fpInstrumentNameId isPregnant isFamilyPlanning'),
  districtId: 101,
  caseNo: 1,
  husbandName: '',
  methodId: 1,
  priority: '',
  ecTrackingConMethodList: [],
};

test.each<[string, () => Visit, object]>([
  ['a new visit', () => ({ ...startOfVisit(), ...picked }), { ...ofVisits, ...ofFamily, id: 0 }],
  [
    'a visit whose list echoes nothing',
    () => startOfVisit(listed as unknown as Visit),
    { ...ofVisits, ...listed, isMarried: true },
  ],
])('the request of %s', (_, values, expected) => {
  expect(withoutPlaceNames(ecTracking.body!(values()))).toEqual(expected);
});

test('a household is found by the name that its head has by now', () => {
  const of = (familyMbrId: unknown, hofName: string) => ({ ...home, familyMbrId, hofName }) as typeof home;
  const named = familiesOf([of('2001', 'Ramesh'), of(2002, 'Suresh')]);
  const labels = calledAs(named, familiesOf([of(2001, 'Ramesh Netam')])).map(({ label }) => label);
  expect(labels).toEqual(['Ramesh Netam · 2001', 'Suresh · 2002']);
});
