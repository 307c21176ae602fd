// The answer to her correction inside a list was lost, and somebody else has corrected the same value once more since.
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

test.each([
  ['the remark on an illness', 'survey', 'homeSurveyDiseaseList', 'remarks', 'Weak', 'Stronger'],
  ['the remark that is out again', 'survey', 'homeSurveyDiseaseList', 'remarks', 'Weak', null],
] as const)('%s is not taken back unasked', async (_, sample, list, field, hers, theirs) => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const { kind, start } = samples[sample]!;
  const table = kind.mode!.key;
  for (const name of ['family', 'familyMember', 'birth']) await refreshList(one.kind(name as never));
  await refreshList(kind);
  const listed = () => listRecords<AnyRecord>(kind);
  const rowsOf = (record: AnyRecord) => (record[list] ?? []) as AnyRecord[];
  const { id } = (await listed()).find((record) => rowsOf(record).length > 0)!;
  const withRow = (record: AnyRecord, value: string | null) =>
    rowsOf(record).map((row, place) =>
      place === 0 ? { ...row, [field]: value, ...(value === hers && { isCured: true }) } : row,
    );
  const stored = async (value?: string | null): Promise<unknown> => {
    const rows: AnyRecord[] = await one.desk().demo(`records?kind=${table}`);
    const record = rows.find((row) => row.id === id)!;
    if (value !== undefined) {
      Object.assign(record, {
        statusId: 13,
        approvedLevelId: 1,
        ...(value !== '' && { [list]: withRow(record, value) }),
      });
      await one.desk().demo('records', { kind: table, rows });
    }
    return rowsOf(record)[0]![field];
  };
  await stored('');
  await refreshList(kind);
  const opened = (await listed()).find((record) => record.id === id)!;
  const begun = (await start(opened)) as AnyRecord;
  breakLine();
  await saveRecord(kind, { ...begun, [list]: withRow(begun, hers) }, opened, openEditor(undefined, begun));
  mendLine();
  expect(await stored()).toEqual(hers);
  one.later();
  await stored(theirs);
  const { left } = await one.upload();
  // She is asked, or the later correction stands.
  if (left.length === 0) expect(await stored()).toEqual(theirs);
});
