import { check } from '@/forms/check';
import type { ListSituation } from '@/lists/declaration';
import { tapFor } from '@/lists/taps';
import { decide } from '@/records/decide';
import { api } from '@/server/api';
import { store } from '@/state';

import { kindOf, startOfDiaryCouple, variants, type DiaryCouple, type Variant } from './diaryCouple';
import { formOf } from './diaryCoupleForm';
import { mayEdit, onePerWoman, visitCards, type VisitCard } from './visitCards';

const { weekly, cluster, chc } = variants;
beforeEach(() => {
  store.dispatch({ type: 'DO_LOGIN', payload: { id: 9, userCode: '1', roleId: 6, villageId: 601 } });
});

const woman = {
  familyMbrId: 2000005,
  femaleName: 'कमला',
  hofName: 'Ramesh',
  aadharNo: '234567890124',
  mobNo: '9876501234',
  dob: '1995-02-01',
  survivingChild: 0,
  isFamilyPlanning: false,
};
const three = { survivingChild: 3, ecChildBirthDetail: Array(3).fill({ childDob: '2020-02-01' }) };

test.each<[Variant, number, object, string | undefined]>([
  [weekly, 6, {}, undefined],
  [weekly, 6, { survivingChild: null }, 'Please Enter Number of Surviving Child'],
  [weekly, 6, { ...three, boyCount: 2 }, 'Please Enter Number of Girl Child'],
  [weekly, 6, { ...three, girlCount: 1 }, 'Please Enter Number of Boy Child'],
  [weekly, 6, { ...three, girlCount: 1, boyCount: 1 }, undefined],
  [weekly, 6, { survivingChild: 1, girlCount: 1 }, 'Please Enter Surviving child date of birth details'],
  [weekly, 6, { aadharNo: '2345678901245' }, 'Aadhar Number Must be 12 Digits'],
  [weekly, 6, { aadharNo: null }, 'Please Enter Aadhaar Number'],
  [weekly, 6, { aadharNo: null, encrAadharNo: 'cipher' }, undefined],
  [weekly, 6, { mobNo: '5876501234' }, 'Mobile number should starts with 6,7,8 or 9'],
  [chc, 6, { mobNo: '5876501234' }, 'Please Enter Valid Mobile Number'],
  [weekly, 12, {}, 'Please Enter Uploading instead of Korvel'],
  [weekly, 13, {}, 'Please Enter Uploading instead of Korvel'],
  [cluster, 13, {}, 'Please Enter Working Reason Onbehalf Others'],
])('check %#', (variant, role, typed, message) => {
  const about = { mode: 'new', role, urban: false, given: { families: [], methods: [] } } as const;
  const { complaint, messages } = check(formOf(variant), about, {
    ...startOfDiaryCouple(variant),
    ...woman,
    ...typed,
  });
  expect(complaint?.texts[0] ?? Object.values(messages)[0]).toBe(message);
});

test('the request of a new couple', () => {
  const body = kindOf(cluster).body!(startOfDiaryCouple(cluster));
  const keys = `id timeofAttendance dateofMeeting hashCode regNo caseNo husbandName fpInstrumentNameId priority
    villageId statusId year requestTypeId stateId blockId clusterId hierarchyTypeId districtId hscHwcId gpId entryDate
    createdBy familyMbrId femaleName aadharNo isMarried dob age enrollmentDate marriageDate enrollmentRemovalDate
    pregnantFirstChild ispregnant isFamilyPlanning mobNo boyCount survivingChild girlCount youngestChildAgeId hofName
    isHofHusband religionId casteId workingReasonOnbehalfOthers ecChildBirthDetail childAgeGroup`;
  expect(Object.keys(body).sort()).toEqual(keys.split(/\s+/).sort());
  expect(body).toMatchObject({
    districtId: null,
    villageId: 601,
    priority: '3',
    hierarchyTypeId: 1,
    createdBy: 9,
  });
});

test('an edit keeps her children, her case and what the form does not show', () => {
  const kept = {
    id: 5,
    caseNo: 2,
    enrollmentDate: '2020-01-01',
    villageId: 602,
    ecRegConMethodList: [{ conMethodId: 5 }],
  };
  const born = new Date().getFullYear() - 4;
  const stored = {
    ...kept,
    ecChildBirthDetailModel: [{ id: 51, childDob: `${born}-01-01` }],
  } as unknown as DiaryCouple;
  const bodyOf = (variant: Variant, more = {}) =>
    kindOf(variant).body!(startOfDiaryCouple(variant, { ...stored, ...more }));
  expect(bodyOf(weekly)).toMatchObject({
    ...kept,
    youngestChildAgeId: 2,
    ecChildBirthDetail: [{ id: 51, pregnant: false, noOfChild: 1, childDob: `01-01-${born}` }],
  });
  expect(bodyOf(weekly, { youngestChildAgeId: 3 })).toMatchObject({
    youngestChildAgeId: 3,
    childAgeGroup: '<=5',
  });
  expect(bodyOf(cluster)).not.toHaveProperty('youngestChildAgeId');
});

test.each<[Variant, number, 'approve' | 'reject', object]>([
  [weekly, 13, 'approve', { hashCode: null, aprStatusId: 14, aprRemarks: 'Korvel Sathi Approved' }],
  [cluster, 11, 'approve', { hashCode: 'h', aprStatusId: 14, aprRemarks: 'BTT Approved' }],
  [chc, 4, 'reject', { hashCode: 'h', aprStatusId: 5, aprRemarks: 'Wrong age' }],
])('decision %#', async (variant, roleId, choice, own) => {
  store.dispatch({ type: 'DO_LOGIN', payload: { id: 9, userCode: '1', roleId } });
  const send = jest.spyOn(api.user, 'sendFormApproval').mockClear().mockResolvedValue({ status: 'OK' });
  const named = { id: 5, regNo: 7, familyMbrId: 8 };
  const couple = { ...named, hashCode: 'h' } as DiaryCouple;
  const { state } = await decide(kindOf(variant), couple, { choice, reason: 'Wrong age' });
  expect([state, ...send.mock.calls]).toEqual([
    'sent',
    [{}, { userCode: '1' }, { ...named, modeId: 3, approverRoleId: roleId, ...own }],
  ]);
});

test('a woman has one card, which shows her oldest visit', () => {
  const visits = [
    { id: 7, ecId: 1, aadharNo: '1' },
    { id: 6, ecId: 2 },
    { id: 5, ecId: 3 },
    { id: 4, ecId: 2 },
    { id: 3, ecId: 1, aadharNo: '1' },
  ];
  expect(onePerWoman(visits).map(({ id }) => id)).toEqual([3, 4, 5]);
});

test.each([
  [5, 1, 'edit', 'edit', true],
  [5, 3, 'Approval already done by BAF.', 'view', false],
  [4, 2, 'edit', 'edit', true],
  [4, 8, 'view', 'Already Approved', false],
  [8, 1, 'edit', 'edit', false],
])(
  'role %i at level %i: the card gives "%s", its arrow "%s"',
  (role, approvedLevelId, card, arrow, editsCouple) => {
    const { taps, arrowTaps } = visitCards('');
    const [record, at] = [{ approvedLevelId } as VisitCard, { role } as ListSituation];
    const found = [taps, arrowTaps!].map((table) => tapFor(table, record, at)!);
    expect([...found.map(({ say, open }) => say ?? open), mayEdit(record, at)]).toEqual([
      card,
      arrow,
      editsCouple,
    ]);
  },
);
