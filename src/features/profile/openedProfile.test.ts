// What a correction of a profile stands on: what its form has shown.
import '../../../testing/mocks';
import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

const [worker, sathi, townWorker] = ['61000001', '51000001', '62000001'];
const familyMob = '9876510009';
const saved = async (code: string) => (await there('users')).find(({ userCode }) => userCode === code);

// The server leaves out what is blank.
test.each([
  [
    'stays out, where the block corrects another value in a form that was open by then',
    true,
    { motherName: 'Sonbai' },
    null,
  ],
  ['is there again, where the block enters it once more', false, { familyMob }, familyMob],
])(
  'a number that the Korvel Sathi of a town takes out of a profile %s',
  async (_, isOpen, typed, expected) => {
    await desk().demo('awkward', { isAwkward: true });
    const blocks = await new Handset('42000001').start();
    const sathis = await new Handset('53000001').start();
    const open = async (phone: Handset) => {
      later(3_600_000);
      const { kind, start } = phone.app.samples["urban worker's profile"]!;
      const profile: Any = await phone.app.own.profileOf(kind, townWorker);
      return phone.open(kind, start, { ...profile, rowKey: profile.id });
    };
    const number = async () => (await saved(townWorker)).familyMob || null;

    await (await open(blocks)).press({ familyMob });
    const before = isOpen ? await open(blocks) : undefined;
    await (await open(sathis)).press({ familyMob: '' });
    expect(await number()).toBeNull();
    expect(await (before ?? (await open(blocks))).press(typed)).toMatchObject({ state: 'sent' });
    expect(await number()).toBe(expected);
  },
);

const read = async ({ app }: Handset) => {
  const requestedAt = Date.now();
  return { ...((await app.api.user.getProfileById(worker)) as Any).data, requestedAt };
};
async function openRead(phone: Handset, profile: Any) {
  const { kind, start } = phone.app.samples["worker's profile"]!;
  const opened = await phone.app.own.newestProfile(kind, profile);
  return phone.open(kind, start, { ...opened, rowKey: profile.id });
}

test('a correction of a profile is not undone by the next one, where the profile was read before it arrived', async () => {
  const theirs = await new Handset(sathi).start();
  const form = await openRead(theirs, await read(theirs));
  const older = await read(theirs);
  expect(await form.press({ mobile: '9876511111' })).toMatchObject({ state: 'sent' });
  const next = await openRead(theirs, older);
  later(120_000);
  expect(await next.press({ motherName: 'Sonbai' })).toMatchObject({ state: 'sent' });
  expect(await saved(worker)).toMatchObject({ mobile: 9876511111, motherName: 'Sonbai' });
});

test('a profile that is opened again at once shows what the worker has corrected meanwhile', async () => {
  const [hers, theirs] = [await new Handset(worker).start(), await new Handset(sathi).start()];
  await openRead(theirs, await read(theirs));
  later(5_000);
  await (await openRead(hers, await read(hers))).press({ motherName: 'Sonbai' });
  later(5_000);
  expect((await openRead(theirs, await read(theirs))).begun).toMatchObject({ motherName: 'Sonbai' });
});

test('a certificate that she takes out of a profile is out, where another form has filled in its number since', async () => {
  const [hers, theirs] = [await new Handset(worker).start(), await new Handset(sathi).start()];
  const rows = await there('users');
  const one = rows.find(({ userCode }) => userCode === worker);
  Object.assign(one, { ashaCertResult: 'Passed', ashaCertResultId: undefined });
  await desk().demo('records', { kind: 'users', rows });
  const form = await openRead(theirs, await read(theirs));
  later(3_600_000);
  await (await openRead(hers, await read(hers))).press({ motherName: 'Sonbai' });
  later(3_600_000);
  expect(await form.press({ ashaCertResult: 'null' })).toMatchObject({ state: 'sent' });
  const { ashaCertResult, ashaCertResultId } = await saved(worker);
  expect([ashaCertResult ?? null, ashaCertResultId ?? null]).toEqual([null, null]);
});

test('trainings that the block has taken out stay out, where the Korvel Sathi adds one, and an empty list comes as a blank', async () => {
  await desk().demo('awkward', { isAwkward: true });
  const [theirs, blocks] = [await new Handset(sathi).start(), await new Handset('41000001').start()];
  const training = (topic: string) => ({ topic, trainingYear: 2020, trainingMode: 'Online' });
  const rows = await there('users');
  const one = rows.find(({ userCode }) => userCode === worker);
  one.cphcTrOHList = [{ id: 1, ...training('Malaria') }];
  await desk().demo('records', { kind: 'users', rows });
  const form = await openRead(theirs, await read(theirs));
  expect(await (await openRead(blocks, await read(blocks))).press({ cphcTrOHList: [] })).toMatchObject({
    state: 'sent',
  });
  later(3_600_000);
  await form.press(({ cphcTrOHList }: Any) => ({ cphcTrOHList: [...cphcTrOHList, training('TB')] }));
  expect((await saved(worker)).cphcTrOHList).toEqual([expect.objectContaining({ topic: 'TB' })]);
});
