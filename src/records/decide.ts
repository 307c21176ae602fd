import { publish } from '@/base/events';
import { t, text } from '@/base/texts';
import { api, dataOf, isOk, isRefused, isUnanswered, messageOf, type ApiReply } from '@/server/api';

import { acting } from './acting';
import { getGlobalToken, Notification } from './approvalNotification';
import { ApprovalDecision, approveRemark, type RecordModeEntry } from './chain';
import type { RecordKind, AnyRecord, DecisionRules, Notice } from './kinds';
import type { Outcome } from './request';
import { nameOf as recordName } from './rows';
import { saveAtOnce } from './saveAtOnce';
import { decisionBetween, noteStanding, readAgain } from './standing';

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
/** Decisions whose outcome the approver knows: a later look has nothing more to tell. */
const settled = new Set<string>();

const unread = text('The server did not answer. The list is read again and shows how the record stands.');
const looksAgain = text(
  'The server did not answer. The app looks again in a minute and tells you how the record stands.',
);
const stillWaits = text('Your decision has not arrived: {{name}} still waits for it.');
const decidedElse = {
  approve: text('Somebody else has approved this record.'),
  reject: text('Somebody else has rejected this record.'),
};

interface Given {
  approved: boolean;
  reason: string;
  role: number;
}

function decisionRequest<Rec extends object>(
  { modeId }: RecordModeEntry,
  { approveCode = ApprovalDecision.Approve, remark, keys, member }: DecisionRules<Rec>,
  record: Rec & AnyRecord,
  { approved, reason, role }: Given,
) {
  return {
    id: Number(record.id),
    modeId,
    aprRemarks: remark?.(approved, reason, role) ?? (approved ? approveRemark(role) : reason),
    aprStatusId: approved ? approveCode : ApprovalDecision.Reject,
    approverRoleId: role,
    ...(keys ? keys(record) : usualKeys(record, member)),
  };
}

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
  const { user, worker, userCode } = acting();
  const { mode } = kind;
  if (!user || !mode) return refused(t('Please sign in again.'));
  if (!choice) return refused(t('Please select approve or reject and Submit'));
  const approved = choice === 'approve';
  const typed = reason.trim();
  const own = { ...kind.decision, ...rules };
  if (!approved && !typed && !own.withoutReason) return refused(t('Please Enter Reject Reason'));

  const send = own.send ?? ((query, body) => api.user.sendFormApproval({}, query, body));
  const role = Number(user.roleId);

  const name = `${mode.key}/${JSON.stringify([(record as AnyRecord).id, own.keys?.(record)])}`;
  if (sending.has(name)) return refused(t('This decision is already being sent.'));
  sending.add(name);
  settled.delete(name);
  try {
    const saved = own.saveFirst?.(role) ? await saveAtOnce(kind, record) : undefined;
    if (saved?.state === 'refused') return saved;
    const decided = { ...record, ...saved?.record } as Rec & AnyRecord;
    const request = decisionRequest(mode, own, decided, { approved, reason: typed, role });
    const ofSave = own.tellsSave && saved ? `${saved.message}\n` : '';

    /** Tells the worker of a decision that stands, and gives what the approver reads. */
    const stands = (reply: ApiReply): Outcome => {
      settled.add(name);
      const data = dataOf<AnyRecord & { approvalLevelState?: string }>(reply);
      const news: Notice | null = own.notice ? own.notice(record, approved) : {};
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
    };

    /** Reads the record again after a lost answer: `same` while it stands as it did, nothing where it does not come. */
    const found = async (): Promise<Outcome | 'same' | undefined> => {
      const now = await readAgain(kind, decided, userCode);
      const fate = now && decisionBetween(decided, now);
      if (!now || !fate) return now && 'same';
      noteStanding(mode, decided, now);
      if (fate !== choice) {
        // Each press that went unanswered looks for itself: the first look tells her, the others keep silent.
        settled.add(name);
        return { state: 'sent', message: ofSave + t(decidedElse[fate]) };
      }
      const message = approved ? 'Record approved successfully' : 'Record rejected successfully';
      const approvalLevelState = now.approvalLevelState ?? now.approvalState;
      return stands({ status: 'OK', message, data: { ...now, approvalLevelState } });
    };

    const reply = await send({ userCode: user.userCode }, request);
    if (isOk(reply)) return stands(reply);

    if (isUnanswered(reply)) {
      const hasState = 'approvedLevelId' in decided || 'statusId' in decided;
      const outcome = hasState ? await found() : undefined;
      if (typeof outcome === 'object') return outcome;
      publish('SERVER_CHANGED', undefined);
      if (!hasState || !kind.list) return refused(ofSave + t(unread));
      publish('LOOK_LATER', async () => {
        if (settled.has(name)) return undefined;
        const later = await found();
        if (typeof later === 'object') return later.message;
        return later ? t(stillWaits, { name: recordName(kind, decided) }) : t(unread);
      });
      return refused(ofSave + t(looksAgain));
    }
    // The server may refuse because somebody else has decided first: the list behind this screen is to show that.
    if (isRefused(reply)) {
      void readAgain(kind, decided, userCode).then(
        (now) => now && noteStanding(mode, decided, now),
        console.warn,
      );
    }
    if (ofSave) {
      const failure = t('The decision did not go through: {{reason}}', { reason: messageOf(reply) });
      return { state: 'sent', message: ofSave + failure, record: saved?.record };
    }
    const { afterRefusal } = own;
    return {
      ...refused(messageOf(reply)),
      ...(afterRefusal && { afterRead: () => afterRefusal(reply, approved) }),
    };
  } finally {
    sending.delete(name);
  }
}
