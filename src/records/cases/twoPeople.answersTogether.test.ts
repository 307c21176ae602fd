// Answers that belong together in the form of a kind: where each of two people has changed some, she is asked, and then
// hers stand.
import { withOnly } from '@/base/values';

import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord } from '../kinds';

jest.mock('@/base/log');

const worker = '61000001';

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- records of all kinds
type Any = any;
let samples: Any;
const one = testPhone(() => {
  samples = jest.requireActual('../../../testing/samples').samples;
});

/**
 * She opens a record that says what stood there `before`, and somebody else corrects it behind her form. Gives her
 * press, and the record as the server has it by then.
 */
async function openedBefore(table: string, sample: string, before: AnyRecord, theirs: AnyRecord) {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const kind = one.kind(table as never);
  for (const name of ['family', 'eligibleCouple', 'pregnantWoman'])
    await refreshList(one.kind(name as never));
  await refreshList(kind);
  const { id } = (await listRecords<AnyRecord>(kind)).find(({ statusId }) => statusId === 13)!;
  const { key } = kind.mode!;
  const there = (changes?: AnyRecord) => one.there(key, id, changes);
  await there(before);
  await refreshList(kind);
  const opened = (await listRecords<AnyRecord>(kind)).find((record) => record.id === id)!;
  const begun = await samples[sample].start(opened);
  const editor = openEditor(undefined, begun);
  await there(theirs);
  one.later(601_000);
  const press = (hers: AnyRecord) => saveRecord(kind, { ...begun, ...hers }, opened as never, editor);
  return { begun, press, there };
}
const isAsked = { message: expect.stringContaining('Somebody else has corrected the same') };

const [normal, twins, ill] = [
  { birthStatusId: 1, birthStatus: 'Normal Birth' },
  { birthStatusId: 2, birthStatus: 'Twins' },
  { birthStatusId: 5, birthStatus: 'Child with illness', illnessType: 'Cleft lip' },
];
const withoutTwin = { childName2: null, genderId2: null, brTime2: null, brWeightGram2: null, twinList: [] };
const withTwin = { childName2: 'Munni', genderId2: 2, brTime2: '10:10', brWeightGram2: 1900 };
const munni = { childName: 'Munni', genderId: 2, brTime: '10:10', brWeightGram: 1900, brWeightKg: 1.9 };
const twinWith = (status: AnyRecord) => [{ ...munni, ...status, birthStatusList: [normal, twins] }];
const method = (conMethodId: number) => ({ id: 900000 + conMethodId, conMethodId });

/** The record before, her answers and somebody else's, and what stays as that one has it. */
type Both = [string, string, string, AnyRecord, AnyRecord, AnyRecord, AnyRecord?];
test.each<Both>([
  [
    'another place of a MAA meeting',
    'maa',
    "mothers' meeting",
    { meetingPlaceId: 5, otherMeetingPlace: 'Haat' },
    { otherMeetingPlace: 'Market' },
    { meetingPlaceId: 1, otherMeetingPlace: null },
  ],
  [
    'another venue of a wellness activity',
    'wellness',
    'wellness activity',
    { venueTypeId: 5, others: 'Haat' },
    { others: 'Market' },
    { venueTypeId: 1, others: null },
  ],
  [
    'a day of antenatal care',
    'anc',
    'antenatal visit',
    { isAborted: false, isAncDone: true, ancDate: '2026-12-01' },
    { ancDate: '2026-12-02' },
    { isAncDone: false, ancDate: null },
  ],
  [
    'the mobile number of another mother',
    'birth',
    'birth',
    { motherName: 'Sita', mobNo: '9876500001' },
    { mobNo: '9876500009' },
    { familyMbrId: 2, ecId: 2, motherName: 'Gita', mobNo: '9876500002' },
  ],
  [
    'the name of a participatory meeting of another type',
    'pla',
    'participatory meeting',
    { approvedLevelId: 1, mtypeId: 1, mtitleId: 1 },
    { mtitleId: 2 },
    { mtypeId: 2, mtitleId: 7 },
  ],
  [
    'the village of a death in another block',
    'death',
    'death',
    { cblockId: 201, cvillageId: 601 },
    { cvillageId: 602 },
    { cblockId: 202, cvillageId: 701 },
  ],
  [
    'the village of a death in a block that her form has only filled in',
    'death',
    'death',
    { cdistrictId: null, cblockId: null, cvillageId: 601 },
    { cvillageId: 602 },
    { cblockId: 202, cvillageId: 701 },
  ],
  [
    "the number of a mother's death that was none",
    'death',
    'death',
    { dob: '1995-01-01', age: 31, genderId: 2, deathTypeId: 2, deathReasonId: 1, rchNo: null },
    { rchNo: '123456789012' },
    { dob: '1950-01-01', age: 76, deathTypeId: 1, deathReasonId: null },
  ],
  [
    'the live births of fewer pregnancies',
    'pregnantWoman',
    'pregnancy',
    { prevPregnancyNo: 3, prevLiveBirthsNo: 1 },
    { prevLiveBirthsNo: 3 },
    { prevPregnancyNo: 1 },
  ],
  [
    'the caste and the disability of a household',
    'family',
    'family',
    { casteId: 2, pvgts: 1, isDisability: true, disabilityTypeId: 1 },
    { pvgts: 2, disabilityTypeId: 3 },
    { casteId: 1, pvgts: null, isDisability: false, disabilityTypeId: null },
  ],
  [
    'the current address of a death, and the permanent one, which was the same',
    'death',
    'death',
    { isCrPr: true, ctolaName: 'Upper', ptolaName: 'Upper' },
    { ctolaName: 'Lower', ptolaName: 'Lower' },
    { isCrPr: false, ptolaName: 'Her village' },
  ],
  [
    'the permanent address of a death that somebody else takes for the current one',
    'death',
    'death',
    { isCrPr: false, ctolaName: 'Upper', ptolaName: 'Old' },
    { ptolaName: 'Her village' },
    { isCrPr: true, ptolaName: 'Upper' },
  ],
  [
    "a mother's day of birth, and the reason of her death",
    'death',
    'death',
    { dob: '1995-01-01', age: 31, genderId: 2, deathTypeId: 2, deathReasonId: 1 },
    { dob: '1994-01-01', age: 32 },
    { deathReasonId: 3 },
  ],
  [
    'the hospital of a birth that somebody else has moved home',
    'birth',
    'birth',
    { brPlace: 'Institute', instTypeId: 1, instName: 'District hospital' },
    { instTypeId: 2, instName: 'Mission' },
    { brPlace: 'home', instTypeId: null, instName: null },
  ],
  [
    'an illness of a newborn that has a twin, as somebody else says',
    'birth',
    'birth',
    { ...withoutTwin, birthStatusList: [normal] },
    { birthStatusList: [normal, ill] },
    { ...withTwin, birthStatusList: [normal, twins], twinList: twinWith({ birthStatus: 'Normal Birth' }) },
  ],
  [
    'the weight of a twin that is ill, as somebody else says',
    'birth',
    'birth',
    { ...withTwin, birthStatusList: [normal, twins], twinList: twinWith({ birthStatus: 'Normal Birth' }) },
    {
      brWeightGram2: 2100,
      brWeightKg2: 2.1,
      twinList: twinWith({ birthStatus: 'Normal Birth', brWeightGram: 2100, brWeightKg: 2.1 }),
    },
    { twinList: twinWith({ birthStatus: 'Child with illness', illnessType: 'Cleft lip' }) },
  ],
  [
    'the family of a couple, and the husband whom somebody else has named',
    'eligibleCouple',
    'couple',
    { isMarried: true, isHofHusband: true, hofName: 'Ganesh', husbandName: 'Ganesh' },
    { hofName: 'Dinesh', husbandName: 'Dinesh' },
    { isHofHusband: false, husbandName: 'Salim' },
  ],
  [
    'a husband who is the head, as somebody else says',
    'eligibleCouple',
    'couple',
    { isMarried: true, isHofHusband: false, hofName: 'Ganesh', husbandName: 'Old' },
    { husbandName: 'Hari' },
    { isHofHusband: true, husbandName: 'Ganesh' },
  ],
  [
    'a method of a couple that uses none, as somebody else says',
    'eligibleCouple',
    'couple',
    { isPregnant: false, isFamilyPlanning: true, ecRegConMethodList: [method(1)] },
    { ecRegConMethodList: [method(1), { conMethodId: 7 }] },
    { isFamilyPlanning: false, ecRegConMethodList: [] },
  ],
  [
    'a method of a couple that is pregnant, as somebody else says',
    'eligibleCouple',
    'couple',
    { isPregnant: false, isFamilyPlanning: true, ecRegConMethodList: [method(1)] },
    { ecRegConMethodList: [method(1), { conMethodId: 7 }] },
    { isFamilyPlanning: false, ecRegConMethodList: [] },
    { isPregnant: true },
  ],
])('%s: she is asked, and then hers stand', async (_, table, sample, before, hers, theirs, stays = {}) => {
  const { begun, press, there } = await openedBefore(table, sample, before, { ...theirs, ...stays });
  expect(await press(hers)).toMatchObject(isAsked);
  expect(await there()).toMatchObject(theirs);
  expect(await press(hers)).toMatchObject({ state: 'sent' });
  expect(await there()).toMatchObject({ ...withOnly(begun, Object.keys(theirs)), ...hers, ...stays });
});

test('who has read of an answer above hers, and corrects another illness of that survey, is not asked the same again', async () => {
  const care = { isServiceRec: true, serviceRecDate: '2026-12-01', serviceRecDtl: 'Tablets', remarks: null };
  const ill = (id: number, more?: AnyRecord) => ({ id, diseaseTypeId: 3, diseaseId: id, ...care, ...more });
  const none = { isServiceRec: false, serviceRecDate: null, serviceRecDtl: null };
  const { press, there } = await openedBefore(
    'homeSurvey',
    'survey',
    { isDiarrhoeaCamp: false, homeSurveyDiseaseList: [ill(901), ill(902)] },
    { homeSurveyDiseaseList: [ill(901, none), ill(902)] },
  );
  const first = ill(901, { serviceRecDtl: 'Syrup' });
  expect(await press({ homeSurveyDiseaseList: [first, ill(902)] })).toMatchObject(isAsked);
  const both = [first, ill(902, { remarks: 'Better' })];
  expect(await press({ homeSurveyDiseaseList: both })).toMatchObject({ state: 'sent' });
  expect(await there()).toMatchObject({ homeSurveyDiseaseList: both });
});

const nowhere = { cdistrictId: null, cblockId: null, cclusterId: null };
test.each<[string, string, string, AnyRecord, AnyRecord, AnyRecord]>([
  [
    'the village of a death, where her form has filled in the block around it',
    'death',
    'death',
    { ...nowhere, cvillageId: 601 },
    { familyMob: '9876511111' },
    { cvillageId: 602 },
  ],
  [
    'the block of a death, where her form has filled in her own',
    'death',
    'death',
    { ...nowhere, cvillageId: null },
    { familyMob: '9876511111' },
    { cblockId: 202, cclusterId: 311, cvillageId: 650 },
  ],
  [
    'that no antenatal care was given, where her form has filled in how the child moves',
    'anc',
    'antenatal visit',
    { isAborted: false, isAncDone: true, ancDate: '2026-12-01', fetalMoveId: null },
    { diastolic: 88 },
    { isAncDone: false, ancDate: null },
  ],
])(
  '%s stays as somebody else has entered it, and she is asked nothing',
  async (_, table, sample, before, hers, theirs) => {
    const { press, there } = await openedBefore(table, sample, before, theirs);
    expect(await press(hers)).toMatchObject({ state: 'sent' });
    expect(await there()).toMatchObject({ ...theirs, ...hers });
  },
);
