// She corrects "not pregnant" at once: the methods that she had entered beside it end.
import type { AnyRecord, RecordKind } from '@/records/kinds';

import { breakLine, isSave, mendLine, reachServer } from '../../../testing/line';
import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- records of all kinds
type Any = any;
let own: Any;
const one = testPhone(() => {
  own = jest.requireActual('../../../testing/samples');
});

test.each([
  ['visit to a couple', 'ecTrackingConMethodList', 'lost'],
  ['visit to a couple', 'ecTrackingConMethodList', 'slow'],
  ['couple', 'ecRegConMethodList', 'lost'],
  ['couple', 'ecRegConMethodList', 'slow'],
])('%s, %s, %s', async (sample, list, how) => {
  await one.signIn('61000001');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const { kind, start } = own.samples[sample] as { kind: RecordKind; start: (opened: Any) => Any };
  for (const name of ['family', 'eligibleCouple']) await refreshList(one.kind(name as never));
  const table = kind.mode!.key;
  const rows: AnyRecord[] = await one.desk().demo(`records?kind=${table}`);
  const record = rows.find((row) => row.userCode === '61000001' && row.statusId === 13)!;
  Object.assign(record, { isPregnant: false, isFamilyPlanning: true, [list]: [] });
  await one.desk().demo('records', { kind: table, rows });
  await refreshList(kind);
  const open = async () => {
    const opened = (await listRecords<AnyRecord>(kind)).find(({ id }) => id === record.id)!;
    const begun = await start(opened);
    const editor = openEditor(undefined, begun);
    return (change: object) => saveRecord(kind, { ...begun, ...change }, opened as never, editor);
  };
  const first = await open();
  if (how === 'lost') breakLine();
  else
    globalThis.fetch = async (address, options) =>
      /ListById/.test(String(address))
        ? new Response(JSON.stringify({ status: 500 }), { status: 500 })
        : reachServer(address, options);
  await first({ [list]: [{ id: 0, conMethodId: 9, isDeleted: false }] });
  mendLine();
  one.later(how === 'lost' ? 601_000 : 15_000);
  const requests: Any[] = [];
  globalThis.fetch = async (address, options) => {
    if (isSave(address)) requests.push(JSON.parse(String(options?.body)));
    return reachServer(address, options);
  };
  const again = await open();
  expect(await again({ isPregnant: true })).toMatchObject({ state: 'sent' });
  // The server keeps what a request leaves out of this list.
  expect(requests.at(-1)[list]).toMatchObject([{ conMethodId: 9, isDeleted: true }]);
});
