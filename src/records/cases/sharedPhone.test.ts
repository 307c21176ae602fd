// Two people sign in on one phone, one after the other.
import { breakLine, loseSaves, mendLine } from '../../../testing/line';
import type { Sample } from '../../../testing/samples';
import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord } from '../kinds';

jest.mock('@/base/log');

let samples: Record<string, Sample>;
const one = testPhone(() => ({ samples } = jest.requireActual('../../../testing/samples')));

const [worker, sathi] = ['61000001', '51000001'];

test('a correction that her Korvel Sathi has not sent yet is none of the worker’s records that wait', async () => {
  const { kind, start, typed, mark, corrected } = samples['deworming day']!;
  const { saveRecord, refreshList, listRecords, openEditor, actFor } = one.app.road;
  await one.signIn(worker);
  await refreshList(kind);
  const values = { ...(await start()), ...(await typed({} as never)) };
  const { state, record } = await saveRecord(kind, { ...values, ...corrected(mark(1), values) });
  expect(state).toBe('sent');
  expect(record).toBeDefined();

  await one.signIn(sathi);
  actFor({ userCode: worker });
  const { data } = (await kind.list!({ userCode: worker }, 0)) as { data: AnyRecord[] };
  const listed = data.find((each) => JSON.stringify(each).includes(String(mark(1))))!;
  const opened = { ...listed, rowKey: Number(listed.id) };
  const began = await start(opened);
  loseSaves();
  const said = await saveRecord(kind, { ...began, ...corrected(mark(2), began) }, opened, openEditor());
  mendLine();
  expect(said).toMatchObject({ state: 'kept' });

  // Her lists show what waits in place of the server's rows, and a tap opens it as such.
  await one.signIn(worker);
  expect(await listRecords(kind, { sync_status: 0 })).toEqual([]);
});

test('a correction beside that of another user of the phone takes back nothing, where the phone had no copy of the record', async () => {
  const { kind, start } = samples['deworming day']!;
  const { saveRecord, openEditor, actFor, findLostInShown } = one.app.road;
  const correct = async (changes: AnyRecord) => {
    const { data } = (await kind.list!({ userCode: worker }, 0)) as { data: AnyRecord[] };
    await findLostInShown(kind, data, Date.now());
    const opened = { ...data[0], rowKey: Number(data[0]!.id) };
    breakLine(false);
    const values = { ...(await start(opened)), ...changes };
    expect(await saveRecord(kind, values, opened, openEditor())).toMatchObject({ state: 'kept' });
    mendLine();
    return opened.rowKey;
  };
  await one.signIn(worker);
  await correct({ anmId: 3 });
  await one.signIn(sathi);
  actFor({ userCode: worker });
  const id = await correct({ tolaName: 'Upper' });
  await one.there('ndd', id, { anmId: 4 });
  one.later(601_000);
  await one.sendAllTheSame(kind, id);
  expect(await one.there('ndd', id)).toMatchObject({ tolaName: 'Upper', anmId: 4 });
});
