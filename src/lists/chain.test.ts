import {
  approvedTab,
  isApprovedSince,
  levelOrRemark,
  offerToView,
  pendingTab,
  refuseApproved,
  rejectReason,
} from './chain';
import type { Column, ListedRecord, ListSituation, Tap } from './declaration';
import { tapFor } from './taps';

const at = (role: number, changes?: Partial<ListSituation>): ListSituation => ({
  role,
  urban: false,
  language: 'en',
  approval: false,
  statusText: (id) => `status ${id}`,
  levelText: (id) => (id === 4 ? '' : `level ${id}`),
  ...changes,
});
const valueOf = (column: Column<ListedRecord>, record: ListedRecord, role: number) =>
  (column.value as (record: ListedRecord, at: ListSituation) => unknown)(record, at(role));

const remarks = {
  ksAprRemarks: 'PLEASE RECHECK LMP DATE',
  bttAprRemarks: 'block',
  dpcAprRemarks: 'dpc',
  sttAprRemarks: 'stt',
  stateAprRemarks: 'state',
};

test.each<[number, ListedRecord, string | undefined]>([
  [6, { approvedLevelId: 9 }, 'Please recheck lmp date'],
  [12, { approvedLevelId: '17' }, 'Block'],
  [12, { approvedLevelId: 14 }, 'State'],
  [6, { approvedLevelId: 16 }, undefined],
  [5, { approvedLevelId: 10, isWorkForOther: true }, 'Block'],
  [5, { approvedLevelId: 10 }, undefined],
  [13, { approvedLevelId: 10, isWorkForOther: true }, undefined],
  [4, { approvedLevelId: 9 }, undefined],
])('the reason of a rejection is for who can correct it: role %i, %j', (role, record, reason) => {
  expect(valueOf(rejectReason, { ...remarks, ...record }, role)).toBe(reason);
});

test('a level without a name shows the remark of the approver herself', () => {
  expect(valueOf(levelOrRemark, { ...remarks, approvedLevelId: 4 }, 4)).toBe('block');
  expect(valueOf(levelOrRemark, { ...remarks, approvedLevelId: 4 }, 6)).toBeUndefined();
  expect(valueOf(levelOrRemark, { ...remarks, approvedLevelId: 2 }, 4)).toBe('level 2');
  expect(levelOrRemark.show?.(at(8))).toBe(false);
  expect(levelOrRemark.show?.(at(11))).toBe(true);
});

test('what the last approver has approved stands apart', () => {
  const levels = [8, '8', 9, undefined];
  const kept = (tab: typeof approvedTab) =>
    levels.filter((approvedLevelId) => tab.keep?.({ approvedLevelId }));
  expect(kept(approvedTab)).toEqual([8, '8']);
  expect(kept(pendingTab)).toEqual([9, undefined]);
});

const outcome = (taps: readonly Tap<ListedRecord>[], role: number, record: ListedRecord) => {
  const { say, ask, open } = tapFor(taps, record, at(role)) ?? {};
  return [say ?? ask, open].filter(Boolean).join(' > ');
};

test.each<[number, ListedRecord, string]>([
  [4, { approvedLevelId: 8 }, 'Already Approved'],
  [5, { approvedLevelId: 2, isWorkForOther: true }, 'edit'],
  [5, { approvedLevelId: 2 }, 'Approval already done by Korvel Sathi.'],
  [6, { approvedLevelId: '3' }, 'Approval already done by DAF.'],
  [4, { approvedLevelId: 3 }, 'edit'],
  [6, { approvedLevelId: 9 }, 'edit'],
  [6, { sync_status: 0 }, 'edit'],
])('a list that refuses what is approved: role %i, %j gives "%s"', (role, record, expected) => {
  expect(outcome(refuseApproved, role, record)).toBe(expected);
});

test.each<[number, number, string]>([
  [5, 1, 'edit'],
  [5, 2, 'Approval has already been given by Korvel Sathi. do you want to view the record? > view'],
  [4, 2, 'edit'],
  [4, 3, 'Approval has already been given by DAF. Do you want to view the record? > view'],
  [11, 3, 'Approval has already been given by UCF. Do you want to view the record? > view'],
  [11, 4, 'edit'],
  [8, 5, ''],
])('a list that offers to view it: role %i at level %i gives "%s"', (role, approvedLevelId, expected) => {
  expect(outcome(offerToView, role, { approvedLevelId })).toBe(expected);
});

test.each([
  [5, 1, 2],
  [13, 1, 2],
  [4, 2, 3],
  [11, 16, 3],
  [8, 6, 8],
])(
  'what waits for role %i, at level %i, is not marked as approved; at level %i it is',
  (role, waits, since) => {
    const marked = [waits, since].map((approvedLevelId) =>
      isApprovedSince({ approvedLevelId }, { ...at(role), approval: true }),
    );
    expect(marked).toEqual([false, true]);
  },
);
