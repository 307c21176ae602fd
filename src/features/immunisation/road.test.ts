import { testPhone } from '../../../scripts/test-phone';

jest.mock('@/base/log');

const one = testPhone();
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
