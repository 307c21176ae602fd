import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

const sathi = '51000001';
let own: typeof import('./tileCounts') & typeof import('@/routes/tiles');
let profiles: typeof import('@/features/profile/opening') & typeof import('@/features/profile/kinds');
const one = testPhone(() => {
  jest.requireActual('@/features');
  own = { ...jest.requireActual('./tileCounts'), ...jest.requireActual('@/routes/tiles') };
  profiles = {
    ...jest.requireActual('@/features/profile/opening'),
    ...jest.requireActual('@/features/profile/kinds'),
  };
});

/** The number of workers against which she reports. */
async function counted() {
  const { store } = one.app.state;
  await own.countTiles(one.app.road.acting().user!, own.HomeScreenData(5)!);
  return store.getState().auth.korvelCount;
}

test('a Korvel Sathi reports against the workers whom she has now, and never counts herself', async () => {
  await one.signIn(sathi);
  const { road, downloads, workers, stored, store } = one.app;
  await downloads.dataDownload(road.acting().user!).run();
  expect(await counted()).toBe(2);
  await profiles.newestProfile(profiles.korvelProfile);
  expect(await counted()).toBe(2);

  const users = await one.desk().demo('records?kind=users');
  const [first, second] = (await workers.storedWorkers()) as { id: number; userCode: string }[];
  const whole = { ...first, motherName: 'Sonbai' };
  const edited = {
    key: first!.id,
    enteredBy: sathi,
    values: { json: JSON.stringify(whole), userCode: sathi },
  };
  await stored.keepUnsentRow(profiles.korvelProfile, edited);
  // One worker has left, and two have come.
  const template = users.find(({ id }: { id: number }) => id === second!.id);
  const come = [9001, 9002].map((id) => ({ ...template, id, userId: id, userCode: `6100${id}` }));
  const left = users.filter(({ id }: { id: number }) => id !== second!.id);
  await one.desk().demo('records', { kind: 'users', rows: [...left, ...come] });
  await workers.getKorvelList();
  expect(await counted()).toBe(3);
  expect(await store.KorvelRepository.findRowsLike({ field: 'motherName' }, 'Sonbai')).toHaveLength(1);

  await one.goesWrong('getKorvelList', 'reply', { body: { status: 'OK', data: [] } });
  await workers.getKorvelList();
  expect(await counted()).toBe(3);
});
