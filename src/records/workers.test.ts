import { testPhone } from '../../testing/testPhone';

jest.mock('@/base/log');

const one = testPhone(() => jest.requireActual<typeof import('./newRecord')>('./newRecord'));
const { own: begun } = one;

test('a supervisor without a network works for her worker where that one is by now', async () => {
  await one.signIn('51000001');
  const { road, downloads, workers, store } = one.app;
  await downloads.dataDownload(road.acting().user!).run();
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

test("a town's supervisor without a network works for her worker in the ward where that one is by now", async () => {
  await one.signIn('53000001');
  const { road, downloads, workers, store } = one.app;
  await downloads.dataDownload(road.acting().user!).run();
  const [first] = await workers.storedWorkers();
  // What a list has to tell of a worker: the ward stands in her list of places alone.
  const { id, userCode, userId, name, roleId, mobile, wardId } = first as unknown as Record<string, unknown>;
  const told = { id, userCode, userId, name, roleId, mobile };
  const ward = { wardId: 999, wardName: 'Naya', wardNameHn: 'नया', isPrimary: true };
  const old = { ...(first!.villageList?.[0] as object) };
  await store.KorvelRepository.updateRows(
    { id: Number(id) },
    { json: JSON.stringify({ ...told, wardId, villageList: [old] }) },
  );
  const rest = (await workers.storedWorkers()).filter((worker) => worker.id !== id);
  await one.goesWrong('getKorvelList', 'reply', {
    body: { status: 'OK', data: [{ ...told, villageList: [ward] }, ...rest] },
  });
  await workers.getKorvelList();
  const { workers: stored } = await one.offline(() => workers.getKorvelList());
  const now = stored.find((worker) => worker.id === id)!;
  road.actFor(now);
  expect(begun.newRecord()).toMatchObject({ wardId: 999 });
});
