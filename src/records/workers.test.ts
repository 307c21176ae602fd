import { testPhone } from '../../testing/testPhone';

jest.mock('@/base/log');

const one = testPhone();

test('a supervisor without a network works for her worker where that one is by now', async () => {
  await one.signIn('51000001');
  const { road, records, workers, store } = one.app;
  await records.dataDownload(road.acting().user!).run();
  const [first] = await workers.storedWorkers();
  // The phone may hold her whole profile, of which the list tells little.
  const { id, userCode } = first!;
  const whole = { ...first, motherName: 'Sonbai' };
  await store.KorvelRepository.updateRows({ id }, { json: JSON.stringify(whole) });
  const village = { villageId: 603, villageName: 'Dhanora', villageNameHn: 'धनोरा', isPrimary: true };
  const listed = { id, userCode, name: 'Sita Bai', villageId: 603, villageList: [village] };
  const body = { status: 'OK', data: [listed, ...(await workers.storedWorkers()).slice(1)] };
  await one.goesWrong('getKorvelList', 'reply', { body });
  await workers.getKorvelList();

  const { workers: stored } = await one.offline(() => workers.getKorvelList());
  expect(stored.find((worker) => worker.id === id)).toEqual({
    ...whole,
    villageId: 603,
    villageName: 'Dhanora',
    villageNameHn: 'धनोरा',
    villageList: [village],
  });
});
