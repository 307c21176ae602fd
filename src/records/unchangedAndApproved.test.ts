// A household is saved as it is, as after a rejection; the answer gets lost, and it is approved before the phone looks again.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const [worker, sathi] = ['61000001', '51000001'];
const anHour = 3_600_000;

test.each([
  ['the worker', worker],
  ['her Korvel Sathi, who approves it herself', sathi],
])('it stays approved, and nobody is asked, where %s has saved it', async (_, user) => {
  const theirs = await new Handset(sathi, worker).start();
  const phone = user === sathi ? theirs : await new Handset(worker).start();
  await phone.refresh('family');
  const { id } = (await phone.list('family')).find(({ approvedLevelId }) => approvedLevelId === 1);
  const save = async () => {
    const { kind, start } = phone.app.samples.family!;
    return (await phone.open(kind, start as (one?: Any) => Any, await phone.find('family', id))).press({});
  };
  // Each save makes another cipher of the Aadhaar number.
  expect(await save()).toMatchObject({ state: 'sent' });
  later(anHour);
  await phone.refresh('family');
  breakLine();
  expect(await save()).toMatchObject({ state: 'kept' });
  mendLine();

  const kind = theirs.kind('family');
  const pending = (await theirs.app.pendingRecords(
    theirs.app.fromKind(kind),
    kind.mode!,
    { userCode: worker },
    5,
  )) as Any[];
  const one = pending.find((record) => record.id === id);
  await theirs.app.decide(kind, { ...one, rowKey: id }, { choice: 'approve', reason: '' });
  later(anHour);
  expect(await phone.upload()).toMatchObject({ left: [] });
  expect((await there('family')).find((record) => record.id === id)).toMatchObject({ approvedLevelId: 2 });
});
