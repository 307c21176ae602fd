// A profile that two people correct, each from a form that was open by then.
import '../../../testing/mocks';

import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

const [worker, sathi, block] = ['61000001', '51000001', '41000001'];
const [townWorker, townSathi, townBlock] = ['62000001', '53000001', '42000001'];

/** Who corrects it, and under which name its form stands in the samples. */
type By = readonly [user: string, sample: string];
const own: By = [worker, 'own profile'];
const bySathi: By = [sathi, 'own profile'];
const ownInTown: By = [townWorker, 'own profile'];
const inTown = "urban worker's profile";

interface Case {
  /** The user code, or that of a supervisor of whose block she is the ANM. */
  whose: string;
  /** What her profile has at first. */
  stored?: Any;
  theirs: readonly [by: By, changes: Any];
  hers: readonly [by: By, changes: Any];
  /** What her profile has in the end. */
  both: Any;
  isAsked?: true;
}

const ward = { wardId: 702, wardName: 'Ward 2' };
const village = { id: 602, label: 'Bhatgaon', labelHindi: 'भटगाँव' };
const first = { villageId: 601, isPrimary: true, tolaName: 'Upar Para', hscHwcId: 401, gpId: 501 };
const twoVillages = { villageList: [first, { villageId: 602, isPrimary: false }], tolaName: 'Upar Para' };
const inEach =
  (place: Any) =>
  ({ villageList }: Any) => ({
    ...place,
    villageList: villageList.map((row: Any) => ({ ...row, ...place })),
  });
const training = (topic: string, trainingYear: string) => ({ topic, trainingMode: 1, trainingYear });
const rows =
  (...trainings: Any[]) =>
  ({ cphcTrOHList: known }: Any) => ({
    cphcTrOHList: trainings.map((one, place) => ({ ...known[place], ...one })),
  });

const withPrimary = (place: Any) =>
  expect.arrayContaining([expect.objectContaining({ ...place, isPrimary: true })]);

const cases: Record<string, Case> = {
  'the ward that her supervisor has given her stays, where she corrects the name of her mother': {
    whose: townWorker,
    theirs: [[townBlock, inTown], { ...ward, tolaName: 'Upar Para' }],
    hers: [ownInTown, { motherName: 'Phulbasan' }],
    both: { motherName: 'Phulbasan', ...ward, villageList: [{ ...ward, tolaName: 'Upar Para' }] },
  },
  'the Korvel Sathi is asked about an anganwadi centre, where the block has given the worker another ward': {
    whose: townWorker,
    theirs: [[townBlock, inTown], { ...ward, motherName: 'Phulbasan' }],
    hers: [[townSathi, inTown], { anganwadiCode: 'B7' }],
    both: { motherName: 'Phulbasan', wardId: 701, villageList: [{ wardId: 701, anganwadiCode: 'B7' }] },
    isAsked: true,
  },
  'the Korvel Sathi is asked about a gram panchayat, where the block has given the ANM another village': {
    whose: `ANM of ${sathi}`,
    theirs: [[block, "ANM's profile"], { villageId: 602, chosenPlace: village, mobile: '9876512301' }],
    hers: [[sathi, "ANM's profile"], { gramPanchayatId: 502 }],
    both: {
      mobile: '9876512301',
      villageId: 601,
      gramPanchayatId: 502,
      villageList: withPrimary({ villageId: 601 }),
    },
    isAsked: true,
  },
  'the health centre that the block has filled in for an ANM stays, where the Korvel Sathi corrects the number':
    {
      whose: `ANM of ${townSathi}`,
      theirs: [[townBlock, "ANM's profile"], { hscHwcId: 402 }],
      hers: [[townSathi, "ANM's profile"], { mobile: '9876512301' }],
      both: { mobile: '9876512301', hscHwcId: 402, villageList: withPrimary({ hscHwcId: 402 }) },
    },
  'the hamlet that her Korvel Sathi has given both villages stays, where she corrects the name of her mother':
    {
      whose: worker,
      stored: twoVillages,
      theirs: [bySathi, inEach({ tolaName: 'Naya Para' })],
      hers: [own, { motherName: 'Phulbasan' }],
      both: { villageList: [{ tolaName: 'Naya Para' }, { tolaName: 'Naya Para' }] },
    },
  'the health centre that her Korvel Sathi has given both villages stays, where she does so': {
    whose: worker,
    stored: twoVillages,
    theirs: [bySathi, inEach({ hscHwcId: 402 })],
    hers: [own, { motherName: 'Phulbasan' }],
    both: { villageList: [{ hscHwcId: 402 }, { hscHwcId: 402 }] },
  },
  'the first training that each of them enters stays': {
    whose: worker,
    stored: { cphcTrOHList: [] },
    theirs: [bySathi, rows(training('Malaria', '2022'))],
    hers: [own, rows(training('Dengue', '2022'))],
    both: { cphcTrOHList: [{ topic: 'Malaria' }, { topic: 'Dengue' }] },
  },
  'a second training on a topic stays, where she corrects the year of the first': {
    whose: worker,
    theirs: [bySathi, rows(training('Malaria', '2022'), training('Malaria', '2020'))],
    hers: [own, rows(training('Malaria', '2023'))],
    both: { cphcTrOHList: [{ trainingYear: '2023' }, { trainingYear: '2020' }] },
  },
  'the year of a training that her Korvel Sathi has corrected stays, where she corrects the topic': {
    whose: worker,
    theirs: [bySathi, rows(training('Malaria', '2023'))],
    hers: [own, rows(training('Malaria control', '2022'))],
    both: { cphcTrOHList: [{ topic: 'Malaria control', trainingYear: '2023' }] },
  },
};

test.each(Object.keys(cases))('%s', async (name) => {
  const { whose, stored = {}, theirs, hers, both, isAsked } = cases[name]!;
  const users = await there('users');
  const supervisor = users.find(({ userCode }) => whose.endsWith(userCode) && whose !== userCode);
  const isMeant = (one: Any) =>
    supervisor ? one.roleId === 8 && one.blockId === supervisor.blockId : one.userCode === whose;
  const { userCode } = Object.assign(users.find(isMeant), stored);
  await desk().demo('records', { kind: 'users', rows: users });

  const open = async ([user, sample]: By) => {
    const phone = await new Handset(user).start();
    const { kind, start } = phone.app.samples[sample]!;
    const { data } = (await phone.app.api.user.getProfileById(userCode)) as { data: Any };
    return phone.open(kind, start, { ...data, rowKey: data.id, sync_status: 1 });
  };
  const [form, correction] = [await open(hers[0]), await open(theirs[0])];
  expect(await correction.press(theirs[1])).toMatchObject({ state: 'sent' });
  later(3_600_000);
  if (isAsked) {
    expect(await form.press(hers[1])).toMatchObject({
      message: expect.stringContaining('Somebody else has corrected the same as you'),
    });
    expect(await form.press({})).toMatchObject({ state: 'sent' });
  } else expect(await form.press(hers[1])).toMatchObject({ state: 'sent' });
  const now = (await there('users')).find((one) => one.userCode === userCode);
  expect(now).toMatchObject(both);
});
