// Two anaemia reports are corrected one after the other; the second one has no batch number any more.
import '../../testing/mocks';
import { desk, Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const [worker, sathi] = ['61000001', '51000001'];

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
