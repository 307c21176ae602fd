import { fnEncryption } from '@/base/cipher';
import { MasterRepository, MasterVillageRepository, startDataSource } from '@/store';

import { MASTER_CASTE_LIST, MASTER_VILLAGE_LIST } from './names';
import * as tables from './tables';

const json = (record: object) => JSON.stringify(record);

beforeAll(startDataSource);
beforeEach(() => jest.spyOn(console, 'log').mockImplementation());

const recordTables = [
  ['BirthRegistrationTable', tables.BirthRegistrationTable, 'aadharNo', undefined],
  ['ChildVaccinationTable', tables.ChildVaccinationTable, 'childId', undefined],
  ['DeathRegistrationTable', tables.DeathRegistrationTable, 'uniqueId', undefined],
  ['PregnantWomenRegistrationTable', tables.PregnantWomenRegistrationTable, 'uniqueId', undefined],
  ['EligibleCoupleTable', tables.EligibleCoupleTable, 'aadharNo', 0],
  ['EligibleCoupleTrackingTable', tables.EligibleCoupleTrackingTable, 'aadharNo', 0],
  ['CommonPregnantTable', tables.CommonPregnantTable, 'ecId', 0],
  ['FamilyRegistrationTable', tables.FamilyRegistrationTable, 'familyId', 0],
  ['MPRListTable', tables.MPRListTable, 'aadharNo', 0],
] as const;

test.each(recordTables)(
  '%s keeps one row for each record of a worker, and her edits',
  async (_, Table, key, none) => {
    const table = new Table();
    const save = (korvelCode: string, sync_status: number, name: string) =>
      table.insert(
        {},
        { name: 'L', korvelCode, sync_status, [key]: 1.7e12, updatedOn: Date.now(), json: json({ name }) },
      );
    const names = async (code: string) => (await table.getByCode({}, 'L', code))?.map(({ name }) => name);

    expect(await table.getByCode({}, 'L', 'A')).toBeUndefined();
    expect(await table.getRowCountByKorvel({}, 'L', 'A')).toBe(none);
    expect(await table.getSyncRowCountByKorvel({}, 'L', 'A', 1)).toBe(0);
    expect(await save('A', 1, 'copy')).toBe(1);
    expect(await save('B', 1, 'of another worker')).toBe(1);
    expect(await save('A', 1, 'newer copy')).toBeTruthy();
    expect(await names('A')).toEqual(['newer copy']);

    const edit = {
      name: 'L',
      korvelCode: 'A',
      [key]: '1700000000000',
      updatedOn: 1,
      json: json({ name: 'edited' }),
    };
    expect(await table.updateById({}, edit)).toBe(1);
    expect(await table.getNotSyncRowCountByKorvel({}, 'L', 'A', 0)).toBe(1);
    expect(await save('A', 1, 'copy that would undo the edit')).toBeFalsy();
    expect(await names('A')).toEqual(['edited']);
    expect(await names('B')).toEqual(['of another worker']);
    expect(await table.updateById({}, { ...edit, korvelCode: 'C' })).toBeFalsy();

    await table.deleteAll('other');
    expect(await table.getRowCount({}, 'L')).toBe(2);
    await table.deleteAll('L');
    expect(await table.get({}, 'L')).toBeUndefined();
  },
);

test('visits of one woman are told apart by their own ids', async () => {
  const visits = new tables.EligibleCoupleTrackingTable();
  const visit = (id: number) => ({ name: 'V', korvelCode: 'A', aadharNo: 'hers', json: json({ id }) });
  await Promise.all([visit(1), visit(2), visit(2)].map((row) => visits.insert({}, row)));
  expect(await visits.getByCode({}, 'V', 'A')).toEqual([{ id: 1 }, { id: 2 }]);
});

test('a monthly report without a key is a row of its own, and is changed by its id', async () => {
  const reports = new tables.MPRListTable();
  const report = { name: 'R', korvelCode: 'A', json: '{}', sync_status: 0 };
  await reports.insert({}, report);
  await reports.insert({}, report);
  const [first] = (await reports.get({}, 'R')) as { id: number }[];
  expect(await reports.updateById({}, { ...report, id: first!.id, json: '{"a":1}' })).toBe(1);
  expect(await reports.getByCode({}, 'R', 'A')).toEqual([{ a: 1 }, {}]);
});

test('rows that are no records to send keep their state when they change', async () => {
  const approvals = new tables.ApprovalStatusTable();
  const row = { name: 'A', json: json({ familyId: 7 }), sync_status: 1, korvelCode: 'W' };
  await approvals.insert({}, row);
  await approvals.insert({}, row);
  expect(await approvals.updateById({}, { ...row, id: 2, json: json({}) })).toBe(1);
  expect(await approvals.getFamilyId({}, 'A')).toEqual([7, undefined]);
  expect(await approvals.getSyncRowCountByKorvel({}, 'A', 'W', 1)).toBe(2);

  const calls = new tables.ApiStatusTable();
  expect([await calls.get({}, 'C'), await calls.getRowCount({}, 'C')]).toEqual([undefined, 0]);
  await calls.insert({}, { name: 'C', url: '"a"', payload: '{}', response: 'null' });
  expect(await calls.get({}, 'C')).toEqual(['a', {}, null]);
});

test('a family’s Aadhaar number belongs to one family; a refused row leaves the caller with nothing', async () => {
  const families = new tables.FamilyRegistrationTable();
  const family = { name: 'F', korvelCode: 'A', aadharNo: 5, json: json({ casteId: 2, villageId: 7 }) };
  expect(await families.insert({}, { ...family, familyId: 1 })).toBe(1);
  expect(await families.insert({}, { ...family, familyId: 2 })).toBeUndefined();
  expect(await families.insert({}, { ...family, familyId: 1 })).toEqual({ rowsAffected: 1 });
  expect(await families.getFamilyId({}, 'F', 'A')).toMatchObject([
    { familyId: '1', caste: 2, villageIds: 7 },
  ]);
  expect(await families.getLatestRow({}, 'F')).toBe(family.json);
});

test('what is known of a woman comes from her record, or from the columns that hold it', async () => {
  const row = { name: 'W', korvelCode: 'A', familyId: 3, aadharNo: 'column', dob: '2000-01-01' };
  const record = json({ id: 8, femaleName: 'Sita', aadharNo: 'record', regNo: 4 });
  await new tables.CommonPregnantTable().insert({}, { ...row, ecId: 8, json: record });
  await new tables.EligibleCoupleTable().insert({}, { ...row, json: record });
  await new tables.EligibleCoupleTable().insert({}, { ...row, aadharNo: 'x', json: 'not json' });
  const found = { ecId: 8, femaleName: 'Sita', regNo: 4 };
  expect(await new tables.CommonPregnantTable().getEcId({}, 'W', 3)).toMatchObject([
    { ...found, aadharNo: 'column' },
  ]);
  expect(await new tables.EligibleCoupleTable().getEcId({}, 'W', 3)).toMatchObject([
    { ...found, aadharNo: 'record' },
  ]);
  expect(await new tables.EligibleCoupleTable().getEcId({}, 'W', 4)).toBeUndefined();
  await new tables.AssessMentTable().insert({}, { ...row, json: record });
  expect(await new tables.AssessMentTable().getEcId({}, 'W', 3)).toEqual([
    { femaleName: 'Sita', regNo: 4, aadharNo: 'record' },
  ]);
});

test('a profile is found by a part of its name in any case, or of its code', async () => {
  const profiles = new tables.KorvelProfileManagementTable();
  const profile = {
    name: 'P',
    ksCode: 'S',
    sync_status: 0,
    aadharNo: 1,
    json: json({ name: 'Sita Devi', userCode: 'rk1' }),
  };
  expect(await profiles.getByJSONExtract({}, 'P', 'S', '')).toBeUndefined();
  await profiles.insert({}, profile);
  const found = async (search: string) => (await profiles.getByJSONExtract({}, 'P', 'S', search))?.length;
  expect(await Promise.all(['devi', 'rk', '', 'RK', '%'].map(found))).toEqual([1, 1, 1, 0, 0]);
  expect(await profiles.updateById({}, { ...profile, sync_status: 1 })).toBe(1);
  expect(await profiles.getSyncRowCountByKorvel({}, 'P', 'S', 1)).toBe(1);
});

test('reference lists are those that the app has downloaded', async () => {
  const master = new tables.MasterTable();
  expect(await master.get({}, MASTER_CASTE_LIST)).toBeUndefined();
  await MasterRepository.storeRow({ id: 1, name: MASTER_CASTE_LIST, json: '[{"id":5,"label":"a"}]' });
  await MasterVillageRepository.storeRow({ id: 36, name: MASTER_VILLAGE_LIST, json: '[{"id":6}]' });
  expect(await master.get({}, MASTER_VILLAGE_LIST)).toEqual([{ id: 6 }]);
  expect(await master.getDataById({}, MASTER_CASTE_LIST, '5')).toEqual({ id: 5, label: 'a' });
  expect(await master.getDataById({}, MASTER_CASTE_LIST, 6)).toBeUndefined();
  expect(await master.insert({}, { name: MASTER_CASTE_LIST, json: '[]' })).toBe(1);
  expect(await master.insert({}, { name: MASTER_CASTE_LIST, json: '[{"id":7}]' })).toEqual({
    rowsAffected: 1,
  });
  expect(await master.get({}, MASTER_CASTE_LIST)).toEqual([{ id: 7 }]);
});

test('lists kept whole are counted by their items', async () => {
  const lists = new tables.FamilyListTable();
  const list = (code: string, items: number[]) => lists.insert({}, { name: 'L', code, json: json(items) });
  expect([await lists.getRowCount({}, 'L'), await lists.getRowCountByKorvel({}, 'L', 'A')]).toEqual([0, 0]);
  await list('A', [1, 2, 3]);
  await list('B', []);
  await list('B', [4]);
  expect(await lists.get({}, 'L')).toEqual([[1, 2, 3], [4]]);
  expect(await lists.getByCode({}, 'L', 'B')).toEqual([[4]]);
  expect(await lists.getRowCount({}, 'L')).toBe(3);
  expect(await lists.getRowCountByKorvel({}, 'L', 'B')).toBe(1);
  expect(await lists.getFamilyId({}, 'L')).toEqual([4]);
  expect(await lists.update({}, { name: 'L', json: '[]' })).toEqual({ rowsAffected: 2 });
});

test('reviews are added, never merged; the login record is read decrypted', async () => {
  const reviews = new tables.MaternalDeathReviewTable();
  const review = { name: 'M', json: '{}', updatedOn: 1, sync_status: 0 };
  expect([
    await reviews.insert({}, review),
    await reviews.insert({}, { ...review, json: '{"a":1}' }),
  ]).toEqual([1, 1]);
  expect(await reviews.getLatestRow({}, 'M')).toBe('{"a":1}');
  expect(await reviews.updateById({}, { ...review, name: 'other', id: 1 })).toBeUndefined();

  const login = new tables.LoginTable();
  await login.insert({}, { name: 'L', code: 'A', json: fnEncryption(json({ userCode: 'A' })) });
  expect(await login.get({}, 'L')).toEqual([{ userCode: 'A' }]);
});
