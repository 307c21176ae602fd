// The clock of her phone ran ahead when she corrected a record, and is set right before somebody else corrects it.
import '../../testing/mocks';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const [worker, sathi] = ['61000001', '51000001'];
const [aMinute, anHour] = [60_000, 3_600_000];

test('her next correction stands on what the list shows, not on what her phone has kept of the first', async () => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  const { id } = (await there('ndd', worker)).at(-1);
  const correct = async ({ app }: Handset, changes: Any) => {
    const { kind, start } = app.samples['deworming day']!;
    const askedAt = Date.now();
    const { data } = (await kind.list!({ userCode: worker }, 0)) as { data: Any[] };
    await app.noteList(kind, data, askedAt);
    const listed = { ...data.find((one) => one.id === id), rowKey: id, sync_status: 1 };
    const begun = (await start(listed)) as Any;
    const editor = app.openEditor(undefined, begun);
    later(aMinute);
    const outcome = await app.saveRecord(kind, { ...begun, ...changes }, listed, editor);
    expect(outcome).toMatchObject({ state: 'sent' });
  };
  later(12 * anHour);
  await correct(hers, { anmId: 3 });
  later(-12 * anHour);
  await correct(theirs, { tolaName: 'Upper' });
  later(12 * aMinute);
  await correct(hers, { anmId: 4 });
  const saved = (await there('ndd')).find((one) => one.id === id);
  expect(saved).toMatchObject({ anmId: 4, tolaName: 'Upper' });
});
