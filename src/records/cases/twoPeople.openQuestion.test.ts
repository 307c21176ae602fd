// She is asked about a correction of somebody else's, and uploads run before she answers.
import '../../../testing/mocks';
import { coupleThatWaits, desk, Handset, later, there, worker } from '../../../testing/twoPhones';

jest.mock('@/base/log');

test('her answer counts where the server writes a field of its own anew at each reading', async () => {
  await desk().demo('awkward', { isAwkward: true });
  const hers = await new Handset(worker).start();
  const { id } = await coupleThatWaits(hers);
  const plan = async (...methods: number[]) => {
    const ecRegConMethodList = methods.map((conMethodId) => ({ conMethodId }));
    const rows = (await there('eligibleCouple')).map((one) =>
      one.id === id ? { ...one, isFamilyPlanning: true, ecRegConMethodList } : one,
    );
    await desk().demo('records', { kind: 'eligibleCouple', rows });
  };
  await plan(5);
  await hers.refresh('eligibleCouple');
  const form = await hers.openListed('couple', await hers.find('eligibleCouple', id));
  hers.connected(false);
  await form.press({ isFamilyPlanning: false, ecRegConMethodList: [] });
  hers.connected(true);
  await plan(5, 7);

  const asked = { sent: 0, left: [expect.stringContaining('has corrected the same as you')] };
  expect(await hers.upload()).toMatchObject(asked);
  later(700_000);
  expect(await hers.upload()).toMatchObject(asked);
  const [waiting] = await hers.waiting();
  await hers.app.sendAgain(waiting!.kind, waiting!.row.rowKey, worker);
  expect(await hers.upload()).toMatchObject({ sent: 1, left: [] });
});
