// The tola of a deworming day: she has entered it, somebody else takes it out, and she corrects something else.
import '../../testing/mocks';
import { desk, Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const [worker, sathi] = ['61000001', '51000001'];

test.each([
  ['', false, false],
  [', where a list leaves out blanks', true, false],
  [', where a list leaves out blanks, and her form was open by then', true, true],
])('the tola that somebody else has taken out stays out%s', async (_, isAwkward, isOpen) => {
  await desk().demo('awkward', { isAwkward });
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  const days = () => there('ndd', worker);
  const { id } = (await days()).at(-1);
  const open = async ({ app }: Handset) => {
    later(3_600_000);
    const { kind, start } = app.samples['deworming day']!;
    const askedAt = Date.now();
    const { data } = (await kind.list!({ userCode: worker }, 0)) as { data: Any[] };
    await app.noteList(kind, data, askedAt);
    const listed = { ...data.find((one) => one.id === id), rowKey: id, sync_status: 1 };
    const begun = (await start(listed)) as Any;
    const editor = app.openEditor(undefined, begun);
    later(5_000);
    return async (changes: Any) =>
      expect(await app.saveRecord(kind, { ...begun, ...changes }, listed, editor)).toMatchObject({
        state: 'sent',
      });
  };

  await (
    await open(hers)
  )({ tolaName: 'Upper' });
  const before = isOpen ? await open(hers) : undefined;
  await (
    await open(theirs)
  )({ tolaName: '' });
  expect((await days()).find((one) => one.id === id).tolaName || null).toBeNull();
  await (before ?? (await open(hers)))({ anmId: 3 });
  const saved = (await days()).find((one) => one.id === id);
  expect({ anmId: saved.anmId, tolaName: saved.tolaName || null }).toEqual({ anmId: 3, tolaName: null });
});
