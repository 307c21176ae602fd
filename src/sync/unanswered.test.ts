import { testPhone } from '../../scripts/test-phone';

jest.mock('@/base/log');

const worker = '61000003';
let { settleUnanswered, followUnanswered } = {} as typeof import('./unanswered');
const one = testPhone(() => {
  ({ settleUnanswered, followUnanswered } = jest.requireActual('./unanswered'));
});

test.each([
  ['has arrived', 'drop', {}, 'sent', 1],
  ['has not arrived: it is sent again', 'cut', {}, 'sent', 1],
  ['cannot be told: she is asked', 'drop', { getFamilyListById: 'refuse' }, 'refused', 1],
])('a minute after a lost answer the app says that the record %s', async (_, fault, more, state, there) => {
  await one.signIn(worker);
  await one.goesWrong('saveFamilyReg', fault);
  await one.goesWrong('getFamilyListById', 'cut');
  expect(await one.app.road.saveRecord(one.kind('family'), { id: 0, name: 'Ramesh' })).toMatchObject({
    state: 'kept',
    message: expect.stringContaining('The app looks again in a minute and tells you.'),
  });
  one.later();
  for (const [method, wrong] of Object.entries(more)) await one.goesWrong(method, wrong, { times: 2 });
  expect(await settleUnanswered(one.app.all, worker)).toMatchObject([
    { name: 'Family Registration · Ramesh', sent: { state } },
  ]);
  expect((await one.onServer('family')).filter(({ name }) => name === 'Ramesh')).toHaveLength(there);
  expect(await settleUnanswered(one.app.all, worker)).toEqual([]);
});

test('a minute after an upload that lost an answer the app looks, and sends what waited for that record', async () => {
  await one.signIn(worker);
  const [family, couple] = [one.kind('family'), one.kind('eligibleCouple')];
  const { saveRecord, listRecords, whenRecordsChange, acting } = one.app.road;
  await one.offline(async () => {
    await saveRecord(family, { id: 0, name: 'Ramesh' });
    const [home] = await listRecords(family);
    await saveRecord(couple, { id: 0, familyMbrId: home!.rowKey, femaleName: 'Kamla', dob: '1999-01-02' });
  });
  // The app waits as long as a request can last, and a second more.
  one.app.client.timeLimit.plain = 500;
  const stop = followUnanswered(acting().user!);
  await one.goesWrong('saveFamilyReg', 'drop');
  await one.goesWrong('getFamilyListById', 'cut');
  // Else "Sync Data" would go on offering to delete it.
  const marks: unknown[] = [];
  const stopReading = whenRecordsChange(family, () => {
    void listRecords<object>(family, { sync_status: 0 }).then(([home]) => marks.push(home?.unanswered));
  });
  expect(await one.upload()).toMatchObject({ sent: 0 });
  stopReading();
  expect(marks).toContain(true);
  const waits = () => one.app.upload.waitingRecords(one.app.all, worker);
  for (let time = 0; time < 50 && (await waits()).length > 0; time += 1)
    await new Promise((resolve) => setTimeout(resolve, 100));
  stop();
  expect(await waits()).toEqual([]);
  expect((await one.onServer('eligibleCouple')).at(-1)).toMatchObject({ femaleName: 'Kamla' });
});
