import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

const one = testPhone();
const worker = '61000001';

const treatments = () =>
  one.app.stored.visibleRows(one.kind('BirthRegistrationmtc'), { userCode: worker }, worker);

test('every birth has its treatment row after an upload, also when no look-up is answered', async () => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord } = one.app.road;
  const birth = one.kind('birth');
  await refreshList(birth);
  await refreshList(one.kind('BirthRegistrationmtc'));
  const before = await treatments();
  const admitted = before.find(({ isAdmitted }) => isAdmitted)!;
  expect(before).toContainEqual(expect.objectContaining({ isAdmitted: false, followUp: 'null' }));

  const opened = (await listRecords(birth)).find(({ id }) => id === admitted.rowKey);
  await one.offline(async () => {
    await saveRecord(birth, { ...opened, childName: 'Renamed' }, opened);
    await saveRecord(birth, { id: 0, familyMbrId: opened.familyMbrId, childName: 'New', brWeightGram: 1900 });
  });
  const waiting = (await listRecords(birth)).filter(({ sync_status }) => sync_status === 0);
  expect(waiting.map(({ approvedLevelId }) => approvedLevelId)).toEqual([undefined, undefined]);

  await one.goesWrong('getMtcListByChildId', 'refuse', { times: 99 });
  expect(await one.upload()).toMatchObject({ sent: 2 });
  const after = await treatments();
  const named = (name: string) => after.find(({ json }) => JSON.parse(json).childName === name);
  expect(after).toHaveLength(before.length + 1);
  expect(named('New')).toMatchObject({
    isAdmitted: null,
    isDischarged: null,
    followUp: null,
    mtcVital: null,
  });
  expect(named('Renamed')).toMatchObject({ isAdmitted: true, mtcVital: admitted.mtcVital });
});
