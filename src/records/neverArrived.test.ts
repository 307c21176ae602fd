// Her request never reached the server, and somebody else has corrected the same record meanwhile.
import { breakLine, mendLine } from '../../testing/line';
import type { Sample } from '../../testing/samples';
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

let samples: Record<string, Sample>;
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../../testing/samples'));
});

/** Her correction never arrives, and somebody else makes another; then her phone uploads. */
async function correctedByBoth(
  sample: string,
  table: string,
  before: AnyRecord,
  hers: AnyRecord,
  theirs: AnyRecord,
) {
  await one.signIn('61000001');
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  const { kind, start } = samples[sample]!;
  await refreshList(kind);
  const { id } = (await listRecords<AnyRecord>(kind)).find((record) => Number(record.id))!;
  const there = async (changes?: AnyRecord): Promise<AnyRecord> => {
    const rows: AnyRecord[] = await one.desk().demo(`records?kind=${table}`);
    const record = rows.find((row) => row.id === id)!;
    Object.assign(record, changes);
    if (changes) await one.desk().demo('records', { kind: table, rows });
    return record;
  };
  await there({ ...before, statusId: 13, approvedLevelId: 1 });
  await refreshList(kind);
  const opened = (await listRecords<AnyRecord>(kind)).find((record) => record.id === id)!;
  const begun = (await start(opened)) as AnyRecord;
  breakLine(false);
  await saveRecord(kind, { ...begun, ...hers }, opened, openEditor(undefined, begun));
  mendLine();
  expect(await there()).toMatchObject(before);
  one.later();
  await there(theirs);
  const { left } = await one.upload();
  if (left[0]?.includes('All else stays.')) {
    await one.app.attempts.sendAgain(kind, Number(id), '61000001');
    await one.upload();
  }
  return { hers, there: await there(), left };
}

test.each<[string, string, string, AnyRecord, AnyRecord, AnyRecord]>([
  [
    'day of a meeting, moved by both into the same month,',
    "mothers' meeting",
    'maa',
    { programDateTime: '2026-12-02', monthId: 12 },
    { programDateTime: '2026-11-05', monthId: 11 },
    { programDateTime: '2026-11-09', monthId: 11 },
  ],
  [
    'day of birth of a deceased, which makes her as old,',
    'death',
    'death',
    { dob: '1950-01-01', age: 76 },
    { dob: '1951-03-04', age: 75 },
    { dob: '1951-04-05', age: 75 },
  ],
])('the %s goes out, or she is asked', async (_, ...given) => {
  const { hers, there, left } = await correctedByBoth(...given);
  if (left.length === 0) expect(there).toMatchObject(hers);
});

test('a count stands beside the one that somebody else has corrected, though both give the same total', async () => {
  const { left, there } = await correctedByBoth(
    'participatory meeting',
    'pla',
    { menCounts: 5, adosGirl_10_19: 4, totalWomen: 4, totalParticipant: 9 },
    { menCounts: 6, totalParticipant: 10 },
    { adosGirl_10_19: 5, totalWomen: 5, totalParticipant: 10 },
  );
  expect(left).toEqual([expect.stringContaining('All else stays.')]);
  expect(there).toMatchObject({ menCounts: 6, adosGirl_10_19: 5, totalParticipant: 11 });
});
