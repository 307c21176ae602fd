import { ApprovalLevel, RecordStatus, type RecordModeEntry } from '@/records/chain';
import { pendingRecords } from '@/records/pending';

import { pendingSource, registerFeatures } from './registry';

test("a row of the hub gets what waits for her from its feature's own source", async () => {
  const mine = { id: 1, statusId: RecordStatus.InChain, approvedLevelId: ApprovalLevel.PendingKorvelSathi };
  const done = { id: 2, statusId: RecordStatus.Approved, approvedLevelId: ApprovalLevel.FullyApproved };
  const ndd = jest.fn(async () => [mine, done]);
  expect(pendingSource('ndd')).toBeUndefined();
  registerFeatures([{ pending: () => ({ ndd }) }]);
  const mode = { key: 'ndd', modeId: 47 } as RecordModeEntry;
  expect(await pendingRecords(pendingSource('ndd')!, mode, { userCode: 'W' }, 5)).toEqual([mine]);
  expect(ndd).toHaveBeenCalledWith({ userCode: 'W' });
});
