import { comes } from '../../testing/comes';
import { testPhone } from '../../testing/testPhone';
import { stayAt } from '../../testing/today';

jest.mock('@/base/log');
jest.mock('@/base/toast');

let year: typeof import('./newYear');
let lists: typeof import('@/state/referenceLists');
const one = testPhone(() => {
  year = jest.requireActual('./newYear');
  lists = jest.requireActual('@/state/referenceLists');
});
let stop = () => {};
afterEach(() => {
  stop();
  jest.useRealTimers();
});
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
/** The app notes when it has asked, once all lists are there. */
const notedSince = (time: number) =>
  comes(async () => Number(await one.app.session.getYearRequestedAt()) > time, 'the note of the answers');

test('while the server itself has only last year, its lists are asked for once a day, however often the line comes back', async () => {
  // Today, a quarter may begin at midnight while this goes on.
  stayAt(new Date(2026, 7, 10, 9));
  await one.signIn('61000001');
  const { table, id, name } = lists.referenceLists.currentQuartersList;
  const data = [{ Id: 4, financialYear: '2025-26', isActive: true }];
  await table.storeRow({ id, name, createdAt: new Date(), json: JSON.stringify(data), sync_status: 1 });
  await one.goesWrong('getCurrentQuarters', 'reply', { body: { status: 'OK', data }, times: 100 });
  let requests = 0;
  const { fetch } = globalThis;
  globalThis.fetch = (address, options) => {
    requests += 1;
    return fetch(address, options);
  };
  stop = year.followYear();
  await notedSince(0);
  const first = requests;
  for (let time = 0; time < 5; time += 1) {
    one.app.events.publish('ONLINE_INITIATED', { onlineStatus: true });
    await wait(300);
  }
  stop();
  expect([first, requests]).toEqual([6, 6]);
  const before = Date.now();
  jest.setSystemTime(before + 25 * 3_600_000);
  stop = year.followYear();
  await notedSince(before);
  expect(requests).toBe(12);
});

test('what was asked for on 31 December is asked for again on 1 January, and not only a day later', async () => {
  stayAt(new Date(2027, 0, 1, 9));
  await one.signIn('61000001');
  const { table, id, name } = lists.referenceLists.currentQuartersList;
  const evening = new Date(2026, 11, 31, 18);
  const json = JSON.stringify([{ Id: 4, financialYear: '2026-27', isActive: false }]);
  await table.storeRow({ id, name, createdAt: evening, json, sync_status: 1 });
  await one.app.session.saveYearRequestedAt(evening.getTime());
  stop = year.followYear();
  await notedSince(evening.getTime());
  const row = await table.findFirstRow({ id });
  expect(JSON.parse(row!.json)).toHaveLength(4);
});
