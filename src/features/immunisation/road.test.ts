import { breakLine, mendLine } from '../../../testing/line';
import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

let saving: typeof import('./saving');
let vaccinations: typeof import('./vaccination');
let queries: typeof import('./queries');
const one = testPhone(() => {
  saving = jest.requireActual('./saving');
  vaccinations = jest.requireActual('./vaccination');
  queries = jest.requireActual('./queries');
});
const worker = '61000001';

test('a vaccine that another phone has entered meanwhile is refused, and the rest goes without it', async () => {
  await one.signIn(worker);
  const { saveRecord, listRecords, refreshList } = one.app.road;
  const kind = one.kind('childVaccination');
  await refreshList(kind, worker);
  const hers = async () => (await listRecords(kind)).find(({ id }) => id === opened.id);
  const opened = (await listRecords(kind)).find(({ vaccinList }) => vaccinList.length === 2)!;
  const given = (vaccineId: number) => ({ vaccineId, vaccineStatusId: 1, vaccinationDate: '2026-12-01' });
  const longer = [...opened.vaccinList, given(4), given(6)];
  await one.offline(() => saveRecord(kind, { ...opened, vaccinList: longer }, opened));

  const sathi = one.desk();
  await sathi.signIn('51000001');
  const body = { ...opened, id: 0, workForUserCode: worker, vaccinList: [given(4)] };
  await sathi.call('user.saveChildVaccinationReg', { query: { userCode: '51000001' }, body });
  expect((await one.upload()).left).toEqual([expect.stringContaining('already had OPV 1')]);

  const refused = await hers();
  const rest = refused.vaccinList.filter((row: { vaccineId: number }) => row.vaccineId !== 4);
  expect(await saveRecord(kind, { ...refused, vaccinList: rest }, refused)).toMatchObject({ state: 'sent' });
  const all = (await one.onServer('childVaccination')) as (typeof opened)[];
  const ofChild = all.filter(({ childId }) => childId === opened.childId);
  const ids = ofChild.map(({ vaccinList }) => vaccinList.map((row: { vaccineId: number }) => row.vaccineId));
  expect(ids).toEqual([[1, 3, 6], [4]]);
});

test('what stays on the phone is told for a new record, an edit, a new date and a session', async () => {
  await one.signIn(worker);
  const kind = one.kind('childVaccination');
  const bcg = { vaccineId: 1, vaccineName: 'BCG' };
  const child = { ...bcg, childId: 4, childName: 'Riya' } as import('./vaccination').VaccineRow;
  const start = vaccinations.ChildVaccinationDueFormInitialValues();
  const record = vaccinations.sessionRecord(start, child, '2026-12-01');
  const told = async (save: () => Promise<{ message: string }>) =>
    (await one.offline(save)).message.split('\n')[0];

  expect(await told(() => saving.saveChildVaccinationData(record))).toBe(
    'Offline Record Inserted successfully',
  );
  const waiting = async () =>
    (await one.app.road.listRecords(kind)).find(({ sync_status }) => sync_status === 0)!;
  const opened = (await waiting()) as typeof record & import('@/records/rows').Marks;
  expect(
    await told(() => saving.saveChildVaccinationData({ ...opened, tolaName: 'Naya Para' }, opened)),
  ).toBe('Offline Record updated successfully');
  expect(await told(() => saving.saveDate(opened, bcg, '2026-12-02'))).toBe(
    'Offline Record updated successfully',
  );
  expect(await told(() => saving.saveAllChildData([record], 'Done'))).toBe(
    'Riya (4): This can only be saved with a network. What you typed is still here.',
  );
  await one.goesWrong('saveChildVaccinationReg', 'drop');
  await one.goesWrong('getChildVaccListById', 'cut');
  expect(await saving.saveAllChildData([record], 'Done')).toMatchObject({
    state: 'kept',
    message:
      'Riya (4): The server did not say whether it has the record. The app looks again in a minute and tells you.',
  });
});

test('another date for a vaccine goes out unasked, where its first request never arrived', async () => {
  await one.signIn(worker);
  const kind = one.kind('childVaccination');
  await one.app.road.refreshList(kind);
  const save = async ({ id }: { id: number }) => {
    const opened = (await one.app.road.listRecords(kind)).find((record) => record.id === id)!;
    const editor = one.app.road.openEditor(undefined, { addVaccine: 1, vaccinationDate: '2026-10-09' });
    return saving.saveDate(opened, opened.vaccinList[0], '2026-10-10', editor);
  };
  const [first, second] = (await one.app.road.listRecords(kind)).filter(({ statusId }) => statusId !== 5);
  expect(await save(first!)).toMatchObject({ state: 'sent' });
  breakLine(false);
  expect(await save(second!)).toMatchObject({ state: 'kept' });
  mendLine();
  one.later();
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
});

test('the children who are due are counted where the server names no count', async () => {
  await one.signIn(worker);
  const days = { fromDate: '2020-01-01', toDate: '2030-12-31' };
  const [first] = await queries.dueCountsOf(days).load();
  const { vaccineId, vaccineName, count } = first!;
  expect(count).toBeGreaterThan(0);
  const body = { status: 'OK', data: [{ vaccineId }] };
  await one.goesWrong('getVaccinesDueListCount', 'reply', { body });
  expect(await queries.dueCountsOf(days).load()).toMatchObject([{ id: vaccineId, vaccineName, count }]);
});
