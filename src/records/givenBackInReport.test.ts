// A correction that waits stands below an answer that somebody else has changed, and in a report she puts back what she reads there.
import type { Sample } from '../../testing/samples';
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

let samples: Record<string, Sample>;
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../../testing/samples'));
});
const worker = '61000001';
const before = { isDisability: true, disabilityTypeId: 1, tolaName: 'Upper' };
const theirs = { isDisability: false, disabilityTypeId: null, tolaName: 'Lower' };

test.each<[string, AnyRecord]>([
  ['the tola', { tolaName: 'Upper' }],
  ['the disability', { isDisability: true, disabilityTypeId: 1 }],
])('%s that she puts back is not lost in silence', async (_, then) => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const kind = one.kind('family');
  await refreshList(kind);
  const { id } = (await listRecords<AnyRecord>(kind)).find(({ statusId }) => statusId === 13)!;
  const there = async (changes?: AnyRecord): Promise<AnyRecord> => {
    const rows: AnyRecord[] = await one.desk().demo('records?kind=family');
    const record = Object.assign(
      rows.find((row) => row.id === id)!,
      changes,
    );
    if (changes) await one.desk().demo('records', { kind: 'family', rows });
    return record;
  };
  const open = async (opened: AnyRecord) => {
    const begun = (await samples.family!.start(opened)) as AnyRecord;
    const editor = openEditor(undefined, begun);
    return (changes: AnyRecord) => saveRecord(kind, { ...begun, ...changes }, opened, editor);
  };
  await there({ approvedLevelId: 1, ...before });
  await refreshList(kind);
  const inList = await open((await listRecords<AnyRecord>(kind)).find((record) => record.id === id)!);
  await one.offline(() => inList({ disabilityTypeId: 3 }));
  one.later();
  const inReport = await open({ ...(await there(theirs)), rowKey: Number(id) });
  // She may be asked about the disability, and presses once more.
  if ((await inReport(then)).state === 'refused')
    expect(await inReport(then)).toMatchObject({ state: 'sent' });
  expect(await there()).toMatchObject(then);
});
