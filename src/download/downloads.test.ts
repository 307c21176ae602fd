import { runInThisContext } from 'node:vm';

import { settings } from '@/base/settings';
import { showToast } from '@/base/toast';
import { api } from '@/server/api';
import {
  clearSession,
  getMasterOfflineData,
  getYearRequestedAt,
  saveMasterOfflineData,
  saveYearRequestedAt,
  setJwtToken,
} from '@/server/session';
import { store, type LoginData } from '@/state';
import { referenceLists, type ReferenceName } from '@/state/referenceLists';
import {
  DeviceInfoRepository,
  HomeVisitDaysRepository,
  KorvelRepository,
  MasterRepository,
  NewMasterQuesRepository,
  QuesVisitMappingRepository,
  startDataSource,
} from '@/store';

import { phone } from '../../demo-server/phone';
import { startDemoServer, type DemoServer } from '../../demo-server/server';
import { comes } from '../../testing/comes';

import { downloadingMasters, firstDownload, signInSteps, updateDownload } from './downloads';
import { followYear } from './newYear';
import { prepareDownload } from './steps';

jest.mock('@/base/log');
jest.mock('@/base/toast');

let server: DemoServer;
let desk: ReturnType<typeof phone>;
/** The methods that were called, in their order. */
let requested: string[];

beforeAll(async () => {
  const reach = runInThisContext('fetch') as typeof fetch;
  globalThis.fetch = (address, options) => {
    requested.push(/\/(\w+)\?/.exec(String(address))?.[1] ?? '');
    return reach(address, options);
  };
  server = await startDemoServer({ port: 0 });
  settings.API_URL = `${server.url}/api`;
  await startDataSource();
});
afterAll(() => server.close());

beforeEach(async () => {
  requested = [];
  desk = phone(server.url);
  await desk.demo('reset', {});
  jest.mocked(showToast).mockClear();
  for (const repository of [MasterRepository, HomeVisitDaysRepository]) await repository.emptyTable();
  store.dispatch({ type: 'DO_LOGOUT' });
  await clearSession();
});

const stored = async (name: ReferenceName): Promise<Record<string, unknown>[] | undefined> => {
  const { table, id } = referenceLists[name];
  const row = await table.findFirstRow({ id });
  return row && JSON.parse(row.json);
};
async function signIn(userCode: string): Promise<LoginData> {
  const { jwt, ...user } = await desk.signIn(userCode);
  await setJwtToken(JSON.stringify(jwt));
  const { data: profileData } = await desk.call('user.getProfileById', { id: userCode });
  const signedIn = { ...user, profileData };
  store.dispatch({ type: 'DO_LOGIN', payload: signedIn });
  return signedIn;
}
const failures = (download: ReturnType<typeof firstDownload>) =>
  download
    .steps()
    .filter(({ state }) => state === 'failed')
    .map(({ name, problem }) => `${name}: ${problem}`);

test('a new phone gets its reference lists, each in a row of its own', async () => {
  const download = firstDownload();
  expect(await download.run()).toBe(true);

  expect((await stored('urbanVisitPlaceList'))?.[0]).toHaveProperty('placeName');
  expect((await stored('participantsList'))?.[0]).toHaveProperty('nameHn');
  expect((await stored('incentiveGroupsList'))?.[0]).toHaveProperty('subGrpModel');
  expect(await stored('vaccinationsList')).toBeUndefined();
  expect(await HomeVisitDaysRepository.countRows()).toBeGreaterThan(0);
  expect(await QuesVisitMappingRepository.countRows()).toBeGreaterThan(0);
  expect(await NewMasterQuesRepository.countRows()).toBeGreaterThan(0);
  expect(store.getState().master.castesList).toEqual(await stored('castesList'));
  expect(await getMasterOfflineData()).toBe('true');
});

test('a list that comes as an object keeps its entries', async () => {
  const entries = [4, 7].map((id) => ({ id, desigTypeId: 4, desigName: `Member ${id}` }));
  const data = Object.fromEntries(entries.map((one) => [one.id, one]));
  const body = { status: 'OK', data };
  await desk.demo('faults', { method: 'getAllDesignations', kind: 'reply', body });
  expect(await firstDownload().run()).toBe(true);
  expect(await stored('designationsList')).toEqual(entries);
});

test('a broken line stops the first download', async () => {
  await desk.demo('faults', { method: 'getCurrentQuarters', times: 2, kind: 'cut' });
  const download = firstDownload();
  expect([await download.run(), failures(download)]).toEqual([
    false,
    [expect.stringMatching(/^Quarters of this year: /)],
  ]);
  expect(await download.run()).toBe(true);
});

describe('a list that a new phone does not get', () => {
  const empty = { body: { status: 'OK', data: [] }, times: 1 };
  const atSignIn = (user: LoginData) => prepareDownload([signInSteps(user, [])]).run();
  const afterUpdate = (user: LoginData) => updateDownload(user).run();
  test.each([
    ['refused', { body: { status: 'EXPECTATION_FAILED' } }, atSignIn],
    ['refused with 401', { httpStatus: 401, body: {} }, afterUpdate],
    ['refused with a page', { httpStatus: 403, body: '<h1>No</h1>' }, downloadingMasters],
    ['empty', empty, atSignIn],
    ['empty', empty, afterUpdate],
    ['empty', empty, downloadingMasters],
  ])('since it is %s is named, keeps nobody from the sign-in, and comes later', async (_, fault, later) => {
    for (const method of ['getAllMeetingVenues', 'getAllHomeVisitDays'])
      await desk.demo('faults', { method, kind: 'reply', times: 2, ...fault });
    expect(await firstDownload().run()).toBe(true);
    expect([await stored('venuesList'), await HomeVisitDaysRepository.countRows()]).toEqual([undefined, 0]);
    // The last toast stands over the others.
    expect(showToast).toHaveBeenLastCalledWith(expect.stringMatching(/^(?=.*गृह भेंट).*बैठक/));

    jest.mocked(showToast).mockClear();
    expect(await later(await signIn('61000001'))).toBe(true);
    expect((await stored('venuesList'))?.length).toBeGreaterThan(0);
    expect(await HomeVisitDaysRepository.countRows()).toBeGreaterThan(0);
  });

  test('is asked for without a word as long as it is empty', async () => {
    await desk.demo('faults', { method: 'getAllMeetingVenues', kind: 'reply', ...empty, times: 9 });
    expect(await firstDownload().run()).toBe(true);
    jest.mocked(showToast).mockClear();
    requested = [];
    await atSignIn(await signIn('61000001'));
    expect(requested).toContain('getAllMeetingVenues');
    expect(requested).not.toContain('getCastes');
    expect(jest.mocked(showToast).mock.calls.flat().join()).not.toMatch(/बैठक/);
  });
});

test('a server without states does not send a new phone back to the first download', async () => {
  await desk.demo('faults', { method: 'getStates', kind: 'reply', body: { status: 'OK', data: [] } });
  expect(await firstDownload().run()).toBe(true);
  expect(await stored('statesList')).toEqual([]);
});

test('a list that fails twice stops the download, and only the rest is asked for afterwards', async () => {
  await saveMasterOfflineData();
  await desk.demo('faults', { method: 'getReligions', kind: 'fail', times: 2 });
  const download = firstDownload();
  expect(await download.run()).toBe(false);

  expect(failures(download)).toEqual([expect.stringMatching(/^Religions: /)]);
  expect(requested.filter((method) => method === 'getReligions')).toHaveLength(2);
  expect(requested).not.toContain('getAllHomeVisitQuestions');
  expect(await stored('castesList')).toHaveLength(4);
  expect(await getMasterOfflineData()).toBeFalsy();

  const before = [...requested];
  requested = [];
  // Opened again, the screen goes on with what is missing.
  expect(await firstDownload().run()).toBe(true);
  expect(requested.filter((method) => before.includes(method))).toEqual(['getReligions']);
  expect(await stored('religionsList')).toHaveLength(7);
});

test('a second start joins the download that runs, and what goes wrong once is repeated', async () => {
  await MasterRepository.storeRow({ id: 3, json: '[{"id":1,"casteName":"Old"}]', sync_status: 1 });
  await desk.demo('faults', { method: 'getCastes', kind: 'reply', body: { status: 'OK', data: [] } });
  await desk.demo('faults', { method: 'getStates', kind: 'drop' });
  await desk.demo('faults', {
    method: 'getDisabilities',
    kind: 'reply',
    httpStatus: 404,
    body: { status: 404 },
  });
  await desk.demo('faults', { method: 'getAllMastergenders', kind: 'late', delay: 300 });
  const storeRow = jest.spyOn(MasterRepository, 'storeRow');
  storeRow.mockRejectedValueOnce(new Error('busy')).mockRejectedValueOnce(new Error('busy'));

  const both = await Promise.all([firstDownload().run(), firstDownload().run()]);
  storeRow.mockRestore();
  expect(both).toEqual([true, true]);
  const times = (method: string) => requested.filter((one) => one === method).length;
  expect([times('getStates'), times('getDisabilities'), times('getCastes'), times('getAllMonths')]).toEqual([
    2, 2, 1, 1,
  ]);
  expect(await stored('statesList')).toHaveLength(1);
  expect(await stored('castesList')).toEqual([{ id: 1, casteName: 'Old' }]);
});

test('a list that cannot be stored stops the download after three attempts', async () => {
  const storeRow = jest.spyOn(MasterRepository, 'storeRow').mockRejectedValue(new Error('No space left'));
  const download = firstDownload();
  expect(await download.run()).toBe(false);
  const ids = storeRow.mock.calls.map(([{ id }]) => id);
  storeRow.mockRestore();
  expect(failures(download)).toContain('States: No space left');
  expect(ids.filter((id) => id === 1)).toHaveLength(3);
  await download.run();
});

test('the background task refreshes its lists in silence, once at a time, and waits for the end', async () => {
  await signIn('61000001');
  const [complete, joined] = await Promise.all([downloadingMasters(), downloadingMasters()]);
  expect([complete, joined]).toEqual([true, true]);
  expect(await stored('vaccinationsList')).not.toHaveLength(0);
  expect(await stored('currentQuartersList')).toHaveLength(4);
  expect(await HomeVisitDaysRepository.countRows()).toBeGreaterThan(0);
  expect(requested.filter((method) => method === 'getStates')).toHaveLength(1);

  await desk.demo('faults', { method: 'getStates', kind: 'fail', times: 2 });
  expect(await downloadingMasters()).toBe(false);
  expect(showToast).not.toHaveBeenCalled();
});

describe('after an update', () => {
  const version = { id: settings.ANDROID_VERSION_CODE };
  const places = {
    villages: 'villagesList',
    clusters: 'clustersList',
    centres: 'hswsList',
    districts: 'districtsList',
    block: 'bafVillagesList',
    wards: 'wardsList',
  } as const;

  beforeEach(async () => {
    await DeviceInfoRepository.storeRow({ ...version, sync_status: 0 });
    for (const name of Object.values(places)) await referenceLists[name].table.emptyTable();
    await KorvelRepository.emptyTable();
  });

  test.each([
    ['61000001', { villages: 2, clusters: 2, centres: 1, districts: 2, wards: 6 }, []],
    ['62000001', { villages: 1, clusters: 1, centres: 0, districts: 2, wards: 5 }, []],
    ['81000001', { villages: 4, clusters: 4, centres: 1, districts: 2, wards: 6 }, []],
    ['51000001', { villages: 6, clusters: 6, centres: 2, districts: 2, wards: 6 }, [6, 6]],
    ['53000001', { villages: 3, clusters: 3, centres: 0, districts: 2, wards: 5 }, [12, 12]],
    // The clusters of the block, not its villages.
    ['41000001', { villages: 10, clusters: 2, centres: 4, districts: 2, block: 9, wards: 6 }, [5, 5]],
    [
      '42000001',
      { villages: 5, clusters: 5, centres: 0, districts: 2, block: 5, wards: 5 },
      [12, 12, 13, 13, 12, 12, 12],
    ],
  ])('%s has her places and workers, and is not asked to update again', async (userCode, counts, workers) => {
    const download = updateDownload(await signIn(userCode));
    expect([await download.run(), failures(download)]).toEqual([true, []]);

    const found = await Promise.all(
      Object.entries(places).map(async ([name, list]) => [name, (await stored(list))?.length]),
    );
    expect(Object.fromEntries(found)).toEqual(counts);
    const rows = await KorvelRepository.findRows({ userCode });
    expect(rows.map(({ json }) => JSON.parse(json).roleId)).toEqual(workers);
    expect((await DeviceInfoRepository.findFirstRow(version))?.sync_status).toBe(1);
    expect(await stored('otherMeetingTypesList')).toHaveLength(5);
  });

  test.each([
    ['61000001', true],
    ['62000001', false],
  ])('wards that do not come hold up only who works in a town: %s', async (userCode, isComplete) => {
    const user = await signIn(userCode);
    await desk.demo('faults', { method: 'getWards', kind: 'cut', times: 2 });
    expect(await updateDownload(user).run()).toBe(isComplete);
    expect(await updateDownload(user).run()).toBe(true);
  });

  test('a supervisor of a town asks with her own level, and gets blocks', async () => {
    const located = jest.spyOn(api.master, 'getAllLocations');
    await updateDownload(await signIn('42000001')).run();
    expect(located.mock.calls.map(([filter]) => filter)).toMatchObject([
      { hierarchyTypeId: 12 },
      { hierarchyTypeId: 12 },
    ]);
    expect((await stored('blocksList'))?.[0]).toHaveProperty('blockName');
  });

  test('brings what stands behind a list that fails, and leaves the prompt to update', async () => {
    await desk.demo('faults', { method: 'getReligions', kind: 'fail', times: 2 });
    const download = updateDownload(await signIn('61000001'));
    expect([await download.run(), failures(download)]).toEqual([
      false,
      [expect.stringMatching(/^Religions: /)],
    ]);
    expect(requested).toContain('getAllHomeVisitQuestions');
    expect((await DeviceInfoRepository.findFirstRow(version))?.sync_status).toBe(0);
  });

  test('stops where the server cannot be reached, and leaves the prompt to update', async () => {
    const user = await signIn('51000001');
    await desk.demo('faults', { method: 'getKorvelList', kind: 'cut', times: 2 });
    const download = updateDownload(user);
    expect([await download.run(), failures(download)]).toEqual([
      false,
      [expect.stringMatching(/^Workers: /)],
    ]);
    expect((await DeviceInfoRepository.findFirstRow(version))?.sync_status).toBe(0);

    expect(await updateDownload(user).run()).toBe(true);
    expect((await DeviceInfoRepository.findFirstRow(version))?.sync_status).toBe(1);
  });

  test('keeps the places that are there when the server fails, but never those of another user', async () => {
    const refuse = (method: string) => desk.demo('faults', { method, kind: 'refuse', times: 2 });
    const user = await signIn('61000001');
    expect(await updateDownload(user).run()).toBe(true);
    const before = await stored('villagesList');
    await refuse('getAllHscGpByVillageIds');
    expect(await updateDownload(user).run()).toBe(true);
    expect(showToast).toHaveBeenCalledWith('नहीं आया: गाँव');
    expect(await stored('villagesList')).toEqual(before);

    // Without their centres the villages come all the same.
    jest.mocked(showToast).mockClear();
    await refuse('getAnganwadisByVillageIds');
    expect(await updateDownload(user).run()).toBe(true);
    expect(await stored('villagesList')).toEqual(before);
    await refuse('getAnganwadisByVillageIds');
    expect(await updateDownload(await signIn('61000003')).run()).toBe(true);
    expect((await stored('villagesList'))?.map(({ label }) => label)).toEqual(['Dhanora']);
    expect(showToast).not.toHaveBeenCalled();

    await refuse('getAllHscGpByVillageIds');
    expect(await updateDownload(await signIn('62000001')).run()).toBe(true);
    expect(await stored('villagesList')).toEqual([]);

    // These come after the sign-out.
    const late = updateDownload(await signIn('61000001')).run();
    store.dispatch({ type: 'DO_LOGOUT' });
    await late;
    expect(await stored('villagesList')).toEqual([]);
  });
});

test('once the year or the quarter is over, the lists that name it come anew, and no others', async () => {
  const { id, name } = referenceLists.currentQuartersList;
  const now = new Date();
  const running = now.getFullYear() - (now.getMonth() < 3 ? 1 : 0);
  const [today, longAgo] = [now, new Date(now.getTime() - 100 * 86_400_000)];
  const renewed: unknown[] = [];
  for (const [year, createdAt, isOver] of [
    [running, today, false],
    [running, longAgo, true],
    [running - 1, today, true],
  ] as const) {
    const json = JSON.stringify([{ Id: 4, financialYear: `${year}-${(year + 1) % 100}` }]);
    await MasterRepository.storeRow({ id, name, createdAt, json, sync_status: 1 });
    // As if each were another day.
    await saveYearRequestedAt();
    requested = [];
    const stop = followYear();
    const end = isOver
      ? comes(getYearRequestedAt, 'the note of the answers')
      : new Promise((resolve) => setTimeout(resolve, 500));
    await end.finally(stop);
    renewed.push([requested.length, (await stored('currentQuartersList'))!.length]);
  }
  expect(renewed).toEqual([
    [0, 1],
    [6, 4],
    [6, 4],
  ]);
  expect(store.getState().master.currentQuartersList).toHaveLength(4);
});
