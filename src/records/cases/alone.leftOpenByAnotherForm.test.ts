// Two forms correct one household. One of them leaves an answer open that the other fills in with "no" by itself.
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
