// The Korvel Sathi of a town takes a number out of a worker's profile, which her block has entered. The server leaves out what is
// blank.
import '../../../testing/mocks';
import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

const worker = '62000001';
const familyMob = '9876510009';

test.each([
  [
    'stays out, where the block corrects another value in a form that was open by then',
    true,
    { motherName: 'Sonbai' },
    null,
  ],
  ['is there again, where the block enters it once more', false, { familyMob }, familyMob],
])('the number %s', async (_, isOpen, typed, expected) => {
  await desk().demo('awkward', { isAwkward: true });
  const blocks = await new Handset('42000001').start();
  const sathis = await new Handset('53000001').start();
  const open = async (phone: Handset) => {
    later(3_600_000);
    const { kind, start } = phone.app.samples["urban worker's profile"]!;
    const profile: Any = await phone.app.own.profileOf(kind, worker);
    return phone.open(kind, start, { ...profile, rowKey: profile.id });
  };
  const number = async () =>
    (await there('users')).find(({ userCode }) => userCode === worker).familyMob || null;

  await (await open(blocks)).press({ familyMob });
  const before = isOpen ? await open(blocks) : undefined;
  await (await open(sathis)).press({ familyMob: '' });
  expect(await number()).toBeNull();
  expect(await (before ?? (await open(blocks))).press(typed)).toMatchObject({ state: 'sent' });
  expect(await number()).toBe(expected);
});
