import { testPhone } from '../../../scripts/test-phone';

jest.mock('@/base/log');

const one = testPhone();

test("a referral sets the treatment in its own child's row", async () => {
  await one.signIn('61000001');
  const { refreshList, listRecords, saveRecord } = one.app.road;
  const [cases, treatments] = [one.kind('mtc'), one.kind('BirthRegistrationmtc')];
  await refreshList(one.kind('birth'));
  await refreshList(treatments);
  const { id } = (await listRecords(treatments)).find(({ childName }) => childName === 'Pinki');
  const values = { id: 0, childId: id, caseNo: 1, addmDate: '2024-01-02', symptoms: [] };
  await one.offline(() => saveRecord(cases, values));
  expect(await one.upload()).toMatchObject({ sent: 1 });
  expect(await one.app.rows.visibleRow(treatments, id, one.user)).toMatchObject({ isAdmitted: true });
});
