// The answer to her correction was lost, and somebody else has corrected since what she had entered: in each shape of a value.
import { breakLine, mendLine } from '../../testing/line';
import type { Sample } from '../../testing/samples';
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

let samples: Record<string, Sample>;
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../../testing/samples'));
});

const ticked = (...ids: number[]) => ({
  familyRegistrationStatus: ids.map((familyStatusId) => ({ familyStatusId })),
});

test.each<[string, string, AnyRecord, AnyRecord, AnyRecord]>([
  ['a count that she had set to 0', 'family', { fcounts: 2 }, { fcounts: 0 }, { fcounts: 3 }],
  [
    'a choice that she had ticked beside another value, and that is unticked again,',
    'family',
    { tolaName: 'Old', ...ticked(1) },
    { tolaName: 'Upper', ...ticked(1, 2) },
    ticked(1),
  ],
  [
    'a day that is as before, while a choice of hers stands,',
    'visit to a couple',
    { visitDate: '2026-12-17', isPregnant: false, ecTrackingConMethodList: [] },
    { visitDate: '2026-11-16', ecTrackingConMethodList: [{ conMethodId: 5 }] },
    { visitDate: '2026-12-17' },
  ],
  [
    'the hospital of a birth, which was blank since she had corrected its type,',
    'birth',
    { brPlace: 'Institute', instTypeId: 1, instName: 'CHC Belpani' },
    { instTypeId: 2, instName: '' },
    { instName: 'Sai Hospital' },
  ],
  [
    'what stood blank, and is left out by the list while it does,',
    'other meeting',
    { awcName: undefined },
    { awcName: 'Upper' },
    { awcName: 'Lower' },
  ],
  [
    'the weight of a malnourished child',
    'treatment of a child',
    { addmWeight: 5100 },
    { addmWeight: 5200 },
    { addmWeight: 5300 },
  ],
])('%s is not taken back unasked', async (_, sample, before, sent, after) => {
  await one.signIn('61000001');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const { kind, start } = samples[sample]!;
  const table = kind.mode!.key;
  await refreshList(one.kind('birth' as never));
  await refreshList(kind);
  const { id } = (await listRecords<AnyRecord>(kind)).at(-1)!;
  // A case keeps its measures in a group of their own.
  const holding = (record: AnyRecord) => (record.mtcVital ?? record) as AnyRecord;
  const there = async (changes?: AnyRecord): Promise<AnyRecord> => {
    const rows: AnyRecord[] = await one.desk().demo(`records?kind=${table}`);
    const record = rows.find((row) => row.id === id)!;
    Object.assign(holding(record), changes);
    if (changes) await one.desk().demo('records', { kind: table, rows });
    return holding(record);
  };
  await there(before);
  await refreshList(kind);
  const opened = (await listRecords<AnyRecord>(kind)).find((record) => record.id === id)!;
  const begun = (await start(opened)) as AnyRecord;
  breakLine();
  await saveRecord(kind, { ...begun, ...sent }, opened, openEditor(undefined, begun));
  mendLine();
  expect(await there()).toMatchObject(sent);
  one.later();
  await there(after);
  one.later();
  const { left } = await one.upload();
  // She is asked, or the other one's correction stands.
  if (left.length === 0) expect(await there()).toMatchObject(after);
});
