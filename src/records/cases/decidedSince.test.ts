// What was approved or rejected since she began is not taken back unread.
import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord } from '../kinds';

jest.mock('@/base/log');

const one = testPhone(() =>
  jest.requireActual<typeof import('@/features/pregnancy/pregnantWoman')>(
    '@/features/pregnancy/pregnantWoman',
  ),
);
const { kind, goesWrong, onServer, own } = one;

const [worker, sathi] = ['61000003', '51000002'];

const ramesh = { id: 0, name: 'Ramesh', mobNo: '9876500001', villageId: 4, tolaName: 'Upper' };

const there = async () =>
  (await onServer('family', worker)).find(({ tolaName }) => tolaName === 'Upper' || tolaName === 'Lower')!;

const newest = async () => (await one.app.road.listRecords<AnyRecord>(kind('family')))[0]!;

const open = async () => {
  const [opened, editor] = [await newest(), one.app.road.openEditor()];
  return (changes: AnyRecord) =>
    one.app.road.saveRecord(kind('family'), { ...opened, ...changes }, opened as never, editor);
};

async function decide(aprStatusId: number) {
  const other = one.desk();
  await other.signIn(sathi);
  const { id, modeId } = await there();
  const body = { id, modeId, aprStatusId, aprRemarks: 'Wrong' };
  expect(await other.call('user.sendFormApproval', { query: { userCode: sathi }, body })).toMatchObject({
    status: 'OK',
  });
}

test('a second approval is not taken back unread, where she has begun on a record that was approved before', async () => {
  await one.signIn(worker);
  await one.app.road.saveRecord(kind('family'), ramesh);
  await decide(14);
  await one.app.road.refreshList(kind('family'));
  await goesWrong('saveFamilyReg', 'drop');
  await goesWrong('getFamilyListById', 'fail');
  expect(await (await open())({ tolaName: 'Lower' })).toMatchObject({ state: 'kept' });
  expect(await there()).toMatchObject({ approvedLevelId: 1, tolaName: 'Lower' });
  await decide(14);
  expect(await there()).toMatchObject({ approvedLevelId: 2 });
  one.later(13 * 60_000);
  await one.offline(async () => (await open())({ mobNo: '9876500002' }));
  const { left } = await one.upload();
  expect(left).toEqual([expect.stringContaining('approved meanwhile')]);
});

test('her answer about one approval does not take back the next, which comes after another correction', async () => {
  await one.signIn(worker);
  await one.app.road.saveRecord(kind('family'), ramesh);
  await one.app.road.refreshList(kind('family'));
  const { rowKey } = await newest();
  await one.offline(async () => (await open())({ tolaName: 'Lower' }));
  await decide(14);
  const question = [expect.stringContaining('approved meanwhile')];
  one.later(13 * 60_000);
  expect((await one.upload()).left).toEqual(question);
  await one.app.attempts.sendAgain(kind('family'), rowKey, worker);
  const rows: AnyRecord[] = await one.desk().demo('records?kind=family');
  const { id } = await there();
  for (const row of rows) if (row.id === id) row.entryDate = new Date(Date.now()).toISOString();
  await one.desk().demo('records', { kind: 'family', rows });
  one.later(13 * 60_000);
  expect((await one.upload()).left).toEqual(question);
});

test('a second rejection in the same words is not taken back unread, where she has sent hers after the first', async () => {
  await one.signIn(worker);
  await one.app.road.saveRecord(kind('family'), ramesh);
  await one.app.road.refreshList(kind('family'));
  const press = await open();
  await decide(5);
  one.later(12 * 60_000);
  const question = expect.stringContaining('rejected meanwhile');
  expect(await press({ tolaName: 'Lower' })).toMatchObject({ state: 'refused', message: question });
  await goesWrong('saveFamilyReg', 'drop');
  await goesWrong('getFamilyListById', 'fail');
  expect(await press({ tolaName: 'Lower' })).toMatchObject({ state: 'kept' });
  expect(await there()).toMatchObject({ approvedLevelId: 1, tolaName: 'Lower' });
  await decide(5);
  one.later(12 * 60_000);
  expect((await one.upload()).left).toEqual([question]);
  expect(await there()).toMatchObject({ statusId: 5 });
});

test('a record that she has just saved is no longer approved, and a new approval is not taken back unread', async () => {
  await one.signIn(worker);
  await one.app.road.saveRecord(kind('family'), ramesh);
  await one.app.road.refreshList(kind('family'));
  const press = await open();
  await decide(14);
  one.later(12 * 60_000);
  expect(await press({ tolaName: 'Lower' })).toMatchObject({ state: 'refused' });
  await goesWrong('getFamilyListById', 'fail');
  expect(await press({ tolaName: 'Lower' })).toMatchObject({ state: 'sent' });
  const next = await open();
  await decide(14);
  one.later(13 * 60_000);
  expect((await next({ mobNo: '9876500002' })).message).toContain('approved meanwhile');
});

test('a pregnancy that was rejected twice in one day in the same words is not sent again unread', async () => {
  const of = kind('pregnantWoman');
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const women: AnyRecord[] = await one.desk().demo('records?kind=pregnantWoman');
  const woman = women.find(({ userCode }) => userCode === worker)!;
  // She was registered today.
  Object.assign(woman, { statusId: 13, approvedLevelId: 1, entryDate: own.startOfRegistration().entryDate });
  await one.desk().demo('records', { kind: 'pregnantWoman', rows: women });
  const other = one.desk();
  await other.signIn(sathi);
  const reject = async () => {
    const body = { id: woman.id, modeId: of.mode!.modeId, aprStatusId: 5, aprRemarks: 'Wrong' };
    const reply = await other.call('user.sendFormApproval', { query: { userCode: sathi }, body });
    expect(reply).toMatchObject({ status: 'OK' });
  };
  await reject();
  await refreshList(of);
  const opened = (await listRecords<AnyRecord>(of)).find(({ id }) => id === woman.id)!;
  await goesWrong('savePregnantWomenReg', 'drop');
  await goesWrong('getPwListById', 'fail');
  const typed = { ...own.startOfRegistration(opened as never), weightKg: 77 };
  expect(await saveRecord(of, typed, opened as never, openEditor())).toMatchObject({ state: 'kept' });
  await reject();
  one.later(601_000);
  expect((await one.upload()).left).toEqual([expect.stringContaining('has been rejected meanwhile')]);
  const there = (await onServer('pregnantWoman', worker)).find(({ id }) => id === woman.id);
  expect(there).toMatchObject({ statusId: 5 });
});
