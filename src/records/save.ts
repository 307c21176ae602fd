import { publish } from '@/base/events';
import { t, text } from '@/base/texts';
import { isConnectedToInternet } from '@/server/network';
import {
  discardUnsentRow,
  keepUnsentRow,
  refuseRow,
  serverIdOf,
  visibleRow,
  type RecordRow,
  type Whose,
} from '@/store/road';

import { acting, whoseNow, type Acting } from './acting';
import { BEGAN } from './answers';
import {
  attemptOfEdit,
  attemptOfNew,
  foundAnother,
  isChangedSince,
  mayHaveArrived,
  noteAnswered,
  noteFound,
  noteUnread,
  questionAbout,
  sendAgain,
} from './attempts';
import { dropFile, sendFilesOf, splitFiles, waitingFiles } from './files';
import { isPlan, requestTyped, type FormValues, type Typing } from './fromForm';
import { formOf, type RecordKind } from './kinds';
import { findLostInOpened, listWith, recordsChanged, tellLists } from './lists';
import { noteCopied, withNumbers } from './needs';
import { correctedByBoth, keepReason, readReason, reasonText, otherwiseSinceLost } from './reason';
import { refused, savedMessage, type Outcome } from './request';
import { nameOf, readRecord, rowOf, type Marks } from './rows';
import { lookFor, sendRow } from './send';
import { noteOwnSave } from './shown';
import { follow, startTrip, toBeChecked, type Sent, type Trip } from './trip';

export type { Outcome };

/** The form in which a record was typed. She need not wait in it for the answer of a slow network. */
export interface Editor extends FormValues {
  /** The time at which it was opened. */
  openedAt: number;
  /** What her answers in it have brought with them, as the names of a couple that she has chosen. */
  brought?: object;
  /** Called once the phone holds the record: a draft of it would only make a second one. */
  whenKept(): void;
  hasClosed(): boolean;
  /** The row of an unanswered save whose form cannot be opened again: the next press sends that one. */
  row?: Pick<Marks, 'rowKey' | 'sync_status'>;
  /** What she was asked about her edit: the next press is her answer. */
  asked?: readonly string[];
  /** The last question about a waiting record that she has read in it. */
  read?: string;
}

/** An editor for a save outside a `Form`: one for each opening of its screen. */
export const openEditor = (hasClosed = () => false, begun?: object): Editor => ({
  openedAt: Date.now(),
  begun,
  whenKept() {},
  hasClosed,
});

/** The last press on each record: an earlier one, or one in another form, may have kept something else. */
const saving = new Map<string, { typed: string; editor?: Editor; outcome: Promise<Outcome> }>();

const looksAgain = text(
  'The server did not say whether it has the record. The app looks again in a minute and tells you.',
);
/** On Sync Data a button stands beside the question. */
const sendsAnyway = text('To send it, press once more.');
/** Whoever is told to sign in again also reads that her records are sent then, which this one is not. */
const notSavedYet = text('This is not saved yet. What you typed stays in the form: save it there again.');
const noNetwork = (): Outcome => ({
  ...refused(t('This can only be saved with a network. What you typed is still here.')),
  // She may have other work to do before she finds one.
  staysInDraft: true,
});

/**
 * Saves a record for the worker for whom the user acts: on the server, or on the phone while there is no way
 * to it. `opened` is the record as her form was opened with it: only what differs from that counts as changed. A second
 * press while the first is being dealt with gets the same answer.
 */
export function saveRecord<Rec extends object>(
  kind: RecordKind<Rec>,
  values: Rec,
  opened?: Partial<Marks>,
  editor?: Editor,
): Promise<Outcome> {
  if (!kind.save) {
    return Promise.resolve(refused(t('Nothing was saved: this form cannot be sent to the server.')));
  }
  const name = [kind.entity, opened?.rowKey ?? editor?.row?.rowKey].join('/');
  const typed = JSON.stringify(values);
  const last = saving.get(name);
  if (last?.typed === typed && last.editor === editor) return last.outcome;
  const press = {
    typed,
    editor,
    outcome: save(kind, values, editor?.row ?? opened, editor)
      // Only the phone's own store fails here, when it is full or unreadable.
      .catch((error: Error) => refused(t(error.message)))
      .finally(() => saving.get(name) === press && saving.delete(name)),
  };
  saving.set(name, press);
  return press.outcome;
}

/** One press on "Save". */
interface Press extends Typing {
  kind: RecordKind;
  editor?: Editor;
  /** The row of an unanswered save that it sends again. */
  held?: Editor['row'];
}

/** What became of a record that the server has not taken, or not for certain. */
type Unsent = Exclude<Sent, { state: 'sent' }>;

async function save<Rec extends object>(
  kind: RecordKind<Rec>,
  typed: Rec,
  opened?: Partial<Marks>,
  editor?: Editor,
): Promise<Outcome> {
  const acts = acting();
  const { worker, user } = whoseNow(kind, acts);
  if (!user) return refused(t('Please sign in again.'));
  const heldRow = async () => (opened?.rowKey ? visibleRow(kind, opened.rowKey, user) : undefined);
  let before = await heldRow();
  if (
    opened &&
    before?.sync_status !== 0 &&
    (await findLostInOpened(kind, opened, before?.userCode ?? worker))
  )
    before = await heldRow();
  const held = editor?.row;
  if (editor && held) {
    editor.row = undefined;
    if (before?.sync_status === 1) {
      return { state: 'sent', message: t('The server has this record as you saved it before.') };
    }
  }
  const hasWaited = before?.sync_status === 0;
  // A record that waits already can be corrected without a network.
  const isAtOnce = !hasWaited && !!kind.needsNetwork?.(typed);
  if (isAtOnce && !(await isConnectedToInternet())) return noNetwork();
  // A record stays the worker's, whoever corrects it.
  const whose = { worker: before?.userCode ?? worker, user };
  const openedAt = editor?.openedAt ?? Date.now();
  const press: Press = { kind, whose, listed: opened, openedAt, editor, held, before, isAtOnce };
  const row = await keepTyped(kind, typed, press, nameOfOwner(whose, acts));
  const { rowKey } = row;
  // An upload may have met a question since her form was opened, and a report shows none: what she has not read, she
  // has not answered.
  const question = before && readRecord(before.refusal)?.asks === 'anyway' && readReason(before.refusal!);
  if (editor && question && ![opened?.refusal, editor.read].includes(question))
    await noteUnread(kind, rowKey, user);
  // A record that has waited has a note already, which tells of its requests, too.
  if (editor?.asked && !hasWaited) await noteAnswered(kind, rowKey, editor.asked);
  if (editor) editor.kept = typed;
  editor?.whenKept();
  tellLists(kind, rowKey);
  if (!isAtOnce && !(await isConnectedToInternet())) return tellKept(press, row);

  if (held) await sendIfMissing(kind, rowKey, user);
  const justTyped = hasWaited ? undefined : { kind, rowKey, needsNetwork: isAtOnce, openedAt };
  const trip = startTrip(user, justTyped);
  const sent = await sendOrFind(trip, kind, rowKey);
  const listing = follow(trip);
  if (sent.state === 'sent') return finishSent(kind, rowKey, user, sent, listing);
  return tellUnsent(press, row, sent);
}

/** Tells her that the record stays on the phone, and maybe why. */
async function tellKept(
  { kind, whose, listed, isAtOnce }: Press,
  { rowKey, json }: RecordRow,
  reason?: string,
  saysAll = isAtOnce,
): Promise<Outcome> {
  const one = { ...readRecord(json), rowKey };
  await recordsChanged(kind, whose, one);
  const message = reason && saysAll ? reason : keptMessage(kind, !!listed, reason);
  return { state: 'kept', message, called: nameOf(kind, one) };
}

/** Tells her what became of a record that the server has not taken, or not for certain. */
async function tellUnsent(press: Press, row: RecordRow, sent: Unsent): Promise<Outcome> {
  const { kind, editor, held, isAtOnce } = press;
  const isUnanswered = sent.state === 'waiting' && !!sent.unanswered;
  const hasClosed = !!editor?.hasClosed();
  // Of a record that waits behind such a one, no request has gone out: she reads for which it waits.
  const isOwn = sent.reason.message === toBeChecked;
  const reason = isUnanswered && isOwn ? t(looksAgain) : reasonText(sent.reason);
  if (isUnanswered) publish('UNANSWERED', { isUpload: false });
  if (editor && sent.state === 'refused') editor.read = reason;

  const { rowKey, json } = row;
  const isOpen = editor && !hasClosed;
  // No list opens it again: the next press in this form sends that row.
  if (isUnanswered && (isAtOnce || held) && isOpen && !formOf(kind, { ...readRecord(json), rowKey })) {
    editor.row = { rowKey, sync_status: 0 };
    return { state: 'refused', message: reason, isKept: true };
  }
  const kept = whyItStays(press, sent, reason, hasClosed);
  if (kept) return tellKept(press, row, kept.reason, kept.saysAll);
  return backToForm(press, row, sent, reason, hasClosed);
}

/**
 * Why a record stays on the phone, to be sent later, and whether she reads that alone. Nothing where it goes back to
 * her form: after most refusals, and where a save that needs the network has sent nothing.
 */
function whyItStays(
  { kind, listed, before, isAtOnce }: Press,
  sent: Unsent,
  reason: string,
  hasClosed: boolean,
): { reason?: string; saysAll?: boolean } | undefined {
  // It waited before this press, or the server has taken it without telling its number: then it waits for a list.
  const waitsAnyway = before?.sync_status === 0 || !!before?.attempt;
  if (sent.state === 'waiting') {
    if (isAtOnce && !sent.unanswered && !hasClosed && !waitsAnyway) return undefined;
    // "Try again later" would have her enter the record once more.
    const saysLater = sent.stop === 'offline' || sent.stop === 'busy';
    const saysAll = isAtOnce || (sent.untold === 'list' && !sent.stop);
    return { reason: saysLater ? undefined : reason, saysAll };
  }
  const { asks } = sent.reason;
  // She answers a question about an edit by pressing "Save" once more. About a new record she would only be asked
  // again, and a second press on one that fills in a plan would replace somebody else's record.
  if (asks && (!listed || isPlan(kind, listed))) return { reason };
  // Whether a record has arrived, she is asked on Sync Data alone: a press on "Update" says nothing of that.
  if (asks && asks !== 'anyway' && waitsAnyway) {
    return { reason: [reason, t('You find it under Sync Data.')].join('\n'), saysAll: true };
  }
  return undefined;
}

/**
 * Tells her in her form why the record was not saved. That still shows what was typed, so a row that was made for this
 * press is dropped. One that waited before goes on waiting, with the changes.
 */
async function backToForm(
  press: Press,
  row: RecordRow,
  sent: Unsent,
  reason: string,
  hasClosed: boolean,
): Promise<Outcome> {
  const { kind, whose, editor, before, held } = press;
  const { rowKey, json } = row;
  const one = { ...readRecord(json), rowKey };
  const isOfPress = before?.sync_status !== 0 && !hasClosed;
  const now = isOfPress ? await visibleRow(kind, rowKey, whose.user) : undefined;
  // An upload has sent it meanwhile, and got no answer.
  if (now && mayHaveArrived(now)) return tellKept(press, row, reason);
  if (now) await discardUnsentRow(kind, rowKey, whose.user, { json });
  if (now && editor) {
    editor.kept = undefined;
    // Her next press answers what she was asked, and no other question.
    editor.asked = attemptOfEdit(now).asked;
  }
  await recordsChanged(kind, whose, one);
  if (editor && held) {
    editor.row = held;
    return { ...refused(reason), isKept: true };
  }
  if (sent.state === 'waiting') {
    // Nothing has gone out, and she may have to leave the form first, as to sign in again.
    return sent.stop === 'offline'
      ? noNetwork()
      : { ...refused(`${reason}\n${t(notSavedYet)}`), staysInDraft: true };
  }
  // She has left the form, and reads this over another one: so it names the record.
  if (hasClosed) {
    const lines = [nameOf(kind, one), reason, t('You find it under Sync Data.')];
    return { ...refused(lines.filter(Boolean).join('\n')), isKept: true };
  }
  if (sent.reason.asks !== 'anyway') return refused(reason);
  const isOfOthers = [correctedByBoth, otherwiseSinceLost].includes(String(sent.reason.message));
  const about = isOfOthers ? [nameOf(kind, one)] : [];
  return refused([...about, reason, t(sendsAnyway)].join('\n'));
}

/** Keeps what was typed on the phone. Whatever happens to the app or the network afterwards, it is not lost. */
async function keepTyped<Rec extends object>(
  kind: RecordKind<Rec>,
  typed: Rec,
  press: Press,
  /** Her name, where somebody else saves for her. */
  ownerName?: string,
) {
  const { listed, editor, before, whose } = press;
  const { record: fields, files, withdrawn } = splitFiles(kind, typed);
  const { request, opened, isOldCopy, began } = requestTyped(kind as RecordKind, fields, press);
  const filledIn = { ...(!listed && editor?.begun), ...editor?.brought };
  const copied = await noteCopied(kind, request, opened, before, whose, filledIn);
  // Somebody else may enter the same one, as the head of a household: what her form had filled in is not hers then.
  const isNewAmongOthers = !opened && !!kind.amongOthers;
  const atFirst = before ? readRecord(before.copied)?.[BEGAN] : began;
  return keepUnsentRow(kind, {
    key: listed?.rowKey,
    values: { ...rowOf(kind as RecordKind, request, whose.worker), ownerName },
    enteredBy: whose.user,
    files,
    withdrawn,
    opened: opened && JSON.stringify(opened),
    isOldCopy,
    copied: isNewAmongOthers ? JSON.stringify({ ...readRecord(copied ?? null), [BEGAN]: atFirst }) : copied,
  });
}

/** The name of the worker whose record it is, as far as it was known at her press. */
function nameOfOwner({ worker, user }: Whose, { worker: picked }: Acting): string | undefined {
  return worker !== user && picked?.userCode === worker ? (picked.name ?? undefined) : undefined;
}

/** What she reads when a record stays on the phone; `reason` says why it could not be sent. */
function keptMessage(kind: RecordKind, isEdit: boolean, reason?: string): string {
  // A kind's own words may sound as if the server had the record.
  const own = reason ? undefined : kind.keptMessage?.(isEdit);
  const said =
    own ?? (isEdit ? t('Offline Record updated successfully') : t('Offline Record inserted successfully'));
  const next =
    reason || t('Send it from Sync Data. Otherwise it is sent within 12 hours, if there is network.');
  return `${said}\n${next}`;
}

/** Sends a row. Where the line was cut, the record is at once looked for on the server. */
async function sendOrFind(trip: Trip, kind: RecordKind, rowKey: number): Promise<Sent> {
  const sent = await sendRow(trip, kind, rowKey);
  if (sent.state !== 'waiting' || sent.unanswered !== 'cut') return sent;
  const found = await lookFor(kind, rowKey, trip.user);
  return found.state === 'sent' ? found : sent;
}

/** Sends the files of an accepted record, and tells her that it is saved. */
async function finishSent(
  kind: RecordKind,
  rowKey: number,
  user: string,
  { record, reply }: Extract<Sent, { state: 'sent' }>,
  listing: Promise<void>,
): Promise<Outcome> {
  // She need not wait for the lists, unless a file has to go with the record's id and only they tell that.
  if (!Number(record.id) && (await waitingFiles([kind], user, rowKey)).length > 0) await listing;
  const id = Number(record.id) || (await serverIdOf(kind, rowKey).catch(() => undefined));
  const unsent = await sendFilesOf(kind, user, id ?? rowKey);
  if (kind.mode) void noteOwnSave(kind.mode, { id }, record);
  publish('SERVER_CHANGED', undefined);
  const message = [savedMessage(kind, record, reply), ...unsent].join('\n');
  const called = nameOf(kind, record);
  return { state: 'sent', message, called, record, ...(unsent.length > 0 && { unsent }) };
}

/** Sends a record once more after a lost answer, as a further press asks for, unless its list may hold it already. */
async function sendIfMissing(kind: RecordKind, rowKey: number, user: string): Promise<void> {
  const found = await lookFor(kind, rowKey, user);
  const row = await visibleRow(kind, rowKey, user);
  const isSeen = found.state === 'waiting' && !!found.unanswered;
  if (isSeen && row && !attemptOfNew(row)?.doubt?.length) await sendAgain(kind, rowKey, user);
}

/**
 * Drops what the user entered and the server does not have. An edited record is again as the server knows it. With
 * `only`, one whose request has gone out since she read its state stays. Tells whether it is gone.
 */
export async function discardRecord(
  kind: RecordKind,
  rowKey: number,
  user: string,
  only?: 'neverSent' | 'refused',
): Promise<boolean> {
  const row = await visibleRow(kind, rowKey, user);
  const files = await waitingFiles([kind], user, row?.rowKey ?? rowKey);
  if (!(await discardUnsentRow(kind, rowKey, user, { only }))) return false;
  for (const file of files) if (file.record === null) await dropFile(file);
  if (row) await recordsChanged(kind, { worker: row.userCode, user }, { ...readRecord(row.json), rowKey });
  return true;
}

/** What became of the earlier requests of a record that was refused, as far as the app can tell. */
type Earlier = 'none' | 'arrived' | 'notFound' | 'changedSince' | 'notLooked';

/** Looks for a refused record before she deletes it: an earlier request of it may have arrived all the same. */
export async function lookForEarlier(kind: RecordKind, rowKey: number, user: string): Promise<Earlier> {
  const row = await visibleRow(kind, rowKey, user);
  if (!row || !mayHaveArrived(row)) return 'none';
  const found = await lookFor(kind, rowKey, user);
  const now = await visibleRow(kind, rowKey, user);
  // Where she has corrected it since, the correction goes on waiting.
  if (found.state === 'sent' || (now?.madeFrom && !row.madeFrom)) {
    await sendFilesOf(kind, user, now?.rowKey ?? rowKey);
    return 'arrived';
  }
  if (found.state === 'waiting' && !found.unanswered) return 'notLooked';
  return isChangedSince(row) ? 'changedSince' : 'notFound';
}

const anothers = text(
  'The record in your list is another one that you entered. This one is still to be sent.',
);

/**
 * Takes her word that a record whose answer was lost is on the server. It is not sent again, and stays on the phone
 * until a list numbers it: its files need that number.
 */
export async function confirmArrived(kind: RecordKind, rowKey: number, user: string): Promise<void> {
  const row = await visibleRow(kind, rowKey, user);
  if (row?.sync_status !== 0) return;
  if (await foundAnother(kind, row)) {
    await refuseRow(kind, row.rowKey, row.json, keepReason({ message: anothers }));
    return tellLists(kind, row.rowKey);
  }
  await noteFound(kind, row.rowKey, user);
  const record = await withNumbers(kind, readRecord(row.json) ?? {}, user);
  const failure = await listWith(kind, record, row.userCode).refresh();
  const now = await visibleRow(kind, rowKey, user);
  if (now?.sync_status === 0) {
    const reason = questionAbout(kind, now, !failure || failure.isEmpty);
    if (reason) await refuseRow(kind, now.rowKey, now.json, keepReason(reason));
    return tellLists(kind, now.rowKey);
  }
  await recordsChanged(kind, { worker: row.userCode, user });
  if (now) await sendFilesOf(kind, user, now.rowKey);
}
