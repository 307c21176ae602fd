import { text } from '@/base/texts';
import { ApprovalLevel, approvers, isWorker, rejectRemark, RoleId } from '@/records/chain';
import { captalizeFirstLetter } from '@/state/labels';

import type { Column, ListDeclaration, ListedRecord, ListSituation, Tab, Tap } from './declaration';

// What the lists of nearly all kinds have in common, because their records climb the same chain.

const { BAF, UCF, ANM, KORVEL_RURAL, KORVEL_URBAN, KORVEL_SATHI_RURAL, KORVEL_SATHI_URBAN } = RoleId;
const workersAndSathis = [KORVEL_RURAL, KORVEL_URBAN, KORVEL_SATHI_RURAL, KORVEL_SATHI_URBAN];

/** The ANM reads the lists, but the chain is not shown to her. */
const inChain = ({ role }: ListSituation): boolean =>
  isWorker(role) || (role !== ANM && approvers[role] !== undefined);

/** Why a record came back, for those who can correct it. */
export const rejectReason: Column<ListedRecord> = {
  title: text('Reject Reason'),
  warns: true,
  value(record, { role }) {
    const corrects = isWorker(role) || (role === KORVEL_SATHI_RURAL && record.isWorkForOther === true);
    return corrects ? captalizeFirstLetter(rejectRemark(record)) : undefined;
  },
};

const approvalStatus: Column<ListedRecord> = {
  title: text('Approval Status'),
  value: ({ statusId }, { statusText }) => statusText(statusId),
  show: inChain,
};

export const approvedLevel: Column<ListedRecord> = {
  title: text('Approved Level'),
  value({ approvedLevelId, ksAprRemarks, bttAprRemarks }, { role, levelText }) {
    const own = { [KORVEL_SATHI_RURAL]: ksAprRemarks, [BAF]: bttAprRemarks }[role];
    return levelText(approvedLevelId) || own;
  },
  show: inChain,
};

/** How far a record has come, and why it came back: the last columns of its list. */
export const standing = [rejectReason, approvalStatus, approvedLevel] as const;

const isApproved = ({ approvedLevelId }: ListedRecord) => approvedLevelId === ApprovalLevel.FullyApproved;

/** The two tabs of a worker's list. What is approved is only looked at. */
export const approvedTab: Tab<ListedRecord> = {
  title: text('Approved'),
  keep: isApproved,
  without: [rejectReason],
  taps: [{ open: 'view' }],
  closed: true,
};
export const pendingTab: Tab<ListedRecord> = {
  title: text('Pending'),
  keep: (record) => !isApproved(record),
  forApproval: true,
};

/** The records of a chosen period, wherever they stand. */
export const reportTab: Tab<ListedRecord> = { title: text('Report'), period: true };

/** What is approved for good is still there to be read. */
const readApproved: Tap<ListedRecord> = { levels: [ApprovalLevel.FullyApproved], open: 'view' };

/** A record that a Korvel Sathi entered for a worker is hers to correct until the block has approved it. */
const ownToCorrect: Tap<ListedRecord> = {
  levels: [ApprovalLevel.ApprovedByKorvelSathi, ApprovalLevel.RejectedByBaf],
  roles: [KORVEL_SATHI_RURAL, KORVEL_SATHI_URBAN],
  when: ({ isWorkForOther }) => isWorkForOther === true,
  open: 'edit',
};

const done = (level: number, say: string): Tap<ListedRecord> => ({
  levels: [level],
  roles: workersAndSathis,
  say,
});

/** Says who has approved a record already, and opens the others. */
export const refuseApproved: readonly Tap<ListedRecord>[] = [
  { levels: [ApprovalLevel.FullyApproved], say: text('Already Approved') },
  ownToCorrect,
  done(2, text('Approval already done by Korvel Sathi.')),
  done(3, text('Approval already done by DAF.')),
  done(4, text('Approval already done by BAF.')),
  done(5, text('Approval already done by DPC.')),
  done(6, text('Approval already done by STATE.')),
  done(7, text('Approval already done by ANM/CHO.')),
  { open: 'edit' },
];

const given = (
  level: number,
  ask: string,
  roles: readonly number[] = workersAndSathis,
): Tap<ListedRecord> => ({
  levels: [level],
  roles,
  ask,
  open: 'view',
});
const byDaf = text('Approval has already been given by DAF. Do you want to view the record?');
const byBaf = text('Approval has already been given by BAF. Do you want to view the record?');

/** Offers to look at a record that somebody has approved already, and opens the others. */
export const offerToView: readonly Tap<ListedRecord>[] = [
  readApproved,
  given(2, text('Approval has already been given by Korvel Sathi. do you want to view the record?')),
  given(3, byDaf, [...workersAndSathis, BAF]),
  given(4, byBaf, [...workersAndSathis, BAF]),
  given(5, text('Approval has already been given by DPC. Do you want to view the record?')),
  given(6, text('Approval has already been given by STATE. Do you want to view the record?')),
  given(7, text('Approval has already been given by ANM/CHO. Do you want to view the record?')),
  given(3, text('Approval has already been given by UCF. Do you want to view the record?'), [UCF]),
  { open: 'edit' },
];

/** The same records one under the other, without tabs: who has approved a record is said, not asked. */
export const asCards = <Row extends ListedRecord>(list: ListDeclaration<Row>): ListDeclaration<Row> => ({
  ...list,
  look: 'cards',
  tabs: undefined,
  taps: [readApproved, ...refuseApproved],
});
