import { t, text } from '@/base/texts';
import { withOnly, type Id } from '@/base/values';
import type { ListedRecord } from '@/lists/declaration';
import { acting } from '@/records/acting';
import { blockRoles, isSupervisor, RoleId, supervisorRoles } from '@/records/chain';
import { defineKind } from '@/records/kinds';
import { listFrom } from '@/records/queries';
import { api } from '@/server/api';
import { VHSNC_PROFILE_MANAGEMENT_LIST } from '@/store/names';

import { vhsncMode } from './modes';

type Text = string | null;

export interface Member {
  /** Absent for a member who was added on the phone. */
  id?: number;
  mbrName: string;
  /** A number when she was added, a text once she was edited. */
  mbrMob: string | number | null;
  mbrGenderId: Id;
  currentDesignationId: Id;
  isDeleted?: boolean;
}

/** A village health committee: three office bearers and further members. */
export interface Committee extends ListedRecord {
  hashCode: Text;
  stateId: Id;
  blockId: Id;
  clusterId: Id;
  districtId: Id;
  blockTypeId: Id;
  locationTypeId: Id;
  hierarchyTypeId: number;
  hscHwcId: Id;
  gpId: Id;
  modeId: number;
  modeName: Text;
  vhsncName: Text;
  villageId: Id;
  /** The years in which it was constituted and reconstituted. */
  vhsncCons: Text;
  vhsncRecos: Text;
  presName: Text;
  presMob: Id;
  presGenderId: Id;
  secName: Text;
  secretryDesignation: Text;
  secMob: Id;
  desigId: Id;
  secGenderId: Id;
  treasName: Text;
  treasurerDesignation: Text;
  treasMob: Id;
  treasGenderId: Id;
  vhsncMemberList: readonly Member[];
  /** The calendar year, not a user's id. */
  createdBy: number;
  workForUserCode: Text;
  requestTypeId: number;
  workingReasonOnbehalfOthers: Text;
  motherName: string;
  fatherName: string;
  /** The village's name for the list on this phone; never sent. */
  villageName?: Text;
  villageNameHn?: Text;
}

/** Every key of the request, for a new committee or an opened one. */
export function VHSNCRegistrationFormInitialValues(opened?: Partial<Committee>): Committee {
  const { user } = acting();
  return {
    id: opened?.id ?? 0,
    hashCode: opened?.hashCode ?? null,
    stateId: opened?.stateId || user?.stateId || null,
    blockId: opened?.blockId || user?.blockId || null,
    clusterId: opened?.clusterId || user?.clusterId || null,
    districtId: opened?.districtId || user?.districtId || null,
    blockTypeId: opened?.blockTypeId || user?.blockTypeId || null,
    locationTypeId: opened?.locationTypeId || user?.locationTypeId || null,
    hierarchyTypeId: 8,
    hscHwcId: opened?.hscHwcId || user?.hscHwcId || null,
    gpId: opened?.gpId || user?.gpId || null,
    modeId: vhsncMode.modeId,
    modeName: vhsncMode.modeName,
    vhsncName: opened?.vhsncName ?? null,
    villageId: opened?.villageId ?? null,
    vhsncCons: opened?.vhsncCons ?? null,
    vhsncRecos: opened?.vhsncRecos ?? null,
    presName: opened?.presName ?? null,
    presMob: opened?.presMob ?? null,
    presGenderId: opened?.presGenderId ?? null,
    secName: opened?.secName ?? null,
    secretryDesignation: opened?.secretryDesignation ?? null,
    secMob: opened?.secMob ?? null,
    desigId: opened?.desigId ?? null,
    secGenderId: opened?.secGenderId ?? null,
    treasName: opened?.treasName ?? null,
    treasurerDesignation: opened?.treasurerDesignation ?? null,
    treasMob: opened?.treasMob ?? null,
    treasGenderId: opened?.treasGenderId ?? null,
    vhsncMemberList: opened?.vhsncMemberList ?? [],
    isWorkForOther: true,
    createdBy: new Date().getFullYear(),
    workForUserCode: user?.userCode ?? null,
    requestTypeId: 2,
    workingReasonOnbehalfOthers:
      opened?.workingReasonOnbehalfOthers ??
      (isSupervisor(user?.roleId) ? null : 'due to approval flow no reason'),
    motherName: 'NA',
    fatherName: 'NA',
  };
}

declare module '@/server/requests' {
  interface Bodies {
    saveVhsncReg: Partial<Committee>;
  }
}

export const vhsnc = defineKind<Committee>({
  title: text('VHSNC Profile Management'),
  entity: 'VhsncRegistration',
  listName: VHSNC_PROFILE_MANAGEMENT_LIST,
  mode: vhsncMode,
  form: 'VHSNCRegistartionScreen',
  // The row keeps the village's name and the level for the list; the server is sent neither.
  save: (query, body) =>
    api.user.saveVhsncReg({}, query, withOnly(body, Object.keys(VHSNCRegistrationFormInitialValues()))),
  list: api.user.getVhsncListById,
  anyStatus: true,
  body: (values) => ({ ...values, isWorkForOther: true, workForUserCode: acting().user?.userCode }),
  fixed: ['hierarchyTypeId', 'motherName', 'fatherName'],
  rows: { vhsncMemberList: 'id' },
  keepsRows: ['vhsncMemberList'],
  identity: ['vhsncName', 'villageId'],
  keptMessage: (isEdit) => (isEdit ? t('Offline Record Upated successfully') : undefined),
  called: ({ vhsncName }) => vhsncName,
  decision: {
    roles: blockRoles,
    keys: () => ({}),
    remark: (approved, reason) => (approved ? 'BAF Approved' : reason),
    notice: () => null,
  },
  roles: [RoleId.KORVEL_URBAN, ...supervisorRoles],
  own: true,
});

/** The phone keeps the signed-in user's committees only: the hub requests another's, the newest first. */
export async function committeesOf({ userCode }: { userCode: string }): Promise<Committee[]> {
  const all = await listFrom<Committee>(api.user.getVhsncListById({ userCode }), { refusedIsEmpty: true });
  return [...all].sort((one, other) => Number(other.id) - Number(one.id));
}

/** The most members beside the three office bearers. Those marked as deleted count, too. */
export const MOST_MEMBERS = 18;

/** The list with a member as the dialog gave her back: a new one, or the one at this place. */
export function handleSave(members: readonly Member[], typed: Member, place?: number): Member[] {
  const { mbrName, mbrGenderId, currentDesignationId } = typed;
  const mobile = String(typed.mbrMob ?? '');
  if (place === undefined) {
    return [
      ...members,
      { mbrName, mbrMob: mobile ? Number(mobile) : null, mbrGenderId, currentDesignationId },
    ];
  }
  return members.map((member, at) =>
    at === place ? { ...member, mbrName, mbrMob: mobile, mbrGenderId, currentDesignationId } : member,
  );
}

/** The list without one member. Of a committee that the server has, it must be told who has left. */
export const withoutMember = (members: readonly Member[], place: number, isStored: boolean): Member[] =>
  members.flatMap((member, at) => (at !== place ? member : isStored ? { ...member, isDeleted: true } : []));
