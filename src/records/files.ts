// A file follows its record. It has a state of its own, so that it fails and is sent again alone.
import { publish } from '@/base/events';
import type { FileValue } from '@/base/fileTypes';
import { t, text } from '@/base/texts';
import { forgetFile, keptFiles } from '@/platform/files';
import {
  ANOTHER_DEVICE,
  dataOf,
  fieldsOf,
  isAnsweredNo,
  isOffline,
  isOk,
  isSentAway,
  isSignedOut,
  isUnreachable,
  statusOf,
  withWords,
  type ApiReply,
} from '@/server/api';
import { timeLimit } from '@/server/client';
import { signedInUserCode } from '@/server/session';
import { uploadForm } from '@/server/uploadForm';
import {
  deleteFileRow,
  isFileInUse,
  noteFileSent,
  refuseFileRow,
  waitingFileRows,
  type FileRow,
  type NewFile,
} from '@/store/files';
import { isPhoneKey, serverCopyOf, visibleRow } from '@/store/road';

import { isAnotherPerson } from './decisions';
import { type RecordKind, type AnyRecord, type FileSlot } from './kinds';
import { listWith } from './lists';
import { keepReason, readReason } from './reason';
import { nameOf, readRecord } from './rows';

declare module '@/base/events' {
  interface Topics {
    /** A file that waited was sent, refused or deleted. */
    FILES_CHANGED: undefined;
  }
}

/**
 * The key under which a form names the fields that showed a waiting file. Only such a field takes its file out when it
 * comes back empty.
 */
export const SHOWN_FILES = 'shownFiles';

/**
 * Takes the files out of a form's values: the record without them, those that were newly picked, and the fields
 * whose waiting file is `withdrawn`.
 */
export function splitFiles<Rec extends object>(kind: RecordKind<Rec>, values: Rec) {
  const { [SHOWN_FILES]: shown = [], ...record } = values as AnyRecord;
  const withdrawn = (shown as string[]).filter((field) => !(record[field] as FileValue | null)?.waits);
  const files = (kind.files ?? []).flatMap(({ field }): NewFile[] => {
    const file = record[field] as FileValue | null | undefined;
    delete record[field];
    return file?.uri && !file.held ? [{ field, uri: file.uri, type: file.type }] : [];
  });
  return { record: record as Rec, files, withdrawn };
}

export interface WaitingFile extends FileRow {
  /** "MAA Program · 03-01-2026 · Group photo" */
  name: string;
  /** Why the last attempt failed, for the user to read. */
  problem?: string;
}

export const kindOf = (kinds: readonly RecordKind[], file: FileRow) =>
  kinds.find((one) => one.entity === file.kind);
const slotOf = (kind: RecordKind | undefined, file: FileRow) =>
  kind?.files?.find(({ field }) => field === file.field);

/** A user's files of these kinds that the server does not have yet; with `rowKey`, those of one record. */
export async function waitingFiles(
  kinds: readonly RecordKind[],
  user: string,
  rowKey?: number,
): Promise<WaitingFile[]> {
  if (!kinds.some(({ files }) => files)) return [];
  return (await waitingFileRows(user)).flatMap((file) => {
    const kind = kindOf(kinds, file);
    const slot = slotOf(kind, file);
    if (!kind || !slot || (rowKey !== undefined && file.rowKey !== rowKey)) return [];
    const name = `${nameOf(kind, readRecord(file.record) ?? {})} · ${t(slot.title)}`;
    return { ...file, name, problem: file.refusal ? readReason(file.refusal) : undefined };
  });
}

/** Where the first file of a record lies that the signed-in user has waiting, to be shown. */
export const firstWaitingFile = async (kind: RecordKind, rowKey: number): Promise<string | undefined> =>
  (await waitingFiles([kind], (await signedInUserCode()) ?? '', rowKey))[0]?.uri;

/** Deletes a file from the phone: the server has it, or the user gives it up. */
export async function dropFile({ id, uri }: FileRow): Promise<void> {
  await deleteFileRow(id);
  await forgetFile(uri).catch(console.warn);
  publish('FILES_CHANGED', undefined);
}

const DAY = 24 * 60 * 60_000;

/**
 * Deletes the files that were replaced, or picked in a form that she left. It belongs at the app's start: an open
 * form may be the only one to know its file.
 */
export async function dropUnusedFiles(): Promise<void> {
  for (const uri of keptFiles()) {
    const name = uri.slice(uri.lastIndexOf('/') + 1);
    // The name of a file begins with the time at which it was picked.
    const isOld = parseInt(name, 10) < Date.now() - DAY;
    if (isOld && !(await isFileInUse(name))) await forgetFile(uri);
  }
}

const unnumbered = text('The server has not told the number of the record yet.');
const unreadable = text('The file could not be read. Please choose another one.');

/** Whether the server took the file's record without telling its id. Its list may still tell. */
export const lacksId = ({ rowKey }: FileRow): boolean => !rowKey || isPhoneKey(rowKey);

/** Whether an upload names its record by this key: some go by another number, as that of a training or a user. */
const usesKey = (slot: FileSlot<AnyRecord>, record: AnyRecord, user: string, key: string): boolean =>
  JSON.stringify(slot.fields({ ...record, [key]: 1 }, user, '')) !==
  JSON.stringify(slot.fields({ ...record, [key]: 2 }, user, ''));

const atWorkOnFile = text('The server may still be working on this file. Send it again after ten minutes.');

/** Whether the file's last request may still be at work on the server. */
async function isFileAtWork({ id, sentAt }: FileRow): Promise<boolean> {
  if (!sentAt) return false;
  // A clock that was set back must not hold the file for months.
  if (sentAt > Date.now()) await noteFileSent(id, Date.now());
  return Date.now() < sentAt + timeLimit.long;
}

/**
 * Whether a file may have arrived: its reply does not tell the server's own error from a gateway that gave up. The page
 * of a gateway that says no, as to a file that is too large, is an answer.
 */
const isLost = (reply: ApiReply): boolean =>
  !isAnsweredNo(reply) &&
  !isOffline(reply) &&
  !isSentAway(reply) &&
  (isUnreachable(reply) || statusOf(reply) === 'SERVER_ERROR');

const ofAnother = text(
  'This profile has another person by now. The file stays on this phone: delete it, or choose it again in the profile.',
);

/** Whether a file that has waited would go into the profile of somebody else, who has got the post since. */
async function isOfAnother(kind: RecordKind, { refusal, rowKey }: FileRow, record: AnyRecord, user: string) {
  if (!kind.person || !refusal) return false;
  const { userCode = user } = (await visibleRow(kind, rowKey, user)) ?? {};
  // The record has the worker's own code; its row on a Korvel Sathi's phone has hers.
  const reply = await kind.one?.({ userCode, ...record });
  if (!reply) await listWith(kind, record, userCode).refresh();
  const newest = reply
    ? dataOf<AnyRecord>(reply)
    : readRecord((await serverCopyOf(kind, rowKey))?.json ?? null);
  return isAnotherPerson(kind.person, record, newest ?? {});
}

async function sendFile(kind: RecordKind, file: FileRow, user: string): Promise<ApiReply> {
  const slot = slotOf(kind, file)!;
  const record = readRecord(file.record) ?? {};
  const namesBy = (key: string) => usesKey(slot, record, user, key);
  // Without its record's number, the server could put the file to another record, or take it for the sender's photo.
  if ((lacksId(file) && namesBy('id')) || (!record.userId && namesBy('userId'))) {
    return { status: 'WAITING', message: unnumbered };
  }
  if (await isFileAtWork(file)) return { status: 'WAITING', message: atWorkOnFile };
  if (await isOfAnother(kind, file, record, user)) return { status: 'WAITING', message: ofAnother };
  const fields = slot.fields(record, user, file.type);
  const form = await uploadForm(fields, file, slot.purpose ?? 'profile').catch(() => undefined);
  if (!form) return { status: 'UNREADABLE', message: unreadable };
  // Somebody else may have signed in meanwhile, under whose name the file must not go.
  if ((await signedInUserCode()) !== user) return { message: ANOTHER_DEVICE };
  // The time is noted first: the app may be killed while the file is on its way.
  await noteFileSent(file.id, Date.now());
  const reply = await slot.send({ userCode: user }, form);
  if (isLost(reply)) return { status: statusOf(reply), message: atWorkOnFile };
  if (isOk(reply)) return reply;
  await noteFileSent(file.id, null);
  return Number(fieldsOf(reply).httpStatus) === 413 ? withWords(reply, text('File Size too large.')) : reply;
}

export interface FilesSent {
  sent: number;
  /** Files that were due and stay on the phone. */
  left: readonly WaitingFile[];
}

let last: Promise<unknown> = Promise.resolve();

/** Sends the files whose records the server has accepted. One run after the other: no file goes twice. */
export function sendFiles(kinds: readonly RecordKind[], user: string, rowKey?: number): Promise<FilesSent> {
  const due = async () => (await waitingFiles(kinds, user, rowKey)).filter(({ record }) => record !== null);
  const run = last.then(async () => {
    let sent = 0;
    let unanswered = 0;
    for (const file of await due()) {
      const reply = await sendFile(kindOf(kinds, file)!, file, user).catch((error: Error) => ({
        status: 'FAILED',
        message: error.message,
      }));
      if (isOk(reply)) {
        sent += 1;
        await dropFile(file);
        continue;
      }
      await refuseFileRow(file.id, keepReason(fieldsOf(reply)));
      publish('FILES_CHANGED', undefined);
      const hasNoAnswer = [undefined, 'CODE_ERROR'].includes(statusOf(reply) as string);
      if (hasNoAnswer && !isAnsweredNo(reply)) unanswered += 1;
      // After two files without an answer the next would fare no better. One alone may be too large for the line.
      if (isOffline(reply) || isSentAway(reply) || isSignedOut(reply) || unanswered > 1) break;
    }
    return { sent, left: await due() };
  });
  last = run.catch(() => undefined);
  return run;
}

/** Sends the files of a record that was just accepted, and gives a line for each that stays behind. */
export async function sendFilesOf(kind: RecordKind, user: string, rowKey: number): Promise<string[]> {
  if (!kind.files) return [];
  // A slow photo of another record holds up no save but one that has a file, too.
  if ((await waitingFiles([kind], user, rowKey).catch(() => [])).length === 0) return [];
  // The record is saved, whatever becomes of its files: nothing here may look like a refusal.
  const { left } = await sendFiles([kind], user, rowKey).catch(() => ({ left: [] }));
  return left.map((file) =>
    t('Not sent yet: {{name}}. It stays on this phone: send it from Sync Data.', {
      name: t(slotOf(kind, file)!.title),
    }),
  );
}
