// A save that never waits on the phone: the server takes it now, or the form keeps what was typed.
import { publish } from '@/base/events';
import { t, text } from '@/base/texts';
import { isOffline, isSentAway, isSignedOut } from '@/server/api';
import { isConnectedToInternet } from '@/server/network';
import { keepFilesOfAccepted } from '@/store/files';
import { replaceServerCopies } from '@/store/road';

import { acting, whoseNow } from './acting';
import { laidOver } from './corrections';
import { sendFilesOf, splitFiles } from './files';
import type { AnyRecord, RecordKind } from './kinds';
import { listsAfter, recordsChanged } from './lists';
import { namesPhoneKey, withNumbers } from './needs';
import { reasonText, refusalOf } from './reason';
import {
  acceptedRecord,
  bodyToSend,
  isRefusal,
  notEncrypted,
  refused,
  requestOf,
  savedMessage,
  type Outcome,
} from './request';
import { rowOf, withoutMarks } from './rows';

const noNetwork = () => refused(t('This can only be saved with a network. What you typed is still here.'));
const notAnswered = text('The server did not answer. What you typed is still here: please save it again.');

const saving = new Map<string, Promise<Outcome>>();

/** The record from which she typed, and how the server has it by now, where it was read. */
interface Versions {
  opened: AnyRecord;
  newest?: AnyRecord;
}

/**
 * Saves a record on the server or not at all: the save ahead of a decision, which a later repetition would take back.
 * What she has not changed goes as the server has it by now. A second press while the first is being dealt with gets
 * the same answer.
 */
export function saveAtOnce<Rec extends object>(
  kind: RecordKind<Rec>,
  values: Rec,
  versions: Versions,
): Promise<Outcome> {
  const press = [kind.entity, JSON.stringify(values)].join('/');
  const outcome =
    saving.get(press) ??
    save(kind, values, versions)
      .catch((error: Error) => refused(t(error.message)))
      .finally(() => saving.delete(press));
  saving.set(press, outcome);
  return outcome;
}

async function save<Rec extends object>(kind: RecordKind<Rec>, values: Rec, { opened, newest }: Versions) {
  const whose = whoseNow(kind);
  const { worker, user } = whose;
  if (!user) return refused(t('Please sign in again.'));
  if (!kind.save) return refused(t('Nothing was saved: this form cannot be sent to the server.'));
  if (!(await isConnectedToInternet())) return noNetwork();

  const { record: typed, files } = splitFiles(kind, withoutMarks(values));
  const numbered = !kind.serverOnly ? await withNumbers(kind, typed, user) : typed;
  if (namesPhoneKey(kind, numbered as AnyRecord)) {
    return refused(t('The record that this one belongs to is not on the server yet.'));
  }
  const request = requestOf(kind, numbered, whose) as AnyRecord;
  const body = await bodyToSend(
    kind,
    newest ? laidOver(kind, { opened, hers: request, newest }).body : request,
  );
  if (!body) return refused(t(body === null ? notAnswered : notEncrypted));
  if (acting().user?.userCode !== user) return refused(t('Please sign in again.'));

  const reply = await kind.save({ userCode: user }, body as Rec);
  const record = acceptedRecord(kind, body, reply);
  if (!record) {
    if (isOffline(reply)) return noNetwork();
    if (isSignedOut(reply) || isSentAway(reply) || isRefusal(kind, reply))
      return refused(reasonText(refusalOf(reply)));
    // The save ahead of a decision is an edit: repeated, it changes nothing more.
    return refused(t(notAnswered));
  }

  const lines: string[] = [];
  // From here on the record is saved: a failure of the phone must not have her save it again.
  try {
    const home = { kind: kind.entity, rowKey: Number(record.id) || 0, enteredBy: user };
    if (files.length > 0) await keepFilesOfAccepted(home, files, JSON.stringify(record));
    if (files.length > 0) lines.push(...(await sendFilesOf(kind, user, home.rowKey)));
    const lists = !kind.serverOnly ? listsAfter(kind, record, worker) : [];
    for (const list of lists) void list.refresh();
    if (!kind.serverOnly && !kind.list) {
      await replaceServerCopies(kind, null, [rowOf(kind, record as Rec, worker)], Date.now());
      await recordsChanged(kind, whose);
    }
  } catch (error) {
    lines.push(t((error as Error).message));
  }
  publish('SERVER_CHANGED', undefined);
  const message = [savedMessage(kind, record as Rec, reply), ...lines].join('\n');
  return { state: 'sent', message, record, ...(lines.length > 0 && { unsent: lines }) } satisfies Outcome;
}
