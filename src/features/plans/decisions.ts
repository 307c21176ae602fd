// What the two approval screens ask and send.
import { t, text } from '@/base/texts';
import { isAt } from '@/lists/chain';
import type { ListedRecord } from '@/lists/declaration';
import { acting, ofUser } from '@/records/acting';
import { ApprovalDecision, ApprovalLevel, type RecordModeEntry } from '@/records/chain';
import { decide } from '@/records/decide';
import type { AnyRecord, DecisionRules, RecordKind, Shown } from '@/records/kinds';
import { dataFrom, defineQuery } from '@/records/queries';
import { withoutDecision } from '@/records/rows';
import { shownIn } from '@/records/shown';
import { api, dataOf, isTurnedDown, listOf, messageOf, statusOf } from '@/server/api';

import { own } from './pickLists';
import type { Id, MonthRecord } from './plan';

export interface Area {
  clusterId: Id;
  hscHwcId: Id;
  gpId: Id;
  villageId: Id;
}
export const wholeBlock: Area = { clusterId: null, hscHwcId: null, gpId: null, villageId: null };

/** The plans or reports of her block, or of a part of it. */
export const getAprApprovalData = defineQuery(async ({ key, modeId }: RecordModeEntry, area: Area) => {
  const { stateId, districtId, blockTypeId, blockId, locationTypeId } = acting().user ?? {};
  const location = {
    stateId,
    districtIds: [districtId],
    blockTypeId,
    blockIds: [blockId],
    locationTypeId,
    hierarchyTypeId: null,
    clusterIds: [area.clusterId],
    hscHwcIds: [area.hscHwcId],
    gpIds: [area.gpId],
    villageIds: [area.villageId],
  };
  const reply = await api.user.getKorvelListByLocation({}, ofUser(), { modes: [modeId], location });
  // The server refuses where there are none.
  if (isTurnedDown(reply) || Number(statusOf(reply)) === 404) return [];
  return (await dataFrom<Record<string, MonthRecord[] | null>>(reply))?.[key.toUpperCase()] ?? [];
}, own);

/** The rows that a month holds under a key. */
export const rowsIn = (month: object, key: string): readonly AnyRecord[] =>
  ((month as AnyRecord)[key] as readonly AnyRecord[] | null | undefined) ?? [];

/** One row of a month, as the approver has it on her screen. */
export const entryIn = (month: Shown, key: string, { id }: { id?: unknown }): Shown =>
  shownIn(month, (one) => rowsIn(one, key).find((row) => String(row.id) === String(id)));

/** Levels at which a task has its decision: none is offered for it any more. */
export const decidedByBlock = [
  ApprovalLevel.FullyApproved,
  ApprovalLevel.RejectedByBaf,
  ApprovalLevel.RejectedByUcf,
];
const isOpen = (row: AnyRecord) => !isAt(decidedByBlock, row);

/**
 * All days of a month as one record, for "Approve all" and "Reject all". Of the ten that she has found open, somebody
 * else may have approved three by now: that is no correction which she has to read first, and the press still decides
 * on the other seven. So the days stand here without their decisions, and the whole is open as long as one of the ten
 * is.
 */
export function allIn(month: Shown, key: string): Shown {
  const found = rowsIn(month.record ?? {}, key).filter(isOpen);
  return shownIn(month, (one) => {
    const rows = rowsIn(one, key);
    const own = rows.filter(({ id }) => found.some((row) => String(row.id) === String(id)));
    const approvedLevelId = own.some(isOpen) ? ApprovalLevel.ApprovedByKorvelSathi : own[0]?.approvedLevelId;
    return { id: one.id, rows: rows.map(withoutDecision), ...(own.length > 0 && { approvedLevelId }) };
  });
}

/** Sends one decision, of which nobody is notified. */
export const decideOn = (
  kind: RecordKind,
  record: ListedRecord,
  approves: boolean,
  rules: DecisionRules<object>,
  reason = '',
) =>
  decide<object>(
    kind,
    record,
    { choice: approves ? 'approve' : 'reject', reason },
    { shown: null, ...rules, notice: () => null },
  );

/** Decides one task, with the remark that she typed. A rejection needs a remark. */
export const updateTaskApproval = (
  kind: RecordKind,
  task: ListedRecord,
  approves: boolean,
  remarks: string,
  shown: Shown | null = null,
) =>
  decideOn(
    kind,
    task,
    approves,
    {
      shown,
      // The keys tell one decision from another: what she has typed is none of them.
      keys: () => ({ regNo: null, hashCode: null, memberId: null }),
      send: (query, body) =>
        api.user.sendFormApproval({}, query, { ...body, aprRemarks: remarks.trim() || null }),
      withoutReason: false,
      success: (_, reply) => messageOf(reply),
    },
    remarks,
  );

/** Decides every task of a month in one request. The server answers with the tasks that it changed. */
export function decideAll(
  kind: RecordKind,
  month: ListedRecord,
  tasks: readonly ListedRecord[],
  approves: boolean,
  shown: Shown | null = null,
) {
  const { modeId } = kind.mode!;
  const serviceDeatilsList = tasks.map(({ id }) => ({
    id,
    hashCode: null,
    modeId,
    aprStatusId: approves ? ApprovalDecision.Approve : ApprovalDecision.Reject,
    aprRemarks: approves ? 'bulk approval' : text('bulk reject'),
  }));
  const approverRoleId = acting().user?.roleId;
  return decideOn(kind, month, approves, {
    shown,
    withoutReason: true,
    send: (query) => api.user.sendBulkApproval({}, query, { modeId, approverRoleId, serviceDeatilsList }),
    success(_, reply) {
      // After a lost answer it is the month as it stands by now.
      if (listOf(reply).length > 0 || 'rows' in (dataOf<AnyRecord>(reply) ?? {}))
        return approves ? t('Bulk Approval done') : t('Bulk Reject done');
      return approves ? t('Bulk Approval already done') : t('No task was changed');
    },
  });
}
