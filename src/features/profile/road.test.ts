import { testPhone } from '../../../scripts/test-phone';

jest.mock('@/base/log');

let own: typeof import('./kinds') & typeof import('./opening') & typeof import('./ruralForm');
const one = testPhone(() => {
  own = {
    ...jest.requireActual('./kinds'),
    ...jest.requireActual('./opening'),
    ...jest.requireActual('./ruralForm'),
  };
});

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
