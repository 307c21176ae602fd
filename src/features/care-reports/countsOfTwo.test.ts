// A report on young children whose counts two people correct, where a correction of one of them waits.
import '../../../testing/mocks';
import { later } from '../../../testing/line';
import { Handset, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

test('the counts of the worker stay, where her Korvel Sathi corrects them as the server shows them while an earlier correction waits', async () => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset('51000001', worker).start();
  await hers.refresh('hbyc');
  await theirs.refresh('hbyc');
  const [{ id }] = await there('hbyc', worker);
  const stored = async () => (await there('hbyc')).find((one) => one.id === id);
  const open = async (phone: Handset, opened: Any) => {
    const { kind, start, finish } = phone.app.samples["worker's young child care report"]!;
    const form = await phone.open(kind, start as Any, opened);
    const press = async (counts: object) => form.press(await finish!({ ...form.begun, ...counts }));
    return async (counts: object) => {
      const said = await press(counts);
      // She is asked about the approval level that the worker's save has given it.
      return said.state === 'refused' ? press(counts) : said;
    };
  };

  theirs.connected(false);
  await (
    await open(theirs, await theirs.find('hbyc', id))
  )({ mon3_2: '41' });
  theirs.connected(true);
  await (
    await open(hers, await hers.find('hbyc', id))
  )({ mon6_2: '42' });
  later(660_000);
  const asThere = await open(theirs, { ...(await stored()), rowKey: id });
  expect(await asThere({ mon9_2: '43' })).toMatchObject({ state: 'sent' });
  const { hbycDetailsList: counts } = await stored();
  expect(counts.find(({ quesId }: Any) => quesId === 2)).toMatchObject({ mon3: 41, mon6: 42, mon9: 43 });
});
