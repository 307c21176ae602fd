// Two forms correct one household, and one of them does not ask all that the other does, or leaves it open.
import '../../../testing/mocks';
import { Handset, desk, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');
const [worker, sathi] = ['61000001', '51000001'];

test('what her second form fills in by itself is no answer of hers, where she corrects the household in both without a network', async () => {
  const rows = await there('family', worker);
  const { id } = rows[0];
  Object.assign(rows[0], { casteId: 1, pvgts: null });
  await desk().demo('records', { kind: 'family', rows });
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  for (const phone of [hers, theirs]) await phone.refresh('family');
  const correct = async (phone: Handset, changes: Any, leavesOpen = false) => {
    const { kind, start } = phone.app.samples.family!;
    const begin = async (one: Any) => ({ ...(await start(one)), ...(leavesOpen && { pvgts: one.pvgts }) });
    return (await phone.open(kind, begin as never, await phone.find('family', id))).press(changes);
  };

  hers.connected(false);
  expect(await correct(hers, { mcpHeight: 8 }, true)).toMatchObject({ state: 'kept' });
  expect(await correct(hers, { tolaName: 'Upper' })).toMatchObject({ state: 'kept' });
  later(3_600_000);
  await theirs.refresh('family');
  expect(await correct(theirs, { pvgts: true })).toMatchObject({ state: 'sent' });
  later(3_600_000);
  hers.connected(true);
  expect(await hers.upload()).toMatchObject({ sent: 1, left: [] });
  const saved = (await there('family')).find((one) => one.id === id);
  expect(saved).toMatchObject({ tolaName: 'Upper', pvgts: true });
});

test('what she has entered in one form stays, where she then saves another that was open before and does not ask it', async () => {
  const rows = await there('family', worker);
  const { id } = rows[0];
  // The list leaves out what is blank: that it tells of weights is known by another household.
  Object.assign(rows[1], { mcpWeight: 8 });
  await desk().demo('records', { kind: 'family', rows });
  const hers = await new Handset(worker).start();
  await hers.refresh('family');
  const { kind, start } = hers.app.samples.family!;
  const open = async () => hers.open(kind, start, await hers.find('family', id));
  const [household, homeVisit] = [await open(), await open()];
  later(3_600_000);
  hers.connected(false);
  expect(await homeVisit.press({ mcpWeight: 9 })).toMatchObject({ state: 'kept' });
  hers.connected(true);
  expect(await household.press({ tolaName: 'Upper' })).toMatchObject({ state: 'sent' });
  const saved = (await there('family')).find((one) => one.id === id);
  expect(saved).toMatchObject({ tolaName: 'Upper', mcpWeight: 9 });
});
