import type { RecordModeEntry } from './chain';
import { pendingRecords } from './pending';

const source = async () => [
  { id: 1, statusId: 13, approvedLevelId: 2 },
  { id: 2, statusId: '13', approvedLevelId: '2' },
  { id: 3 },
];

test.each([
  ['otherMeeting', [1, 2]],
  ['diaryMeeting', [1]],
  ['ndd', [1]],
  ['wellness', [1]],
  ['vhsnc', [1]],
] as const)('of %s the hub hands over %j', async (key, ids) => {
  const entry = { key, modeId: 1 } as RecordModeEntry;
  expect(await pendingRecords(source, entry, { userCode: '1' }, 4)).toMatchObject(ids.map((id) => ({ id })));
});
