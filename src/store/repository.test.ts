import {
  ANCRepository,
  APRLocalRepository,
  ChildListRepository,
  EcTrackRepository,
  FamilyMembersDataRepository,
  FamilyRepository,
  HomeVisitDaysRepository,
  KorvelRepository,
  MasterRepository,
  NewMasterQuesRepository,
  startDataSource,
  VaccRepositoryOverview,
} from '@/store';

import { write } from './database';

const createdAt = new Date('2026-03-17T10:00:00Z');
const family = { createdAt, name: 'F', json: '{}', familyId: 1, userCode: 'U1', sync_status: 1 };

test('what is asked for before the file is open waits for it', async () => {
  const early = FamilyRepository.storeRow({ id: 1, ...family });
  const count = FamilyRepository.countRows();
  await startDataSource();
  await startDataSource();
  expect(await early).toEqual({ id: 1, ...family });
  expect(await count).toBe(1);
  await FamilyRepository.emptyTable();
  expect(await FamilyRepository.countRows()).toBe(0);
});

test('a key holds one row, and a row keeps what it is not given', async () => {
  const other = { mystery: 'dropped' };
  await ANCRepository.storeRow({
    id: 5,
    json: 'old',
    userCode: 'U',
    sync_status: 1,
    ancNo: 2,
    ancDate: '2026-01-02',
  });
  const changed = await ANCRepository.storeRow({
    id: 5,
    json: 'new',
    ancNo: undefined,
    ancDate: null,
    ...other,
  });
  const expected = {
    id: 5,
    json: 'new',
    userCode: 'U',
    ancNo: 2,
    ancDate: null,
    regNo: null,
    createdAt: null,
  };
  expect(changed).toMatchObject(expected);
  expect(changed).not.toHaveProperty('mystery');
  expect(await ANCRepository.findRows({ id: 5 })).toEqual([changed]);

  await Promise.all([
    ANCRepository.storeRow({ id: 5, json: 'first' }),
    ANCRepository.storeRow({ id: 5, json: 'last' }),
  ]);
  expect(await ANCRepository.readAllRows(['json'])).toEqual([{ json: 'last' }]);
});

test('rows without a key get one each, in their order, however many come at once', async () => {
  jest.spyOn(Date, 'now').mockReturnValue(1.9e12);
  const [first] = await FamilyRepository.storeRows([family]);
  const from = first!.id;
  const rows = await FamilyRepository.storeRows([
    family,
    { id: 9, ...family },
    family,
    { id: from + 5, ...family },
    family,
  ]);
  jest.restoreAllMocks();
  expect(rows.map(({ id }) => (id === 9 ? id : id - from))).toEqual([1, 9, 2, 5, 6]);

  // Members added on the phone all have the id 0.
  await FamilyMembersDataRepository.storeRows([
    { id: 0, familyId: 3 },
    { id: 0, familyId: 3 },
  ]);
  expect(await FamilyMembersDataRepository.findRows({ familyId: 3 })).toHaveLength(2);
});

test('rows are found by equal columns, and never by an absent value', async () => {
  await EcTrackRepository.storeRows([
    { id: 3, ecId: 7, userCode: '12', isPregnant: true, visitNo: 2 },
    { id: 1, ecId: 7, userCode: '12', isPregnant: false, visitNo: 1 },
    { id: 2, userCode: 'O\'Neil "%_', isPregnant: false },
  ]);
  const ids = async (match: object) => (await EcTrackRepository.findRows(match)).map(({ id }) => id);
  expect(await ids({ ecId: 7 })).toEqual([1, 3]);
  expect(await ids({ ecId: '7', isPregnant: true })).toEqual([3]);
  expect(await ids({ userCode: 12 })).toEqual([1, 3]);
  expect(await ids({ userCode: 'O\'Neil "%_' })).toEqual([2]);
  expect(await ids({ userCode: "' OR 1=1 --" })).toEqual([]);
  expect(await ids({ ecId: undefined })).toEqual([]);
  expect(await ids({ ecId: null })).toEqual([]);
  expect(await EcTrackRepository.findFirstRow({ id: undefined })).toBeUndefined();
  expect(await EcTrackRepository.findFirstRow({ ecId: 7 })).toMatchObject({ id: 1, isPregnant: false });
  expect(await EcTrackRepository.findLatestRows({ ecId: 7 }, ['visitNo', 'id'])).toEqual([
    { visitNo: 2, id: 3 },
    { visitNo: 1, id: 1 },
  ]);
  expect(await EcTrackRepository.findLatestRows({ ecId: 8 }, ['id'])).toEqual([]);
  expect(await EcTrackRepository.findRowsByIds([3, 1, 99])).toHaveLength(2);
  await expect(ids({ 'id = 1 OR 1': 1 })).rejects.toThrow('no column');
  await expect(EcTrackRepository.readAllRows(['*' as 'id'])).rejects.toThrow('no column');
});

test('a search takes % and _ as patterns, and ignores the case of ASCII letters', async () => {
  await KorvelRepository.storeRows([
    { id: 1, korvelId: 123, name: 'AB' },
    { id: 2, korvelId: 1234, name: "a'b" },
  ]);
  const found = async (column: 'korvelId' | 'name', typed: string) =>
    (await KorvelRepository.findRowsLike(column, typed)).map(({ id }) => id);
  expect(await found('korvelId', '123')).toEqual([1]);
  expect(await found('korvelId', '123%')).toEqual([1, 2]);
  expect(await found('name', 'ab')).toEqual([1]);
  expect(await found('name', 'a_b')).toEqual([2]);
  expect(await found('name', "'")).toEqual([]);
});

test('an update reaches the rows that it names, and no others', async () => {
  await MasterRepository.storeRows([1, 2, 3].map((id) => ({ id, name: 'M', json: '[]', sync_status: 0 })));
  await MasterRepository.updateRows({ name: 'M', id: 2 }, { json: '[2]' });
  await MasterRepository.updateRows(3, { sync_status: 1 });
  await MasterRepository.updateRows({ id: 44 }, { json: 'nobody' });
  await MasterRepository.updateRows({ id: undefined }, { json: 'nobody' });
  await MasterRepository.updateRows(undefined as never, { json: 'nobody' });
  expect(await MasterRepository.readAllRows(['json', 'sync_status'])).toEqual([
    { json: '[]', sync_status: 0 },
    { json: '[2]', sync_status: 0 },
    { json: '[]', sync_status: 1 },
  ]);
});

test('values keep their kind', async () => {
  const question = { id: 4, ques: 'Is she well?', quesFor: 'HBNC', fieldType: 7, isMandatory: true };
  await NewMasterQuesRepository.storeRow(question);
  expect(await NewMasterQuesRepository.findFirstRow({ id: 4 })).toMatchObject({ ...question, quesHn: null });
  await HomeVisitDaysRepository.storeRow({ id: 1, visitDays: 3, hvStatusId: 1, isHighRisk: false });
  expect(await HomeVisitDaysRepository.findRows({ hvStatusId: 1, isHighRisk: false })).toHaveLength(1);
  await ChildListRepository.storeRow({ id: 1, motherMobNo: '0987', visitDone: false, userCode: 'U' });
  expect(await ChildListRepository.findRows({ userCode: 'U' })).toMatchObject([
    { motherMobNo: '0987', visitDone: false },
  ]);
  await APRLocalRepository.storeRow({ userCode: 'U', monthId: '03', year: '2025' });
  expect(await APRLocalRepository.findRows({ userCode: 'U', monthId: '03', year: '2025' })).toHaveLength(1);
  const overview = { id: '123', childId: '123' } as never;
  expect(await VaccRepositoryOverview.storeRow(overview)).toMatchObject({ id: 123, childId: 123 });
});

test('one operation that fails does not take its neighbours along', async () => {
  await FamilyRepository.emptyTable();
  const rows = Array.from({ length: 250 }, (_, index) => ({ ...family, id: index === 77 ? 'x' : index + 1 }));
  const results = await Promise.allSettled([
    ...rows.map((row) => FamilyRepository.storeRow(row as never)),
    write((sql) => sql.run('DELETE FROM nowhere')),
    FamilyRepository.updateRows({ id: 250 }, { json: 'last' }),
  ]);
  expect(results.flatMap(({ status }, index) => (status === 'rejected' ? [index] : []))).toEqual([77, 250]);
  expect(await FamilyRepository.countRows()).toBe(249);
  expect(await FamilyRepository.findFirstRow({ id: 250 })).toMatchObject({ json: 'last' });
});

test('when the disk is full, what still fits is kept and the rest says so', async () => {
  await FamilyRepository.emptyTable();
  await write(async (sql) => {
    const [{ page_count: pages }] = (await sql.all<{ page_count: number }>('PRAGMA page_count')) as [never];
    await sql.all(`PRAGMA max_page_count = ${pages + 20}`);
  });
  const [list, visit] = await Promise.allSettled([
    FamilyRepository.storeRow({ id: 1, ...family, json: 'x'.repeat(2_000_000) }),
    FamilyRepository.storeRow({ id: 2, ...family }),
  ]);
  expect(list).toMatchObject({ reason: { message: expect.stringContaining('no space left') } });
  expect(visit).toMatchObject({ value: { id: 2 } });
  expect(await FamilyRepository.findRows({ userCode: 'U1' })).toHaveLength(1);
});
