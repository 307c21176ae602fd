// A child that she has added to a deworming day, whose answer got lost, and whose mother somebody has corrected since.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { desk, Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');

test.each([
  ['both children are there', 'both are there', {}],
  ['both children are there beside a corrected hamlet', 'may then be there twice', { tolaName: 'Upper' }],
])('%s, as she was told, once she has sent hers again', async (_, told, also) => {
  const worker = '61000001';
  const hers = await new Handset(worker).start();
  const { kind, start } = hers.app.samples['deworming day']!;
  const { newChild } = jest.requireActual<typeof import('@/features/ndd/record')>('@/features/ndd/record');
  const { data } = (await (kind as Any).list({ userCode: worker }, 0)) as { data: Any[] };
  const { id } = data[0];
  const children = async (): Promise<Any[]> =>
    (await there('ndd')).find((one) => one.id === id).nddDetails.map((child: Any) => child.motherName);
  const before = await children();
  const form = await hers.open(kind, start as (one?: Any) => Any, { ...data[0], rowKey: id, sync_status: 1 });
  const munna = { ...newChild(), childName: 'Munna', ageyear: 5, familyMbrId: 1, dmMdGiven: 'Yes' };
  breakLine();
  await form.press(({ nddDetatils }: Any) => ({
    nddDetatils: [...nddDetatils, { ...munna, motherName: 'Rita' }],
    ...also,
  }));
  mendLine();
  expect(await children()).toEqual([...before, 'Rita']);
  later(660_000);
  const rows = await there('ndd');
  const day = rows.find((one) => one.id === id);
  day.nddDetails.at(-1).motherName = 'Sita';
  if ('tolaName' in also) day.tolaName = 'Lower';
  await desk().demo('records', { kind: 'ndd', rows });
  expect((await hers.upload()).left).toEqual([expect.stringContaining(told)]);
  const [{ row }] = (await hers.waiting()) as Any;
  await hers.app.sendAgain(kind, row.rowKey, worker);
  later();
  expect(await hers.upload()).toMatchObject({ left: [] });
  expect(await children()).toEqual([...before, 'Sita', 'Rita']);
});
