import { testPhone } from '../../../testing/testPhone';

import type { Profile } from './profile';

jest.mock('@/base/log');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('./kinds')>('./kinds'),
  ...jest.requireActual<typeof import('./opening')>('./opening'),
  ...jest.requireActual<typeof import('./ruralForm')>('./ruralForm'),
  ...jest.requireActual<typeof import('./villages')>('./villages'),
}));
const { own } = one;

test('a change that waited goes into no profile that is another person’s by now', async () => {
  const userCode = '61000001';
  await one.signIn(userCode);
  const kind = own.korvelProfile;
  const opened = await own.newestProfile(kind);
  const marked = { ...opened, rowKey: opened.id!, sync_status: 1 };
  const typed = { ...own.startOfProfile(opened), motherName: 'Sonbai' };
  expect(await one.offline(() => one.app.road.saveRecord(kind, typed, marked))).toMatchObject({
    state: 'kept',
  });

  const users: Record<string, unknown>[] = await one.desk().demo('records?kind=users');
  const post = users.find((user) => user.userCode === userCode)!;
  Object.assign(post, { name: 'Kamla Bai', aadharNo: '700012349999' });
  await one.desk().demo('records', { kind: 'users', rows: users });
  expect(await one.upload()).toMatchObject({ left: [expect.stringContaining('another person by now')] });
  const there = async () => (await one.onServer('users')).find((user) => user.id === opened.id);
  expect(await there()).toMatchObject({ name: 'Kamla Bai', motherName: post.motherName });

  await one.app.attempts.sendAgain(kind, opened.id!, userCode);
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await there()).toMatchObject({ name: 'Kamla Bai', motherName: 'Sonbai' });
});

test('a profile whose name was only spelt otherwise since is still hers: the whole Aadhaar number tells', async () => {
  const userCode = '61000001';
  const users: Record<string, unknown>[] = await one.desk().demo('records?kind=users');
  const post = users.find((user) => user.userCode === userCode)!;
  const respell = (name: string) => {
    Object.assign(post, { name, aadharNo: '700012349999' });
    return one.desk().demo('records', { kind: 'users', rows: users });
  };
  await respell('Sunita Markam');
  await one.signIn(userCode);
  const kind = own.korvelProfile;
  const opened = await own.newestProfile(kind);
  const typed = { ...own.startOfProfile(opened), motherName: 'Sonbai' };
  await one.offline(() =>
    one.app.road.saveRecord(kind, typed, { ...opened, rowKey: opened.id!, sync_status: 1 }),
  );
  await respell('Suneeta Markam');
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  const there = (await one.onServer('users')).find((user) => user.id === opened.id);
  expect(there).toMatchObject({ name: 'Suneeta Markam', motherName: 'Sonbai' });
});

test('on the phone of a Korvel Sathi, a worker who is given another village gets its health centre, too', async () => {
  await one.signIn('51000001');
  const { korvelProfile: kind, newestProfile, startOfProfile, placesAround, placesOfMoved, withPlaces } = own;
  const reply = await one.app.api.user.getProfileById('61000001');
  const opened = await newestProfile(kind, (reply as { data: Profile }).data);
  const chosen = { villageId: 604, label: 'Karanpura', isPrimary: true };
  const villageList = [withPlaces(chosen, await placesAround([604]).load())];
  const typed = { ...startOfProfile(opened), villageList };
  const marked = { ...opened, rowKey: opened.id!, sync_status: 1 };
  const values = { ...typed, ...placesOfMoved(typed, opened) };
  expect(await one.app.road.saveRecord(kind, values, marked)).toMatchObject({ state: 'sent' });
  expect((await one.onServer('users', '61000001')).find(({ id }) => id === opened.id)).toMatchObject({
    clusterId: 301,
    hscHwcId: 402,
    gpId: 502,
    villageId: 604,
    villageList: [{ villageId: 604, hscHwcId: 402, gpId: 502, gpName: 'Karanpura' }],
  });
});
