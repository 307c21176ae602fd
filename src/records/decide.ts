import { publish } from '@/base/events';
import { t, text } from '@/base/texts';
import {
  api,
  dataOf,
  isOk,
  isRefused,
  isUnanswered,
  messageOf,
  withWords,
  type ApiReply,
} from '@/server/api';
import { serverCopyOf } from '@/store/road';

import { acting, type Acting } from './acting';
import { getGlobalToken, Notification } from './approvalNotification';
import { forgetHanded, handedOf, noteStanding } from './asTheyStand';
import { ApprovalDecision, approveRemark, type RecordModeEntry } from './chain';
import { asWhole, type AnyRecord, type DecisionRules, type Notice, type RecordKind } from './kinds';
import { isOutdated } from './lists';
import { fateBetween, readAgain } from './lookAgain';
import type { Outcome } from './request';
import { nameOf, readRecord } from './rows';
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
/** Decisions whose outcome the approver knows: a later look has nothing more to tell. */
const settled = new Set<string>();

const unread = text('The server did not answer. The list is read again and shows how the record stands.');
const looksAgain = text(
  'The server did not answer. The app looks again in a minute and tells you how the record stands.',
);
const stillWaits = text('Your decision has not arrived: {{name}} still waits for it.');
const otherFate = {
  corrected: text('{{name}} has been changed since you opened it. Please read it again, and then decide.'),
  approve: text('Somebody else has approved this record.'),
  reject: text('Somebody else has rejected this record.'),
};

const refused = (message: string): Outcome => ({ state: 'refused', message });

/** One decision on its way. */
interface Deciding<Rec extends object> {
  kind: RecordKind<Rec>;
  mode: RecordModeEntry;
  rules: DecisionRules<Rec>;
  /** Names the decision among those that are being sent. */
  name: string;
  choice: 'approve' | 'reject';
  reason: string;
  /** The approver's role. */
  role: number;
  acts: Acting;
  /** The record as the approver has it on her screen. */
  record: Rec;
  /** The record as the server has it, once the save ahead of the decision has changed it. */
  decided: Rec & AnyRecord;
  /** What became of the save ahead of the decision, and what she is told of it. */
  saved?: Outcome;
  ofSave: string;
}

const codeOf = <Rec extends object>({ choice, rules }: Deciding<Rec>): number =>
  choice === 'approve' ? (rules.approveCode ?? ApprovalDecision.Approve) : ApprovalDecision.Reject;

function requestFor<Rec extends object>(one: Deciding<Rec>) {
  const { mode, rules, choice, reason, role, decided } = one;
  const approved = choice === 'approve';
  return {
    id: Number(decided.id),
    modeId: mode.modeId,
    aprRemarks: rules.remark?.(approved, reason, role) ?? (approved ? approveRemark(role) : reason),
    aprStatusId: codeOf(one),
    approverRoleId: role,
    ...(rules.keys ? rules.keys(decided) : usualKeys(decided, rules.member)),
  };
}

/** Tells the worker of a decision that stands, and gives what the approver reads. */
function conclude<Rec extends object>(one: Deciding<Rec>, reply: ApiReply): Outcome {
  const { rules, name, choice, acts, record, saved, ofSave } = one;
  const approved = choice === 'approve';
  settled.add(name);
  const data = dataOf<AnyRecord & { approvalLevelState?: string }>(reply);
  const news: Notice | null = rules.notice ? rules.notice(record, approved) : {};
  if (acts.worker?.userId && news) {
    const { title, body } = news;
    const told = title ? { approvalLevelState: title } : data;
    void getGlobalToken(acts.worker.userId).then((token) =>
      Notification(record, token, codeOf(one), told, body),
    );
  }
  const message = approved ? t('Record approved successfully') : t('Record rejected successfully');
  publish('SERVER_CHANGED', undefined);
  const lines = [
    rules.success?.(approved, withWords(reply, message)) ?? message,
    ...((!ofSave && saved?.unsent) || []),
  ];
  return { state: 'sent', message: ofSave + lines.join('\n'), record: data };
}

/** How a record is called in a message that comes later. Two workers can have a Sita Bai. */
function nameFor<Rec extends object>({
  kind,
  decided,
  acts: { worker },
}: Pick<Deciding<Rec>, 'kind' | 'decided' | 'acts'>): string {
  return nameOf(kind, decided) + (worker?.name ? ` (${worker.name})` : '');
}

/** Reads the record again after a lost answer: `same` while it stands as it did, nothing where it does not come. */
async function readFate<Rec extends object>(
  one: Deciding<Rec>,
  before: AnyRecord,
): Promise<Outcome | 'same' | undefined> {
  const { kind, mode, name, choice, acts, decided, ofSave } = one;
  const now = await readAgain(kind, decided, acts.userCode);
  const fate = now && fateBetween(before, now);
  if (!now || !fate) return now && 'same';
  noteStanding(mode, decided, now);
  if (fate !== choice) {
    // Each press that went unanswered looks for itself: the first look tells her, the others keep silent.
    settled.add(name);
    return { state: 'sent', message: ofSave + t(otherFate[fate], { name: nameFor(one) }) };
  }
  const message = choice === 'approve' ? 'Record approved successfully' : 'Record rejected successfully';
  const approvalLevelState = now.approvalLevelState ?? now.approvalState;
  return conclude(one, { status: 'OK', message, data: { ...now, approvalLevelState } });
}

/** Looks how the record stands after a lost answer: at once and, where that does not tell, in a minute. */
async function lookAfter<Rec extends object>(one: Deciding<Rec>): Promise<Outcome> {
  const { kind, name, decided, saved, ofSave } = one;
  const hasState = 'approvedLevelId' in decided || 'statusId' in decided;
  // As the list had it: a form makes other values of some.
  const copy = saved ? undefined : await serverCopyOf(kind, Number(decided.id));
  const before = readRecord(copy?.json ?? null) ?? decided;
  const outcome = hasState ? await readFate(one, before) : undefined;
  if (typeof outcome === 'object') return outcome;
  publish('SERVER_CHANGED', undefined);
  if (!hasState || !kind.list) return refused(ofSave + t(unread));
  publish('LOOK_LATER', async () => {
    if (settled.has(name)) return undefined;
    const later = await readFate(one, before);
    if (typeof later === 'object') {
      // Its form is still open: pressed once more, it would take the decision back.
      publish('DECIDED_LATER', { modeId: one.mode.modeId, id: decided.id });
      return later.message;
    }
    return later ? t(stillWaits, { name: nameFor(one) }) : t(unread);
  });
  return refused(ofSave + t(looksAgain));
}

/** Tells the approver why her decision did not go through. */
function explainFailure<Rec extends object>(one: Deciding<Rec>, reply: ApiReply): Outcome {
  const { kind, mode, rules, choice, acts, decided, saved, ofSave } = one;
  // The server may refuse because somebody else has decided first: the list behind this screen is to show that.
  if (isRefused(reply)) {
    void readAgain(kind, decided, acts.userCode).then(
      (now) => now && noteStanding(mode, decided, now),
      console.warn,
    );
  }
  if (ofSave) {
    const failure = t('The decision did not go through: {{reason}}', { reason: messageOf(reply) });
    return { state: 'sent', message: ofSave + failure, record: saved?.record };
  }
  const { afterRefusal } = rules;
  return {
    ...refused(messageOf(reply)),
    ...(afterRefusal && { afterRead: () => afterRefusal(reply, choice === 'approve') }),
  };
}

/** What a server may write anew in each list, as a cipher, or a day that has passed. */
const writtenAnew = /aadha?ar|breached/i;

/** The record as it stands by now, where the worker has corrected it since the approver was handed it. */
async function correctedSince(kind: RecordKind, mode: RecordModeEntry, record: AnyRecord, worker: string) {
  const handed = handedOf(mode, record);
  if (!handed) return undefined;
  // What is read for one record alone may be written otherwise than in the list that she was handed.
  const isOld = !kind.one && isOutdated(asWhole(kind), record, worker, handed.at);
  const read = isOld ? await readAgain(kind, record, worker) : undefined;
  const now = read ?? readRecord((await serverCopyOf(kind, Number(record.id)))?.json ?? null);
  const before = Object.entries(handed.record).filter(([name]) => !writtenAnew.test(name));
  return now && fateBetween(Object.fromEntries(before), now) === 'corrected' ? now : undefined;
}

/**
 * Approves or rejects a worker's record. Nothing waits for the network: the approver must know at once whether
 * her decision stands. `screenRules` are a screen's own, laid over those of the kind.
 */
export async function decide<Rec extends object>(
  kind: RecordKind<Rec>,
  record: Rec,
  { choice, reason: typed }: Decision,
  screenRules?: DecisionRules<Rec>,
): Promise<Outcome> {
  const acts = acting();
  const { user } = acts;
  const { mode } = kind;
  if (!user || !mode) return refused(t('Please sign in again.'));
  if (!choice) return refused(t('Please select approve or reject and Submit'));
  const reason = typed.trim();
  const rules = { ...kind.decision, ...screenRules };
  if (choice === 'reject' && !reason && !rules.withoutReason) return refused(t('Please Enter Reject Reason'));

  const send = rules.send ?? ((query, body) => api.user.sendFormApproval({}, query, body));
  const role = Number(user.roleId);
  const name = `${mode.key}/${JSON.stringify([(record as AnyRecord).id, rules.keys?.(record)])}`;
  if (sending.has(name)) return refused(t('This decision is already being sent.'));
  sending.add(name);
  settled.delete(name);
  try {
    const opened = record as Rec & AnyRecord;
    const now = await correctedSince(kind, mode, opened, acts.userCode);
    if (now) {
      noteStanding(mode, opened, now);
      const message = t(otherFate.corrected, { name: nameFor({ kind, decided: opened, acts }) });
      return { state: 'sent', message };
    }
    const saved = rules.saveFirst?.(role) ? await saveAtOnce(kind, record) : undefined;
    if (saved?.state === 'refused') return saved;
    // From now on it is her own change that the list shows.
    if (saved) forgetHanded(mode, opened);
    const decided = { ...record, ...saved?.record } as Rec & AnyRecord;
    const ofSave = rules.tellsSave && saved ? `${saved.message}\n` : '';
    const one = { kind, mode, rules, name, choice, reason, role, acts, record, decided, saved, ofSave };
    const reply = await send({ userCode: user.userCode }, requestFor(one));
    if (isOk(reply)) return conclude(one, reply);
    return isUnanswered(reply) ? await lookAfter(one) : explainFailure(one, reply);
  } finally {
    sending.delete(name);
  }
}
