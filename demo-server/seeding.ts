import { RecordMode } from '@/features/modes';
import { ApprovalLevel, approvers, RoleId, type RecordModeKey } from '@/records/chain';

import { financialYearOf, months, yearId } from './lists';
import { decided, saveRecord } from './records';
import { findUser, supervises } from './rights';
import type { Fields, Row, Store } from './store';

/** How far a record has come: at its first approver, beyond her, at its end, or sent back. */
export type Stage =
  | 'new'
  | 'first'
  | 'approved'
  | 'rejected'
  | 'rejectedByBlock'
  | 'rejectedByDistrict'
  | 'rejectedByState'
  | 'atAnm';
const stages: Stage[] = [
  'new',
  'approved',
  'first',
  'approved',
  'rejected',
  'approved',
  'rejectedByBlock',
  'new',
  'rejectedByDistrict',
  'rejectedByState',
];

/** Where a worker's records belong. */
const placeOf = (worker: Row): Fields => {
  const { stateId, districtId, blockId, blockTypeId, locationTypeId, clusterId, hscHwcId, gpId } = worker;
  const { villageId, wardId, ulbId, uchcId, uphcId, hierarchyTypeId } = worker;
  const area = { stateId, districtId, blockId, blockTypeId, locationTypeId, clusterId, hierarchyTypeId };
  return { ...area, hscHwcId, gpId, villageId, wardId, ulbId, uchcId, uphcId, requestTypeId: 1 };
};

export type Put = (key: RecordModeKey, body: Fields, stage?: Stage) => Row;

/** Enters records as the worker does, and takes the decisions that bring each to its stage. */
export function entering(store: Store, worker: Row): Put {
  const place = placeOf(worker);
  const above = store.all('users').filter((user) => supervises(user, worker) && user.roleId !== RoleId.ANM);
  const first = above.find(
    (user) => approvers[Number(user.roleId)]?.level === ApprovalLevel.PendingKorvelSathi,
  );
  const block = above.find((user) => user !== first);
  const decide = (user: Row | undefined, status: number, remark: string) =>
    user ? decided(user, worker, status, remark) : {};
  const changes: Record<Stage, () => Fields> = {
    new: () => ({}),
    first: () => decide(first, 14, 'Korvel Sathi Approved'),
    approved: () => ({ ...decide(first, 14, 'Korvel Sathi Approved'), approvedLevelId: 8, statusId: 14 }),
    rejected: () => decide(first, 5, 'मोबाइल नंबर फिर से देखें'),
    rejectedByBlock: () => decide(block, 5, 'तारीख सही नहीं है'),
    // Nobody above the block signs in here, but their words come all the same.
    rejectedByDistrict: () => ({ approvedLevelId: 11, statusId: 5, dpcAprRemarks: 'गाँव का नाम फिर से देखें' }),
    rejectedByState: () => ({ approvedLevelId: 13, statusId: 5, stateAprRemarks: 'उम्र फिर से देखें' }),
    atAnm: () => ({ approvedLevelId: 6 }),
  };
  return (key, body, stage = 'new') => {
    const { modeId, modeName } = RecordMode[key];
    const record = saveRecord(store, key, { modeId, modeName, ...place, ...body, id: 0 }, worker);
    return stage === 'new' ? record : store.put(key, { ...record, ...changes[stage]() });
  };
}

export const stageAt = (index: number): Stage => stages[index % stages.length] ?? 'new';

/** The month of a date, as reports name it. */
export const reportMonth = (date: Date): Fields => {
  const { monthName, monthNameHn } = months[date.getMonth()] ?? {};
  const fnYearId = yearId(financialYearOf(date));
  return { fnYearId, year: date.getFullYear(), monthId: date.getMonth() + 1, monthName, monthNameHn };
};

export const userByCode = (store: Store, userCode: string) => findUser(store, userCode) as Row;

export const birthOf = (store: Store, woman: Fields) =>
  store.all('birth').find(({ ecId }) => ecId === woman.ecId);

/** What the later records of a child take from its birth. */
export function patientOf(birth: Row): Fields {
  const { id: childId, familyMbrId, ecId, genderId, casteId, religionId, mobNo } = birth;
  return { childId, familyMbrId, ecId, genderId, casteId, religionId, mobNo };
}
