// A deworming day that two people correct:
// what one of them changes stays, whatever the other one's phone had of it before.
import '../../../testing/mocks';
import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');
const [worker, sathi] = ['61000001', '51000001'];
const anHour = 3_600_000;

async function onOneDay() {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  const { id } = (await there('ndd', worker)).at(-1);
  /** Opens the day from a list that has just come, and gives what saves a change of it. */
  const open = async ({ app }: Handset) => {
    later(anHour);
    const { kind, start } = app.samples['deworming day']!;
    const requestedAt = Date.now();
    const { data } = (await kind.list!({ userCode: worker }, 0)) as { data: Any[] };
    await app.findLostInShown(kind, data, requestedAt);
    const listed = { ...data.find((one) => one.id === id), rowKey: id, sync_status: 1 };
    const begun = (await start(listed)) as Any;
    const editor = app.openEditor(undefined, begun);
    later(5_000);
    return async (changes: Any) =>
      expect(await app.saveRecord(kind, { ...begun, ...changes }, listed, editor)).toMatchObject({
        state: 'sent',
      });
  };
  return { hers, theirs, open, saved: async () => (await there('ndd')).find((one) => one.id === id) };
}

test.each([
  ['', false, false],
  [', where a list leaves out blanks', true, false],
  [', where a list leaves out blanks, and her form was open by then', true, true],
])('the tola that somebody else has taken out stays out%s', async (_, isAwkward, isOpen) => {
  await desk().demo('awkward', { isAwkward });
  const { hers, theirs, open, saved } = await onOneDay();
  await (
    await open(hers)
  )({ tolaName: 'Upper' });
  const before = isOpen ? await open(hers) : undefined;
  await (
    await open(theirs)
  )({ tolaName: '' });
  expect((await saved()).tolaName || null).toBeNull();
  await (before ?? (await open(hers)))({ anmId: 3 });
  const { anmId, tolaName } = await saved();
  expect({ anmId, tolaName: tolaName || null }).toEqual({ anmId: 3, tolaName: null });
});

test('the father whom somebody else has filled in stays, where a list had left him out', async () => {
  await desk().demo('awkward', { isAwkward: true });
  const { hers, theirs, open, saved } = await onOneDay();
  const rows = await there('ndd');
  const { id } = await saved();
  Object.assign(rows.find((one) => one.id === id).nddDetails[0], { fatherName: null });
  await desk().demo('records', { kind: 'ndd', rows });
  await hers.refresh('ndd');
  const first = async (phone: Handset, changes: Any) => {
    const press = await open(phone);
    const [child, ...others] = (await saved()).nddDetails;
    await press({ nddDetatils: [{ ...child, ...changes }, ...others] });
  };
  await first(theirs, { fatherName: 'Mohan' });
  await first(hers, { childName: 'Guddi' });
  expect((await saved()).nddDetails[0]).toMatchObject({ fatherName: 'Mohan', childName: 'Guddi' });
});

test('the tola that somebody else has entered stays, where the clock of her phone ran ahead and was set right', async () => {
  const { hers, theirs, open, saved } = await onOneDay();
  later(12 * anHour);
  await (
    await open(hers)
  )({ anmId: 3 });
  later(-12 * anHour);
  await (
    await open(theirs)
  )({ tolaName: 'Upper' });
  await (
    await open(hers)
  )({ anmId: 4 });
  expect(await saved()).toMatchObject({ anmId: 4, tolaName: 'Upper' });
});
