// One person alone: a correction of hers waits, and the form of a report fills in by itself what the server does not have yet.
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
    'the block and the village of a death',
    'death',
    'death',
    { cdistrictId: null, cblockId: null, cclusterId: null, cvillageId: null },
    { cblockId: 202, cclusterId: 311, cvillageId: 650 },
    { familyMob: '9876511111' },
  ],
  [
    'how the child moves',
    'antenatal visit',
    'anc',
    { isAborted: false, isAncDone: true, ancDate: '2026-12-01', fetalMoveId: null },
    { fetalMoveId: 3 },
    { diastolic: 88 },
  ],
])(
  '%s stay as she has entered them, where she corrects another answer in a report',
  async (_, sample, table, before, first, then) => {
    const rows: AnyRecord[] = await one.desk().demo(`records?kind=${table}`);
    const record = rows.find(({ userCode, statusId }) => userCode === worker && statusId === 13)!;
    Object.assign(record, { approvedLevelId: 1 }, before);
    await one.desk().demo('records', { kind: table, rows });
    await one.signIn(worker);
    const { kind, start } = samples[sample]!;
    const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
    for (const name of ['family', 'eligibleCouple', 'pregnantWoman'])
      await refreshList(one.kind(name as never));
    await refreshList(kind);
    const there = async () => (await one.onServer(table, worker)).find(({ id }) => id === record.id)!;
    const correct = async (opened: AnyRecord, changes: object) => {
      const begun = (await start(opened)) as AnyRecord;
      return saveRecord(kind, { ...begun, ...changes }, opened, openEditor(undefined, begun));
    };
    const listed = (await listRecords<AnyRecord>(kind)).find(({ id }) => id === record.id)!;
    await one.offline(() => correct(listed, first));
    expect(await correct({ ...(await there()), rowKey: Number(record.id) }, then)).toMatchObject({
      state: 'sent',
    });
    expect(await there()).toMatchObject({ ...first, ...then });
  },
);
