// What she has entered below an answer that somebody else has changed.
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

const worker = '61000001';

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- records of all kinds
type Any = any;
let samples: Any;
const one = testPhone(() => {
  samples = jest.requireActual('../../testing/samples').samples;
});

/**
 * She opens a record that says what stood there `before`, and somebody else corrects it behind her form. Gives her press, and
 * the record as the server has it by then.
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
  const there = async (rows?: AnyRecord[]): Promise<AnyRecord> =>
    (rows ?? (await one.desk().demo(`records?kind=${key}`))).find((row: AnyRecord) => row.id === id);
  const write = async (changes: AnyRecord) => {
    const rows: AnyRecord[] = await one.desk().demo(`records?kind=${key}`);
    Object.assign(await there(rows), changes);
    await one.desk().demo('records', { kind: key, rows });
  };
  await write(before);
  await refreshList(kind);
  const opened = (await listRecords<AnyRecord>(kind)).find((record) => record.id === id)!;
  const begun = await samples[sample].start(opened);
  const editor = openEditor(undefined, begun);
  await write(theirs);
  one.later(601_000);
  const press = (hers: AnyRecord) => saveRecord(kind, { ...begun, ...hers }, opened as never, editor);
  return { press, there };
}
const isAsked = { message: expect.stringContaining('would be lost') };

test.each<[string, string, string, AnyRecord, AnyRecord, AnyRecord]>([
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
    { familyMbrId: 1, ecId: 1, motherName: 'Sita', mobNo: '9876500001' },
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
])(
  '%s is not hidden in silence where somebody else has changed the answer above it',
  async (_, table, sample, before, hers, theirs) => {
    const { press } = await openedBefore(table, sample, before, theirs);
    expect(await press(hers)).toMatchObject(isAsked);
  },
);

test('of two answers that somebody else has changed, she reads of both before anything below them is lost', async () => {
  const before = { casteId: 2, pvgts: 1, isDisability: true, disabilityTypeId: 1 };
  const theirs = { casteId: 1, pvgts: null, isDisability: false, disabilityTypeId: null };
  const { press, there } = await openedBefore('family', 'family', before, theirs);
  const hers = { pvgts: 2, disabilityTypeId: 3 };
  expect(await press(hers)).toMatchObject({ message: expect.stringContaining('Caste, Disability: ') });
  expect(await press(hers)).toMatchObject({ state: 'sent' });
  expect(await there()).toMatchObject({ ...hers, isDisability: true });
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

test('the current address that she corrects loses nothing where somebody else has entered another permanent one', async () => {
  const before = { isCrPr: true, ctolaName: 'Upper', ptolaName: 'Upper' };
  const theirs = { isCrPr: false, ptolaName: 'Her village' };
  const { press, there } = await openedBefore('death', 'death', before, theirs);
  expect(await press({ ctolaName: 'Lower' })).toMatchObject({ state: 'sent' });
  expect(await there()).toMatchObject({ ...theirs, ctolaName: 'Lower' });
});

test('a permanent address that she has entered is not lost in silence where somebody else ticks “same as the current one”', async () => {
  const before = { isCrPr: false, ctolaName: 'Upper', ptolaName: 'Old' };
  const { press } = await openedBefore('death', 'death', before, { isCrPr: true, ptolaName: 'Upper' });
  expect(await press({ ptolaName: 'Her village' })).toMatchObject(isAsked);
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
