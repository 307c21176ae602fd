// The checklist as the server keeps it, and the families and members for whom it is filled in.
import { text } from '@/base/texts';
import { without, type Id } from '@/base/values';
import { sameId } from '@/components/pickers/items';
import type { ListedRecord } from '@/lists/declaration';
import { ofUser } from '@/records/acting';
import { isAlike, isNothing } from '@/records/alike';
import { ApprovalLevel, RecordStatus, supervisorRoles } from '@/records/chain';
import { defineServerKind, type RecordKind } from '@/records/kinds';
import { shownList } from '@/records/lists';
import type { PendingSource } from '@/records/pending';
import { defineQuery, listFrom } from '@/records/queries';
import { dayOf } from '@/records/rows';
import { api, dataOf, isOk, listOf, messageOf } from '@/server/api';

import { asSent, scoreNames, type AnswerRow, type Flag } from './answerRows';
import type { FixedRecord } from './fixedRecord';
import { cbacMode } from './modes';

/** What a family, a member and a record tell of the person who is screened. */
export interface Person extends ListedRecord {
  familyId?: Id;
  familyMbrId?: Id;
  name?: string | null;
  beneficiaryName?: string | null;
  bnfName?: string | null;
  isHof?: Flag;
  aadharNo?: Id;
  mobNo?: Id;
  dob?: string | null;
  age?: Id;
  genderId?: Id;
  genderType?: string | null;
  genderTypeHn?: string | null;
}

export interface CbacFamily extends Person {
  familyMbrIdInt?: Id;
  totalMbrCounts?: number | null;
  regNo?: Id;
  villageName?: string | null;
  vhsncName?: string | null;
}

export interface CbacMember extends Person {
  familyHeadName?: string | null;
}

export const placeKeys = [
  'blockId',
  'clusterId',
  'hierarchyTypeId',
  'districtId',
  'locationTypeId',
  'blockTypeId',
  'hscHwcId',
  'gpId',
  'villageId',
  'uphcId',
  'wardId',
  'stateId',
] as const;

export interface CbacRecord extends Person, Partial<Record<(typeof placeKeys)[number], Id>> {
  cbacNo?: Id;
  /** The first record of the series that a follow-up belongs to. */
  cbacId?: Id;
  isFollowup?: boolean | null;
  visitNo?: Id;
  korvelId?: Id;
  visitDate?: string | null;
  followupDate?: string | null;
  fnYearId?: Id;
  monthId?: Id;
  isStateHltInsScheme?: Flag;
  schemeName?: string | null;
  isDisability?: Flag;
  disability?: string | null;
  partAScore?: number | null;
  partBScore?: number | null;
  partCScore?: number | null;
  partDScore?: number | null;
  totalScore?: number | null;
  approvalState?: string | null;
  approvalStateHn?: string | null;
  cbacDetailsList?: readonly AnswerRow[] | null;
}

declare module '@/server/requests' {
  interface Bodies {
    saveCbacFamilyReg: Partial<CbacRecord> | FixedRecord;
  }
}

const merging: Partial<RecordKind<CbacRecord>> = {
  echo: ({ cbacDetailsList }) => (cbacDetailsList ? { cbacDetailsList: cbacDetailsList.map(asSent) } : {}),
  // The server has several lists of the questions, which may number them differently: a row is known by its own id.
  rows: { cbacDetailsList: 'id' },
  workedOut: ['age', 'selectedID', 'score', ...scoreNames],
  together: [
    ['visitDate', 'fnYearId', 'monthId'],
    ['dob', 'age'],
    [
      ...['cbacDetailsList', 'cbacDetailsList.answer', 'cbacDetailsList.selectedID', 'cbacDetailsList.score'],
      ...scoreNames,
    ],
    ['isStateHltInsScheme', 'schemeName'],
    ['isDisability', 'disability'],
  ],
};

/** The checklist with its answers. Its request is made by the screen, which knows the questions: `checklistBody`. */
export const cbacChecklist = defineServerKind<object>({
  entity: 'cbac',
  title: text('CBAC Form'),
  mode: cbacMode,
  // The name stays on the phone, where it tells whose checklist waits.
  save: (query, body) => api.user.saveCbacFamilyReg({}, query, without(body as CbacRecord, ['bnfName'])),
  list: api.master.getAllCBACByVillage,
  ...(merging as object),
  identity: () => ['familyMbrId', 'dob', 'genderId', 'visitDate'] as never[],
  form: 'CBACEditPage',
  reopened: (memberData) => ({ memberData, isEditCbac: true }),
  called(record) {
    const { bnfName, visitDate } = record as CbacRecord;
    return [bnfName, dayOf(visitDate)].filter(Boolean).join(' · ');
  },
  success: (_, reply) => messageOf(reply),
  decision: { keys: () => ({}), roles: supervisorRoles },
});

/** Whether a checklist is about this person. Relatives share the number of their family, and often a day of birth. */
export const isChecklistOf = (
  record: CbacRecord,
  { familyMbrId, beneficiaryName, name, dob }: Person,
): boolean =>
  sameId(record.familyMbrId, familyMbrId) &&
  (record.bnfName ? isAlike(record.bnfName, beneficiaryName ?? name) : !!dob && isAlike(record.dob, dob));

export const cbacRecordsOf: PendingSource = ({ userCode }) =>
  listFrom(api.master.getAllCBACByVillage({ userCode }));

export const myRecords = defineQuery(() =>
  shownList(cbacChecklist, listFrom<CbacRecord>(api.master.getAllCBACByVillage(ofUser()))),
);

export const myFamilies = defineQuery(() => listFrom<CbacFamily>(api.user.getCbacFamilyListById(ofUser())));

export const myApprovedFamilies = defineQuery(async () =>
  (await listFrom<CbacFamily>(api.user.getCbacFamilyDetailsList(ofUser()))).filter(
    ({ approvedLevelId, statusId }) =>
      Number(approvedLevelId) === ApprovalLevel.FullyApproved && Number(statusId) === RecordStatus.Approved,
  ),
);

const SCREENED_FROM = 30;

export const adultsOf = defineQuery(async (familyMbrIdInt: number | string) =>
  (await listFrom<CbacMember>(api.user.getCbacHeadMemberList(familyMbrIdInt))).filter(
    ({ age }) => Number(age) >= SCREENED_FROM,
  ),
);

/** A member with what the list of a family leaves out. Without a network she types it. */
export async function withIdentity<One extends Person>(member: One): Promise<One> {
  const { id } = member;
  const reply = id ? await api.user.getMemberDetailsById(Number(id)) : undefined;
  const { aadharNo, mobNo, dob, genderId } = listOf<Person>(reply ?? null)[0] ?? {};
  return {
    ...member,
    aadharNo: member.aadharNo ?? aadharNo,
    mobNo: member.mobNo ?? mobNo,
    dob: member.dob ?? dob,
    genderId: member.genderId ?? genderId,
  };
}

/** The visit from which a follow-up goes on: the one that the server names, or else the listed one. */
export async function lastVisitOf(record: CbacRecord): Promise<CbacRecord> {
  const reply = await api.user.getFollowUpByCBACId(record.id ?? 0, ofUser());
  const named = isOk(reply) ? dataOf<CbacRecord>(reply) : undefined;
  return named && !Array.isArray(named) && Object.keys(named).length > 0 ? named : record;
}

/**
 * The last visit to a member who was screened already: she gets a further one, not a first one once more. Where two of a
 * family have one name, the list does not tell whose it is.
 */
export async function lastVisitTo(
  member: CbacMember,
  family: readonly CbacMember[],
): Promise<CbacRecord | undefined> {
  if (isNothing(member.approvedLevelId)) return undefined;
  const records = await myRecords()
    .load()
    .catch(() => []);
  const hers = records.find((record) => record.id && isChecklistOf(record, member));
  const isSure = hers && family.filter((one) => isChecklistOf(hers, one)).length === 1;
  return isSure ? lastVisitOf(hers).catch(() => hers) : undefined;
}
