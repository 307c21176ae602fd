// She has ticked another choice in place of the only one, her answer was lost, and somebody has chosen a third since.
import { breakLine, mendLine } from '../../testing/line';
import type { Sample } from '../../testing/samples';
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

let samples: Record<string, Sample>;
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../../testing/samples'));
});

test.each([
  ['symptom of a pregnant woman', 'pregnancy', 'pregnantWoman', 'pwSymptomList', 'symptomId'],
  ['status of a household', 'family', 'family', 'familyRegistrationStatus', 'familyStatusId'],
])('her %s does not come back unasked', async (_, sample, table, list, key) => {
  await one.signIn('61000001');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const { kind, start } = samples[sample]!;
  await refreshList(kind);
  const { id } = (await listRecords<AnyRecord>(kind)).find((record) => Number(record.id))!;
  const there = async (choice?: number): Promise<unknown[]> => {
    const rows: AnyRecord[] = await one.desk().demo(`records?kind=${table}`);
    const record = rows.find((row) => row.id === id)!;
    if (choice) {
      Object.assign(record, { [list]: [{ [key]: choice }], statusId: 13, approvedLevelId: 1 });
      await one.desk().demo('records', { kind: table, rows });
    }
    return (record[list] as AnyRecord[]).map((row) => row[key]);
  };
  await there(1);
  await refreshList(kind);
  const opened = (await listRecords<AnyRecord>(kind)).find((record) => record.id === id)!;
  const begun = (await start(opened)) as AnyRecord;
  breakLine();
  await saveRecord(kind, { ...begun, [list]: [{ [key]: 2 }] }, opened, openEditor(undefined, begun));
  mendLine();
  expect(await there()).toEqual([2]);
  one.later();
  await there(3);
  const { left } = await one.upload();
  if (left.length === 0) expect(await there()).toEqual([3]);
});
