// Two anaemia reports are corrected one after the other; the second one has no batch number any more.
import '../../../testing/mocks';
import { mendLine, reachServer } from '../../../testing/line';
import { both, desk, Handset, later, sathi, there, worker, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

test('the counts of a report stand, where one of them is corrected just after another report', async () => {
  const theirs = await new Handset(sathi, worker).start();
  const { kind, start, opens } = theirs.app.samples['anaemia report']!;
  const reports = async () => (await there('amb')).filter(({ userCode }) => userCode === worker);
  const all = await there('amb');
  const [first, second] = all.filter(({ userCode }) => userCode === worker);
  second.batchNumbers = [];
  await desk().demo('records', { kind: 'amb', rows: all });
  const before = (await reports())[1];

  for (const { id } of [first, second]) {
    const { data } = (await (kind as Any).list({ userCode: worker }, 0)) as { data: Any[] };
    const listed = { ...data.find((one) => one.id === id), rowKey: id, sync_status: 1 };
    const { formData } = (await opens!(listed))!.params as Any;
    const form = await theirs.open(kind, start as (one?: Any) => Any, { ...formData, rowKey: id });
    later();
    expect(await form.press({ month6To59MDose: '2' })).toMatchObject({ state: 'sent' });
  }
  const { month6To59M, month6To59F, ifa4To5FRed } = before;
  expect((await reports())[1]).toMatchObject({ month6To59M, month6To59F, ifa4To5FRed });
});

test('a correction waits where the whole of a report does not come, in which somebody else has counted since', async () => {
  const [hers, theirs] = await both();
  const { id } = (await there('amb')).find((one) => one.userCode === worker && one.statusId === 13);
  const open = async (phone: Handset) => {
    const { kind, start, opens } = phone.app.samples['anaemia report']!;
    const { data } = (await (kind as Any).list({ userCode: worker }, 0)) as { data: Any[] };
    const listed = { ...data.find((one) => one.id === id), rowKey: id, sync_status: 1 };
    const { formData } = (await opens!(listed))!.params as Any;
    return phone.open(kind, start as (one?: Any) => Any, { ...formData, rowKey: id });
  };
  const form = await open(hers);
  later(660_000);
  expect(await (await open(theirs)).press({ month6To59F: '66' })).toMatchObject({ state: 'sent' });
  later(660_000);
  globalThis.fetch = async (address, options) =>
    /getAMBItemById/.test(String(address))
      ? new Response('', { status: 504 })
      : reachServer(address, options);
  expect(await form.press({ month6To59M: '50' })).not.toMatchObject({ state: 'sent' });
  mendLine();
  later(660_000);
  await form.press({ month6To59M: '50' });
  const now = (await there('amb')).find((one) => one.id === id);
  expect([now.month6To59M, now.month6To59F].map(Number)).toEqual([50, 66]);
});
