// One occasion of sending: what it knows, and what becomes of a record in it.
import { text } from '@/base/texts';
import { isOffline, isSentAway, isSignedOut, type ApiReply } from '@/server/api';
import { refuseRow, type RecordRow } from '@/store/road';

import type { AnyRecord, RecordKind } from './kinds';
import { followLists, tellLists } from './lists';
import { keepReason, type Reason } from './reason';

/** Why no further record would fare better just now. */
type Stop = 'offline' | 'busy' | 'signedOut';

export function stopAfter(reply: ApiReply | undefined): Stop | undefined {
  if (isSignedOut(reply)) return 'signedOut';
  if (isSentAway(reply)) return 'busy';
  return isOffline(reply) ? 'offline' : undefined;
}

/** What became of a record that was to be sent. */
export type Sent =
  | { state: 'sent'; record: AnyRecord; reply?: ApiReply }
  /** The server has said no, or she is to be asked first. It waits with the reason, and each upload tries it again. */
  | { state: 'refused'; reason: Reason }
  /** The record waits for a later attempt. */
  | {
      state: 'waiting';
      reason: Reason;
      stop?: Stop;
      /** What the server has not told: whether it has the record, or only the list with which an edit is compared. */
      untold?: 'record' | 'list';
      /** That list did not come because the server is silent. */
      isSilent?: boolean;
      /** The request went out and may have arrived: the line was cut, or the server was silent for a minute. */
      unanswered?: 'cut' | 'silent';
      /** Nothing went out: its turn comes again in the same trip, once a list was read for all, or `last`. */
      isPutOff?: true | 'last';
    };

/** One occasion of sending: a press on "Save", or an upload. A record is sent at most once in it. */
export interface Trip {
  /** The signed-in user. */
  readonly user: string;
  readonly sent: Map<string, Promise<Sent>>;
  /** When it began, and its present round: lists that were requested since then will do. */
  readonly begunAt: number;
  roundAt: number;
  /** For each table whose records the server numbers as they come, the new ones that are still to be sent. */
  readonly queued: Map<string, Promise<Map<number, { row: RecordRow; record: AnyRecord }>>>;
  /** The record whose form is open, where it has not waited. Without a network its save would have kept nothing. */
  readonly justTyped?: { kind: RecordKind; rowKey: number; needsNetwork: boolean; openedAt: number };
  /** The trip sends all that waits, not the record of one form. */
  readonly isUpload?: true;
  /** Who was put off in this round of an upload, for numbers that stand in a list alone: "key/link". */
  readonly putOff: Set<string>;
  /** Who was put off in an earlier round, so that the list may be read now. */
  readonly isDue: Set<string>;
  /** Records on which the server was silent before: until all others have had their turn, nothing has them sent. */
  last?: Set<string>;
  /** Over once the save from an open form has waited long enough for lists in which it only looks something up. */
  patience?: Promise<void>;
  /** The lists that are out of date since the server has taken a record. `follow` fetches them. */
  readonly outdated: Map<string, () => Promise<unknown>>;
  /** Nothing is sent: the trip only sees whether a record has arrived whose answer was lost. */
  readonly onlyLooks?: true;
  /** Takes the place of `recordsChanged` after each record, for a caller who does that once for all. */
  readonly whenSent?: (kind: RecordKind, worker: string) => void;
}

export const startTrip = (user: string, justTyped?: Trip['justTyped']): Trip => ({
  user,
  justTyped,
  begunAt: Date.now(),
  roundAt: Date.now(),
  sent: new Map(),
  queued: new Map(),
  putOff: new Set(),
  isDue: new Set(),
  outdated: new Map(),
});

/** What a step of the way makes, or how the way ends there. */
export type Step<Made> = Made | { ends: Sent };

/** Fetches what follows from the records of a trip: each list once, however many of them were sent. */
export function follow(
  { outdated }: Pick<Trip, 'outdated'>,
  kinds: readonly RecordKind[] = [],
): Promise<void> {
  const lists = new Map(outdated);
  outdated.clear();
  return lists.size > 0 || kinds.length > 0 ? followLists(lists, kinds) : Promise.resolve();
}

/** Begins the round of an upload in which those that were put off have their turn. */
export function startRound(trip: Trip): void {
  for (const one of trip.putOff) trip.isDue.add(one);
  trip.putOff.clear();
  trip.roundAt = Date.now();
}

/** So long a save from an open form waits for lists in which it only looks something up. An upload waits for them. */
const PATIENCE = 3_000;

/** Gives what comes in time. */
export function inTime<Value>(trip: Trip, coming: Promise<Value>): Promise<Value | undefined> {
  if (trip.isUpload) return coming;
  trip.patience ??= new Promise((resolve) => setTimeout(resolve, PATIENCE));
  return Promise.race([coming, trip.patience.then(() => undefined)]);
}

/** A record stays on the phone: nothing of it has gone out, or its request has got no answer. */
export const staysForNow = (message: string): Sent => ({ state: 'waiting', reason: { message } });
export const staysUnanswered = (): Sent & { state: 'waiting' } => ({
  state: 'waiting',
  reason: { message: toBeChecked },
  untold: 'record',
  unanswered: 'cut',
});

/** What waits for a list: an edit for the one that it is laid over, any record for the numbers that it takes. */
export const keptForNow = text(
  'The server does not answer just now. What you have entered is kept on this phone and will be sent.',
);

/** What waits after a request without an answer. */
export const toBeChecked = text(
  'The server did not say whether it has the record. It will be checked and sent later.',
);

/** Notes with a record why it was not taken, or what she is asked about it. */
export async function refuse(kind: RecordKind, row: RecordRow, reason: Reason): Promise<Sent> {
  await refuseRow(kind, row.rowKey, row.json, keepReason(reason));
  tellLists(kind, row.rowKey);
  return { state: 'refused', reason };
}
