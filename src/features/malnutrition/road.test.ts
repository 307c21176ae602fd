import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

const one = testPhone(() => jest.requireActual<typeof import('./lookups')>('./lookups'));
const { own: lookups } = one;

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
  expect(await one.app.stored.visibleRow(treatments, id, one.user)).toMatchObject({ isAdmitted: true });
});

test('a case that was given to another child on the phone does not open for the first', async () => {
  await one.signIn('61000001');
  const { refreshList, listRecords, saveRecord } = one.app.road;
  const { findCase } = lookups;
  const { openedCase } = jest.requireActual<typeof import('./treatment')>('./treatment');
  const cases = one.kind('mtc');
  await refreshList(one.kind('birth'));
  await refreshList(cases);
  const pinki = (await listRecords(one.kind('birth'))).find(({ childName }) => childName === 'Pinki');
  const guddis = (await listRecords(cases)).find(({ childName }) => childName === 'Guddi');
  expect(await findCase(guddis.childId, 'first')).toMatchObject({ id: guddis.id });
  await one.offline(() => saveRecord(cases, { ...openedCase(guddis), childId: pinki.id }, guddis));
  expect(await findCase(pinki.id, 'first')).toMatchObject({ id: guddis.id });
  expect(await findCase(guddis.childId, 'first')).toBeUndefined();
});
