// She has taken a child out of a deworming day, which never arrived, and somebody has corrected that child since. The
// server numbers the rows of a record anew at each save.
import '../../../testing/mocks';
import { breakLine, mendLine } from '../../../testing/line';
import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

test('the child is out, or she is asked', async () => {
  const worker = '61000001';
  const hers = await new Handset(worker).start();
  const { kind, start } = hers.app.samples['deworming day']!;
  const { data } = (await (kind as Any).list({ userCode: worker }, 0)) as { data: Any[] };
  const { id } = data[0];
  const form = await hers.open(kind, start as (one?: Any) => Any, { ...data[0], rowKey: id, sync_status: 1 });
  breakLine(false);
  await form.press(({ nddDetatils }: Any) => ({ nddDetatils: nddDetatils.slice(0, -1) }));
  mendLine();
  later(660_000);
  const rows = await there('ndd');
  const { nddDetails } = rows.find((one) => one.id === id);
  const before = nddDetails.length;
  for (const child of nddDetails) child.id += 100;
  nddDetails.at(-1).motherName = 'Sita';
  await desk().demo('records', { kind: 'ndd', rows });
  const { left } = await hers.upload();
  const now = (await there('ndd')).find((one) => one.id === id).nddDetails;
  if (left.length === 0) expect(now).toHaveLength(before - 1);
});
