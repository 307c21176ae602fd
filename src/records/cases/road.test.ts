import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord } from '../kinds';

jest.mock('@/base/log');

const worker = '61000003';
const supervisor = '51000002';
const one = testPhone();
const { kind, offline, goesWrong, onServer, upload } = one;
beforeEach(() => one.signIn(worker));

const death = { id: 0, deceasedName: 'Budhram', deathDate: '2026-01-03' };
const save: typeof one.app.road.saveRecord = (...given) => one.app.road.saveRecord(...given);
const names = async () =>
  (await one.app.road.listRecords(kind('death'))).map(
    ({ deceasedName, sync_status }) => `${deceasedName}${sync_status === 0 ? '*' : ''}`,
  );
/** Her own records of this kind, without those that the demo server began with. */
const deaths = async (userCode = worker) =>
  (await onServer('death', userCode)).filter(({ deathDate }) => deathDate === death.deathDate);

test('a number typed offline goes encrypted, and stays typed while nobody encrypts it', async () => {
  const family = { id: 0, name: 'Ramesh', mobNo: '9876500001', encrAadharNo: '700055000001' };
  await offline(() => save(kind('family'), family));
  const { fetch } = globalThis;
  globalThis.fetch = async (...request) =>
    String(request[0]).includes('uidai') ? new Response('busy', { status: 200 }) : fetch(...request);
  expect(await upload()).toMatchObject({
    sent: 0,
    left: [expect.stringMatching('could not be encrypted just now.*press "Sync Data" later')],
  });
  globalThis.fetch = fetch;
  expect(await upload()).toMatchObject({ sent: 1, left: [] });
  const sent = (await onServer('family')).find(({ name }) => name === 'Ramesh');
  expect(sent?.encrAadharNo).toMatch(/^[0-9a-f]{32,}$/);
});

test('what a user has not sent is hers alone: another sees the server copy, and sends nothing of it', async () => {
  await save(kind('death'), death);
  const [opened] = await one.app.road.listRecords(kind('death'));
  await offline(() => save(kind('death'), { ...opened, deceasedName: 'Half typed' }, opened));
  await offline(() => save(kind('death'), { ...death, deceasedName: 'New' }));
  expect((await names()).slice(0, 2)).toEqual(['New*', 'Half typed*']);

  await one.signIn(supervisor);
  one.app.road.actFor({ userCode: worker });
  expect((await names()).slice(0, 1)).toEqual(['Budhram']);
  expect(await upload()).toMatchObject({ sent: 0, left: [] });
  one.app.road.endActing();

  await one.signIn(worker);
  expect(await upload()).toMatchObject({ sent: 2, left: [] });
  expect((await deaths()).map(({ deceasedName }) => deceasedName)).toEqual(['Half typed', 'New']);
});

test('entered for a worker: it is hers, online and offline, also when it is corrected later', async () => {
  await one.signIn(supervisor);
  const { actFor, endActing, listRecords } = one.app.road;
  actFor({ userCode: worker, name: 'Lata Sahu' });
  await save(kind('death'), death);
  await offline(() => save(kind('death'), { ...death, deceasedName: 'Mohan' }));
  expect((await names()).slice(0, 2)).toEqual(['Mohan*', 'Budhram']);
  const [opened] = await listRecords(kind('death'));
  endActing();
  expect(await names()).toEqual([]);
  // She corrects it on Sync Data, where she acts for nobody.
  await offline(() => save(kind('death'), { ...opened, deceasedName: 'Mohan Lal' }, opened));
  // By now she may have left the list of workers: her name waits with the row, and not in its request.
  const [row] = await one.app.stored.unsentRows(kind('death'), supervisor);
  expect([row?.ownerName, row?.json.includes('Lata Sahu')]).toEqual(['Lata Sahu', false]);
  expect(await upload()).toMatchObject({ sent: 1, left: [] });
  expect(await deaths()).toMatchObject([
    { deceasedName: 'Budhram', isWorkForOther: true, workForUserCode: worker },
    { deceasedName: 'Mohan Lal', isWorkForOther: true, workForUserCode: worker },
  ]);
  expect(await deaths(supervisor)).toEqual([]);
});

test('where two new records could be the lost one, only the user can tell', async () => {
  await offline(() => save(kind('death'), death));
  await goesWrong('saveChildDeathReg', 'drop');
  // Somebody enters the same death twice on another phone while the answer is lost.
  const other = one.desk();
  await other.signIn(supervisor);
  const body = { ...death, modeId: 13, workForUserCode: worker };
  const twice = async () => other.call('user.saveChildDeathReg', { query: { userCode: supervisor }, body });
  const { fetch } = globalThis;
  globalThis.fetch = async (...request) => {
    if (String(request[0]).includes('getDeathListById') && (await deaths()).length === 1) await twice();
    return fetch(...request);
  };
  expect(await upload()).toMatchObject({ sent: 0 });
  const doubt =
    'The connection broke while this record was sent. It may be in your list already: please check.';
  expect(await upload()).toMatchObject({ sent: 0, left: [`Death Registration · Budhram: ${doubt}`] });
  expect(await deaths()).toHaveLength(2);

  const [waiting] = await one.app.road.listRecords(kind('death'));
  expect(waiting).toMatchObject({ refusal: doubt, sync_status: 0 });
  await one.app.road.discardRecord(kind('death'), waiting!.rowKey, worker);
  expect(await deaths()).toHaveLength(2);
  expect((await names()).filter((name) => name.endsWith('*'))).toEqual([]);
});

test('a phone without space says so, and the form keeps what was typed', async () => {
  const full = new Error('The phone has no space left. Delete some photos or videos and try again.');
  jest.spyOn(one.app.stored, 'keepUnsentRow').mockRejectedValueOnce(full);
  expect(await save(kind('death'), death)).toEqual({ state: 'refused', message: full.message });
  expect(await save(kind('death'), death)).toMatchObject({ state: 'sent' });
});

test('a refused record goes back to its form, or stays with the reason where she did not wait for it', async () => {
  for (const [closed, left] of [
    [false, []],
    [true, ['Budhram*']],
  ] as const) {
    await goesWrong('saveChildDeathReg', 'refuse');
    const editor = { ...one.app.road.openEditor(() => closed), whenKept: jest.fn() };
    expect(await save(kind('death'), death, undefined, editor)).toMatchObject({ state: 'refused' });
    expect(editor.whenKept).toHaveBeenCalledTimes(1);
    expect((await names()).filter((name) => name.endsWith('*'))).toEqual(left);
  }
  expect((await one.app.road.listRecords(kind('death')))[0]?.refusal).toBeTruthy();
});

test('a refused record stays with its reason; discarded, the server copy is back', async () => {
  await save(kind('death'), death);
  const [opened] = await one.app.road.listRecords(kind('death'));
  await offline(() => save(kind('death'), { ...opened, deceasedName: 'Wrong' }, opened));
  await goesWrong('saveChildDeathReg', 'refuse', { message: 'This name is wrong' });
  await upload();
  const [refused] = await one.app.road.listRecords(kind('death'));
  expect(refused).toMatchObject({ deceasedName: 'Wrong', refusal: 'This name is wrong' });
  await one.app.road.discardRecord(kind('death'), refused!.rowKey, worker);
  expect((await names())[0]).toBe('Budhram');
});

test('a record that an upload has sent while its form was saving it stays, though its answer was lost', async () => {
  await goesWrong('saveChildDeathReg', 'drop');
  await goesWrong('getDeathListById', 'refuse', { times: 9 });
  let uploading: Promise<unknown> | undefined;
  const state = jest.spyOn(one.app.network, 'state').mockImplementation(async () => {
    const isKept = (await names()).includes('Budhram*');
    // An upload begins just after the phone has kept the record, and is ahead of the form.
    if (isKept && !uploading) {
      uploading = upload();
      while ((await deaths()).length === 0) await new Promise((resolve) => setTimeout(resolve, 10));
    }
    return { connected: true };
  });
  expect(await save(kind('death'), death)).toMatchObject({ state: 'kept' });
  state.mockRestore();
  await uploading;
  expect(await deaths()).toHaveLength(1);
  expect(await names()).toContain('Budhram*');
});

test('a refused record that is sent again cannot be deleted while the server takes it', async () => {
  await offline(() => save(kind('death'), death));
  await goesWrong('saveChildDeathReg', 'refuse');
  await upload();
  const [{ rowKey }] = (await one.app.road.listRecords(kind('death'))) as [{ rowKey: number }];
  const discard = () => one.app.road.discardRecord(kind('death'), rowKey, worker, 'refused');
  const { fetch } = globalThis;
  const isGone: boolean[] = [];
  globalThis.fetch = async (...request) => {
    const reply = await fetch(...request);
    if (!String(request[0]).includes('saveChildDeathReg')) return reply;
    isGone.push(await discard());
    return new Response(JSON.stringify({ status: 504 }));
  };
  expect(await upload()).toMatchObject({ sent: 0 });
  // The server has it, though its answer was lost.
  expect([...isGone, await discard()]).toEqual([false, false]);
  expect(await deaths()).toHaveLength(1);
  expect(await names()).toContain('Budhram*');
});

test('an edit made while an earlier one is on its way outlives the refusal of that one', async () => {
  await save(kind('death'), death);
  const edit = async (deceasedName: string) => {
    const [opened] = await one.app.road.listRecords(kind('death'));
    return save(kind('death'), { ...opened, deceasedName }, opened);
  };
  const { fetch } = globalThis;
  let second: ReturnType<typeof edit> | undefined;
  globalThis.fetch = async (...request) => {
    if (second || !String(request[0]).includes('saveChildDeathReg')) return fetch(...request);
    second = edit('Second');
    await new Promise((resolve) => setTimeout(resolve, 100));
    return new Response(JSON.stringify({ status: 'CONFLICT', message: 'Not this one' }));
  };
  expect(await edit('First')).toEqual({ state: 'refused', message: 'Not this one' });
  expect(await second).toMatchObject({ state: 'sent' });
  expect(await deaths()).toMatchObject([{ deceasedName: 'Second' }]);
});

test('an edit whose reply tells no id stays the same record', async () => {
  const { record: opened } = await save(kind('death'), death);
  const body = { status: 'OK', data: { id: null, regNo: 5 } };
  await goesWrong('saveChildDeathReg', 'reply', { httpStatus: 200, body });
  const marks = { ...opened, rowKey: Number(opened?.id), sync_status: 1 };
  const { record } = await save(kind('death'), { ...opened, deceasedName: 'Edited' }, marks);
  expect(record).toMatchObject({ id: opened?.id, regNo: 5, deceasedName: 'Edited' });
});

test('nothing of one user goes out in the session of the next', async () => {
  await offline(() => save(kind('family'), { id: 0, name: 'Ramesh', encrAadharNo: '700055000001' }));
  const { fetch } = globalThis;
  globalThis.fetch = async (...request) => {
    if (String(request[0]).includes('uidai')) await one.signIn(supervisor);
    return fetch(...request);
  };
  expect(await upload()).toMatchObject({ sent: 0 });
  globalThis.fetch = fetch;
  await one.signIn(worker);
  expect(await upload()).toMatchObject({ sent: 1, left: [] });
});

test('what belonged to a deleted record can be corrected or deleted, too', async () => {
  await offline(async () => {
    await save(kind('family'), { id: 0, name: 'Ramesh' });
    const [home] = await one.app.road.listRecords(kind('family'));
    await save(kind('death'), { ...death, familyMbrId: home?.rowKey });
    await one.app.road.discardRecord(kind('family'), Number(home?.rowKey), worker);
  });
  const reason = 'The record that this one belongs to was deleted.';
  expect(await upload()).toMatchObject({ sent: 0, left: [`Death Registration · Budhram: ${reason}`] });
  expect((await one.app.road.listRecords(kind('death')))[0]).toMatchObject({ refusal: reason });
});

test('a decision is one choice, made online and sent once', async () => {
  const decide = (record: AnyRecord, choice?: 'approve' | 'reject', reason = '') =>
    one.app.road.decide(kind('death'), record, { choice, reason });
  await save(kind('death'), death);
  await save(kind('death'), { ...death, deceasedName: 'Mohan' });
  const records = (await deaths()) as [AnyRecord, AnyRecord];

  await one.signIn(supervisor);
  one.app.road.actFor({ userCode: worker, userId: 1 });
  expect(await decide(records[0])).toMatchObject({ message: 'Please select approve or reject and Submit' });
  expect(await decide(records[0], 'reject', ' ')).toMatchObject({ message: 'Please Enter Reject Reason' });
  const noNetwork = await offline(() => decide(records[0], 'approve'));
  expect(noNetwork).toMatchObject({ state: 'refused', message: expect.stringContaining('No Internet') });
  const [first, second] = await Promise.all([decide(records[0], 'approve'), decide(records[0], 'approve')]);
  expect([first.state, second.state]).toEqual(['sent', 'refused']);
  expect(await decide(records[0], 'approve')).toMatchObject({
    state: 'refused',
    message: 'Already decided.',
  });
  expect(await decide(records[1], 'reject', 'No certificate')).toMatchObject({
    state: 'sent',
    message: 'Record rejected successfully',
    called: 'Death Registration · Mohan',
    record: expect.anything(),
  });
  expect(await deaths()).toMatchObject([
    { approvedLevelId: 2, statusId: 13, ksAprRemarks: 'Korvel Sathi Approved' },
    { approvedLevelId: 9, statusId: 5, ksAprRemarks: 'No certificate' },
  ]);
});

test('a pregnancy found at a visit offers the woman for registration, until the visit is discarded', async () => {
  const women = async () => {
    const rows = await one.app.store.CommonPregnantRepository.findRows({ userCode: worker });
    return rows.map(({ ecId, dob, visitNo, initialDate }) => [ecId, dob, visitNo, initialDate]);
  };
  const [couple, visit] = [kind('eligibleCouple'), kind('ecTracking')];
  const [home] = await onServer('family');
  const kamla = {
    id: 0,
    familyMbrId: home?.familyMbrId,
    femaleName: 'Kamla',
    dob: '1999-01-02',
    encrAadharNo: 'cipher',
  };
  const { rowKey, ecId, found } = await offline(async () => {
    await save(couple, { ...kamla, isPregnant: false });
    const [{ rowKey: ecId }] = (await one.app.road.listRecords(couple)) as [{ rowKey: number }];
    expect(await women()).toEqual([]);
    await save(visit, { id: 0, ecId, visitDate: '2026-02-01', isPregnant: true });
    const [{ rowKey }] = (await one.app.road.listRecords(visit)) as [{ rowKey: number }];
    return { rowKey, ecId, found: await women() };
  });
  expect(found).toEqual([[ecId, '1999-01-02', 0, '2026-02-01']]);
  await one.app.road.discardRecord(visit, rowKey, worker);
  expect(await women()).toEqual([]);

  await offline(() => save(visit, { id: 0, ecId, visitDate: '2026-03-01', isPregnant: true }));
  expect(await upload()).toMatchObject({ sent: 2, left: [] });
  const [there] = (await onServer('eligibleCouple')).filter(({ femaleName }) => femaleName === 'Kamla');
  expect(await women()).toContainEqual([there?.id, '1999-01-02', 1, '2026-03-01']);
});

test('the phone knows which lists have come since the sign-in', async () => {
  const hasCome = () => one.app.road.hasCome(kind('wellness'), worker);
  expect(await hasCome()).toBe(false);
  expect(await one.app.road.refreshList(kind('wellness'))).toBeUndefined();
  expect(await hasCome()).toBe(true);
  await one.app.session.clearSession();
  expect(await hasCome()).toBe(false);
});

test('a record stays hers for whom it was saved, also where the supervisor turns to another worker meanwhile', async () => {
  await one.signIn(supervisor);
  one.app.road.actFor({ userCode: worker });
  const activity = {
    id: 0,
    activityTypeId: 1,
    activityDate: '2026-01-03',
    activityAgenda: 'Yoga in the shade',
  };
  const saving = save(kind('wellness'), activity);
  one.app.road.actFor({ userCode: '61000004' });
  expect(await saving).toMatchObject({ state: 'sent' });
  const [hers, anothers] = await Promise.all([worker, '61000004'].map((code) => onServer('wellness', code)));
  const isIn = (rows: AnyRecord[] = []) =>
    rows.some(({ activityAgenda }) => activityAgenda === activity.activityAgenda);
  expect([isIn(hers), isIn(anothers)]).toEqual([true, false]);
});

const read = (reply: unknown) => (reply as { data?: [] }).data ?? [];

test.each([
  ['an "OK" without any data is no list', { status: 'OK', message: 'Success' }, true],
  ['null is an empty list', { status: 'OK', data: null }, false],
  ['so is []', { status: 'OK', data: [] }, false],
])('%s', async (_, body, stays) => {
  for (const homes of [kind('family'), { ...kind('family'), read }]) {
    await one.app.road.refreshList(homes);
    const before = (await one.app.road.listRecords(homes)).length;
    expect(before).toBeGreaterThan(0);
    await goesWrong('getFamilyListById', 'reply', { body });
    const problem = await one.app.road.refreshList(homes);
    expect(problem).toBe(stays ? 'The server has not sent this list.' : undefined);
    expect(await one.app.road.listRecords(homes)).toHaveLength(stays ? before : 0);
  }
});

test('a record whose answer was lost waits for its list, and is not sent again after an "OK" without any data', async () => {
  await goesWrong('saveChildDeathReg', 'drop');
  await goesWrong('getDeathListById', 'reply', { body: { status: 'OK' }, times: 3 });
  expect(await save(kind('death'), death)).toMatchObject({ state: 'kept' });
  one.later();
  expect(await upload()).toMatchObject({ sent: 0 });
  expect(await upload()).toMatchObject({ sent: 1, left: [] });
  expect(await deaths()).toHaveLength(1);
});
