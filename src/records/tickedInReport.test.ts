// A correction of hers waits, and somebody else has unticked a choice: in a report she ticks it again.
import type { Sample } from '../../testing/samples';
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

let samples: Record<string, Sample>;
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../../testing/samples'));
});

test('a symptom that she ticks again in a report is there', async () => {
  await one.signIn('61000001');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const { kind, start } = samples.pregnancy!;
  await refreshList(kind);
  const { id } = (await listRecords<AnyRecord>(kind)).at(-1)!;
  const there = async (...symptoms: number[]): Promise<AnyRecord> => {
    const rows: AnyRecord[] = await one.desk().demo('records?kind=pregnantWoman');
    const record = rows.find((row) => row.id === id)!;
    if (symptoms.length === 0) return record;
    record.pwSymptomList = symptoms.map((symptomId) => ({ id: 900 + symptomId, symptomId }));
    await one.desk().demo('records', { kind: 'pregnantWoman', rows });
    return record;
  };
  const correct = async (opened: AnyRecord, changes: AnyRecord) => {
    const begun = (await start(opened)) as AnyRecord;
    return saveRecord(kind, { ...begun, ...changes }, opened, openEditor(undefined, begun));
  };
  await there(1, 2);
  await refreshList(kind);
  const listed = (await listRecords<AnyRecord>(kind)).find((record) => record.id === id)!;
  await one.offline(() => correct(listed, { weightKg: '61' }));
  one.later(700_000);
  const inReport = { ...(await there(1)), rowKey: Number(id) };
  const pwSymptomList = [{ symptomId: 1 }, { symptomId: 2 }];
  expect(await correct(inReport, { pwSymptomList })).toMatchObject({ state: 'sent' });
  expect(await there()).toMatchObject({ weightKg: '61', pwSymptomList });
});
