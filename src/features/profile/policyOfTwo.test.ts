// A worker of a town fills in what stood blank in her profile, and the request never arrives; her Korvel Sathi saves it since.
import '../../../testing/mocks';
import { breakLine, mendLine } from '../../../testing/line';
import { Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '62000001';

async function openProfile(phone: Handset, sample: string) {
  const { kind, start } = phone.app.samples[sample]!;
  const { data } = (await phone.app.api.user.getProfileById(worker)) as { data: Any };
  return phone.open(kind, start, { ...data, rowKey: data.id, sync_status: 1 });
}

test.each([
  ['the number of an insurance policy', { pmjjBy: 'PMJ4711' }],
  ['the kind of a disability', { isDisability: true, disabilityTypeId: 2 }],
])('%s is sent after all', async (_, changes) => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset('53000001').start();
  const form = await openProfile(hers, 'own profile');
  breakLine(false);
  expect(await form.press(changes)).toMatchObject({ state: 'kept' });
  mendLine();
  later(660_000);
  const correction = await openProfile(theirs, "urban worker's profile");
  expect(await correction.press({ motherName: 'Phulbasan' })).toMatchObject({ state: 'sent' });
  later(660_000);
  expect(await hers.upload()).toMatchObject({ left: [] });
  expect((await there('users')).find(({ userCode }) => userCode === worker)).toMatchObject({
    ...changes,
    motherName: 'Phulbasan',
  });
});
