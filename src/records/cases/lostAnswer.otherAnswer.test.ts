// No answer came to her correction, and somebody else has corrected another answer since: both stay, or she is asked.
import '../../../testing/mocks';
import { storedDay } from '@/base/dates';

import { askedAboutOthers } from '../../../testing/line';
import { correctBoth, type TwoEdits } from '../../../testing/lostAnswer';
import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

afterEach(() => desk().demo('awkward', { isAwkward: !!process.env.KORVEL_AWKWARD }));

const remarks = 'Gets tablets';
const profileInTown = {
  sample: 'own profile',
  theirSample: "urban worker's profile",
  inTown: true,
  theirs: { motherName: 'Phulbasan' },
} as const;

/** A moment of that day here. It is told by Greenwich, where the day may be the one before or after. */
const onDay = (day: string): unknown => ({ asymmetricMatch: (at: string) => storedDay(at) === day });

const withSymptom =
  (symptomId: number, more = {}) =>
  ({ pwSymptomList }: Any) => ({ ...more, pwSymptomList: [...(pwSymptomList ?? []), { symptomId }] });

test.each<[string, TwoEdits, Any?]>([
  [
    'the remark on an illness',
    {
      sample: 'survey',
      which: ({ homeSurveyDiseaseList }) => homeSurveyDiseaseList?.length,
      hers: ({ homeSurveyDiseaseList: [first, ...others] }: Any) => ({
        homeSurveyDiseaseList: [{ ...first, remarks }, ...others],
      }),
      theirs: { mobNo: '9876533333' },
    },
    { homeSurveyDiseaseList: [expect.objectContaining({ remarks })] },
  ],
  ['the number of an insurance policy', { ...profileInTown, hers: { pmjjBy: 'PMJ4711' } }],
  ['the kind of a disability', { ...profileInTown, hers: { isDisability: true, disabilityTypeId: 2 } }],
  [
    'a symptom, beside which another was ticked',
    {
      sample: 'pregnancy',
      hers: withSymptom(3, { weightKg: '61' }),
      theirs: withSymptom(2),
    },
    {
      weightKg: '61',
      pwSymptomList: expect.arrayContaining(
        [2, 3].map((symptomId) => expect.objectContaining({ symptomId })),
      ),
    },
  ],
  [
    'the day of a meeting that both have moved into the same month',
    {
      sample: "mothers' meeting",
      before: { programDateTime: '2026-12-02', monthId: 12 },
      hers: { programDateTime: '2026-11-05', monthId: 11 },
      theirs: { programDateTime: '2026-11-09', monthId: 11 },
    },
    { programDateTime: onDay('2026-11-05') },
  ],
  [
    'the day of birth of a deceased, which makes her as old as that of somebody else',
    {
      sample: 'death',
      before: { dob: '1950-01-01', age: 76 },
      hers: { dob: '1951-03-04', age: 75 },
      theirs: { dob: '1951-04-05', age: 75 },
    },
  ],
])('%s is sent after all, or she is asked, where it never arrived', async (_, edits, kept = edits.hers) => {
  const { before, hers, now, left } = await correctBoth({ ...edits, neverArrives: true, insists: true });
  expect(hers).toEqual(before);
  for (const reason of left) expect(reason).toMatch(askedAboutOthers);
  expect(now).toMatchObject({ ...edits.theirs, ...kept });
});

test('a number that never arrived is sent after all, where the server leaves out what is blank', async () => {
  await desk().demo('awkward', { isAwkward: true });
  const both = { hers: { familyMob: '9876500224' }, theirs: { fatherName: 'Somaru' } };
  const { now, left } = await correctBoth({ sample: 'own profile', neverArrives: true, ...both });
  expect(left).toEqual([]);
  expect(now).toMatchObject({ ...both.hers, ...both.theirs });
});

test.each([
  ['household', 'family', { tolaName: 'Upper' }],
  ['couple', 'couple', { femaleName: 'Kamla' }],
])('a %s that was approved with both stays approved', async (_, sample, theirs) => {
  const states = await correctBoth({
    sample,
    which: ({ aadharNo, isPregnant }) => aadharNo && !isPregnant,
    before: { statusId: 13, approvedLevelId: 1 },
    hers: { mobNo: '9876511111' },
    theirs,
    onServer: { statusId: 14, approvedLevelId: 8 },
  });
  expect(states.left).toEqual([]);
  expect(states.theirs).toMatchObject({ mobNo: '9876511111', ...theirs });
  expect(states.now).toEqual(states.theirs);
});

test('what was corrected and approved after hers had arrived stays so, and she is asked', async () => {
  const states = await correctBoth({
    sample: 'family',
    before: { statusId: 13, approvedLevelId: 1 },
    hers: { mobNo: '9876511111', tolaName: 'Uper' },
    theirs: { tolaName: 'Upper' },
    onServer: { approvedLevelId: 2 },
  });
  expect(states.left).toEqual([expect.stringContaining('approved meanwhile')]);
  expect(states.now).toEqual(states.theirs);
});

// No form shows which of her methods was chosen last: nobody has corrected that.
test.each([
  ['both stay, where it has arrived', {}, 3, []],
  ['she is asked, where it never arrived', { neverArrives: true } as const, 2, [expect.any(String)]],
])('a method that each of two people adds to a couple: %s', async (_, arrives, methods, asked) => {
  const adding = (conMethodId: number) => (values: Any) => ({
    isFamilyPlanning: true,
    ecRegConMethodList: [...values.ecRegConMethodList, { conMethodId }],
    fpInstrumentNameId: conMethodId,
  });
  const { now, left } = await correctBoth({
    sample: 'couple',
    which: ({ isPregnant, ecRegConMethodList }) => !isPregnant && ecRegConMethodList?.length === 1,
    hers: adding(11),
    theirs: adding(12),
    ...arrives,
  });
  expect(left).toEqual(asked);
  expect(now.ecRegConMethodList).toHaveLength(methods);
});

test('what she corrects after that below an answer of somebody else’s is not taken for there', async () => {
  const theirs = { instTypeId: 2, instName: null };
  const { left, now } = await correctBoth({
    sample: 'birth',
    before: { brPlace: 'Institute', instTypeId: 1, instName: 'Community health centre' },
    hers: { brTime: '10:15' },
    theirs,
    next: { instName: 'Primary health centre' },
  });
  expect(left).toEqual([expect.stringMatching(askedAboutOthers)]);
  expect(now).toMatchObject({ brTime: '10:15', ...theirs });
});

test('an answer stays that somebody has given while her form was open, which had filled in the usual one by itself', async () => {
  const rows = await there('anc');
  const open = rows.map(({ fetalMoveId: _open, ...visit }: Any) => visit);
  await desk().demo('records', { kind: 'anc', rows: open });
  const [hers, theirs] = [
    await new Handset('61000001').start(),
    await new Handset('51000001', '61000001').start(),
  ] as const;
  for (const phone of [hers, theirs]) await phone.refresh('anc');
  const { id } = (await hers.list('anc'))[0];
  const begin = async (phone: Handset) => {
    const { kind, start, opens } = phone.app.samples['antenatal visit']!;
    const listed = await phone.find('anc', id);
    const { formData = listed } = ((await opens?.(listed))?.params ?? {}) as Any;
    return phone.open(kind, start as (one?: Any) => Any, formData);
  };
  const form = await begin(hers);
  expect(form.begun.fetalMoveId).toBe(1);
  later(60_000);
  expect(await (await begin(theirs)).press({ fetalMoveId: 3 })).toMatchObject({ state: 'sent' });
  later(60_000);
  await hers.refresh('anc');
  later(660_000);
  expect(await form.press({ systolic: 118 })).toMatchObject({ state: 'sent' });
  expect((await there('anc')).find((one: Any) => one.id === id)).toMatchObject({
    systolic: 118,
    fetalMoveId: 3,
  });
});
