import { publish } from '@/base/events';
import { t } from '@/base/texts';
import { api, dataOf, isOk, messageOf } from '@/server/api';

import { acting } from './acting';
import { getGlobalToken, Notification } from './approvalNotification';
import { ApprovalDecision, approveRemark, RecordMode } from './chain';
import type { RecordKind, AnyRecord, DecisionRules, Notice } from './kinds';
import type { Outcome } from './request';
import { saveAtOnce } from './saveAtOnce';

export interface Decision {
  choice?: 'approve' | 'reject';
  reason: string;
}

const usualKeys = ({ regNo, hashCode, familyMbrId, memberId }: AnyRecord, member?: 'memberId') => ({
  regNo,
  hashCode: hashCode ? String(hashCode) : null,
  ...(member ? { memberId } : { familyMbrId }),
});

const sending = new Set<string>();

/**
 * Approves or rejects a worker's record. Nothing waits for the network: the approver must know at once whether
 * her decision stands. `rules` are a screen's own, laid over those of the kind.
 */
export async function decide<Rec extends object>(
  kind: RecordKind<Rec>,
  record: Rec,
  { choice, reason }: Decision,
  rules?: DecisionRules<Rec>,
): Promise<Outcome> {
  const refused = (message: string): Outcome => ({ state: 'refused', message });
  const { user, worker } = acting();
  if (!user || !kind.mode) return refused(t('Please sign in again.'));
  if (!choice) return refused(t('Please select approve or reject and Submit'));
  const approved = choice === 'approve';
  const typed = reason.trim();
  const own = { ...kind.decision, ...rules };
  if (!approved && !typed && !own.withoutReason) return refused(t('Please Enter Reject Reason'));

  const { approveCode = ApprovalDecision.Approve, remark, notice } = own;
  const send = own.send ?? ((query, body) => api.user.sendFormApproval({}, query, body));
  const role = Number(user.roleId);

  const name = `${kind.mode}/${JSON.stringify([(record as AnyRecord).id, own.keys?.(record)])}`;
  if (sending.has(name)) return refused(t('This decision is already being sent.'));
  sending.add(name);
  try {
    const saved = own.saveFirst?.(role) ? await saveAtOnce(kind, record) : undefined;
    if (saved?.state === 'refused') return saved;
    const decided = { ...record, ...saved?.record } as Rec & AnyRecord;
    const request = {
      id: Number(decided.id),
      modeId: RecordMode[kind.mode].modeId,
      aprRemarks: remark?.(approved, typed, role) ?? (approved ? approveRemark(role) : typed),
      aprStatusId: approved ? approveCode : ApprovalDecision.Reject,
      approverRoleId: role,
      ...(own.keys ? own.keys(decided) : usualKeys(decided, own.member)),
    };
    const reply = await send({ userCode: user.userCode }, request);
    const ofSave = own.tellsSave && saved ? `${saved.message}\n` : '';
    if (!isOk(reply) && ofSave) {
      const failure = t('The decision did not go through: {{reason}}', { reason: messageOf(reply) });
      return { state: 'sent', message: ofSave + failure, record: saved?.record };
    }
    if (!isOk(reply)) {
      const { afterRefusal } = own;
      return {
        ...refused(messageOf(reply)),
        ...(afterRefusal && { afterRead: () => afterRefusal(reply, approved) }),
      };
    }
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
    publish('SERVER_CHANGED', undefined);
    const lines = [own.success?.(approved, reply) ?? message, ...((!ofSave && saved?.unsent) || [])];
    return { state: 'sent', message: ofSave + lines.join('\n'), record: data };
  } finally {
    sending.delete(name);
  }
}
