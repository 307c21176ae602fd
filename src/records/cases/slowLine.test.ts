// An upload, a list or a form takes longer than lists stay new:
// many records on a slow line, or a phone that was put away.
import { isSave, mendLine, reachServer } from '../../../testing/line';
import '../../../testing/mocks';
import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

test('what somebody else corrects during a long upload stays', async () => {
  const hers = await new Handset('61000001').start();
  const { kind, start } = hers.app.samples.family!;
  await hers.refresh('family');
  const families = await hers.list('family');
  hers.connected(false);
  for (const family of families.slice(0, 2)) {
    const form = await hers.open(kind, start as (one?: Any) => Any, family);
    expect(await form.press({ tolaName: 'Upar Para' })).toMatchObject({ state: 'kept' });
  }
  hers.connected(true);
  later(3_600_000);
  const sent: number[] = [];
  globalThis.fetch = async (address, options) => {
    const reply = await reachServer(address, options);
    if (!isSave(address)) return reply;
    sent.push(JSON.parse(String(options!.body)).id);
    if (sent.length > 1) return reply;
    const rows = await there('family');
    for (const row of rows) if (row.id !== sent[0]) row.mobNo = '9812312312';
    await desk().demo('records', { kind: 'family', rows });
    later(660_000);
    return reply;
  };
  expect(await hers.upload()).toMatchObject({ sent: 2, left: [] });
  mendLine();
  const last = (await there('family')).find(({ id }) => id === sent[1]);
  expect(last).toMatchObject({ tolaName: 'Upar Para', mobNo: '9812312312' });
});

/** A household that she has opened eleven minutes ago. */
async function openedBefore() {
  const hers = await new Handset('61000001').start();
  const { kind, start } = hers.app.samples.family!;
  await hers.refresh('family');
  const [family] = await hers.list('family');
  const form = await hers.open(kind, start as (one?: Any) => Any, family);
  later(660_000);
  /** Somebody else puts the mobile number right. */
  const correct = async () => {
    const rows = await there('family');
    for (const row of rows) row.mobNo = '9812312312';
    await desk().demo('records', { kind: 'family', rows });
  };
  const saved = async () => (await there('family')).find(({ id }) => id === family.id);
  return { hers, family, form, correct, saved };
}
const both = { tolaName: 'Upar Para', mobNo: '9812312312' };

test('what somebody else corrects while a list is on its way stays', async () => {
  const { hers, form, correct, saved } = await openedBefore();
  let arrive = (): void => undefined;
  const slow = new Promise<void>((resolve) => (arrive = resolve));
  const requested = new Promise<void>((resolve) => {
    globalThis.fetch = async (address, options) => {
      const reply = await reachServer(address, options);
      mendLine();
      resolve();
      await slow;
      return reply;
    };
  });
  const refreshed = hers.refresh('family');
  await requested;
  await correct();
  later(660_000);
  const pressed = form.press({ tolaName: 'Upar Para' });
  setTimeout(arrive, 200);
  expect(await pressed).toMatchObject({ state: 'sent' });
  await refreshed;
  expect(await saved()).toMatchObject(both);
});

test('what somebody else corrects stays, where the phone was put away between the list and the save', async () => {
  const { form, correct, saved } = await openedBefore();
  globalThis.fetch = async (address, options) => {
    const reply = await reachServer(address, options);
    mendLine();
    await correct();
    later(3_600_000);
    return reply;
  };
  expect(await form.press({ tolaName: 'Upar Para' })).toMatchObject({ state: 'sent' });
  expect(await saved()).toMatchObject(both);
});

test.each([
  [
    'leaves it out',
    (rows: Any[], id: number) => ({ status: 'OK', data: rows.filter((one) => one.id !== id) }),
  ],
  ['says that there is none', () => ({ status: 'EXPECTATION_FAILED', message: 'No record found' })],
])('she is asked before she goes over a correction where the server’s list %s', async (_, told) => {
  const { family, form, correct, saved } = await openedBefore();
  await correct();
  globalThis.fetch = async (address, options) => {
    if (!String(address).includes('getFamilyList')) return reachServer(address, options);
    const { data } = (await (await reachServer(address, options)).json()) as { data: Any[] };
    return new Response(JSON.stringify(told(data, family.id)));
  };
  expect(await form.press({ tolaName: 'Upar Para' })).toMatchObject({
    state: 'refused',
    message: expect.stringContaining('The server does not show this record now.'),
  });
  expect(await saved()).toMatchObject({ mobNo: '9812312312' });
  expect(await form.press({})).toMatchObject({ state: 'sent' });
  expect(await saved()).toMatchObject({ tolaName: 'Upar Para' });
});
