// A correction of hers waits, and she corrects the record once more from a report that she searched for before that.
import type { Sample } from '../../testing/samples';
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

let samples: Record<string, Sample>;
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../../testing/samples'));
});
const worker = '61000001';

test('the number to which she has gone back stays, where an older report shows the same', async () => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const { kind, start } = samples.family!;
  await refreshList(kind);
  const listed = () => listRecords<AnyRecord>(kind);
  const { id, mobNo } = (await listed()).find(({ statusId }) => statusId === 13)!;
  const inList = async () => (await listed()).find((record) => record.id === id)!;
  const there = async () => (await one.onServer('family', worker)).find((record) => record.id === id)!;
  const correct = async (opened: AnyRecord, changes: AnyRecord) => {
    const begun = (await start(opened)) as AnyRecord;
    return saveRecord(kind, { ...begun, ...changes }, opened, openEditor(undefined, begun));
  };
  const report = { ...(await there()), rowKey: Number(id) };
  expect(await correct(await inList(), { mobNo: '9876511111' })).toMatchObject({ state: 'sent' });
  one.later();
  await refreshList(kind);
  await one.offline(async () => correct(await inList(), { mobNo }));
  one.later();
  expect(await correct(report, { tolaName: 'Upper' })).toMatchObject({ state: 'sent' });
  expect(await there()).toMatchObject({ mobNo, tolaName: 'Upper' });
});
