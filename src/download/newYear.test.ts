import { testPhone } from '../../testing/testPhone';

jest.mock('@/base/log');
jest.mock('@/base/toast');

let year: typeof import('./newYear');
let lists: typeof import('@/state/referenceLists');
const one = testPhone(() => {
  year = jest.requireActual('./newYear');
  lists = jest.requireActual('@/state/referenceLists');
});
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

test('while the server itself has only last year, its lists are asked for once a day, however often the line comes back', async () => {
  await one.signIn('61000001');
  const { table, id, name } = lists.referenceLists.currentQuartersList;
  const last = new Date().getFullYear() - (new Date().getMonth() < 3 ? 1 : 0) - 1;
  const data = [{ Id: 4, financialYear: `${last}-${(last + 1) % 100}`, isActive: true }];
  await table.storeRow({ id, name, createdAt: new Date(), json: JSON.stringify(data), sync_status: 1 });
  await one.goesWrong('getCurrentQuarters', 'reply', { body: { status: 'OK', data }, times: 100 });
  let asked = 0;
  const { fetch } = globalThis;
  globalThis.fetch = (address, options) => {
    asked += 1;
    return fetch(address, options);
  };
  const stop = year.followYear();
  await wait(400);
  const first = asked;
  for (let time = 0; time < 5; time += 1) {
    one.app.events.publish('ONLINE_INITIATED', { onlineStatus: true });
    await wait(300);
  }
  stop();
  expect([first, asked]).toEqual([6, 6]);
  one.later(25 * 3_600_000);
  const stopAgain = year.followYear();
  await wait(400);
  stopAgain();
  expect(asked).toBe(12);
});
