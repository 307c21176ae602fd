// How long a correction waits for its list.
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

const one = testPhone();
const { kind, goesWrong, onServer } = one;
const worker = '61000003';
const hours = 60 * 60_000;

async function listedFamily() {
  await one.signIn(worker);
  const { saveRecord, refreshList, listRecords } = one.app.road;
  const ramesh = { id: 0, name: 'Ramesh', mobNo: '9876500001', villageId: 4, tolaName: 'Upper' };
  await saveRecord(kind('family'), ramesh);
  await refreshList(kind('family'));
  return (await listRecords<AnyRecord>(kind('family')))[0]!;
}

// In a village with a network that is gone for a minute now and then, her correction never goes out, and she is never
// asked: the hours after such a minute count as if there had been no network either.
test('a gap of a minute takes no half day off the day after which she can send all the same', async () => {
  const opened = await listedFamily();
  await one.offline(() => one.app.road.saveRecord(kind('family'), { ...opened, tolaName: 'Lower' }, opened));
  await goesWrong('getFamilyListById', 'fail', { times: 99 });
  const { publish } = one.app.events;
  let { left } = await one.upload();
  // The phone sends what waits every twelve hours: four days go by.
  for (let time = 0; time < 8; time += 1) {
    one.later(hours);
    publish('OFFLINE_INITIATED', { offlineStatus: true });
    await new Promise((resolve) => setTimeout(resolve, 20));
    one.later(60_000);
    publish('ONLINE_INITIATED', { onlineStatus: true });
    one.later(11 * hours);
    ({ left } = await one.upload());
  }
  expect(left).toEqual([expect.stringContaining('does not come from the server')]);
});

// Else she would wait for as long as the clock was ahead.
test('the day begins anew where the clock was ahead at the first failure', async () => {
  const opened = await listedFamily();
  await one.offline(() => one.app.road.saveRecord(kind('family'), { ...opened, tolaName: 'Lower' }, opened));
  await goesWrong('getFamilyListById', 'fail', { times: 99 });
  one.later(30 * 24 * hours);
  await one.upload();
  one.later(-30 * 24 * hours);
  expect((await one.upload()).left).toEqual([expect.stringContaining('does not answer just now')]);
  one.later(25 * hours);
  expect((await one.upload()).left).toEqual([expect.stringContaining('does not come from the server')]);
});

// A cheap phone begins with a wrong day, and the network sets it right: for hours, each of her saves takes back what
// others have corrected.
test('a list counts as old, too, where the clock was set back since it came', async () => {
  const opened = await listedFamily();
  one.later(-5 * hours);
  const rows: AnyRecord[] = await one.desk().demo('records?kind=family');
  Object.assign(
    rows.find(({ id }) => id === opened.id)!,
    { tolaName: 'Lower' },
  );
  await one.desk().demo('records', { kind: 'family', rows });
  one.later(60 * 60_000);
  const { saveRecord, openEditor } = one.app.road;
  await saveRecord(kind('family'), { ...opened, mobNo: '9876500009' }, opened as never, openEditor());
  const there = (await onServer('family')).find(({ id }) => id === opened.id);
  expect(there).toMatchObject({ mobNo: '9876500009', tolaName: 'Lower' });
});

// One failure last week and one today: she is asked at once to send her change unlooked, and may undo what others did.
test('a list of one family that has come with all others since has not failed for a day', async () => {
  await one.signIn('61000001');
  const of = kind('familyMember');
  const { refreshList, listRecords, saveRecord, discardRecord } = one.app.road;
  await refreshList(kind('family'));
  await refreshList(of);
  const member = (await listRecords<AnyRecord>(of)).find(({ id }) => Number(id))!;
  const correct = () => one.offline(() => saveRecord(of, { ...member, mobNo: '9876500009' }, member));
  expect(await correct()).toMatchObject({ state: 'kept' });
  const list = jest.spyOn(of, 'list');
  const uploadWithoutList = async () => {
    const problem = { status: 'SERVER_ERROR', message: 'Not now' };
    list.mockResolvedValueOnce(problem).mockResolvedValueOnce(problem);
    return (await one.upload()).left;
  };
  expect(await uploadWithoutList()).toEqual([expect.stringContaining('does not answer just now')]);
  await discardRecord(of, member.rowKey, '61000001');
  one.later(7 * 24 * hours);
  expect(await refreshList(of)).toBeUndefined();
  await correct();
  expect(await uploadWithoutList()).toEqual([expect.stringContaining('does not answer just now')]);
});
