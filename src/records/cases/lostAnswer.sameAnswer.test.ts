// The answer to her correction was lost, and somebody else has corrected, cleared or put back the same value since.
import '../../../testing/mocks';
import { askedAboutOthers } from '../../../testing/line';
import { correctBoth, expectTheirsToStand, type TwoEdits } from '../../../testing/lostAnswer';
import type { Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

/** Three times the same record: as it was, as she corrects it, and as somebody else does. */
const turns = (sample: string, before: Any, hers: Any, theirs?: Any): TwoEdits => ({
  sample,
  before: { statusId: 13, approvedLevelId: 1, ...before },
  hers,
  theirs,
});
const hamlet = (tolaName: string | null) => ({ tolaName });
const hers = { tolaName: 'Upper', mobNo: '9876511111' };
const statuses = (...ids: number[]) => ({
  familyRegistrationStatus: ids.map((familyStatusId) => ({ familyStatusId })),
});
const symptoms = (symptomId: number) => ({ pwSymptomList: [{ symptomId }] });
const means = (conMethodId: number) => ({ ecTrackingConMethodList: [{ conMethodId, conMethodDate: null }] });
const methods = (conMethodId: number) => ({ ecRegConMethodList: [{ conMethodId }] });
const number = (encrAadharNo: string) => ({ encrAadharNo, aadharNo: null });
const afternoon = (hour: string) => ({
  time: `1${2 + Number(hour)}:24`,
  meetingTime: `0${hour}:24:00`,
  meridianType: 'PM',
});
const slides = (count: string) => (values: Any) => ({ counts: { ...values.counts, '2/7': count } });

test.each<[string, string, TwoEdits]>([
  [
    'a blank that both have filled in',
    'tolaName',
    turns('family', hamlet(null), hamlet('Upper'), hamlet('Lower')),
  ],
  ['a word that is put back', 'tolaName', turns('family', hamlet('Old'), hers, hamlet('Old'))],
  [
    'the only value of a request that is put back',
    'childName',
    turns('birth', { childName: 'Rani' }, { childName: 'Radha' }, { childName: 'Rani' }),
  ],
  [
    'the only value of a request that is put back, and another one corrected with it,',
    'childName',
    turns('birth', { childName: 'Rani' }, { childName: 'Radha' }, { childName: 'Rani', mobNo: '9876522222' }),
  ],
  [
    'the only tick of a request that is taken away again',
    'familyRegistrationStatus',
    turns('family', statuses(1), statuses(1, 2), statuses(1)),
  ],
  ['a word that is cleared', 'tolaName', turns('family', hamlet('Old'), hers, hamlet(null))],
  ['a blank that is cleared again', 'tolaName', turns('family', hamlet(null), hers, hamlet(null))],
  [
    'a word, where she corrects another value after that,',
    'tolaName',
    { ...turns('family', hamlet('Old'), hers), onServer: hamlet('Lower'), next: { name: 'Somaru' } },
  ],
  [
    'a number that she has cleared',
    'mobNo',
    turns('birth', { mobNo: '9876500000' }, { mobNo: null }, { mobNo: '9876522222' }),
  ],
  [
    'a blank that came of another answer of hers',
    'instName',
    turns(
      'birth',
      { brPlace: 'Institute', instTypeId: 1, instName: 'CHC Belpani' },
      { instTypeId: 2, instName: '' },
      { instName: 'Sai Hospital' },
    ),
  ],
  [
    'a count that she has set to 0',
    'fcounts',
    turns('family', { fcounts: 2 }, { fcounts: 0 }, { fcounts: 3 }),
  ],
  [
    'a 0 that the form would have made of a blank, too,',
    'prevLiveBirthsNo',
    turns(
      'pregnancy',
      { prevPregnancyNo: 3, prevLiveBirthsNo: 1 },
      { prevLiveBirthsNo: 0 },
      { prevLiveBirthsNo: 2 },
    ),
  ],
  [
    'a count that was 0',
    'stillBirthCount',
    turns(
      'newborn care report',
      { approvedLevelId: 2, stillBirthCount: 0 },
      { stillBirthCount: 2 },
      { stillBirthCount: 1 },
    ),
  ],
  [
    'a count that is set to 0',
    'stillBirthCount',
    turns(
      'newborn care report',
      { approvedLevelId: 2, stillBirthCount: 1 },
      { stillBirthCount: 3 },
      { stillBirthCount: 0 },
    ),
  ],
  [
    'a day that is put back',
    'visitDate',
    turns(
      'visit to a couple',
      { visitDate: '2026-12-17', isPregnant: false, ecTrackingConMethodList: [] },
      { visitDate: '2026-11-16', ecTrackingConMethodList: [{ conMethodId: 5 }] },
      { visitDate: '2026-12-17' },
    ),
  ],
  [
    'a tick that is taken away again',
    'familyRegistrationStatus',
    turns('family', statuses(1), { ...statuses(1, 2), ...hers }, statuses(1)),
  ],
  [
    'a tick that she has taken away, and that is back,',
    'familyRegistrationStatus',
    turns('family', statuses(1, 2), { ...statuses(1), ...hers }, statuses(1, 2)),
  ],
  [
    'the only tick of a list, in whose place is a third',
    'familyRegistrationStatus',
    turns('family', statuses(1), statuses(4), statuses(5)),
  ],
  [
    'the first tick of a list, in whose place is another',
    'familyRegistrationStatus',
    turns('family', statuses(), statuses(4), statuses(5)),
  ],
  [
    'the only symptom of a pregnant woman',
    'pwSymptomList',
    turns('pregnancy', symptoms(1), symptoms(2), symptoms(3)),
  ],
  [
    'the only method of a couple',
    'ecRegConMethodList',
    {
      ...turns('couple', { isFamilyPlanning: true, ...methods(3) }, methods(4), methods(5)),
      which: ({ isPregnant }) => !isPregnant,
    },
  ],
  [
    'the only method of a visit, beside its day',
    'ecTrackingConMethodList',
    turns(
      'visit to a couple',
      { visitDate: '2026-12-17', isPregnant: false, isFamilyPlanning: true, ...means(3) },
      { visitDate: '2026-12-14', ...means(10) },
      means(11),
    ),
  ],
  ['an Aadhaar number', 'aadharNo', turns('family', {}, number('234567890123'), number('345678901238'))],
  [
    'an Aadhaar number that goes out in the clear',
    'aadharNo',
    { sample: 'member', hers: { aadharNo: '234567890123' }, theirs: { aadharNo: '345678901238' } },
  ],
  [
    'a value in a group of values',
    'mtcVital',
    turns('treatment of a child', {}, { addmWeight: 5200 }, { addmWeight: 5300 }),
  ],
  [
    'a blank in a group of values',
    'mtcVital',
    turns('treatment of a child', {}, { dischargeHeight: 81 }, { dischargeHeight: 82 }),
  ],
  [
    'a number that only the details of a member tell',
    'mobNo',
    { sample: 'member', hers: { mobNo: '9876511111' }, theirs: { mobNo: '9876522222' } },
  ],
  [
    'a blank that the server had left out of a profile',
    'familyMob',
    { sample: 'own profile', hers: { familyMob: '9876511111' }, theirs: { familyMob: '9876522222' } },
  ],
  [
    'a blank that the server had left out of a list',
    'tolaName',
    { sample: 'deworming day', hers: hamlet('Uper'), theirs: hamlet('Upper') },
  ],
  [
    'the time of a meeting, which leaves the phone under other names,',
    'meetingTime',
    { sample: 'other meeting', hers: afternoon('2'), theirs: afternoon('4') },
  ],
  [
    'a count of a claim',
    'incentiveDetails',
    {
      sample: 'claim',
      which: ({ incentiveDetails }) => incentiveDetails?.length,
      hers: slides('5'),
      theirs: slides('9'),
    },
  ],
])('%s stays as somebody has corrected it after a lost answer, or she is asked', (_, field, edits) =>
  expectTheirsToStand(field, edits),
);

test('a status that somebody has typed stays, where her lost tick had given another, and she corrects the weight', async () => {
  const { now, left } = await correctBoth({
    ...turns('pregnancy', { ...symptoms(29), pwStatus: 'Normal' }, { ...symptoms(1), pwStatus: 'High Risk' }),
    theirs: { pwStatus: 'To the health centre' },
    next: { weightKg: '51' },
  });
  expect(left).toEqual([]);
  expect(now).toMatchObject({ pwStatus: 'To the health centre', weightKg: '51' });
});

test.each<[string, TwoEdits]>([
  [
    'a member',
    {
      sample: 'member',
      hers: { genderId: 3, name: 'Ramu Lal' },
      theirs: { genderId: 1, name: 'Ramesh Lal' },
      next: { name: 'Ramu Lal Sahu' },
      before: { genderId: 1 },
    },
  ],
  [
    'a pregnant woman',
    {
      ...turns(
        'pregnancy',
        { height: '150', weightKg: '50' },
        { height: '105', weightKg: '51' },
        { height: '150', weightKg: '52' },
      ),
      next: { weightKg: '53' },
    },
  ],
  [
    'a pregnant woman, together with what she had not changed,',
    turns(
      'pregnancy',
      { height: '150', weightKg: '50' },
      { height: '105' },
      { height: '150', weightKg: '52' },
    ),
  ],
  [
    'a birth, where she had emptied it, and corrected another value after that,',
    {
      ...turns('birth', { mobNo: '9876500000' }, { mobNo: null }, { mobNo: '9876522222' }),
      again: { fatherName: 'Ramlal' },
      againArrives: true,
    },
  ],
  [
    'a birth, where she had put it back herself,',
    {
      ...turns('birth', { mobNo: '9876500000' }, { mobNo: '9876511111' }, { mobNo: '9876522222' }),
      next: { mobNo: '9876500000' },
    },
  ],
])('a slip of hers that somebody has put right in %s does not come back unasked', async (_, edits) => {
  const { theirs, now, left } = await correctBoth(edits);
  for (const reason of left) expect(reason).toMatch(askedAboutOthers);
  expect(now).toEqual(theirs);
});

test('she is asked before an illness is taken out that somebody has corrected since, where her request never arrived', async () => {
  const illness = 'homeSurveyDiseaseList';
  const { theirs, now, left } = await correctBoth({
    sample: 'survey',
    which: (survey) => survey[illness]?.length === 1,
    hers: { [illness]: [] },
    neverArrives: true,
    theirs: ({ [illness]: [row] }: Any) => ({ [illness]: [{ ...row, remarks: 'Much worse' }] }),
  });
  expect(left).toEqual([expect.stringMatching(askedAboutOthers)]);
  expect(now).toEqual(theirs);
});
