import { inLanguage, t, text } from '@/base/texts';
import { ApprovalLevel, approvers, isWorker, rejectRemark, RoleId, stepOf } from '@/records/chain';
import { captalizeFirstLetter } from '@/state/labels';

import type { Column, ListedRecord, ListSituation, Tab, Tap } from './declaration';

// What the lists of several kinds have in common, because their records climb the same chain. A list takes
// the pieces that are its own, and declares the rest itself.

const { BAF, UCF, KORVEL_RURAL, KORVEL_URBAN, KORVEL_SATHI_RURAL, KORVEL_SATHI_URBAN } = RoleId;
export const workersAndSathis = [KORVEL_RURAL, KORVEL_URBAN, KORVEL_SATHI_RURAL, KORVEL_SATHI_URBAN];

/** The ANM reads the tables, but the chain is not shown to her, and she opens nothing from them. */
export const chainRoles: readonly number[] = [...workersAndSathis, BAF, UCF];
export const inChain = ({ role }: ListSituation): boolean => chainRoles.includes(role);

/** Some lists show the chain only in the countryside, and stop only its worker and her Korvel Sathi. */
export const ruralWorkerAndSathi: readonly number[] = [KORVEL_RURAL, KORVEL_SATHI_RURAL];
export const inRuralChain = ({ role }: ListSituation): boolean =>
  role === BAF || ruralWorkerAndSathi.includes(role);

/** The levels at which somebody has approved a record, and others have yet to. */
export const partlyApproved = [2, 3, 4, 5, 6, 7];

export const isAt = (levels: readonly number[], { approvedLevelId }: ListedRecord): boolean =>
  levels.includes(Number(approvedLevelId));

/** The levels at which a record has come back. Some lists leave out the last, the UCF's. */
export const rejectedInChain = [9, 10, 11, 12, 13, 14, 15];
export const rejectedAnywhere = [...rejectedInChain, 17];

function reasonFor(record: ListedRecord, { role }: ListSituation) {
  const corrects = isWorker(role) || (role === KORVEL_SATHI_RURAL && record.isWorkForOther === true);
  return corrects ? captalizeFirstLetter(rejectRemark(record)) : undefined;
}

/** Why a record came back, for those who can correct it. */
export const rejectReason: Column<ListedRecord> = {
  title: text('Reject Reason'),
  lines: 3,
  warns: true,
  value: (record, at) =>
    isAt(rejectedAnywhere, record) || record.returnedFor ? reasonFor(record, at) : undefined,
};

/** The mark of a rejected record, in every list: the column with the reason lies out of sight, or is not there. */
export function rejectionMark(record: ListedRecord, at: ListSituation): string | undefined {
  const isRejected = isAt(rejectedAnywhere, record);
  if (!inChain(at) || !(isRejected || record.returnedFor)) return undefined;
  const reason = captalizeFirstLetter(rejectRemark(record));
  return [t(isRejected ? 'Rejected' : 'Reject Reason'), reason].filter(Boolean).join(': ');
}

/** Whether somebody else has approved a record since she was handed the list for her decision. */
export const isApprovedSince = (record: ListedRecord, { approval, role }: ListSituation): boolean =>
  approval && stepOf(record) > stepOf({ approvedLevelId: approvers[role]?.level });

/** The mark of a record that somebody else has approved since: the column that tells it lies out of sight. */
export const approvalMark = ({ approvedLevelId }: ListedRecord, { levelText }: ListSituation): string =>
  levelText(approvedLevelId) || t('Approved');

export const approvalStatus: Column<ListedRecord> = {
  title: text('Approval Status'),
  // A new record that is still on the phone has none.
  value: ({ statusId }, { statusText }) => statusText(statusId) || undefined,
  show: inChain,
};

export const approvedLevel: Column<ListedRecord> = {
  title: text('Approved Level'),
  value: ({ approvedLevelId }, { levelText }) => levelText(approvedLevelId) || undefined,
  show: inChain,
};

/** The approved level; where that has no name, an approver reads her own remark. */
export const levelOrRemark: Column<ListedRecord> = {
  ...approvedLevel,
  value({ approvedLevelId, ksAprRemarks, bttAprRemarks }, { role, levelText }) {
    const own = { [KORVEL_SATHI_RURAL]: ksAprRemarks, [BAF]: bttAprRemarks }[role];
    return levelText(approvedLevelId) || own || undefined;
  },
};

/** The words for how far a record has come, as the server lists them with it. */
export interface WithState extends ListedRecord {
  approvalState?: string | null;
  approvalStateHn?: string | null;
}

/**
 * A record that was opened by itself. Only its list tells how far it has come: a later look would find that to be news.
 */
export const withItsState = <Rec extends object>(
  record: Rec,
  { statusId, approvedLevelId }: WithState,
): Rec & WithState => ({ statusId, approvedLevelId, ...record });

/** How far a record has come, in the words that the server sent with it. Its list of levels has them in Hindi, too. */
export function stateOf(record: WithState, { language, levelText }: ListSituation): string {
  const { approvalState, approvalStateHn, approvedLevelId } = record;
  const isEnglish = language === 'hi' && !!approvalState && !approvalStateHn;
  return (isEnglish && levelText(approvedLevelId)) || inLanguage(language, approvalState, approvalStateHn);
}

/** The same on a card, which has no such line for a record that is still on the phone. */
export const stateOnCard = (record: WithState, at: ListSituation): string | undefined =>
  stateOf(record, at) || undefined;

/** Why a record came back, and how far it has come. */
export const approvalColumns = [rejectReason, approvalStatus, approvedLevel] as const;

/** The last column of a table. It lies out of sight on a phone, so a tap anywhere on the row does the same. */
export const action: Column<ListedRecord> = {
  title: text('Action'),
  value: () => undefined,
  icon: (record) => ('ifaId' in record && record.ifaId === null ? 'plus' : 'edit'),
  tooltip: text('Add'),
  show: inChain,
  width: 0.2,
};

const isApproved = ({ approvedLevelId }: ListedRecord) =>
  Number(approvedLevelId) === ApprovalLevel.FullyApproved;

/** The two tabs of a worker's list. What is approved is only looked at. */
export const approvedTab: Tab<ListedRecord> = {
  title: text('Approved'),
  keep: isApproved,
  without: [rejectReason],
  taps: [{ roles: chainRoles, open: 'view' }],
  closed: true,
};
export const pendingTab: Tab<ListedRecord> = {
  title: text('Pending'),
  keep: (record) => !isApproved(record),
  forApproval: true,
};

/** The records of a chosen period, wherever they stand. */
export const reportTab: Tab<ListedRecord> = { title: text('Report'), period: true };

/** Opens a record that is approved for good, to be read. */
const readApproved: Tap<ListedRecord> = {
  levels: [ApprovalLevel.FullyApproved],
  roles: chainRoles,
  open: 'view',
};

/** A record that a Korvel Sathi entered for a worker is hers to correct until the block has approved it. */
export const ownToCorrect: Tap<ListedRecord> = {
  levels: [ApprovalLevel.ApprovedByKorvelSathi, ApprovalLevel.RejectedByBaf],
  roles: [KORVEL_SATHI_RURAL, KORVEL_SATHI_URBAN],
  when: ({ isWorkForOther }) => isWorkForOther === true,
  open: 'edit',
};

export const alreadyApproved: Tap<ListedRecord> = {
  levels: [ApprovalLevel.FullyApproved],
  say: text('Already Approved'),
};

export const doneBy = {
  KS: text('Approval already done by Korvel Sathi.'),
  BAF: text('Approval already done by BAF.'),
  BTT: text('Approval already done by BTT.'),
  DPC: text('Approval already done by DPC.'),
  DAF: text('Approval already done by DAF.'),
  UCF: text('Approval already done by UCF.'),
  STATE: text('Approval already done by STATE.'),
  ANM: text('Approval already done by ANM/CHO.'),
};

/** Who has approved at each level, as most lists name them. Others differ at the levels 3 to 5. */
export const usualLevels = {
  2: doneBy.KS,
  3: doneBy.BAF,
  4: doneBy.DPC,
  5: doneBy.DAF,
  6: doneBy.STATE,
  7: doneBy.ANM,
};

/** Refuses these roles a record at each of some levels, with that level's message. */
export const refusing = (
  roles: readonly number[],
  messages: Readonly<Record<number, string>>,
): Tap<ListedRecord>[] =>
  Object.entries(messages).map(([level, say]) => ({ roles, levels: [Number(level)], say }));

/** Refuses these roles a partly approved record, with the name of its level. */
export const namingLevel = (roles: readonly number[], levels = partlyApproved): Tap<ListedRecord> => ({
  roles,
  levels,
  say: ({ approvedLevelId }, { levelText }) => levelText(approvedLevelId) || text('Already Approved'),
});

/** Names the level of a record that somebody has approved already, and opens the others: the taps for a new list. */
export const sayLevel: readonly Tap<ListedRecord>[] = [
  alreadyApproved,
  ownToCorrect,
  namingLevel(workersAndSathis),
  { open: 'edit' },
];

/** Says who has approved a record already, and opens the others. */
export const refuseApproved: readonly Tap<ListedRecord>[] = [
  alreadyApproved,
  ownToCorrect,
  ...refusing(workersAndSathis, { ...usualLevels, 3: doneBy.DAF, 4: doneBy.BAF, 5: doneBy.DPC }),
  { open: 'edit' },
];

const someApproved = [...partlyApproved, ApprovalLevel.PendingUcf, ApprovalLevel.FullyApproved];

/** Whether somebody has approved a record. One that a supervisor made may begin with the block, above her own level. */
export const hasApproval = (record: ListedRecord): boolean =>
  isAt(someApproved, record) &&
  (!record.isWorkForOther || !!record.ksAprRemarks || stepOf(record) > ApprovalLevel.ApprovedByKorvelSathi);

/** Asks before a form opens whose save takes the approvals of a record back. */
export const askToChange: Tap<ListedRecord> = {
  when: (record, { approval }) => !approval && record.sync_status !== 0 && hasApproval(record),
  ask: text('This has been approved. If you change it, it must be approved again. Do you want to change it?'),
  open: 'edit',
};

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
  { roles: chainRoles, open: 'edit' },
];
