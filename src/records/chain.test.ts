import {
  ApprovalRowOrder,
  checkApprovalEligibilityStatus,
  isPendingFor,
  rejectRemark,
  type ChainFields,
  type RecordModeKey,
} from './chain';

test.each<[string, number, RecordModeKey, ChainFields, boolean]>([
  ['first approver, rural', 5, 'family', { statusId: 13, approvedLevelId: 1 }, true],
  ['first approver, urban', 13, 'family', { statusId: 13, approvedLevelId: 1 }, true],
  ['numbers that arrive as texts', 5, 'family', { statusId: '13', approvedLevelId: '1' }, true],
  ['already decided by the first approver', 5, 'family', { statusId: 13, approvedLevelId: 2 }, false],
  ['saved as approved, level not moved yet', 5, 'family', { statusId: 14, approvedLevelId: 1 }, false],
  ['no status at all', 5, 'family', {}, false],
  ['block level, rural', 4, 'family', { statusId: 13, approvedLevelId: 2 }, true],
  ['block level, urban', 11, 'family', { statusId: 13, approvedLevelId: 16 }, true],
  ['rural level of an urban supervisor', 11, 'family', { statusId: 13, approvedLevelId: 2 }, false],
  ['the same for a birth', 11, 'birth', { statusId: 13, approvedLevelId: 2 }, true],
  ['urban birth of a rural supervisor', 4, 'birth', { statusId: 13, approvedLevelId: 16 }, false],
  ['ANM', 8, 'mtc', { statusId: 13, approvedLevelId: 6 }, true],
  ['workers decide nothing', 6, 'family', { statusId: 13, approvedLevelId: 1 }, false],
  ['home visit held', 5, 'homeVisit', { statusId: 13, approvedLevelId: 1, isHVMissed: false }, true],
  ['home visit missed', 5, 'homeVisit', { statusId: 13, approvedLevelId: 1, isHVMissed: true }, false],
  ['campaign record', 5, 'orsCampaign', { statusId: 13, approvedLevelId: 1, isDiarrhoeaCamp: true }, true],
  [
    'campaign record among home surveys',
    5,
    'homeSurvey',
    { statusId: 13, approvedLevelId: 1, isDiarrhoeaCamp: true },
    false,
  ],
  ['home survey in the campaign list', 5, 'orsCampaign', { statusId: 13, approvedLevelId: 1 }, false],
])('pending: %s', (_, roleId, kind, record, expected) => {
  expect(isPendingFor(roleId, kind, record)).toBe(expected);
});

test('the approvers have the rows of the hub in the same order, but for the risk checklist', () => {
  const { korvelSathi, baf, ucf } = ApprovalRowOrder;
  const without = (rows: readonly string[], left: string) => rows.filter((row) => row !== left);
  const before = (rows: readonly string[], row: string) => rows[rows.indexOf(row) - 1];
  expect(new Set(baf).size).toBe(baf.length);
  expect(baf.filter((row) => korvelSathi.some((hers) => hers === row))).toEqual(korvelSathi);
  expect(without(ucf, 'cbac')).toEqual(without(baf, 'cbac'));
  expect([before(baf, 'cbac'), before(ucf, 'cbac')]).toEqual(['incentive', 'maa']);
});

test('the approval matrix names who approves a kind, and nobody where it is missing', () => {
  const levels = { ks1stLevel: true, anm2ndLevel: false, btt3rdLevel: true };
  const matrix = [
    { modeId: '2', ...levels },
    { modeId: 12, ...levels },
  ];
  const named = (modeId: number, rows = matrix) =>
    [4, 5, 6, 8, 11, 13].filter((role) => checkApprovalEligibilityStatus(undefined, rows, modeId, role));
  expect([named(2), named(12), named(3), named(2, [])]).toEqual([[4, 5], [], [], []]);
});

test('why a record came back is what its last approver wrote, without the words that say only that it did', () => {
  const remarks = { ksAprRemarks: 'Old', bttAprRemarks: 'BTT Rejected : Wrong day' };
  expect(rejectRemark({ approvedLevelId: 17, ...remarks })).toBe('Wrong day');
  expect(rejectRemark({ approvedLevelId: 17, bttAprRemarks: 'Rejected' })).toBe('');
  expect(rejectRemark({ approvedLevelId: 8, ...remarks })).toBeUndefined();
});
