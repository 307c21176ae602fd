// A Korvel Sathi opens one worker's claims on a slow line, and turns to another worker before they are there.
import { breakLine, mendLine } from '../../../testing/line';
import '../../../testing/mocks';
import { desk, Handset, later, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

test('a claim that never reached the server is not taken for the same one of another worker', async () => {
  const [first, second] = ['61000001', '61000002'];
  const phone = await new Handset('51000001', second).start();
  const hers = await new Handset(first).start();
  const enter = async ({ app }: Handset) => {
    const { kind, start, typed } = app.samples.claim as Any;
    const begun = await start();
    const values = { ...begun, ...(await typed({})) };
    return app.saveRecord(
      kind,
      values,
      undefined,
      app.openEditor(() => false, begun),
    );
  };
  const { app } = phone;
  const workers = await desk().demo('records?kind=users');
  const actFor = (code: string) => app.actFor(workers.find(({ userCode }: Any) => userCode === code));
  actFor(second);
  breakLine(false);
  expect(await enter(phone)).toMatchObject({ state: 'kept' });
  mendLine();
  later(60_000);
  expect(await enter(hers)).toMatchObject({ state: 'sent' });
  later(120_000);
  actFor(first);
  const asked = app.own.getIncentiveDataList(null, null).load();
  actFor(second);
  await asked;
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(await phone.waiting()).toHaveLength(1);
});
