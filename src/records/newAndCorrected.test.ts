// The answer to a new record was lost, and somebody else has corrected so much of it since that her phone does not know it again.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');

const worker = '61000001';
const anHour = 3_600_000;

/**
 * She enters a record, gets no answer, and enters without a network what comes `next`; somebody else corrects the record. Her phone
 * asks whether it is in her list, and she says truthfully that it is: then it is there once, as it was corrected.
 */
async function correctNew(
  sample: string,
  also: Any,
  correction: (other: Any) => Any,
  next?: (hers: Handset, waits: Any) => Promise<unknown>,
) {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset('51000001', worker).start();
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

test.each(['asked', 'not yet asked'])(
  'what she corrects last in her list stands, where an older correction waits and she is %s about it',
  async (when) => {
    const hers = await new Handset(worker).start();
    const theirs = await new Handset('51000001', worker).start();
    const { kind, start, typed } = hers.app.samples.family!;
    const known = (await there('family')).map(({ id }) => id);
    const listed = async () => (await there('family')).find(({ id }) => !known.includes(id));
    const correct = async (phone: Handset, key: number, changes: Any) =>
      (await phone.open(phone.app.samples.family!.kind, start, await phone.find('family', key))).press(
        changes,
      );

    breakLine();
    await (await hers.open(kind, start)).press({ ...(await typed({} as never)), tolaName: 'First' });
    mendLine();
    hers.connected(false);
    const rowKey = (await hers.waiting())[0]!.row.rowKey;
    await correct(hers, rowKey, { tolaName: 'Upper', mobNo: '9876501111' });
    later(anHour);
    const { id } = await listed();
    await theirs.refresh('family');
    await correct(theirs, id, { name: 'Rameshwar', mobNo: '9876509999' });
    later(anHour);
    hers.connected(true);
    if (when === 'asked') await hers.upload();
    else await hers.refresh('family');
    expect(await correct(hers, id, { tolaName: 'Lower' })).toMatchObject({ state: 'sent' });
    await hers.app.confirmArrived(kind, rowKey, worker);
    later(anHour);
    await hers.upload();
    expect(await hers.waiting()).toEqual([]);
    // Of the mobile number, which she has not corrected there, hers went last.
    expect(await listed()).toMatchObject({ name: 'Rameshwar', tolaName: 'Lower', mobNo: '9876501111' });
  },
);

test('an illness that somebody has taken out of a new survey stays out, where she has added another without a network', async () => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset('51000001', worker).start();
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
