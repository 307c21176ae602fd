import { publish } from '@/base/events';
import { t, text } from '@/base/texts';
import { withOnly } from '@/base/values';
import { isAadhaarNumber } from '@/server/aadhaar';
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
import { store } from '@/state';
import { getServiceStatusById } from '@/state/labels';

import { acting, type Acting } from './acting';
import { isAlike, isGroup, isLeftAsWas, isNothing, steady } from './alike';
import { ofFiles, writtenAnew } from './answers';
import { getGlobalToken, Notification } from './approvalNotification';
import { ApprovalDecision, approveRemark, isDecidedFor, isRejected, type RecordModeEntry } from './chain';
import type { AnyRecord, DecisionRules, Notice, RecordKind, Shown } from './kinds';
import { copyIn } from './lists';
import { fateBetween, readAgain } from './lookAgain';
import { isRecent } from './recent';
import { refused, type Outcome } from './request';
import { nameOf, ofDecision } from './rows';
import { saveAtOnce } from './saveAtOnce';
import { forgetShown, noteLatest, noteOwnSave, shownOf } from './shown';

export interface Decision {
  choice?: 'approve' | 'reject';
  reason: string;
}

/** When the look began that each decision needs: as she chose, where its form tells that. */
const lookedAt = new Map<string, number>();
/** So long such a look counts, while she writes a reason or reads on. */
const LOOK_COUNTS = 5_000;

const lookOf = (mode: RecordModeEntry, id: unknown) => `${mode.modeId}/${String(id)}`;

/** Begins to look how a record stands on which she is about to decide. */
export function lookAhead({ mode }: RecordKind, record: { id?: unknown }): void {
  if (!mode) return;
  lookedAt.set(lookOf(mode, record.id), Date.now());
  shownOf(mode, record)
    ?.now(Date.now())
    .catch(() => undefined);
}

const usualKeys = ({ regNo, hashCode, familyMbrId, memberId }: AnyRecord, member?: 'memberId') => ({
  regNo,
  hashCode: hashCode ? String(hashCode) : null,
  ...(member ? { memberId } : { familyMbrId }),
});

/** What is known of a decision from one press to the next. */
interface Notes {
  isSending?: boolean;
  /** The approver knows its outcome: a later look has nothing more to tell. */
  isSettled?: boolean;
  /** It went unanswered, and the record was not read anew since: somebody may have answered it by a correction. */
  isUnheard?: boolean;
  /** When she has read that a file was replaced: whatever the server writes in its links, her next press goes. */
  toldOfFileAt?: number;
  /** When she has read that the server does not tell how the record stands by now: her next press is the answer. */
  warnedAt?: number;
}
const allNotes = new Map<string, Notes>();

function notesOf(name: string): Notes {
  const notes = allNotes.get(name) ?? {};
  allNotes.set(name, notes);
  return notes;
}

const unread = text('The server did not answer. The list is read again and shows how the record stands.');
const looksAgain = text(
  'The server did not answer. The app looks again in a minute and tells you how the record stands.',
);
const stillWaits = text('Your decision has not arrived: {{name}} still waits for it.');
const otherFate = {
  corrected: text('{{name}} has been changed since you opened it. Please read it again, and then decide.'),
  approve: text('{{name}} has been approved since you opened it.'),
  reject: text('{{name}} has been rejected since you opened it.'),
};
/** A form that is saved with the decision may hold changes of hers, and a decided record is not opened again. */
const notSaved = text('Nothing was saved.');
const notRead = text('The record could not be read anew, so nothing was saved or decided. {{reason}}');
const notCompared = text(
  'The server does not tell just now whether {{name}} has been changed since you opened it. If you press once more, your decision is sent all the same.',
);

/** One decision on its way. */
interface Deciding<Rec extends object> {
  kind: RecordKind<Rec>;
  mode: RecordModeEntry;
  rules: DecisionRules<Rec>;
  notes: Notes;
  /** Names the record in a message. */
  called: string;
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
  /** How the record stood just before the decision, where that is known; `readNow` tells how it stands by now. */
  readBefore: () => Promise<AnyRecord | undefined>;
  readNow: () => Promise<AnyRecord | undefined>;
  /** Has the lists show it so. */
  renew: (now: AnyRecord) => void;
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
  const { mode, rules, notes, called, choice, acts, record, saved, ofSave } = one;
  const ifLeft = () => void one.readNow().then((now) => now && one.renew(now));
  const approved = choice === 'approve';
  notes.isSettled = true;
  // What she has decided herself is no news to her.
  if (!rules.shown) forgetShown(mode, record);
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
  return { state: 'sent', message: ofSave + lines.join('\n'), called, ifLeft, record: data };
}

/** How a record is called in a message that comes later. Two workers can have a Sita Bai. */
function nameFor(kind: RecordKind, record: AnyRecord, { worker }: Acting): string {
  // A supervisor of many may have picked none of them: then the record itself tells whose it is.
  const whose = worker?.name ?? record.userName;
  return nameOf(kind, record) + (whose ? ` (${String(whose)})` : '');
}

/** Reads a record twice. What the second, just as new, tells otherwise is nobody's correction, and is left out. */
async function readSteadily(now: AnyRecord, read: () => Promise<AnyRecord | undefined>) {
  const first = await read().catch(() => undefined);
  return first ? steady(first, await read().catch(() => undefined)) : now;
}

/** Reads the record again after a lost answer: `same` while it stands as it did, nothing where it does not come. */
async function readFate<Rec extends object>(
  one: Deciding<Rec>,
  before: AnyRecord,
): Promise<Outcome | 'same' | undefined> {
  const { notes, called, choice, role, readNow, renew, ofSave } = one;
  let now = await readNow();
  if (now && fateBetween(before, now) === 'corrected') now = await readSteadily(now, readNow);
  const fate = now && fateBetween(before, now);
  if (!now || !fate) return now && 'same';
  // After a correction it began anew, and somebody of a level before hers has approved it.
  if (fate === 'approve' && Number(now.approvedLevelId) && !isDecidedFor(role, now)) return 'same';
  renew(now);
  if (fate !== choice) {
    // Each press that went unanswered looks for itself: the first look tells her, the others keep silent.
    notes.isSettled = true;
    return { state: 'sent', message: ofSave + t(otherFate[fate], { name: called }) };
  }
  const message = choice === 'approve' ? 'Record approved successfully' : 'Record rejected successfully';
  // The answer would have told the worker's notification how far the record has come. Most lists tell the level alone.
  const levels = store.getState().master.serviceApprovalsList;
  const level = getServiceStatusById(now.approvedLevelId as number, levels, 'en');
  const approvalLevelState =
    now.approvalLevelState ??
    now.approvalState ??
    (level || (choice === 'approve' ? 'Approved' : 'Rejected'));
  return conclude(one, { status: 'OK', message, data: { ...now, approvalLevelState } });
}

/** Looks how the record stands after a lost answer: at once and, where that does not tell, in a minute. */
async function lookAfter<Rec extends object>(one: Deciding<Rec>): Promise<Outcome> {
  const { notes, called, decided, ofSave } = one;
  const before = await one.readBefore();
  const outcome = before && (await readFate(one, before));
  if (typeof outcome === 'object') return outcome;
  notes.isUnheard = true;
  publish('SERVER_CHANGED', undefined);
  if (!before) return refused(ofSave + t(unread));
  publish('LOOK_LATER', async () => {
    if (notes.isSettled) return undefined;
    const later = await readFate(one, before);
    if (typeof later === 'object') {
      // Its form is still open: pressed once more, it would take the decision back.
      publish('DECIDED_LATER', { modeId: one.mode.modeId, id: decided.id });
      // By now she reads something else, and others have the same name.
      return later.message.includes(called) ? later.message : `${called}: ${later.message}`;
    }
    if (!later) return t(unread);
    // Somebody else may have decided before this press.
    const first = isRejected(before) ? otherFate.reject : otherFate.approve;
    return t(isDecidedFor(one.role, before) ? first : stillWaits, { name: called });
  });
  return refused(ofSave + t(looksAgain));
}

/** Tells the approver why her decision did not go through. */
function explainFailure<Rec extends object>(one: Deciding<Rec>, reply: ApiReply): Outcome {
  const { rules, choice, saved, ofSave, readNow, renew } = one;
  // The server may refuse because somebody else has decided first: the list behind this screen is to show that.
  if (isRefused(reply)) {
    void readNow().then((now) => now && renew(now));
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

/**
 * What she has read, without what no correction of it changes: a whole Aadhaar number is an answer, a cipher or a mask
 * is not. What it left out, and the record tells by `now`, was blank.
 */
function asRead({ record = {}, saved }: Shown, now: AnyRecord): AnyRecord {
  // A save takes a decision back, and makes none.
  const isDecidedSince = isDecidedFor(Number(acting().user?.roleId), now);
  const isAnswer = (name: string) =>
    !writtenAnew.test(name) || (isAadhaarNumber(record[name]) && isAadhaarNumber(now[name]));
  const names = [...new Set([...Object.keys(record), ...Object.keys(now)])].filter(isAnswer);
  // What her own save has changed, or set anew as its moment, is no news to her.
  const isHers = (name: string) =>
    !!saved &&
    (!(name in record) ||
      name === 'entryDate' ||
      (ofDecision.test(name) && !isDecidedSince) ||
      isAlike(saved[name], now[name]));
  return Object.fromEntries(names.map((name) => [name, isHers(name) ? now[name] : (record[name] ?? null)]));
}

/** A server may tell the rows of a record in another order at each reading. */
function rowsInOrder(value: unknown): unknown {
  if (!Array.isArray(value)) return value;
  const numberOf = (row: unknown) => (isGroup(row) && Number(row.id)) || 0;
  return [...value].sort((row, next) => numberOf(row) - numberOf(next));
}

/** Both came by the same way, so what one of them leaves out was blank there, also within a list. */
function isSameReading(before: unknown, now: unknown): boolean {
  const [then, newest] = [rowsInOrder(before), rowsInOrder(now)];
  return isAlike(then, newest) && isLeftAsWas(newest, then);
}

/** The files of a record, without what a server may put behind their links at each reading. */
const filesOf = (record: AnyRecord): AnyRecord =>
  JSON.parse(
    JSON.stringify(
      withOnly(
        record,
        Object.keys(record).filter((name) => ofFiles.test(name) && !isNothing(record[name])),
      ),
    ).replace(/\?[^"]*/g, ''),
  );

/**
 * Whether a record has another file than she has seen, as a better photo. A server may write a link anew at each
 * reading: one that reads the same a second time has a new file behind it.
 */
async function isFileReplaced(shown: Shown, opened: AnyRecord, notes: Notes, now: AnyRecord) {
  const { record } = shown;
  if (!record || isRecent(notes.toldOfFileAt)) return false;
  if ([record, opened].some((one) => isLeftAsWas(filesOf(now), filesOf(one)))) return false;
  const again = await shown.now().catch(() => undefined);
  const isReplaced = !!again && isLeftAsWas(filesOf(now), filesOf(again));
  if (isReplaced) notes.toldOfFileAt = Date.now();
  return isReplaced;
}

/**
 * Looks whether the record still stands as the approver has read it. Gives it as it is by now, or what she has to read
 * before she decides.
 */
async function seeIfAsRead(
  shown: Shown | null | undefined,
  opened: AnyRecord | undefined,
  notes: Notes,
  called: string,
  saves: boolean,
  since: number,
): Promise<{ now?: AnyRecord } | { ends: Outcome }> {
  if (!shown) return {};
  let now: AnyRecord | undefined;
  try {
    now = await shown.now(since, !shown.isReadAnew && !notes.isUnheard);
    notes.isUnheard = false;
  } catch (error) {
    if (shown.isReadAnew) return { ends: refused(t(notRead, { reason: t((error as Error).message) })) };
    if (isRecent(notes.warnedAt)) return {};
    notes.warnedAt = Date.now();
    return { ends: refused(t(notCompared, { name: called })) };
  }
  notes.warnedAt = undefined;
  const fateSince = (reading: Shown) => now && fateBetween(asRead(reading, now), now, isSameReading);
  // The list behind her form may have come anew before she opened it.
  const isAsOpened = () => !!opened && !fateSince({ ...shown, record: opened });
  const isCorrected = () => (shown.record && !isAsOpened() ? fateSince(shown) : undefined);
  if (now && isCorrected() === 'corrected') now = await readSteadily(now, () => shown.now());
  const fate =
    isCorrected() ??
    (now && (await isFileReplaced(shown, opened ?? {}, notes, now)) ? 'corrected' : undefined);
  if (!now || !fate) return { now };
  shown.renew(now);
  const message = [
    t(otherFate[fate], { name: called }),
    ...(saves && fate !== 'corrected' ? [t(notSaved)] : []),
  ];
  return { ends: { state: 'sent', message: message.join('\n'), staysInDraft: true } };
}

/**
 * Approves or rejects a worker's record. Nothing waits for the network: the approver must know at once whether
 * her decision stands. `screenRules` are a screen's own, laid over those of the kind. In a form that she can change,
 * `typed` is what it holds: where the decision saves it first, only what she has changed in `record` goes out.
 */
export async function decide<Rec extends object>(
  kind: RecordKind<Rec>,
  opened: Rec,
  { choice, reason: words }: Decision,
  screenRules?: DecisionRules<Rec>,
  typed: Rec = opened,
): Promise<Outcome> {
  const acts = acting();
  const { user } = acts;
  const { mode } = kind;
  if (!user || !mode) return refused(t('Please sign in again.'));
  if (!choice) return refused(t('Please select approve or reject and Submit'));
  const reason = words.trim();
  const rules = { ...kind.decision, ...screenRules };
  if (choice === 'reject' && !reason && !rules.withoutReason) return refused(t('Please Enter Reject Reason'));

  const send = rules.send ?? ((query, body) => api.user.sendFormApproval({}, query, body));
  const role = Number(user.roleId);
  const record = typed as Rec & AnyRecord;
  const notes = notesOf(`${mode.key}/${JSON.stringify([record.id, rules.keys?.(record)])}`);
  if (notes.isSending) return refused(t('This decision is already being sent.'));
  notes.isSending = true;
  notes.isSettled = false;
  try {
    const isPart = rules.shown !== undefined;
    const shown = isPart ? rules.shown : shownOf(mode, record);
    const called = nameFor(kind, record, acts);
    const begunAt = lookedAt.get(lookOf(mode, record.id)) ?? 0;
    const seen = await seeIfAsRead(
      shown,
      isPart ? undefined : (opened as AnyRecord),
      notes,
      called,
      !!rules.saveFirst?.(role),
      Date.now() - begunAt < LOOK_COUNTS ? begunAt : Date.now(),
    );
    if ('ends' in seen) return seen.ends;
    const saved = rules.saveFirst?.(role)
      ? await saveAtOnce(kind, typed, { opened: opened as AnyRecord, newest: seen.now })
      : undefined;
    if (saved?.state === 'refused') {
      // It may have arrived all the same.
      await noteOwnSave(mode, record, typed);
      return saved;
    }
    const decided = { ...record, ...saved?.record } as Rec & AnyRecord;
    const ofSave = rules.tellsSave && saved ? `${saved.message}\n` : '';
    // Of a part, its own number tells nothing in the list of the whole.
    const again = isPart ? undefined : () => readAgain(kind, decided, acts.userCode);
    const readNow = async () => (shown ? shown.now() : again?.())?.catch(() => undefined);
    // A save takes a decision away: only what stands after it tells what has become of this one.
    const before = saved ? await (shown ? noteOwnSave(mode, record, decided) : readNow()) : seen.now;
    const tellLists = isPart
      ? () => publish('SERVER_CHANGED', undefined)
      : (now: AnyRecord) => noteLatest(mode, decided, now);
    const one: Deciding<Rec> = {
      kind,
      mode,
      rules,
      notes,
      called,
      choice,
      reason,
      role,
      acts,
      record,
      decided,
      saved,
      ofSave,
      async readBefore() {
        // As the list had it: a form makes other values of some.
        const stood = before ?? (saved || isPart ? {} : ((await copyIn(kind)(decided)) ?? decided));
        return 'approvedLevelId' in stood || 'statusId' in stood ? stood : undefined;
      },
      readNow,
      renew: shown?.renew ?? tellLists,
    };
    const reply = await send({ userCode: user.userCode }, requestFor(one));
    if (isOk(reply)) return conclude(one, reply);
    return isUnanswered(reply) ? await lookAfter(one) : explainFailure(one, reply);
  } finally {
    notes.isSending = false;
  }
}
