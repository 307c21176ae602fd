// A correction that waits stands below an answer that somebody else has changed, and she corrects the record once more from a report.
import type { Sample } from '../../testing/samples';
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

let samples: Record<string, Sample>;
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../../testing/samples'));
});
const worker = '61000001';

test.each<[string, string, string, AnyRecord, AnyRecord, AnyRecord]>([
  [
    'the kind of a disability',
    'family',
    'family',
    { isDisability: true, disabilityTypeId: 1 },
    { disabilityTypeId: 3 },
    { isDisability: false, disabilityTypeId: null },
  ],
  [
    'the live births before this pregnancy',
    'pregnantWoman',
    'pregnancy',
    { prevPregnancyNo: 3, prevLiveBirthsNo: 1 },
    { prevLiveBirthsNo: 3 },
    { prevPregnancyNo: 1 },
  ],
])('%s is not lost in silence', async (_, table, sample, before, hers, theirs) => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const kind = one.kind(table as never);
  for (const name of ['family', 'eligibleCouple', 'pregnantWoman'])
    await refreshList(one.kind(name as never));
  const { id } = (await listRecords<AnyRecord>(kind)).find(({ statusId }) => statusId === 13)!;
  const there = async (changes?: AnyRecord): Promise<AnyRecord> => {
    const rows: AnyRecord[] = await one.desk().demo(`records?kind=${table}`);
    const record = Object.assign(
      rows.find((row) => row.id === id)!,
      changes,
    );
    if (changes) await one.desk().demo('records', { kind: table, rows });
    return record;
  };
  const correct = async (opened: AnyRecord, changes: AnyRecord) => {
    const begun = (await samples[sample]!.start(opened)) as AnyRecord;
    return saveRecord(kind, { ...begun, ...changes }, opened, openEditor(undefined, begun));
  };
  await there({ approvedLevelId: 1, ...before });
  await refreshList(kind);
  const listed = (await listRecords<AnyRecord>(kind)).find((record) => record.id === id)!;
  await one.offline(() => correct(listed, hers));
  one.later();
  const shown = { ...(await there(theirs)), rowKey: Number(id) };
  const said = await correct(shown, { mobNo: '9876511111' });
  // She is asked, or her answer stands.
  if (said.state === 'sent') expect(await there()).toMatchObject(hers);
});
