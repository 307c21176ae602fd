import { t } from '@/base/texts';
import type { Id } from '@/base/values';
import type { ListedRecord } from '@/lists/declaration';
import { whoseNow } from '@/records/acting';
import { isPhoneKey } from '@/records/needs';
import { readRecord } from '@/records/rows';
import { api, isOffline, isOk, listOf, messageOf, type ApiReply } from '@/server/api';
import { byKey, rowWith } from '@/store/road';

import { family, type Family } from '../families/family';

import { day, pick, placeOf, reasonOf } from './bodies';
import type { SurveyRow } from './record';

export interface Member extends ListedRecord {
  familyId: Id;
  familyMbrId?: Id;
  isHof: boolean;
  name: string | null;
  mobNo: string | number | null;
  aadharNo: string | null;
  genderId: Id;
  dob: string | null;
  workingReasonOnbehalfOthers: string | null;
  requestLogId?: number;
  requestTypeId?: number;
  entry_date?: null;
  updateCount?: null;
  // Keys that only the server's list has.
  memberId?: Id;
  beneficiaryName?: string | null;
  familyHeadName?: string | null;
  genderType?: string | null;
  genderTypeHn?: string | null;
  surveyDate?: string | null;
  diseaseName?: string | null;
  diseaseNameHn?: string | null;
  isCured?: boolean | null;
  homeSurveyDiseaseList?: readonly SurveyRow[] | null;
  /** The key of the row of somebody whom the server lists without an id, as her profile was never saved. */
  standInKey?: number;
}

/** The key by which a member's surveys name her: her id, or her row's key while the server has none for her. */
export const keyOfMember = ({ id, rowKey, standInKey }: Member): number | undefined =>
  Number(id) || (!standInKey && isPhoneKey(rowKey) ? rowKey : undefined);

/** A member's name. A head often comes without a profile, and then under the name that the family gives. */
export const nameOfMember = (member: Member): string | null =>
  (!member.id && member.isHof && !member.familyMbrId && member.standInKey
    ? member.familyHeadName
    : undefined) ??
  member.name ??
  member.beneficiaryName ??
  null;

/** The members of a family, the head first. A profile that was saved takes the place of the bare entry. */
export function membersShown<One extends Member>(held: readonly One[]): One[] {
  const saved = held.filter(keyOfMember);
  const isSaved = ({ isHof, familyMbrId }: Member) =>
    saved.some((one) => (isHof ? one.isHof : !!familyMbrId && one.familyMbrId === familyMbrId));
  return held
    .filter((one) => keyOfMember(one) || !isSaved(one))
    .sort(
      (one, other) =>
        Number(!!other.isHof) - Number(!!one.isHof) || byKey(Number(one.rowKey), Number(other.rowKey)),
    );
}

/**
 * The list of members tells their village alone. What lies around it is the family's, wherever the worker is by now.
 */
const around = (home: object): object =>
  Object.fromEntries(
    Object.entries(pick(home, ['clusterId', 'hscHwcId', 'gpId'])).filter(([, place]) => !!place),
  );

/** A member without a profile, as the form begins. The family's Aadhaar and mobile numbers are its head's alone. */
export const fromFamily = (member: Member, home: Family): Member => ({
  ...around(home),
  ...member,
  name: nameOfMember(member),
  ...(member.isHof && { aadharNo: home.aadharNo ?? null, mobNo: home.mobNo }),
});

const detailKeys = ['aadharNo', 'mobNo', 'dob', 'familyMbrId', 'genderId', 'workingReasonOnbehalfOthers'];

interface Found {
  member: Member;
  problem?: string;
  failure?: ApiReply;
}

/** A member as a form opens her: with her details, and with the places of her family. */
export async function withDetails(member: Member): Promise<Found> {
  const whose = whoseNow(family);
  const found = await detailsOf(member);
  const row = await rowWith(family, 'familyMbrId', String(member.familyId), whose);
  return { ...found, member: { ...around(readRecord(row?.json ?? null) ?? {}), ...found.member } };
}

/** A member with the details that the server's list leaves out. One who waits on the phone has them, and newer. */
export async function detailsOf(member: Member): Promise<Found> {
  if (!member.id || member.sync_status === 0) return { member };
  const reply = await api.user.getMemberDetailsById(member.id);
  if (isOffline(reply)) {
    const problem = t(
      'There is no network: earlier surveys of this member may be missing here. You can go on.',
    );
    return { member, problem, failure: reply };
  }
  if (!isOk(reply)) return { member, problem: messageOf(reply), failure: reply };
  // The server may leave out what is blank.
  const blank = Object.fromEntries(detailKeys.map((name) => [name, null]));
  return { member: { ...blank, ...member, ...pick(listOf(reply)[0] ?? {}, detailKeys) } };
}

export const savedText = (isNew: boolean): string =>
  isNew ? t('Record Saved Successfully') : t('Record Updated Successfully');

/** The values with which the form opens, for a new member of a family or an opened one. */
export const startOfMember = (familyId: Id, opened?: Member): Member => ({
  id: opened ? (opened.id ?? null) : 0,
  familyId: opened?.familyId ?? familyId,
  ...(opened && { familyMbrId: opened.familyMbrId }),
  isHof: opened?.isHof ?? false,
  name: opened?.name ?? opened?.beneficiaryName ?? null,
  mobNo: opened?.mobNo || null,
  aadharNo: opened?.aadharNo ?? null,
  genderId: opened?.genderId || null,
  dob: day(opened?.dob ?? null),
  ...placeOf(opened),
  workingReasonOnbehalfOthers: reasonOf(opened),
  requestLogId: 0,
  requestTypeId: 1,
  entry_date: null,
  updateCount: null,
});
