// A worker's photo did not get through, and waits on her Korvel Sathi's phone or on her own.
import '../../../testing/mocks';
import { gaveUp, mendLine, reachServer } from '../../../testing/line';
import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');
jest.mock('@/platform/filePart', () => jest.requireActual('@/platform/filePart.web'));
jest.mock('@/platform/files', () => ({ forgetFile: async () => undefined, keptFiles: () => [] }));

const worker = '61000001';
const photo = { uri: 'data:image/png;base64,cGhvdG8=', type: 'image/png' };
const photos = async (userId: number) => (await there('media')).filter((one) => one.userId === userId).length;

test.each([
  ['her Korvel Sathi’s', '51000001', "worker's profile"],
  ['her own', worker, 'own profile'],
])('it goes from %s phone, but not into the profile of her successor', async (_, user, sample) => {
  const phone = await new Handset(user, user === worker ? undefined : worker).start();
  const { kind, start } = phone.app.samples[sample]!;
  const { id } = (await there('users')).find(({ userCode }) => userCode === worker)!;
  const attach = async () => {
    await phone.app.refreshList(kind);
    const { data }: Any = await phone.app.api.user.getProfileById(worker);
    const form = await phone.open(kind, start as (one?: Any) => Any, { rowKey: id, sync_status: 1, ...data });
    globalThis.fetch = async (address, options) =>
      /saveProfilePic|upload/i.test(String(address)) ? gaveUp() : reachServer(address, options);
    expect((await form.press({ photo, motherName: 'Sonbai' })).message).toContain('Not sent yet');
    mendLine();
    later(720_000);
    await phone.signInAgain();
  };
  const before = await photos(id);
  await attach();
  await phone.upload();
  expect(await photos(id)).toBe(before + 1);

  await attach();
  const rows = (await there('users')).map((one) =>
    one.id === id ? { ...one, name: 'Rekha Baghel', aadharNo: '234567890299' } : one,
  );
  await desk().demo('records', { kind: 'users', rows });
  await phone.upload();
  expect(await photos(id)).toBe(before + 1);
});
