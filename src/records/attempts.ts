// A record may reach the server without its answer reaching the phone. Sent again, a new one would be there
// twice. So the phone notes each request before it goes, and looks for the record in the server's list first.
import { text } from '@/base/texts';
import { timeLimit } from '@/server/client';
import {
  highestServerId,
  knownIds,
  noteAttempt,
  noteRequest,
  settleSentRow,
  unansweredRows,
  visibleRow,
  type RecordRow,
} from '@/store/road';

import { isNothing } from './alike';
import type { Lost } from './corrections';
import { identityOf, type AnyRecord, type RecordKind } from './kinds';
import { findLost } from './matching';
import { copiedIn } from './needs';
import type { Reason } from './reason';
import { hasBeen } from './recent';
import { rowOf } from './rows';

/** What the phone notes of requests that went out and got no answer. */
interface Requests {
  /** When the last one went out; absent once the server is known to have ended it. */
  sentAt?: number;
  /** All of them, the last one last. */
  lost: readonly Lost[];
}

/** A record that is new to the server, or was when its request went out. */
interface New extends Requests {
  /** The highest id that the phone knew then, if any: the server gives a new record a higher one. */
  highest?: number;
  /** The ids of listed records that could be this one. */
  doubt?: readonly number[];
}

interface Edit extends Requests {
  /** What she was asked, one question after the other. Each needs an answer of its own. */
  asked?: readonly string[];
}

/**
 * How a waiting record stands once a request of it went out, or she was asked about it; one that was never sent has no
 * note. docs/waiting-records.md shows what leads from one state to the next.
 */
type Attempt =
  /**
   * A new record's request got no answer. The list may show it;
   * where that is in doubt, she is asked. What the list lacks is sent again.
   */
  | ({ state: 'unanswered' } & New)
  /** The server has taken a new record without telling its id, which a list will tell. */
  | ({ state: 'accepted' } & New)
  /** She has found a new record in her list, or leaves it as it is where there is no list. */
  | ({ state: 'found' } & New)
  /** She wants a new record sent, although it may have arrived. */
  | ({ state: 'again' } & New)
  /** An edit's request got no answer. */
  | ({ state: 'editUnanswered' } & Edit)
  /** She was asked about an edit. Once she has corrected it, she has answered. */
  | ({ state: 'editAsked' } & Edit)
  /** She wants an edit sent all the same. */
  | ({ state: 'editAnyway' } & Edit);

type AttemptOfEdit = Extract<Attempt, { state: `edit${string}` }>;
type AttemptOfNew = Exclude<Attempt, AttemptOfEdit>;

const isOfEdit = (note: Attempt): note is AttemptOfEdit => note.state.startsWith('edit');

export function readAttempt(row: RecordRow): Attempt | undefined {
  return row.attempt ? (JSON.parse(row.attempt) as Attempt) : undefined;
}

/** The note of a new record that the server has taken without telling its id. */
export const asAccepted = (note: string): string =>
  JSON.stringify({ ...(JSON.parse(note) as Attempt), state: 'accepted' });

/** The note of a new record; nothing for an edit. */
export function attemptOfNew(row: RecordRow): AttemptOfNew | undefined {
  const note = readAttempt(row);
  return note && !isOfEdit(note) ? note : undefined;
}

/** The note of an edit, also of one that was never sent. */
export function attemptOfEdit(row: RecordRow): AttemptOfEdit {
  const note = readAttempt(row);
  return note && isOfEdit(note) ? note : { state: 'editUnanswered', lost: [] };
}

/**
 * Whether the server may have a new record, or an edit, of which nobody knows:
 * a request went out, and no answer told its end.
 */
export function mayHaveArrived(row: RecordRow): boolean {
  const note = readAttempt(row);
  if (!note || row.sync_status !== 0) return false;
  return isOfEdit(note) ? note.lost.length > 0 : !row.madeFrom;
}

const keep = (kind: RecordKind, rowKey: number, note: Attempt) =>
  noteAttempt(kind, rowKey, JSON.stringify(note));

/** Whether a request of what a row holds has ever gone out. She may have been asked about an edit before. */
export const hasGoneOut = (row: RecordRow): boolean => !!readAttempt(row)?.lost.length;

/** Whether she has changed a record since its last request: that has never been sent. */
export function isChangedSince(row: RecordRow): boolean {
  const last = readAttempt(row)?.lost.at(-1);
  return !!last && last.json !== row.json;
}

/** Changes the note that a row has by now. */
async function amend(
  kind: RecordKind,
  rowKey: number,
  user: string,
  change: (row: RecordRow) => Attempt | undefined,
): Promise<void> {
  const row = await visibleRow(kind, rowKey, user);
  const note = row?.sync_status === 0 && change(row);
  if (note) await keep(kind, row.rowKey, note);
}

/** The rows whose request can still be answered. */
const onTheWay = new Set<string>();

/** The highest id in the lists that came of a kind since the app's start. */
const seenUpTo = new Map<RecordKind['entity'], number>();

/** Notes which records a list holds: none of them is one that is sent from now on. */
function noteSeen({ entity }: RecordKind, records: readonly { id?: unknown }[]): void {
  const ids = records.map(({ id }) => Number(id) || 0);
  seenUpTo.set(entity, Math.max(seenUpTo.get(entity) ?? 0, ...ids));
}

export const hasSeenList = ({ entity }: RecordKind): boolean => seenUpTo.has(entity);

async function highestKnown(kind: RecordKind): Promise<number | undefined> {
  const held = await highestServerId(kind);
  const seen = seenUpTo.get(kind.entity);
  return kind.serverOnly && !held && seen === undefined ? undefined : Math.max(held, seen ?? 0);
}

/** The names of rows that the server has numbered since: what was begun under the phone's key goes on under that. */
const firstNames = new Map<string, string>();

/** One name for a record, whatever number it is called by. */
export function rowName({ entity }: RecordKind, rowKey: number): string {
  const name = `${entity}/${rowKey}`;
  return firstNames.get(name) ?? name;
}

/** Settles a row, and has its next request wait for one that is on its way under its old key. */
export function settleRow(kind: RecordKind, rowKey: number, settled: Parameters<typeof settleSentRow>[2]) {
  const { serverId } = settled;
  if (serverId && serverId !== rowKey) firstNames.set(`${kind.entity}/${serverId}`, rowName(kind, rowKey));
  return settleSentRow(kind, rowKey, settled);
}

/** What she has typed into each record that the server has taken last, and when that was. */
const lastSent = new Map<string, { json: string; at: number }>();

export const noteSent = (kind: RecordKind, { rowKey, json }: RecordRow) =>
  void lastSent.set(rowName(kind, rowKey), { json, at: Date.now() });

/** What another form of hers has sent since then. */
export function sentSince(kind: RecordKind, rowKey: number, openedAt: number): string | undefined {
  const { json, at = 0 } = lastSent.get(rowName(kind, rowKey)) ?? {};
  return at >= openedAt && hasBeen(at) ? json : undefined;
}

/** What is on its way to the server. */
export interface Going {
  body: AnyRecord;
  /** It corrects a record that the server has. */
  isEdit?: boolean;
  /** The server's copy over which an edit was laid. */
  over?: AnyRecord;
}

/** Sends a record, with a note of it until the answer is there. */
export async function attempt<Answer>(
  kind: RecordKind,
  row: RecordRow,
  { body, isEdit, over }: Going,
  send: (noteBody: (outgoing: AnyRecord) => Promise<void>) => Promise<Answer>,
): Promise<Answer> {
  const before = readAttempt(row)?.lost ?? [];
  const sentAt = Date.now();
  const highest = isEdit ? undefined : await highestKnown(kind);
  const noteOf = (outgoing?: AnyRecord): Attempt => {
    const isOther = over && JSON.stringify(over) !== row.madeFrom;
    const lost = [...before, { json: row.json, body, outgoing, over: isOther ? over : undefined }];
    return isEdit
      ? { state: 'editUnanswered', lost, sentAt, asked: attemptOfEdit(row).asked }
      : { state: 'unanswered', lost, sentAt, highest };
  };
  const name = rowName(kind, row.rowKey);
  onTheWay.add(name);
  try {
    await noteRequest(kind, row.rowKey, JSON.stringify(noteOf()));
    return await send(async (outgoing) => {
      if (JSON.stringify(outgoing) !== JSON.stringify(body)) await keep(kind, row.rowKey, noteOf(outgoing));
    });
  } finally {
    onTheWay.delete(name);
  }
}

/** Notes that the server has ended a request, though it did not say how. */
export const endAttempt = (kind: RecordKind, rowKey: number, user: string): Promise<void> =>
  amend(kind, rowKey, user, (row) => {
    const note = readAttempt(row);
    return note && { ...note, sentAt: undefined };
  });

/** Notes what she has been asked about an edit. The last question is open. */
export const noteQuestion = (
  kind: RecordKind,
  rowKey: number,
  user: string,
  asked: readonly string[],
): Promise<void> =>
  amend(kind, rowKey, user, (row) => ({ ...attemptOfEdit(row), state: 'editAsked', asked }));

/** Notes that she has not read the last question about an edit: it is asked again. */
export const noteUnread = (kind: RecordKind, rowKey: number, user: string): Promise<void> =>
  amend(kind, rowKey, user, (row) => {
    const note = attemptOfEdit(row);
    return note.state === 'editAsked' ? { ...note, asked: note.asked?.slice(0, -1) } : undefined;
  });

/** Notes what she has answered about an edit by pressing "Save" once more. */
export const noteAnswered = (kind: RecordKind, rowKey: number, asked: readonly string[]): Promise<void> =>
  keep(kind, rowKey, { state: 'editAnyway', lost: [], asked });

/** Whether a list that was requested at that time may have come too early to show the row's last request. */
export async function mayBeAtWork(kind: RecordKind, row: RecordRow, requestedAt: number): Promise<boolean> {
  const note = readAttempt(row);
  if (!note?.sentAt || kind.harmlessTwice) return false;
  // A clock that was set back must not hold the record for months.
  if (note.sentAt > Date.now()) await keep(kind, row.rowKey, { ...note, sentAt: Date.now() });
  return requestedAt < note.sentAt + timeLimit.plain;
}

/** Whether the server is known to have a record: it said "OK" without telling the id, or she has found it there. */
const isThere = (row: RecordRow): boolean =>
  !!row.madeFrom || ['accepted', 'found'].includes(readAttempt(row)?.state ?? '');

const lastOf = ({ lost }: AttemptOfNew): Lost => lost.at(-1)!;

/** A record that a list has shown to be on the server. */
export interface Found {
  record: AnyRecord;
  /** The phone has not known until now that the server has it, and not only its number. */
  isNews: boolean;
}

/**
 * Looks for unanswered records in a list that has just come from the server. Settles those that are there, and gives
 * them. What a list with only some of the records lacks raises and ends no doubt: that of one family says nothing of
 * the members of another.
 */
export async function findUnanswered(
  kind: RecordKind,
  worker: string,
  records: readonly AnyRecord[],
  requestedAt = Date.now(),
  holds: (row: RecordRow) => Promise<boolean> = async () => true,
): Promise<Found[]> {
  noteSeen(kind, records);
  const lost = (await unansweredRows(kind, worker)).flatMap((row) => {
    const note = attemptOfNew(row);
    return note ? [{ row, note }] : [];
  });
  if (lost.length === 0) return [];
  const told = findLost(
    kind,
    lost.map(({ row, note }) => ({ ...note, ...lastOf(note), isThere: isThere(row) })),
    { records, requestedAt, now: Date.now(), ...(await knownIds(kind, worker)) },
  );
  const found: Found[] = [];
  for (const [place, { match, doubt }] of told.entries()) {
    const { row, note } = lost[place]!;
    // Its answer will tell more than the list, and may come at any moment.
    if (onTheWay.has(rowName(kind, row.rowKey))) continue;
    if (match) {
      await settleAs(kind, row, note, match);
      found.push({ record: { ...lastOf(note).body, ...match }, isNews: note.state !== 'accepted' });
    } else if (await holds(row)) await noteDoubt(kind, row, note, doubt);
  }
  return found;
}

async function noteDoubt(kind: RecordKind, row: RecordRow, note: AttemptOfNew, doubt: readonly number[]) {
  const { doubt: before = [], state } = note;
  if (doubt.join() === before.join()) return;
  // "Send again" was her answer to what the list had shown by then.
  const isNews = state === 'again' && doubt.some((id) => !before.includes(id));
  const now: Attempt = { ...note, doubt, state: isNews ? 'unanswered' : state };
  await noteAttempt(kind, row.rowKey, JSON.stringify(now), row.attempt);
}

const settleAs = (kind: RecordKind, row: RecordRow, note: AttemptOfNew, record: AnyRecord) =>
  settleRow(kind, row.rowKey, {
    sentJson: lastOf(note).json,
    went: copiedIn(kind, row, lastOf(note).body),
    values: rowOf(kind, record, row.userCode),
    serverId: Number(record.id),
    isFound: true,
  });

const doubtful = text(
  'The connection broke while this record was sent. It may be in your list already: please check.',
);
const unlisted = text(
  'No answer came for this record, and the server has no list to look in. Sent again, it may be there twice.',
);
const unnumbered = text(
  'The server has taken this record, but has not told its number. Sent again, it may be there twice: please check.',
);
const stays = text('No answer came for this record. It stays on this phone.');
const lacking = text('You have found this record, but the list from the server does not hold it.');
const foundByHer = text(
  'You have found this record in your list. It stays on this phone until the app finds it there, too.',
);

/** What to ask the user about a new record that its list did not show for certain. `isSeen`: the list has come. */
export function questionAbout(kind: RecordKind, row: RecordRow, isSeen: boolean): Reason | undefined {
  const note = attemptOfNew(row);
  if (!note || note.state === 'again' || kind.harmlessTwice) return undefined;
  const { doubt = [], state } = note;
  const { body } = lastOf(note);
  if (!kind.list)
    return state === 'found'
      ? { message: stays, asks: 'stays' }
      : { message: isThere(row) ? unnumbered : unlisted, asks: 'unlisted' };
  if (state === 'found' && isSeen && doubt.length === 0) return { message: lacking, asks: 'arrived' };
  if (state === 'found') return { message: foundByHer, asks: 'found' };
  const isTold = !kind.asksFirst && identityOf(kind, body).some((name) => !isNothing(body[name]));
  return doubt.length > 0 || !isTold || !isSeen || isThere(row)
    ? { message: isThere(row) ? unnumbered : doubtful, asks: 'arrived' }
    : undefined;
}

/** Notes that she wants a record sent, although it may have arrived. The next upload sends it. */
export const sendAgain = (kind: RecordKind, rowKey: number, user: string): Promise<void> =>
  amend(kind, rowKey, user, (row) => {
    const note = attemptOfNew(row);
    return note ? { ...note, state: 'again' } : { ...attemptOfEdit(row), state: 'editAnyway' };
  });

/** Notes that she has found a record in her list. What resembles it there is taken for it from now on. */
export const noteFound = (kind: RecordKind, rowKey: number, user: string): Promise<void> =>
  amend(kind, rowKey, user, (row) => {
    const note = attemptOfNew(row);
    return note && { ...note, state: 'found' };
  });

/**
 * Whether all that she can have found for a row belongs to other rows of this phone by now: she was asked about two
 * namesakes, and one has arrived. The row then goes on waiting, no longer in doubt.
 */
export async function foundAnother(kind: RecordKind, row: RecordRow): Promise<boolean> {
  const note = attemptOfNew(row);
  if (row.sync_status !== 0 || !note?.doubt) return false;
  const { owned } = await knownIds(kind, row.userCode);
  const doubt = note.doubt.filter((id) => !owned.has(id));
  await keep(kind, row.rowKey, { ...note, doubt });
  return doubt.length === 0;
}
