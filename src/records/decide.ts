import { t } from '@/base/texts';
import { api, dataOf, isOk, messageOf } from '@/server/api';

import { acting } from './acting';
import { getGlobalToken, Notification } from './approvalNotification';
import { ApprovalDecision, approveRemark, RecordMode, type ApprovalRequest } from './chain';
import type { AnyRecord, Notice, RecordKind } from './kinds';
import type { Outcome } from './save';

export interface Decision {
  choice?: 'approve' | 'reject';
  reason: string;
}

type Id = string | number | null | undefined;

const sending = new Set<string>();

/**
 * Approves or rejects a worker's record. Nothing of the record itself is saved, and nothing waits for the
 * network: the approver must know at once whether her decision stands.
 */
export async function decide<Rec extends object>(
  kind: RecordKind<Rec>,
  record: Rec,
  { choice, reason }: Decision,
): Promise<Outcome> {
  const refused = (message: string): Outcome => ({ state: 'refused', message });
  const { user, worker } = acting();
  if (!user || !kind.mode) return refused(t('Please sign in again.'));
  if (!choice) return refused(t('Please select approve or reject and Submit'));
  const approved = choice === 'approve';
  const typed = reason.trim();
  if (!approved && !typed) return refused(t('Please Enter Reject Reason'));

  const { id, regNo, hashCode, familyMbrId, memberId } = record as AnyRecord & Record<string, Id>;
  const { member, approveCode = ApprovalDecision.Approve, remark, notice } = kind.decision ?? {};
  const role = Number(user.roleId);
  const request: ApprovalRequest = {
    id: Number(id),
    regNo,
    hashCode: hashCode ? String(hashCode) : null,
    ...(member === 'memberId' ? { memberId } : { familyMbrId }),
    modeId: RecordMode[kind.mode].modeId,
    aprRemarks: remark?.(approved, typed, role) ?? (approved ? approveRemark(role) : typed),
    aprStatusId: approved ? approveCode : ApprovalDecision.Reject,
    approverRoleId: role,
  };

  const name = `${kind.mode}/${id}`;
  if (sending.has(name)) return refused(t('This decision is already being sent.'));
  sending.add(name);
  try {
    const reply = await api.user.sendFormApproval({}, { userCode: user.userCode }, request);
    if (!isOk(reply)) return refused(messageOf(reply));
    const data = dataOf<AnyRecord & { approvalLevelState?: string }>(reply);
    const news: Notice | null = notice ? notice(record, approved) : {};
    if (worker?.userId && news) {
      const { title, body } = news;
      const told = title ? { approvalLevelState: title } : data;
      void getGlobalToken(worker.userId).then((token) =>
        Notification(record, token, request.aprStatusId, told, body),
      );
    }
    const message = approved ? t('Record approved successfully') : t('Record rejected successfully');
    return { state: 'sent', message, record: data };
  } finally {
    sending.delete(name);
  }
}
