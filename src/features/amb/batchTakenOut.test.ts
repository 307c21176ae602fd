// A batch number that she has cleared leaves the server, though her first request never arrived.
import '../../../testing/mocks';
import { breakLine, mendLine } from '../../../testing/line';
import { desk, Handset, later, there, worker, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

test('a cleared batch number is told to the server also by the next request', async () => {
  const rows = await there('amb');
  const report = rows.find((one) => one.userCode === worker && one.statusId === 13);
  report.batchNumbers = [
    { id: 901, batchNum: 'A1' },
    { id: 902, batchNum: 'B2' },
  ];
  await desk().demo('records', { kind: 'amb', rows });
  const hers = await new Handset(worker).start();
  await hers.refresh('amb');
  breakLine(false);
  const cleared = ({ batchNumbers: [first, second, ...others] }: Any) => ({
    batchNumbers: [first, { ...second, batchNum: '' }, ...others],
  });
  const form = await hers.openListed('anaemia report', await hers.find('amb', report.id));
  expect(await form.press(cleared)).toMatchObject({ state: 'kept' });
  mendLine();
  later(601_000);
  const requests: Any[] = [];
  const { fetch } = globalThis;
  globalThis.fetch = async (address, options) => {
    if (/saveAMB/i.test(String(address))) requests.push(JSON.parse(String(options?.body)));
    return fetch(address, options);
  };
  // What waits opens as it is.
  const { kind, start } = hers.app.samples['anaemia report']!;
  const again = await hers.open(kind, start, await hers.find('amb', report.id));
  expect(await again.press({ month6To59MDose: 1 })).toMatchObject({ state: 'sent' });
  expect(requests.at(-1).batchNumbers).toContainEqual(expect.objectContaining({ id: 902, isDeleted: true }));
});
