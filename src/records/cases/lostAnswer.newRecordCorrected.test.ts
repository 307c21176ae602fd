// The answer to a new record was lost, and somebody else has corrected it since: it is found, or she is asked.
import '../../../testing/mocks';
import { breakLine, mendLine } from '../../../testing/line';
import { both, Handset, later, sathi, there, worker, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

const anHour = 3_600_000;

/**
 * She enters a record, gets no answer, and enters without a network what comes `next`; somebody else corrects the
 * record. Her phone asks whether it is in her list, and she says truthfully that it is: then it is there once, as it
 * was corrected.
 */
async function correctNew(
  sample: string,
  also: Any,
  correction: (other: Any) => Any,
  next?: (hers: Handset, waits: Any) => Promise<unknown>,
) {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  for (const phone of [hers, theirs]) await phone.refresh('family', 'eligibleCouple', 'birth', 'death');
  const { kind, start, typed } = hers.app.samples[sample]!;
  const name = kind.mode!.key;
  const [couple, other] = (await hers.list('eligibleCouple')).filter(({ isPregnant }) => !isPregnant);
  const home = async (of: string) =>
    of === 'family' ? { rowKey: couple.familyMbrId } : { ...couple, rowKey: couple.id };
  const known = (await there(name)).map(({ id }) => id);
  const news = async () => (await there(name)).filter(({ id }) => !known.includes(id));

  breakLine();
  const form = await hers.open(kind, start);
  expect(await form.press({ ...(await typed({ waiting: home, sent: home })), ...also })).toMatchObject({
    state: 'kept',
  });
  mendLine();
  hers.connected(false);
  const [waits] = await hers.waiting();
  await next?.(hers, await hers.find(name, waits!.row.rowKey));

  later(anHour);
  await theirs.refresh(name);
  const [{ id }] = (await news()) as [Any];
  const own = theirs.app.samples[sample]!;
  const edit = await theirs.open(own.kind, own.start, await theirs.find(name, id));
  expect(await edit.press(correction(other))).toMatchObject({ state: 'sent' });
  const corrected = await news();

  later(anHour);
  hers.connected(true);
  await hers.upload();
  const [asked] = (await hers.waiting()).filter(({ row }) => row.rowKey === waits!.row.rowKey);
  expect(JSON.parse(asked!.row.refusal!)).toMatchObject({ asks: 'arrived' });
  expect(await news()).toEqual(corrected);
  await hers.app.confirmArrived(kind, asked!.row.rowKey, worker);
  later(anHour);
  await hers.upload();
  expect(await hers.waiting()).toEqual([]);
  expect(await news()).toEqual(corrected);
}

const moved = ({ familyMbrId }: Any) => ({ familyMbrId });

test.each<[string, string, Any, (other: Any) => Any]>([
  [
    'household with another name, mobile number and hamlet',
    'family',
    { tolaName: 'Upper', religionId: 1, casteId: 2, fcounts: 1, mcounts: 1, totalMbrCounts: 2 },
    () => ({ name: 'Rameshwar', mobNo: '9876509999', tolaName: 'Lower' }),
  ],
  ['death in another household', 'death', {}, moved],
  ['couple in another household', 'couple', {}, moved],
  [
    'couple in another household, called after its head',
    'couple',
    { isHofHusband: true },
    ({ familyMbrId }) => ({
      familyMbrId,
      hofName: 'Prakash',
      husbandName: 'Prakash',
    }),
  ],
  ['birth in another household', 'birth', {}, ({ familyMbrId, id }) => ({ familyMbrId, ecId: id })],
  [
    'birth in another household, called after another mother',
    'birth',
    { childName: 'Baby of Laxmi' },
    ({ familyMbrId, id, femaleName, husbandName }) => ({
      familyMbrId,
      ecId: id,
      childName: `Baby of ${femaleName}`,
      motherName: femaleName,
      fatherName: husbandName,
    }),
  ],
])('a new %s is there once, as it was corrected after a lost answer', (_, sample, also, correction) =>
  correctNew(sample, also, correction),
);

test('a new couple that she has found in her list is taken for hers, and its pregnancy is sent', async () => {
  const pregnancies = async () => (await there('pregnantWoman')).length;
  const before = await pregnancies();
  await correctNew(
    'couple',
    { mobNo: '9876500001', marriageDate: '2018-05-06' },
    () => ({
      femaleName: 'Kamlesh',
      husbandName: 'Ramu',
      mobNo: '9876511111',
      marriageDate: '2019-05-06',
    }),
    async (hers, couple) => {
      const { kind, start, typed } = hers.app.samples.pregnancy!;
      const form = await hers.open(kind, start);
      await form.press(await typed({ waiting: async () => couple, sent: async () => couple }));
    },
  );
  expect(await pregnancies()).toBe(before + 1);
});

test('an illness that somebody has taken out of a new survey stays out, where she has added another without a network', async () => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  await hers.refresh('family', 'familyMember');
  const { kind, start, typed } = hers.app.samples.survey!;
  const known = (await there('homeSurvey')).map(({ id }) => id);
  const survey = async () => (await there('homeSurvey')).find(({ id }) => !known.includes(id));
  const member = async () => (await hers.list('familyMember'))[0];
  const withIllness = (diseaseId: number) => (values: Any) => ({
    homeSurveyDiseaseList: [
      ...values.homeSurveyDiseaseList,
      { ...values.homeSurveyDiseaseList[0], id: undefined, diseaseId },
    ],
  });
  const illnesses = async () => (await survey()).homeSurveyDiseaseList.map(({ diseaseId }: Any) => diseaseId);

  const entered: Any = await typed({ waiting: member, sent: member });
  breakLine();
  await (await hers.open(kind, start)).press({ ...entered, ...withIllness(2)(entered) });
  mendLine();
  hers.connected(false);
  const rowKey = (await hers.waiting())[0]!.row.rowKey;
  const again = await hers.open(kind, start, await hers.find('homeSurvey', rowKey));
  expect(await again.press(withIllness(3))).toMatchObject({ state: 'kept' });
  later(anHour);
  await theirs.refresh('homeSurvey');
  const own = theirs.app.samples.survey!;
  const edit = await theirs.open(own.kind, own.start, await theirs.find('homeSurvey', (await survey()).id));
  const first = ({ homeSurveyDiseaseList: [one] }: Any) => ({ homeSurveyDiseaseList: [one] });
  expect(await edit.press(first)).toMatchObject({ state: 'sent' });
  expect(await illnesses()).toEqual([1]);
  later(anHour);
  hers.connected(true);
  await hers.upload();
  await hers.app.confirmArrived(kind, rowKey, worker);
  later(anHour);
  await hers.upload();
  expect(await hers.waiting()).toEqual([]);
  expect(await illnesses()).toEqual([1, 3]);
});

test.each<[string, string, (home: Any) => Any]>([
  [
    // The husband's name follows from the household.
    'couple of another household, with another day of birth',
    'couple',
    ({ familyMbrId }) => ({ familyMbrId, hofName: 'Prakash', husbandName: 'Prakash', dob: '1998-03-04' }),
  ],
  [
    'household with another head, number, religion and count',
    'family',
    () => ({ name: 'Somaru', mobNo: '9876599999', religionId: 2, fcounts: 3 }),
  ],
])('a %s is there once, where the answer was lost', async (_, sample, corrected) => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  await hers.refresh('family', 'eligibleCouple', 'death');
  const { kind, start, typed } = hers.app.samples[sample]!;
  const name = kind.mode!.key;
  const [couple, other] = (await hers.list('eligibleCouple')).filter(({ isPregnant }) => !isPregnant);
  const home = async () => ({ rowKey: couple.familyMbrId });
  const known = (await there(name)).map(({ id }) => id);
  const news = async () => (await there(name)).filter(({ id }) => !known.includes(id));

  breakLine();
  const form = await hers.open(kind, start);
  expect(await form.press(await typed({ waiting: home, sent: home }))).toMatchObject({ state: 'kept' });
  mendLine();

  later(3_600_000);
  await theirs.refresh(name);
  const [{ id }] = (await news()) as [{ id: number }];
  const own = theirs.app.samples[sample]!;
  const correction = await theirs.open(own.kind, own.start, await theirs.find(name, id));
  expect(await correction.press(corrected(other))).toMatchObject({ state: 'sent' });

  later(3_600_000);
  await hers.upload();
  // She may be asked; but nothing is entered once more.
  expect(await news()).toHaveLength(1);
});

const sample = (phone: Handset): Any => phone.app.samples.member!;

/** Enters Sita without an answer, and has somebody correct her. Gives the phone, and what tells of new members. */
async function corrected(theirs: Any) {
  const [hers, other] = await both();
  for (const phone of [hers, other]) await phone.refresh('family', 'familyMember');
  const { familyMbrId } = (await hers.list('family')).find(({ approvedLevelId }) => approvedLevelId === 8);
  const known = (await there('familyMember')).map(({ id }) => id);
  const news = async () => (await there('familyMember')).filter(({ id }) => !known.includes(id));

  breakLine();
  const form = await hers.open(sample(hers).kind, sample(hers).start);
  const typed = { familyId: familyMbrId, name: 'Sita', dob: '2010-05-06', genderId: 2, mobNo: '9876500001' };
  expect(await form.press(typed)).toMatchObject({ state: 'kept' });
  mendLine();

  later(anHour);
  await other.refresh('familyMember');
  const [{ id }] = (await news()) as [Any];
  const { formData } = (await sample(other).opens(await other.find('familyMember', id))).params;
  const correction = await other.open(sample(other).kind, sample(other).start, formData);
  expect(await correction.press(theirs)).toMatchObject({ state: 'sent' });
  later(anHour);
  return { hers, news };
}

test('she is there once, where her name and day of birth were put right', async () => {
  const { hers, news } = await corrected({ name: 'Sita Bai', dob: '2010-06-05' });
  await hers.upload();
  expect((await news()).map(({ name }) => name)).toEqual(['Sita Bai']);
});

test('her corrected mobile number stays, where the worker corrects the name of what waits', async () => {
  const { hers, news } = await corrected({ mobNo: '9876500002' });
  hers.connected(false);
  const waits = (await hers.list('familyMember')).find((one) => one.sync_status === 0);
  const correction = await hers.open(sample(hers).kind, sample(hers).start, waits);
  expect(await correction.press({ name: 'Sita Bai' })).toMatchObject({ state: 'kept' });
  hers.connected(true);
  // Two of the same name and day of birth could be two girls.
  expect((await hers.upload()).left).toEqual([expect.stringContaining('It may be in your list already')]);
  await hers.app.confirmArrived(sample(hers).kind, waits!.rowKey, worker);
  expect(await hers.upload()).toMatchObject({ left: [] });
  expect(await news()).toMatchObject([{ name: 'Sita Bai', mobNo: '9876500002' }]);
});

test.each<[string, Any, Any, Any]>([
  [
    'couple',
    { femaleName: 'Sita', husbandName: 'Ramesh', dob: '1999-02-01', encrAadharNo: '345678901234' },
    { femaleName: 'Sita Bai' },
    { femaleName: 'Gita', husbandName: 'Suresh', dob: '1998-03-04', encrAadharNo: '345678901235' },
  ],
  [
    'family',
    { name: 'Somaru', mobNo: '9876500001', encrAadharNo: '345678901234' },
    { name: 'Somaru Ram' },
    { name: 'Mangal', mobNo: '9876500002', encrAadharNo: '345678901235' },
  ],
  ['member', { name: 'Sita', dob: '2010-05-06' }, { name: 'Sita Bai' }, { name: 'Gita', dob: '2012-07-08' }],
  [
    'death',
    { deceasedName: 'Somaru', deathDate: '2026-12-20' },
    { deathDate: '2026-12-21' },
    { deceasedName: 'Mangal', deathDate: '2026-12-18' },
  ],
])('%s: it is found there', async (sample, hers, corrected, another) => {
  const own = await new Handset(worker).start();
  const other = await new Handset(sathi, worker).start();
  const { kind } = own.app.samples[sample]!;
  const name = kind.mode!.key;
  for (const phone of [own, other]) await phone.refresh('family', name);
  const { familyMbrId } = (await own.list('family')).find(({ approvedLevelId }) => approvedLevelId === 8);
  const home = async () => ({ rowKey: familyMbrId });
  const enter = async (phone: Handset, answers: object) => {
    const { kind: its, start, typed } = phone.app.samples[sample]!;
    const form = await phone.open(its, start);
    const outcome = await form.press({ ...(await typed({ waiting: home, sent: home })), ...answers });
    later(3_600_000);
    return outcome;
  };
  const known = (await there(name)).map(({ id }) => id);

  breakLine();
  expect(await enter(own, hers)).toMatchObject({ state: 'kept' });
  mendLine();
  own.connected(false);

  await other.refresh(name);
  const { id } = (await there(name)).find((one) => !known.includes(one.id) && !(one.isHof && one.memberId))!;
  const { kind: its, start, opens } = other.app.samples[sample]!;
  const listed = (await other.list(name)).find((one) => one.id === id);
  const opened = ((await opens?.(listed))?.params as Any)?.formData ?? listed;
  expect(await (await other.open(its, start, opened)).press(corrected)).toMatchObject({ state: 'sent' });
  expect(await enter(other, another)).toMatchObject({ state: 'sent' });

  own.connected(true);
  await own.upload();
  const [[waits]] = [await own.waiting()];
  await own.app.confirmArrived(kind, waits!.row.rowKey, worker);
  expect((await own.waiting()).map(({ row }) => JSON.parse(row.refusal ?? '{}').message)).toEqual([]);
});

test.each([
  [
    'moved, name and day corrected; another one of another mother',
    { childName: 'Ravi', dob: '2026-12-19' },
    1,
  ],
  ['moved; another one of the mother whom she had chosen', {}, 0],
])('the referral goes under the child for which it was entered, or waits: %s', async (_, more, mother) => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  for (const phone of [hers, theirs]) await phone.refresh('family', 'eligibleCouple', 'birth');
  const [first, second, third] = (await hers.list('eligibleCouple')).filter(({ isPregnant }) => !isPregnant);
  const enter = async (phone: Handset, sample: string, owner: Any, answers: object) => {
    const { kind, start, typed } = phone.app.samples[sample]!;
    const its = async () => ({ ...owner, rowKey: owner.id || owner.rowKey });
    const form = await phone.open(kind, start);
    await form.press({ ...(await typed({ waiting: its, sent: its })), ...answers });
    later(3_600_000);
  };
  const known = (await there('birth')).map(({ id }) => id);
  const ofPhone = { childName: 'Baby', dob: '2026-12-20' };

  breakLine();
  await enter(hers, 'birth', first, ofPhone);
  mendLine();
  hers.connected(false);
  const waits = (await hers.list('birth')).find((one) => one.sync_status === 0);
  await enter(hers, 'referral', waits, {});

  await theirs.refresh('birth');
  const child = (await there('birth')).find(({ id }) => !known.includes(id))!;
  const { kind, start } = theirs.app.samples.birth!;
  const correction = await theirs.open(kind, start, await theirs.find('birth', child.id));
  const { familyMbrId, id: ecId } = third;
  const corrected = { familyMbrId, ecId, ...more };
  expect(await correction.press(corrected)).toMatchObject({ state: 'sent' });
  later(3_600_000);
  await enter(theirs, 'birth', [first, second][mother], { childName: 'Baby', dob: '2026-12-22' });

  const referred = (await there('mtc')).map(({ id }) => id);
  hers.connected(true);
  await hers.upload();
  const row = (await hers.waiting()).find((one) => one.kind.entity === kind.entity)!.row;
  // Her child is there, as Ravi.
  await hers.app.confirmArrived(hers.app.samples.birth!.kind, row.rowKey, worker);
  later();
  await hers.upload();
  const news = (await there('mtc')).filter(({ id }) => !referred.includes(id));
  expect(news.filter(({ childId }) => childId !== child.id)).toEqual([]);
});
