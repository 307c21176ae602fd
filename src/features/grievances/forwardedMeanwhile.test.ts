import { isSave, mendLine, reachServer } from '../../../testing/line';
import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

const one = testPhone(() => jest.requireActual<typeof import('./grievance')>('./grievance'));
const { own } = one;

const worker = '61000001';

test('a grievance that she has forwarded with another phone is not called resolved again by her correction', async () => {
  await one.signIn(worker);
  const { findLostInShown, saveRecord, openEditor } = one.app.road;
  const history = await own.historyOf().load();
  await findLostInShown(own.grievance, history);
  const opened = { ...history.find(own.isResolved)!, rowKey: 0 };
  opened.rowKey = Number(opened.id);
  const values = own.startOfOpened(opened);
  const editor = openEditor(() => false, values);

  expect(await own.forwardToState(opened)).toMatchObject({ status: 'OK' });
  const [now] = (await own.historyOf().load()).filter(({ id }) => id === opened.id);
  one.later(601_000);
  let request: Record<string, unknown> = {};
  globalThis.fetch = async (address, options) => {
    if (isSave(address)) request = JSON.parse(String(options?.body));
    return reachServer(address, options);
  };
  const said = await saveRecord(
    own.grievance,
    { ...values, description: 'No kits' },
    opened as never,
    editor,
  );
  mendLine();
  expect(said).toMatchObject({ state: 'sent' });
  expect(request).toMatchObject({
    description: 'No kits',
    grvnResLevelId: now!.grvnResLevelId,
    statusId: now!.statusId,
  });
});
