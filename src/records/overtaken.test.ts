// The answer to her request was lost, and somebody else has corrected since what she had entered in it.
import { breakLine, mendLine } from '../../testing/line';
import type { Sample } from '../../testing/samples';
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

let samples: Record<string, Sample>;
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../../testing/samples'));
});
const worker = '61000001';

test.each<[string, AnyRecord, AnyRecord, string | null, AnyRecord | undefined]>([
  [
    'that she had corrected with another value, where she corrects a third',
    { tolaName: 'Old' },
    { tolaName: 'Upper', mobNo: '9876511111' },
    'Lower',
    { name: 'Somaru' },
  ],
  ['that she had filled in where none stood', { tolaName: null }, { tolaName: 'Upper' }, 'Lower', undefined],
  ...(
    [
      ['Old', 'Old'],
      ['Old', null],
      [null, null],
    ] as const
  ).map(
    ([before, after]) =>
      [
        `that was ${before ?? 'blank'} and is ${after ?? 'blank'} again, while the rest of hers stands,`,
        { tolaName: before },
        { tolaName: 'Upper', mobNo: '9876511111' },
        after,
        undefined,
      ] as [string, AnyRecord, AnyRecord, string | null, undefined],
  ),
])('the hamlet %s is not taken back unasked', async (_, before, sent, after, then) => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const { kind, start } = samples.family!;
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
  const correct = async (changes: AnyRecord) => {
    const opened = (await listRecords<AnyRecord>(kind)).find((record) => record.id === id)!;
    const begun = (await start(opened)) as AnyRecord;
    return saveRecord(kind, { ...begun, ...changes }, opened, openEditor(undefined, begun));
  };
  await there({ approvedLevelId: 1, ...before });
  await refreshList(kind);
  breakLine();
  await correct(sent);
  mendLine();
  expect(await there()).toMatchObject(sent);
  one.later();
  await there({ tolaName: after });
  if (then) await one.offline(() => correct(then));
  one.later();
  const { left } = await one.upload();
  // She is asked, or the other one's correction stands.
  if (left.length === 0) expect(await there()).toMatchObject({ ...then, tolaName: after });
});
