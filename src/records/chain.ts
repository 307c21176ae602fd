/**
 * The approval chain: who enters records, who decides on them, and how a record tells where it stands.
 * Data and plain functions only, so that the app, its tests and the demo server share them.
 */

import { isKorvelSathi, RoleId } from '@/base/roles';
import type { ScreenName } from '@/base/screens';

export * from '@/base/roles';

/** The `formId` of the tile that leads to the approval hub. A list that is opened with it starts no new record. */
export const APPROVAL_TILE = 33;

/** `approvedLevelId` of a record. The server numbers and moves the levels; 3, 4, 5 and 7 have no step of their own. */
export const ApprovalLevel = {
  PendingKorvelSathi: 1,
  ApprovedByKorvelSathi: 2,
  PendingAnm: 6,
  FullyApproved: 8,
  RejectedByKorvelSathi: 9,
  RejectedByBaf: 10,
  PendingUcf: 16,
  RejectedByUcf: 17,
  NotFilled: 18,
} as const;

/** `statusId` of a record. */
export const RecordStatus = { Planned: 3, Rejected: 5, InChain: 13, Approved: 14 } as const;

/** `aprStatusId` of a decision. The profile of an ANM is approved with a code of its own. */
export const ApprovalDecision = { Reject: 5, ApproveAnm: 13, Approve: 14 } as const;

/** One line of the approval hub: a kind of record of one worker, and how many wait for the approver. */
export interface ApprovalCountRow {
  /** The key of the kind. Its mode is not enough: home surveys share theirs with those of the diarrhoea campaign. */
  kind: ApprovedKey;
  /** An English wording, translated when it is drawn. */
  title: string;
  /** Left out where the server gave no number. */
  total?: number;
  pending?: number;
  mode: number;
}

const householdToMeeting = [
  'family',
  'eligibleCouple',
  'ecTracking',
  'pregnantWoman',
  'anc',
  'delivery',
  'birth',
  'death',
  'childVaccination',
  'pla',
] as const;
const visitsToWellness = ['homeVisit', 'homeSurvey', 'otherMeeting', 'diaryMeeting', 'wellness'] as const;
const ofBlock = [...householdToMeeting, 'hbyc', 'hbnc', ...visitsToWellness, 'vhsnc', 'incentive'] as const;

/** The kinds of record on which each role decides, in the order of her rows in the approval hub. */
export const ApprovalRowOrder = {
  korvelSathi: [
    ...householdToMeeting,
    ...visitsToWellness,
    'incentive',
    'cbac',
    'mtc',
    'ndd',
    'maa',
    'amb',
    'orsCampaign',
  ],
  baf: [...ofBlock, 'cbac', 'mtc', 'ndd', 'maa', 'amb', 'orsCampaign'],
  ucf: [...ofBlock, 'mtc', 'ndd', 'maa', 'cbac', 'amb', 'orsCampaign'],
  anm: ['birth', 'childVaccination', 'mtc'],
} as const;

/** A kind of record with a row in the approval hub. */
type ApprovedKey = (typeof ApprovalRowOrder)[keyof typeof ApprovalRowOrder][number];

/** A kind of record without a row in the approval hub: it is decided on elsewhere, or by nobody. */
type OtherKey =
  | 'anmProfile'
  | 'apr'
  | 'assessment'
  | 'bafProfile'
  | 'familyDiseases'
  | 'familyMember'
  | 'grievance'
  | 'korvelSathiProfile'
  | 'mpr'
  | 'profile'
  | 'training';

export type RecordModeKey = ApprovedKey | OtherKey;

/** How the server and the approval hub know a kind of record. The feature declares it in its `modes.ts`. */
export interface RecordModeEntry<Key extends RecordModeKey = RecordModeKey> {
  key: Key;
  /** The server's number of the kind, and its name for it. */
  modeId: number;
  modeName: string | null;
  /**
   * Where the server's reply holds the counts of this kind: the records object, and the status object within it. Null
   * where nobody has told the name: the hub then shows the kind without a number.
   */
  counts?: readonly [records: string, status: string] | null;
  approval?: HubRow;
}

/** The row of the approval hub that counts the records of a kind, and opens those that wait. */
export interface HubRow {
  /** An English wording, marked with `text()`. */
  title: string;
  /** The list that shows the records which wait. It is opened with `approval: true` and the records as `formData`. */
  list: ScreenName;
  /** The `formId` of that list when the hub opens it. Lists read it by `isFromHub`; a `RecordsScreen` needs none. */
  formId?: number;
}

type InHub = Required<Pick<RecordModeEntry, 'counts' | 'approval'>>;

/** Declares the mode of a kind. A kind that `ApprovalRowOrder` names needs `counts` and `approval`. */
export const defineMode = <Key extends RecordModeKey>(
  mode: RecordModeEntry<Key> & (Key extends ApprovedKey ? InHub : object),
) => mode;

/** Whether a list was opened as the hub opens that of this kind: with the records that wait. */
export const isFromHub = ({ approval }: Pick<RecordModeEntry, 'approval'> = {}, formId?: number): boolean =>
  !!formId && formId === approval?.formId;

/** The modes of all kinds, each under its key. */
export type RecordModes = { readonly [Key in RecordModeKey]: RecordModeEntry<Key> } & {
  readonly [Key in ApprovedKey]: InHub;
};

interface Approver {
  /** The level at which records wait for this role. */
  level: number;
  /** The key of this role's share in a status object of the count reply. */
  share: string;
  /** The navigator that holds this role's approval screens. */
  stack: 'Auth' | 'settingScreenStack';
  rows: readonly ApprovedKey[];
}

const korvelSathi: Approver = {
  level: ApprovalLevel.PendingKorvelSathi,
  share: 'ksathi',
  stack: 'settingScreenStack',
  rows: ApprovalRowOrder.korvelSathi,
};

export const approvers: Readonly<Partial<Record<number, Approver>>> = {
  [RoleId.KORVEL_SATHI_RURAL]: korvelSathi,
  [RoleId.KORVEL_SATHI_URBAN]: korvelSathi,
  [RoleId.BAF]: {
    level: ApprovalLevel.ApprovedByKorvelSathi,
    share: 'baf',
    stack: 'Auth',
    rows: ApprovalRowOrder.baf,
  },
  [RoleId.UCF]: {
    level: ApprovalLevel.PendingUcf,
    share: 'ucf',
    stack: 'Auth',
    rows: ApprovalRowOrder.ucf,
  },
  [RoleId.ANM]: {
    level: ApprovalLevel.PendingAnm,
    share: 'anm',
    stack: 'settingScreenStack',
    rows: ApprovalRowOrder.anm,
  },
};

/**
 * Whether a record waits for the block from the first. The Korvel Sathi does not decide on every kind, nor on what is
 * her own.
 */
export const beginsWithBlock = (kind: RecordModeKey | undefined, ownersRole: unknown): boolean =>
  isKorvelSathi(ownersRole) ||
  (!!kind && kind !== 'profile' && !korvelSathi.rows.some((row) => row === kind));

/** How far a record has come in its chain; 0 while it is rejected or not entered. A town's UCF stands for the BAF. */
export function stepOf({ approvedLevelId }: ChainFields): number {
  const level = Number(approvedLevelId) || 0;
  if (level === ApprovalLevel.PendingUcf) return ApprovalLevel.ApprovedByKorvelSathi;
  return level <= ApprovalLevel.FullyApproved ? level : 0;
}

export const approvalStack = (roleId: number) => approvers[roleId]?.stack ?? 'settingScreenStack';

/** What a record tells about its place in the chain; some lists carry the numbers as texts. */
export interface ChainFields {
  statusId?: number | string | null;
  approvedLevelId?: number | string | null;
  isHVMissed?: boolean | null;
  isDiarrhoeaCamp?: boolean | null;
}

/** Whether a record of this kind waits for the decision of this role. */
export function isPendingFor(roleId: number, kind: RecordModeKey, record: ChainFields): boolean {
  const approver = approvers[roleId];
  if (!approver || Number(record.statusId) !== RecordStatus.InChain) return false;
  if (kind === 'homeVisit' && record.isHVMissed !== false) return false;
  if (kind === 'orsCampaign' && record.isDiarrhoeaCamp !== true) return false;
  if (kind === 'homeSurvey' && record.isDiarrhoeaCamp === true) return false;
  const level = Number(record.approvedLevelId);
  // Births of an urban area may also wait for its supervisor at the rural level.
  const alsoRural =
    roleId === RoleId.UCF && kind === 'birth' && level === ApprovalLevel.ApprovedByKorvelSathi;
  return level === approver.level || alsoRural;
}

/** The remark that an approval carries; a rejection carries the typed reason. */
export function approveRemark(roleId: number): string {
  if (isKorvelSathi(roleId)) return 'Korvel Sathi Approved';
  return roleId === RoleId.UCF ? 'UCF Approved' : 'BTT Approved';
}

/** The `remark` of a kind on which the approval of one role reads otherwise. */
export const remarkOf =
  (roleId: number, remark: string) =>
  (approved: boolean, reason: string, role: number): string => {
    if (!approved) return reason;
    return role === roleId ? remark : approveRemark(role);
  };

/** A line of the server's approval matrix: which levels approve a kind of record. */
interface ApprovalMatrixRow {
  modeId?: number | string;
  ks1stLevel?: boolean;
  anm2ndLevel?: boolean;
  btt3rdLevel?: boolean;
}

const levelIn: Readonly<Partial<Record<number, Exclude<keyof ApprovalMatrixRow, 'modeId'>>>> = {
  [RoleId.BAF]: 'btt3rdLevel',
  [RoleId.KORVEL_SATHI_RURAL]: 'ks1stLevel',
  [RoleId.ANM]: 'anm2ndLevel',
};
const outsideMatrix = [12, 19, 21];
const LAST_IN_MATRIX = 23;

/**
 * Whether the matrix names a role among those that approve a kind; without a matrix it names nobody. No caller in the
 * app: `ApprovalRowOrder` says who decides on what, and `isPendingFor` on which record.
 */
export function checkApprovalEligibilityStatus(
  _loginData: unknown,
  matrix: readonly ApprovalMatrixRow[],
  modeId: number,
  roleId: number,
): boolean {
  const level = levelIn[roleId];
  if (!level || modeId > LAST_IN_MATRIX || outsideMatrix.includes(modeId)) return false;
  return matrix.find((row) => Number(row.modeId) === modeId)?.[level] === true;
}

/** The field in which each level that rejects a record leaves its remark. */
const remarks = {
  9: 'ksAprRemarks',
  10: 'bttAprRemarks',
  11: 'dpcAprRemarks',
  12: 'sttAprRemarks',
  13: 'stateAprRemarks',
  14: 'stateAprRemarks',
  15: 'stateAprRemarks',
  17: 'bttAprRemarks',
} as const;

/** Whether a record has come back to whoever entered it, to be corrected. */
export const isRejected = ({ statusId, approvedLevelId }: ChainFields): boolean =>
  Number(statusId) === RecordStatus.Rejected || Number(approvedLevelId) in remarks;

/** Whether nobody has to decide on a record any more, or on a row that is decided on by itself. */
export const isDecided = (record: ChainFields): boolean =>
  stepOf(record) === ApprovalLevel.FullyApproved || isRejected(record);

/** Whether a record waits for the decision of this role no more. */
export const isDecidedFor = (roleId: number, record: ChainFields): boolean =>
  isRejected(record) || stepOf(record) > stepOf({ approvedLevelId: approvers[roleId]?.level });

/**
 * The remarks that approvers have left on a record. Some lists have one field for the reason of whoever rejected it.
 */
export type Remarks = {
  [Remark in (typeof remarks)[keyof typeof remarks] | 'rejectReason']?: string | null;
};

export const remarkNames: readonly string[] = [...new Set(Object.values(remarks))];

/**
 * Why a record came back, in the words of who rejected it; nothing while it is not rejected. A correction that the
 * phone still holds names the reason of the record that it corrects.
 */
export function rejectRemark(
  record: ChainFields & Remarks & { returnedFor?: string },
): string | null | undefined {
  const remark = remarks[Number(record.approvedLevelId) as keyof typeof remarks];
  // The record may have come back once more since she corrected it.
  const words = record.returnedFor || (remark && (record[remark] || record.rejectReason));
  // Some reports begin the reason with who rejected them, and some have that alone in its place, or how it was done.
  // The app says who it was beside it, in her language.
  return words?.replace(/^(BTT Rejected *: *(?=\S)|((BTT|BAF) )?Rejected$|bulk reject$)/i, '');
}
