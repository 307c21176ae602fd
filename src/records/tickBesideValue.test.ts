// Her request never arrived, as the value beside her tick shows, and somebody else has ticked something else since.
import { loseSaves, mendLine } from '../../testing/line';
import type { Sample } from '../../testing/samples';
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

let samples: Record<string, Sample>;
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../../testing/samples'));
});

test('a symptom and a weight that never arrived are sent unasked, where somebody else has ticked another symptom', async () => {
  await one.signIn('61000001');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const { kind, start } = samples.pregnancy!;
  await refreshList(kind);
  const opened = (await listRecords<AnyRecord>(kind)).at(-1)!;
  const before = (opened.pwSymptomList as AnyRecord[]).map(({ symptomId }) => ({ symptomId }));
  const begun = (await start(opened)) as AnyRecord;
  const typed = { ...begun, weightKg: '61', pwSymptomList: [...before, { symptomId: 3 }] };
  loseSaves();
  await saveRecord(kind, typed, opened, openEditor(undefined, begun));
  mendLine();
  one.later(700_000);
  const rows: AnyRecord[] = await one.desk().demo('records?kind=pregnantWoman');
  const record = rows.find(({ id }) => id === opened.id)!;
  record.pwSymptomList = [...(record.pwSymptomList as AnyRecord[]), { id: 902, symptomId: 2 }];
  await one.desk().demo('records', { kind: 'pregnantWoman', rows });
  expect(await one.upload()).toMatchObject({ left: [] });
  expect((await one.onServer('pregnantWoman')).find(({ id }) => id === opened.id)).toMatchObject({
    weightKg: '61',
  });
});
