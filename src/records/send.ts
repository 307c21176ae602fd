import { t, text } from '@/base/texts';
import { encryptAadhaar, isAadhaarNumber } from '@/server/aadhaar';
import { ANOTHER_DEVICE, fieldsOf, isOffline, isSignedOut, type ApiReply } from '@/server/api';
import { signedInUserCode } from '@/server/session';
import {
  noteAttempt,
  refuseRow,
  serverIdOf,
  settleSentRow,
  unsentRows,
  visibleRow,
  type RecordRow,
} from '@/store/road';

import { attempt, isInDoubt } from './attempts';
import type { AnyRecord, Need, RecordKind } from './kinds';
import { listWith, recordsChanged, tellLists } from './lists';
import { isPhoneKey, numbersOf, withNumbers } from './needs';
import { keepReason, reasonText, type Reason } from './reason';
import { acceptedRecord, isRefusal } from './request';
import { nameOf, readRecord, rowOf } from './rows';

/** What became of a record that was to be sent. */
export type Sent =
  | { state: 'sent'; record: AnyRecord; reply?: ApiReply }
  /** The server does not take it as it is: it waits until the user has corrected it. */
  | { state: 'refused'; reason: Reason }
  /** It waits for a later attempt. */
  | { state: 'waiting'; reason: Reason; stop?: 'offline' | 'signedOut' };

/** One occasion of sending: a press on "Save", or an upload. A record is sent at most once in it. */
export interface Trip {
  /** The signed-in user. */
  readonly user: string;
  readonly sent: Map<string, Promise<Sent>>;
  /** Lists in which records of earlier occasions were looked for, each with why that failed. */
  readonly looked: Map<string, Promise<string | undefined>>;
}
export const startTrip = (user: string): Trip => ({ user, sent: new Map(), looked: new Map() });

// The same record is never on its way twice, whoever sends it.
const underWay = new Map<string, Promise<unknown>>();

/** Sends an unsent row, and before it the records that it belongs to. */
export function sendRow(trip: Trip, kind: RecordKind, rowKey: number): Promise<Sent> {
  const name = `${kind.entity}/${rowKey}`;
  const known = trip.sent.get(name);
  if (known) return known;
  const before = underWay.get(name) ?? Promise.resolve();
  const sending = before
    .then(() => send(trip, kind, rowKey))
    // The phone's own store: full, or unreadable.
    .catch((error): Sent => wait(error instanceof Error ? error.message : ''))
    .finally(() => {
      if (underWay.get(name) === sending) underWay.delete(name);
    });
  underWay.set(name, sending);
  trip.sent.set(name, sending);
  return sending;
}

const wait = (message: string): Sent => ({ state: 'waiting', reason: { message } });

async function send(trip: Trip, kind: RecordKind, rowKey: number): Promise<Sent> {
  let row = await visibleRow(kind, rowKey, trip.user);
  if (row?.attempt && row.sync_status === 0) {
    // It may have arrived the last time.
    const then = await withNumbers(kind, readRecord(row.json) ?? {}, trip.user);
    const { name, refresh } = listWith(kind, then, row.userCode);
    const look = trip.looked.get(name) ?? refresh();
    trip.looked.set(name, look);
    const problem = await look;
    if (problem) return wait(problem);
    row = await visibleRow(kind, rowKey, trip.user);
    if (row && row.sync_status === 0 && isInDoubt(kind, row)) return refuse(kind, row, { message: doubtful });
  }
  if (!row || !kind.save) return wait(text('This record is no longer on this phone.'));
  const record = readRecord(row.json);
  if (!record) return refuse(kind, row, { message: unreadable });
  if (row.sync_status !== 0) return { state: 'sent', record };

  const body = { ...record };
  for (const need of kind.needs ?? []) {
    const problem = await takeOver(trip, need, body, row.userCode);
    if (problem?.state === 'refused') return refuse(kind, row, problem.reason);
    if (problem) return problem;
  }
  const problem = await sendEarlier(trip, kind, rowKey, body);
  if (problem) return problem;
  for (const field of kind.aadhaar ?? []) {
    if (!isAadhaarNumber(body[field])) continue;
    body[field] = await encryptAadhaar(String(body[field]));
    if (!body[field]) return wait(text('The Aadhaar number could not be encrypted. Try again later.'));
  }

  const { save } = kind;
  // All this took time: by now somebody else may have signed in, under whose name it must not go.
  const request = async () =>
    (await signedInUserCode()) === trip.user
      ? save({ userCode: trip.user }, body)
      : { message: ANOTHER_DEVICE };
  const isNew = !Number(body.id);
  const reply = isNew ? await attempt(kind, row, body, request) : await request();
  return settle(trip, kind, row, body, reply);
}

const doubtful = text(
  'The connection broke while this record was sent. It may be in your list already: please check.',
);
const unreadable = text('This record cannot be read.');
const deleted = text('The record that this one belongs to was deleted.');
const unanswered = text(
  'The server did not say whether it has the record. It will be checked and sent later.',
);
const contactAdmin = text('Please contact admin. Something went wrong.');

async function refuse(kind: RecordKind, row: RecordRow, reason: Reason): Promise<Sent> {
  await refuseRow(kind, row.rowKey, row.json, keepReason(reason));
  tellLists(kind);
  return { state: 'refused', reason };
}

async function settle(
  trip: Trip,
  kind: RecordKind,
  row: RecordRow,
  body: AnyRecord,
  reply: ApiReply,
): Promise<Sent> {
  const { status, message, messageHn, error } = fieldsOf(reply);
  const accepted = acceptedRecord(kind, body, reply);
  if (accepted) {
    const serverId = Number(accepted.id) || null;
    const values = rowOf(kind, accepted, row.userCode);
    await settleSentRow(kind, row.rowKey, { sentJson: row.json, values, serverId });
    await recordsChanged(kind, row.userCode, trip.user);
    return { state: 'sent', record: accepted, reply };
  }

  const code = Number(status);
  const isRefused = isRefusal(kind, reply);
  if (isOffline(reply) || isSignedOut(reply) || isRefused) {
    // This request has left nothing on the server; an earlier one may have.
    await noteAttempt(kind, row.rowKey, row.attempt);
    if (!isRefused) {
      return { state: 'waiting', reason: { message }, stop: isSignedOut(reply) ? 'signedOut' : 'offline' };
    }
    const words = code === 417 ? contactAdmin : (message ?? error);
    return refuse(kind, row, { message: words, messageHn });
  }
  // Lost on the way, or a server in trouble: it may have the record all the same.
  return wait(unanswered);
}

/** Sends the record that this one belongs to, where only this phone knows it, and takes over its numbers. */
async function takeOver(
  trip: Trip,
  need: Need<AnyRecord>,
  body: AnyRecord,
  worker: string,
): Promise<Sent | undefined> {
  const { kind, link } = need;
  if (!isPhoneKey(body[link])) return undefined;
  const key = Number(body[link]);
  const row = await visibleRow(kind, key, trip.user);
  let owner = readRecord(row?.json ?? null) ?? {};
  if (row?.rowKey === key && row.sync_status === 0) {
    const sent = await sendFirst(trip, kind, row);
    if (sent.state !== 'sent') return sent;
    owner = sent.record;
  }
  let numbers = await numbersOf(need, key, trip.user);
  if (!numbers) {
    // They stand in the server's list only.
    await listWith(kind, owner, worker).refresh();
    numbers = await numbersOf(need, key, trip.user);
  }
  if (!numbers && !row && !(await serverIdOf(kind, key))) {
    return { state: 'refused', reason: { message: deleted } };
  }
  if (!numbers) return wait(text('The record that this one belongs to is not on the server yet.'));
  Object.assign(body, numbers);
  return undefined;
}

/** Sends a record that has to be there before another, which waits where it does not get there. */
async function sendFirst(trip: Trip, kind: RecordKind, row: RecordRow): Promise<Sent> {
  const sent = await sendRow(trip, kind, row.rowKey);
  if (sent.state !== 'refused') return sent;
  const name = nameOf(kind, readRecord(row.json) ?? {});
  return wait(t('Waits for {{name}}: {{reason}}', { name, reason: reasonText(sent.reason) }));
}

/** Sends what was entered earlier of the same woman or child, where the server numbers her records as they come. */
async function sendEarlier(
  trip: Trip,
  kind: RecordKind,
  rowKey: number,
  body: AnyRecord,
): Promise<Sent | undefined> {
  const { numberedBy } = kind;
  if (!numberedBy || !isPhoneKey(rowKey)) return undefined;
  for (const earlier of await unsentRows(kind, trip.user)) {
    if (!isPhoneKey(earlier.rowKey) || earlier.rowKey >= rowKey) continue;
    const record = await withNumbers(kind, readRecord(earlier.json) ?? {}, trip.user);
    if (String(record[numberedBy]) !== String(body[numberedBy])) continue;
    const sent = await sendFirst(trip, kind, earlier);
    if (sent.state !== 'sent') return sent;
  }
  return undefined;
}
