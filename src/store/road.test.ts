import { FamilyMembersDataRepository, FamilyRepository, HBNCRepository, startDataSource } from '@/store';

import {
  clearServerCopies,
  countRows,
  discardUnsentRow,
  handOverCopies,
  isPhoneKey,
  keepUnsentRow,
  noteRequest,
  refuseRow,
  replaceServerCopies,
  serverIdOf,
  settleSentRow,
  unsentRows,
  visibleRow,
  visibleRows,
} from './road';

const W = 'W1';
const json = (id: number, name: string) => JSON.stringify({ id, name });
const family = (id: number, name: string, userCode = W) => ({
  name: 'F',
  json: json(id, name),
  userCode,
  familyId: id,
});
const server = (id: number, name: string, userCode = W) => ({ id, ...family(id, name, userCode) });
const download = (rows: object[], covers: object | null = { userCode: W }, requestedAt = Date.now()) =>
  replaceServerCopies(FamilyRepository, covers as never, rows as never, requestedAt);
/** What a user sees: the name in each record, with * where it is not sent yet. */
const seen = async (user = W, match: object = { userCode: W }) =>
  (await visibleRows(FamilyRepository, match as never, user)).map(
    (row) => JSON.parse(row.json).name + (row.sync_status === 0 ? '*' : ''),
  );
const keep = (name: string, key?: number, enteredBy = W, id = key ?? 0) =>
  keepUnsentRow(FamilyRepository, { key, values: family(id, name), enteredBy });

beforeAll(startDataSource);
beforeEach(() => FamilyRepository.emptyTable());

test('each save is a row of its own, behind all others, also where the clock stands still or was set back', async () => {
  await download([server(6_100_000_300_001, 'far'), server(7, 'near')]);
  const clock = jest.spyOn(Date, 'now').mockReturnValue(1_800_000_000_000);
  const first = await keep('a');
  clock.mockReturnValue(0);
  const others = await Promise.all([keep('b'), keep('c')]);
  jest.restoreAllMocks();
  const made = [first, ...others].map(({ rowKey }) => rowKey);
  expect(made).toEqual([made[0], made[0]! + 1, made[0]! + 2]);
  expect(made.map(isPhoneKey)).toEqual([true, true, true]);
  expect([0, 7, '6100000300001', 2 ** 52, null, 'RAM-1004'].some(isPhoneKey)).toBe(false);
  expect(await seen()).toEqual(['near', 'far', 'a*', 'b*', 'c*']);
});

test('no download, refresh or clearing touches an unsent row; discarded, the newest server copy is back', async () => {
  await download([server(1, 'one'), server(2, 'two')]);
  await keep('one, edited', 1);
  await keep('new');
  await keep('one, edited again', 1);
  await download([server(1, 'one, from the server'), server(3, 'three')]);
  expect(await seen()).toEqual(['one, edited again*', 'three', 'new*']);
  await download([]);
  await clearServerCopies([FamilyRepository, HBNCRepository]);
  expect(await seen()).toEqual(['one, edited again*', 'new*']);

  expect(await discardUnsentRow(FamilyRepository, 1, 'W2')).toBe(false);
  expect(await discardUnsentRow(FamilyRepository, 1, W)).toBe(true);
  expect(await seen()).toEqual(['one, from the server', 'new*']);
});

test('a new record is taken back only until its first request goes out, and no request goes out after that', async () => {
  const [first, second] = [await keep('first'), await keep('second')];
  await noteRequest(FamilyRepository, first.rowKey, '{}');
  expect(await discardUnsentRow(FamilyRepository, first.rowKey, W, { only: 'neverSent' })).toBe(false);
  expect(await discardUnsentRow(FamilyRepository, second.rowKey, W, { only: 'neverSent' })).toBe(true);
  await expect(noteRequest(FamilyRepository, second.rowKey, '{}')).rejects.toThrow('no longer on this phone');
  expect(await seen()).toEqual(['first*']);
});

test('a list replaces only what it covers and could know of', async () => {
  await download([server(1, 'mine'), server(2, 'gone')]);
  await download([server(7, 'of another', 'W2')], { userCode: 'W2' });
  const requestedAt = Date.now() - 1;
  const sent = await keep('sent meanwhile');
  await settleSentRow(FamilyRepository, sent.rowKey, {
    sentJson: sent.json,
    values: family(5, 'accepted meanwhile'),
    serverId: 5,
  });
  await FamilyRepository.updateRows({ id: 1 }, { createdAt: new Date(requestedAt - 5) });
  await FamilyRepository.updateRows({ id: 2 }, { createdAt: new Date(requestedAt - 5) });
  await download([server(1, 'mine, newer'), server(5, 'old')], { userCode: W }, requestedAt);
  expect(await seen()).toEqual(['mine, newer', 'accepted meanwhile']);
  expect(await seen(W, { userCode: 'W2' })).toEqual(['of another']);

  await download([server(8, 'one more')], null);
  await download([], { userCode: undefined });
  expect(await seen()).toEqual(['mine, newer', 'accepted meanwhile', 'one more']);
});

test('records without an id, with one twice, or with a text for one are kept apart', async () => {
  await download([family(0, 'a'), family(0, 'b'), server(4, 'old'), { ...server(4, 'four'), id: '4' }]);
  expect(await seen()).toEqual(['four', 'a', 'b']);
});

test('only the acceptance of what a row holds settles it', async () => {
  const { rowKey } = await keep('first');
  const accept = (sentJson: string, name: string) =>
    settleSentRow(FamilyRepository, rowKey, { sentJson, values: family(40, name), serverId: 40 });

  await keep('changed on its way', rowKey, W, 0);
  expect(await accept(json(0, 'first'), 'accepted')).toBe('edited');
  const [edit] = await unsentRows(FamilyRepository, W);
  expect(edit).toMatchObject({ rowKey: 40, json: json(40, 'changed on its way') });
  expect(await serverIdOf(FamilyRepository, rowKey)).toBe(40);

  // The form still knows the row by its old key.
  await keep('and again', rowKey, W, 40);
  expect(await seen()).toEqual(['and again*']);
  expect(await accept(json(40, 'and again'), 'accepted again')).toBe('settled');
  expect(await seen()).toEqual(['accepted again']);
  expect(await visibleRow(FamilyRepository, rowKey, W)).toMatchObject({ rowKey: 40, sync_status: 1 });

  await FamilyRepository.emptyTable();
  expect(await accept('', 'late')).toBe('gone');
  await keep('edited after the row went', rowKey, W, 40);
  expect(await unsentRows(FamilyRepository, W)).toMatchObject([{ rowKey: 40 }]);
});

test('a list that brings a record before its sender is answered does not double it', async () => {
  const { rowKey, json: sentJson } = await keep('new');
  await download([server(50, 'new')]);
  await settleSentRow(FamilyRepository, rowKey, { sentJson, values: family(50, 'new'), serverId: 50 });
  expect(await seen()).toEqual(['new']);
});

test('users of one phone do not meet each other’s unsent work', async () => {
  await download([server(1, 'one')]);
  await keep('edit of A', 1, 'A');
  await keep('new of A', undefined, 'A');
  expect(await seen('B')).toEqual(['one']);

  const ofB = await keep('edit of B', 1, 'B');
  await keep('edit of B, again', 1, 'B');
  expect(await seen('A')).toEqual(['edit of A*', 'new of A*']);
  expect(await seen('B')).toEqual(['edit of B, again*']);
  expect(await seen('C')).toEqual(['one']);
  expect(await countRows([FamilyRepository, HBNCRepository], { worker: W, user: 'B' })).toEqual([
    { copies: 0, unsent: 1 },
    { copies: 0, unsent: 0 },
  ]);

  await settleSentRow(FamilyRepository, ofB.rowKey, {
    sentJson: json(1, 'edit of B, again'),
    values: family(1, 'accepted from B'),
    serverId: 1,
  });
  expect(await seen('B')).toEqual(['accepted from B']);
  await discardUnsentRow(FamilyRepository, 1, 'A');
  expect(await seen('A')).toEqual(['accepted from B', 'new of A*']);
});

test('a refusal stays with what was refused', async () => {
  const { rowKey, json: sentJson } = await keep('bad');
  expect(await refuseRow(FamilyRepository, rowKey, 'something else', 'no')).toBe(false);
  expect(await refuseRow(FamilyRepository, rowKey, sentJson, 'Aadhaar is taken')).toBe(true);
  expect(await unsentRows(FamilyRepository, W)).toMatchObject([{ refusal: 'Aadhaar is taken' }]);
  await keep('better', rowKey, W, 0);
  expect(await unsentRows(FamilyRepository, W)).toMatchObject([{ refusal: null }]);
});

test('tables without a json column of their own travel the same road', async () => {
  const member = { familyId: 3, beneficiaryName: 'Sita', isHof: true, userCode: W };
  await replaceServerCopies(FamilyMembersDataRepository, { familyId: 3 }, [{ ...member, id: 9 }], Date.now());
  await keepUnsentRow(FamilyMembersDataRepository, {
    values: { ...member, id: 0, beneficiaryName: 'Gita', json: '{"mobNo":"98"}' },
    enteredBy: W,
  });
  const rows = await visibleRows(FamilyMembersDataRepository, { familyId: 3 }, W);
  expect(rows).toMatchObject([
    { rowKey: 9, id: 9, isHof: true, beneficiaryName: 'Sita' },
    { id: 0, beneficiaryName: 'Gita', json: '{"mobNo":"98"}', sync_status: 0 },
  ]);
});

test('what a block supervisor has downloaded becomes the worker whom it names', async () => {
  const named = [
    { korvelCode: 'K1', userCode: 'K2' },
    { workForUserCode: 'K1', userCode: 'B' },
    { userCode: 'K1' },
    { userCode: 'B', korvelId: 71 },
    { userCode: 'B' },
    { userCode: 'K2', korvelId: 71 },
  ];
  const rows = named.map((one, place) => ({
    id: place + 1,
    json: JSON.stringify({ name: String(place), ...one }),
    userCode: 'B',
  }));
  await download(rows, { userCode: 'B' });
  expect(await handOverCopies(FamilyRepository, 'B', { userCode: 'K1', userId: 71 })).toBe(4);
  expect(await seen('B', { userCode: 'K1' })).toEqual(['0', '1', '2', '3']);
});
