import { setTimeout } from 'node:timers/promises';

import { ANOTHER_DEVICE } from '@/server/replies';

import { gaveUp, reachServer } from '../../testing/line';
import { testPhone } from '../../testing/testPhone';

jest.mock('@/base/log');
const mockToast = jest.fn();
jest.mock('@/base/toast', () => ({ showToast: mockToast }));

const one = testPhone(() => jest.requireActual<typeof import('@/platform/keyValue')>('@/platform/keyValue'));

const signedIn = () => one.app.state.store.getState().auth.loginData!;
/** Home opens, and the rest comes behind it. */
async function goHome() {
  await one.app.downloads.proceedToHome(signedIn());
  await one.app.behindHome.goOnBehindHome(signedIn());
}
const download = async (userCode: string) => {
  const prepared = one.app.downloads.dataDownload(one.app.state.store.getState().auth.loginData!);
  const complete = await prepared.run();
  const failed = prepared.steps().filter(({ state }) => state === 'failed');
  return { userCode, complete, failed: failed.map(({ name, problem }) => `${name}: ${problem}`) };
};
/** How many server copies of a kind the phone holds, by worker. */
async function held(kind: (typeof one.app.all)[number]) {
  const rows = await one.app.stored.visibleRows(kind, {}, one.user);
  const counts: Record<string, number> = {};
  for (const { userCode } of rows) counts[userCode] = (counts[userCode] ?? 0) + 1;
  return counts;
}

test.each([
  ['61000001', ['61000001']],
  ['62000001', ['62000001']],
  ['51000001', ['61000001', '61000002']],
  ['81000001', []],
] as const)('user %s finds the records of %j', async (userCode, workers) => {
  await one.signIn(userCode);
  expect(await download(userCode)).toEqual({ userCode, complete: true, failed: [] });
  const there = await Promise.all(
    workers.map(async (code) => [code, (await one.onServer('family', code)).length] as const),
  );
  expect(await held(one.kind('family'))).toEqual(Object.fromEntries(there));
});

test('a Korvel Sathi has her own care reports without network, and of no other kind any of her own', async () => {
  const sathi = '51000001';
  await one.signIn(sathi);
  const report = { id: 77, fnYearId: 6, monthId: 4 };
  for (const method of ['getHbncListById', 'getHbycListById']) {
    const { fetch } = globalThis;
    globalThis.fetch = (address, options) =>
      String(address).includes(method) && String(address).includes(sathi)
        ? Promise.resolve(new Response(JSON.stringify({ status: 'OK', data: [report] })))
        : fetch(address, options);
  }
  await download(sathi);
  const own = await Promise.all(
    one.app.all
      .filter((kind) => kind.list && !kind.own)
      .map(async (kind) => ((await held(kind))[sathi] ? kind.entity : [])),
  );
  expect(own.flat()).toEqual(['HBNC', 'HBYC']);
});

test('a line that breaks once, after a long wait, does not end a download', async () => {
  await one.signIn('61000001');
  one.app.client.timeLimit.plain = 3000;
  let isBroken = true;
  globalThis.fetch = async (address, options) => {
    if (!isBroken || !String(address).includes('getAllAssessmentGroup')) return reachServer(address, options);
    isBroken = false;
    await setTimeout(600);
    return gaveUp();
  };
  expect(await download('61000001')).toMatchObject({ complete: true, failed: [] });
  expect(isBroken).toBe(false);
});

test('one failing list stops no other, and "Try again" brings it; what waits on the phone is not touched', async () => {
  await one.signIn('61000001');
  const family = one.kind('family');
  await download('61000001');
  const before = [await held(one.kind('eligibleCouple')), await held(one.kind('birth'))];
  expect(before).toEqual([{ '61000001': expect.any(Number) }, { '61000001': expect.any(Number) }]);
  const [opened, ...others] = await one.app.road.listRecords(family);
  await one.offline(() => one.app.road.saveRecord(family, { ...opened, name: 'Changed here' }, opened));
  await one.offline(() => one.app.road.saveRecord(family, { id: 0, name: 'New here' }));

  await one.goesWrong('getEcListById', 'reply', { body: { status: 500, message: 'Come back later' } });
  await one.goesWrong('getBirthListById', 'empty');
  const prepared = one.app.downloads.dataDownload(one.app.state.store.getState().auth.loginData!);
  expect(await prepared.run()).toBe(false);
  const failed = () => prepared.steps().filter(({ state }) => state === 'failed');
  expect(failed()).toMatchObject([
    { name: 'Eligible Couple', share: 0, problem: 'Come back later' },
    { name: 'Birth Registration', share: 0, problem: 'Something went wrong' },
  ]);
  // The screen was closed and opened again: it goes on where it was.
  expect(one.app.downloads.dataDownload(signedIn())).toBe(prepared);
  // The copies that are there stay until new ones come.
  expect([await held(one.kind('eligibleCouple')), await held(one.kind('birth'))]).toEqual(before);
  expect(await prepared.run()).toBe(true);
  expect(failed()).toEqual([]);
  const names = (await one.app.road.listRecords(family)).map(({ name }) => name);
  expect(names.slice(0, 2)).toEqual(['New here', 'Changed here']);
  expect(names).toHaveLength(others.length + 2);
});

describe('a server that refuses', () => {
  const pages = ['Not Found', { status: 'ERROR' }, [], null];
  test.each<[string, object]>([
    ['61000004', {}],
    ['62000001', {}],
    ['51000001', {}],
    ...pages.map((body): [string, object] => ['61000001', { httpStatus: 404, body }]),
    // A server that names no status of its own says it with the number of its refusals.
    ['61000001', { httpStatus: 417, body: { message: 'No Records Found' } }],
    ['61000001', { httpStatus: 200, body: { status: 417, message: 'No Records Found' } }],
  ])('empty lists leads %s home without a word: %j', async (userCode, how) => {
    await one.signIn(userCode);
    await one.goesWrong('*', 'none', how);
    mockToast.mockClear();
    expect(await download(userCode)).toEqual({ userCode, complete: true, failed: [] });
    await goHome();
    expect(mockToast).not.toHaveBeenCalled();
    expect(await one.app.session.getLateLists()).toBeFalsy();
    const { villagesList, wardsList } = one.app.state.store.getState().master;
    expect(userCode[1] === '2' ? wardsList : villagesList).not.toEqual([]);
    // Without a network an empty list now means that she has none.
    expect(await one.app.road.hasCome(one.kind('death'), userCode)).toBe(userCode !== '51000001');
  });

  test('a list for another reason, or her places, names it and is asked again at the next start', async () => {
    await one.signIn('61000001');
    const no = { times: 2, httpStatus: 403, body: 'Not for you' };
    await one.goesWrong('getDeathListById', 'reply', { ...no, times: 1 });
    await one.goesWrong('getAncMaster', 'reply', { ...no, body: { status: 'CONFLICT' } });
    await one.goesWrong('getAllHscGpByVillageIds', 'refuse', no);
    const places = async () => one.app.store.MasterVillageRepository.findFirstRow({ id: 36 });
    mockToast.mockClear();
    expect(await download('61000001')).toMatchObject({ complete: true });
    await goHome();
    expect(mockToast).toHaveBeenLastCalledWith('Not downloaded: Villages, ANC places, Death Registration');
    expect([await places(), await held(one.kind('death'))]).toEqual([undefined, {}]);

    const requests = jest.spyOn(globalThis, 'fetch');
    const start = async () => {
      requests.mockClear();
      await one.app.downloads.loadMissing(signedIn());
      return requests.mock.calls.map(([address]) => /\/(\w+)\?/.exec(String(address))?.[1]).sort();
    };
    expect(await start()).toEqual([
      ...['getAllHscGpByVillageIds', 'getAncMaster', 'getAnganwadisByVillageIds', 'getDeathListById'],
    ]);
    expect(JSON.parse((await places())!.json)).toHaveLength(2);
    expect(await start()).toEqual([]);
  });

  test('more than she can read in passing counts the rest', async () => {
    await one.signIn('61000001');
    const lists = ['Ec', 'EcTracking', 'Birth', 'Death', 'Pw', 'Anc'].map((kind) => `get${kind}ListById`);
    for (const method of lists)
      await one.goesWrong(method, 'reply', { times: 2, httpStatus: 403, body: 'Not for you' });
    mockToast.mockClear();
    await download('61000001');
    expect(mockToast).toHaveBeenLastCalledWith(
      expect.stringMatching(/^Not downloaded: [^,]+(, [^,]+){3} and 2 others$/),
    );
  });

  test('only the anganwadi centres names those: the villages have come', async () => {
    await one.signIn('61000001');
    const no = { times: 2, httpStatus: 403, body: 'Not for you' };
    await one.goesWrong('getAnganwadisByVillageIds', 'reply', no);
    mockToast.mockClear();
    expect(await download('61000001')).toMatchObject({ complete: true });
    expect(mockToast.mock.calls).toEqual([['Not downloaded: Anganwadi Centres']]);
  });

  test('the list of workers brings their records, too, once it is given', async () => {
    await one.signIn('51000001');
    await one.goesWrong('getKorvelList', 'reply', { times: 2, httpStatus: 403, body: {} });
    expect(await download('51000001')).toMatchObject({ complete: true });
    expect(await held(one.kind('family'))).toEqual({});
    await one.app.downloads.loadMissing(signedIn());
    expect(Object.keys(await held(one.kind('family')))).toEqual(['61000001', '61000002']);
  });

  test('the list of workers brings their records, too, where the line breaks behind it', async () => {
    await one.signIn('51000001');
    await one.goesWrong('getKorvelList', 'reply', { times: 2, httpStatus: 403, body: {} });
    await download('51000001');
    await one.goesWrong('getFamilyListById', 'drop', { times: 2 });
    await one.app.downloads.loadMissing(signedIn());
    expect(await one.app.workers.storedWorkers()).toHaveLength(2);
    expect(await held(one.kind('family'))).toEqual({});
    await one.app.downloads.loadMissing(signedIn());
    expect(Object.keys(await held(one.kind('family')))).toEqual(['61000001', '61000002']);
  });
});

test.each([
  ['a server that fails', 'fail', {}],
  ['a gateway in its place', 'reply', { httpStatus: 504, body: 'Gateway timeout' }],
] as const)('what she went home without for %s comes at the next start', async (_, kind, how) => {
  await one.signIn('61000001');
  const { MasterVillageRepository } = one.app.store;
  const villages = async () =>
    JSON.parse((await MasterVillageRepository.findFirstRow({ id: 36 }))?.json ?? '[]') as unknown[];
  await one.goesWrong('getAllHscGpByVillageIds', kind, { ...how, times: 2 });
  await one.goesWrong('getDeathListById', kind, how);
  expect(await download('61000001')).toMatchObject({ complete: false });
  await goHome();
  expect([await villages(), await held(one.kind('death'))]).toEqual([[], {}]);
  await one.app.downloads.loadMissing(signedIn());
  expect(await villages()).toHaveLength(2);
  expect(await held(one.kind('death'))).toEqual({ '61000001': expect.any(Number) });
});

test.each(['@refusedLists', '@lateLists'])(
  'a full phone that cannot note in %s what is missing does not take the download for complete',
  async (note) => {
    await one.app.session.clearSession();
    await one.signIn('61000001');
    await one.goesWrong('getDeathListById', 'fail', { times: 2 });
    await download('61000001');
    const { keyValue } = one.own;
    const { set } = keyValue;
    keyValue.set = async (key, value) => {
      if (key === note) throw new Error('disk is full');
      return set(key, value);
    };
    await expect(one.app.downloads.proceedToHome(signedIn())).rejects.toThrow('disk is full');
    expect(await one.app.session.getOfflineData()).toBeFalsy();
  },
);

test('a list that is slow to come at her sign-out does not end what her next sign-in has to bring', async () => {
  const members = one.kind('FamilyMembersData');
  let arrive = () => {};
  let goOn = () => {};
  const isUnderWay = new Promise<void>((resolve) => (arrive = resolve));
  const hasCome = new Promise<void>((resolve) => (goOn = resolve));
  await one.signIn('61000001');
  await download('61000001');
  globalThis.fetch = async (address, options) => {
    const reply = await reachServer(address, options);
    if (String(address).includes('getMtcListByChildId')) {
      arrive();
      await hasCome;
    }
    return reply;
  };
  await one.app.downloads.proceedToHome(signedIn());
  await isUnderWay;
  const before = await held(members);
  await one.app.stored.clearServerCopies(one.app.all);
  await one.signIn('61000001');
  await download('61000001');
  await one.app.downloads.proceedToHome(signedIn());
  goOn();
  await one.app.behindHome.goOnBehindHome(signedIn());
  expect(await held(members)).toEqual(before);
  expect(before).not.toEqual({});
});

test.each([{}, { data: null }, { data: { gpList: [] } }])(
  'her villages come at the next start where an answer leaves them out: %j',
  async (places) => {
    await one.signIn('61000001');
    await one.goesWrong('getAllHscGpByVillageIds', 'reply', { body: { status: 'OK', ...places } });
    expect(await download('61000001')).toMatchObject({ complete: true });
    await goHome();
    await one.app.downloads.loadMissing(signedIn());
    expect(one.app.state.store.getState().master.villagesList).toHaveLength(2);
  },
);

test('her gram panchayats come also with an answer that leaves out her villages', async () => {
  await one.signIn('61000001');
  const data = { gpList: [{ gpId: 1, gpName: 'Amarpur' }] };
  await one.goesWrong('getAllHscGpByVillageIds', 'reply', { body: { status: 'OK', data } });
  expect(await download('61000001')).toMatchObject({ complete: true });
  const held = await one.app.store.MasterVillageRepository.findFirstRow({ id: 38 });
  expect(JSON.parse(held?.json ?? '[]')).toMatchObject([{ label: 'Amarpur' }]);
});

test('her villages are there also where the line breaks before their anganwadi centres', async () => {
  await one.signIn('61000001');
  const lost = { httpStatus: 504, body: 'Gateway timeout', times: 2 };
  await one.goesWrong('getAnganwadisByVillageIds', 'reply', lost);
  expect((await download('61000001')).failed).toEqual(['Villages: Something went wrong']);
  const villages = await one.app.store.MasterVillageRepository.findFirstRow({ id: 36 });
  expect(JSON.parse(villages?.json ?? '[]')).not.toEqual([]);
});

test('without a network nothing is cleared, and the reason is said once', async () => {
  await one.signIn('61000001');
  await download('61000001');
  const before = await held(one.kind('family'));
  const offline = await one.offline(() => download('61000001'));
  expect(offline.failed).toEqual(['Internet connection: Please turn on your internet connection']);
  expect(await held(one.kind('family'))).toEqual(before);
});

test('the next user of the phone finds her records, and nothing of the last one', async () => {
  await one.signIn('61000001');
  await download('61000001');
  await one.signIn('61000003');
  await download('61000003');
  expect(Object.keys(await held(one.kind('family')))).toEqual(['61000003']);
  expect(Object.keys(await held(one.kind('birth')))).toEqual(['61000003']);
});

test('lists with rules of their own', async () => {
  await one.signIn('61000001');
  const plan = (id: number, approvedLevelId: number, statusId: number) => ({ id, approvedLevelId, statusId });
  const body = { status: 'CONFLICT', data: [plan(1, 8, 13), plan(2, 2, 14), plan(3, 2, 13)] };
  await one.goesWrong('getAprListByIdMonth', 'reply', { body });
  await download('61000001');
  await goHome();
  const of = (kind: (typeof one.app.all)[number]) => one.app.stored.visibleRows(kind, {}, one.user);
  const families = await one.app.road.listRecords(one.kind('family'));
  const approved = families
    .filter(({ approvedLevelId }) => approvedLevelId === 8)
    .map((one) => one.familyMbrId);
  const members = await of(one.kind('familyMember'));
  expect(new Set(members.map(({ familyId }) => familyId))).toEqual(new Set(approved));
  expect(members.find(({ id }) => id)).toMatchObject({
    beneficiaryName: expect.any(String),
    memberId: expect.anything(),
  });
  expect((await of(one.kind('MPR'))).map(({ rowKey }) => rowKey)).toEqual([1, 2]);
  const children = await of(one.kind('ChildListDetail'));
  expect(JSON.parse(String(children[0]?.hvDays))).toEqual(expect.any(Array));
  const [treated] = (await of(one.kind('BirthRegistrationmtc'))).filter(({ isAdmitted }) => isAdmitted);
  expect(JSON.parse(treated!.json)).toHaveProperty('childName');
  expect(JSON.parse(String(treated?.mtcVital))).toEqual(expect.anything());
});

test('a supervisor who acts for a worker has her records, those of no list of her own too', async () => {
  await one.signIn('51000001');
  await one.app.downloads.getDataonbehalfOfKorvel({ userCode: '61000001' });
  expect(await held(one.kind('hbnc'))).toEqual({ '61000001': expect.any(Number) });
  expect(await held(one.kind('homeVisit'))).toEqual({ '61000001': expect.any(Number) });
});

describe.each([
  ['41000001', '61000001', '61000003'],
  ['42000001', '62000001', '62000002'],
])('block supervisor %s picks worker %s without network', (supervisor, userCode, other) => {
  const fetched = () => one.app.all.filter(({ list, own, roles }) => list && !own && !roles);

  // The demo server lists only children for a whole block.
  beforeEach(() => {
    for (const kind of fetched().filter(({ each }) => !each)) {
      const list = kind.list!;
      kind.list = async (query, item) => {
        if (query.userCode !== supervisor) return list(query, item);
        const replies = await Promise.all([userCode, other].map((code) => list({ userCode: code }, item)));
        return { status: 'OK', data: replies.flatMap((reply) => (reply as { data: object[] }).data) };
      };
    }
  });

  const keysOf = (names: readonly string[]) =>
    Promise.all(
      names.map(async (name) => {
        const rows = await one.app.stored.visibleRows({ entity: name as 'PLA' }, { userCode }, one.user);
        return [name, rows.map(({ rowKey }) => rowKey)] as const;
      }),
    );

  test.each([
    ['when all has come', true],
    ['before the lists of each family and child have come', false],
  ])('%s, and has what the worker has herself', async (_, isLate) => {
    await one.signIn(supervisor);
    await download(supervisor);
    if (isLate) await goHome();
    const people = await one.desk().signIn(userCode);
    const worker = { userCode, id: people.id };
    one.app.road.actFor(worker);
    await one.offline(() => one.app.downloads.getDataonbehalfOfKorvel(worker));
    if (!isLate) await goHome();
    // Reports on young children do not say whose they are.
    const named = fetched().flatMap(({ entity }) => (entity === 'HBYC' ? [] : entity));
    const names = [...named, 'CommonPregnant'];
    const found = Object.fromEntries(await keysOf(names));
    expect(found.FamilyRegistration).not.toEqual([]);

    await one.app.stored.clearServerCopies(names.map((name) => ({ entity: name as 'PLA' })));
    await one.signIn(userCode);
    await download(userCode);
    await goHome();
    expect(found).toEqual(Object.fromEntries(await keysOf(names)));
  });
});

describe('what a block supervisor holds under her own code', () => {
  const [block, userCode] = ['41000001', '61000001'];
  const lata = { userCode, id: 7, userId: 70 };
  async function downloadFamilies(data: readonly object[]) {
    await one.signIn(block);
    await one.goesWrong('getFamilyListById', 'reply', { body: { status: 'OK', data }, times: 2 });
    await one.app.road.refreshList(one.kind('family'));
  }
  async function pick() {
    one.app.road.actFor(lata);
    await one.offline(() => one.app.downloads.getDataonbehalfOfKorvel(lata));
  }
  const listed = () => one.app.road.listRecords(one.kind('family'));

  test('goes only to the worker whose record it is', async () => {
    await downloadFamilies([
      { id: 1, korvelCode: userCode, korvelId: 99 },
      { id: 2, workForUserCode: userCode, korvelId: 99 },
      { id: 3, korvelCode: '', workForUserCode: null, korvelId: 70 },
      { id: 4, korvelCode: '61000002', korvelId: 70 },
      { id: 5, workForUserCode: '61000002', korvelId: 70 },
      // The number of her profile is that of somebody else's account.
      { id: 6, korvelId: 7 },
      { id: 7 },
    ]);
    await pick();
    expect((await listed()).map(({ id }) => id)).toEqual([3, 2, 1]);
  });

  test('stays with the worker while the rest comes behind home', async () => {
    await downloadFamilies([{ id: 1, korvelCode: userCode }]);
    await pick();
    await goHome();
    expect(await listed()).toMatchObject([{ id: 1 }]);
  });

  test('leaves her unsent work for the worker as it is, each record once, over the next download', async () => {
    await downloadFamilies([{ id: 1, korvelCode: userCode, name: 'Ramesh' }]);
    await pick();
    const [opened] = await listed();
    const { saveRecord, refreshList, discardRecord } = one.app.road;
    await one.offline(() => saveRecord(one.kind('family'), { ...opened, name: 'Changed' }, opened));
    await one.offline(() => saveRecord(one.kind('family'), { id: 0, name: 'New' }));
    const before = await listed();
    expect(before).toMatchObject([{ name: 'New' }, { name: 'Changed' }]);
    await refreshList(one.kind('family'), block);
    await pick();
    expect(await listed()).toEqual(before);

    await discardRecord(one.kind('family'), 1, block);
    await pick();
    expect(await listed()).toMatchObject([{ name: 'New' }, { name: 'Ramesh' }]);
  });
});

test('"Try again" after the list of workers failed brings their records, too', async () => {
  await one.signIn('51000001');
  await one.goesWrong('getKorvelList', 'fail', { times: 2 });
  const prepared = one.app.downloads.dataDownload(signedIn());
  expect([await prepared.run(), await prepared.run()]).toEqual([false, true]);
  expect(Object.keys(await held(one.kind('family')))).toEqual(['61000001', '61000002']);
});

test('where the server lists no workers, a sign-in clears them and their records, an update keeps them', async () => {
  await one.signIn('51000001');
  await download('51000001');
  const listsNobody = () =>
    one.goesWrong('getKorvelList', 'reply', { body: { status: 'OK', data: [] }, times: 1 });
  await listsNobody();
  expect(await one.app.downloads.updateDownload(signedIn()).run()).toBe(true);
  expect(await one.app.workers.storedWorkers()).toHaveLength(2);
  await listsNobody();
  await download('51000001');
  expect([await one.app.workers.storedWorkers(), await held(one.kind('family'))]).toEqual([[], {}]);
});

test('notes of lists that were cut off begin anew: each list comes, and is known to have come', async () => {
  await one.signIn('61000001');
  const { saveLateLists, saveLoadedLists, saveRefusedLists } = one.app.session;
  await saveRefusedLists('{"user":"61');
  await saveLoadedLists('["Fam');
  await one.goesWrong('getDeathListById', 'reply', { httpStatus: 403, body: 'Not for you' });
  await download('61000001');
  await one.app.downloads.loadMissing(signedIn());
  await saveLateLists('{"user":"61');
  await one.app.behindHome.goOnBehindHome(signedIn());
  const hers = { '61000001': expect.any(Number) };
  expect([await held(one.kind('death')), await held(one.kind('familyMember'))]).toEqual([hers, hers]);
  expect(await one.app.road.hasCome(one.kind('family'), '61000001')).toBe(true);
});

describe('the lists of each family and child', () => {
  const members = () => held(one.kind('familyMember'));

  test('come behind home, also where she went on without the families', async () => {
    await one.signIn('61000001');
    await one.goesWrong('getFamilyListById', 'refuse');
    await download('61000001');
    expect(await held(one.kind('ChildListDetail'))).toEqual({});
    await goHome();
    expect(await members()).toEqual({ '61000001': expect.any(Number) });
  });

  test('come with the list of workers that a Korvel Sathi went home without', async () => {
    await one.signIn('51000001');
    await one.goesWrong('getKorvelList', 'fail', { times: 2 });
    await download('51000001');
    await goHome();
    await one.app.downloads.loadMissing(signedIn());
    expect(Object.keys(await members())).toEqual(['61000001', '61000002']);
  });

  test('are named when they fail, and only they are asked for at the next start', async () => {
    await one.signIn('61000001');
    await download('61000001');
    await one.goesWrong('getFamilyMembersById', 'fail', { times: 1000 });
    await goHome();
    expect(mockToast).toHaveBeenLastCalledWith('Not downloaded: Family members Registration');

    await one.desk().demo('reset', {});
    // The stand-in for the key-value store does not outlive a start.
    const progress = await one.app.session.getLateLists();
    await one.start();
    await one.app.session.saveLateLists(progress);
    await one.signIn('61000001');
    const details = jest.spyOn(one.kind('ChildListDetail'), 'list');
    await one.app.behindHome.goOnBehindHome(signedIn());
    expect(await members()).toEqual({ '61000001': expect.any(Number) });
    expect(details).not.toHaveBeenCalled();
  });

  test('stop where none can come, and tell of that and not of what failed before', async () => {
    await one.signIn('61000001');
    await download('61000001');
    const list = jest
      .spyOn(one.kind('BirthRegistrationmtc'), 'list')
      .mockResolvedValueOnce({ status: 'ERROR', message: 'Not this child' })
      .mockResolvedValue({ message: ANOTHER_DEVICE });
    expect((await held(one.kind('birth')))['61000001']).toBeGreaterThan(5);
    expect(await one.app.road.refreshList(one.kind('BirthRegistrationmtc'), '61000001')).toBe(ANOTHER_DEVICE);
    expect(list.mock.calls.length).toBeLessThan(6);
  });

  test('come for all families, also where she has sent a new one before their list came', async () => {
    await one.app.session.forgetDownload();
    await one.signIn('61000001');
    await one.goesWrong('getFamilyListById', 'drop', { times: 3 });
    await download('61000001');
    await goHome();
    await one.app.road.saveRecord(one.kind('family'), { id: 0, name: 'New here' });
    expect(await held(one.kind('family'))).toEqual({ '61000001': 1 });
    await one.app.behindHome.goOnBehindHome(signedIn());
    expect(await members()).toEqual({ '61000001': expect.any(Number) });
  });

  test('say nothing where her session has ended: she is asked to sign in again', async () => {
    await one.signIn('61000001');
    await download('61000001');
    await one.desk().signIn('61000001');
    mockToast.mockClear();
    await goHome();
    expect(mockToast).not.toHaveBeenCalled();
    await one.signIn('61000001');
    await one.app.behindHome.goOnBehindHome(signedIn());
    expect(await members()).toEqual({ '61000001': expect.any(Number) });
  });

  test('end at the sign-out, and leave nothing behind it', async () => {
    await one.signIn('61000001');
    await download('61000001');
    const { fetch } = globalThis;
    globalThis.fetch = (...request) => {
      one.app.state.store.dispatch({ type: 'DO_LOGOUT' });
      return fetch(...request);
    };
    const user = signedIn();
    await one.app.behindHome.dueBehindHome(user);
    await one.app.behindHome.goOnBehindHome(user);
    expect([await members(), await held(one.kind('ChildListDetail'))]).toEqual([{}, {}]);
  });
});
