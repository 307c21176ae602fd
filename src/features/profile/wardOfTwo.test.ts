// A worker of a town corrects her own profile while her supervisor has given her another ward.
import '../../../testing/mocks';
import { Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

const [worker, supervisor] = ['62000001', '42000001'];

/** Opens her profile as the server has it. */
async function openProfile(phone: Handset, sample: string) {
  const { kind, start } = phone.app.samples[sample]!;
  const { data } = (await phone.app.api.user.getProfileById(worker)) as { data: Any };
  const opened = { ...data, rowKey: data.id, sync_status: 1 };
  return phone.open(kind, start, opened);
}

test('the ward that her supervisor has given her stays, where she corrects the name of her mother', async () => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(supervisor).start();
  const form = await openProfile(hers, 'own profile');

  const ward = { wardId: 702, wardName: 'Ward 2' };
  const correction = await openProfile(theirs, "urban worker's profile");
  expect(await correction.press({ ...ward, tolaName: 'Upar Para' })).toMatchObject({ state: 'sent' });
  later(3_600_000);
  expect(await form.press({ motherName: 'Phulbasan' })).toMatchObject({ state: 'sent' });

  const profile = (await there('users')).find(({ userCode }) => userCode === worker);
  expect(profile).toMatchObject({ motherName: 'Phulbasan', ...ward, tolaName: 'Upar Para' });
  expect(profile.villageList).toEqual([expect.objectContaining({ ...ward, tolaName: 'Upar Para' })]);
});

test('the ward that the block has given a worker stays, where her Korvel Sathi corrects the anganwadi centre', async () => {
  const sathis = await new Handset('53000001').start();
  const blocks = await new Handset(supervisor).start();
  const form = await openProfile(sathis, "urban worker's profile");

  const ward = { wardId: 702, wardName: 'Ward 2' };
  const correction = await openProfile(blocks, "urban worker's profile");
  expect(await correction.press(ward)).toMatchObject({ state: 'sent' });
  later(3_600_000);
  expect(await form.press({ anganwadiCode: 'B7' })).toMatchObject({ state: 'sent' });

  const { villageList } = (await there('users')).find(({ userCode }) => userCode === worker);
  expect(villageList).toEqual([expect.objectContaining({ ...ward, anganwadiCode: 'B7' })]);
});
