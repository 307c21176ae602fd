// Whether what the phone has from the server is recent enough for edits, uploads and decisions.
// Else it is requested again.
import { isOffline, isRefused, isSentAway, isSignedOut, isSilent, type ApiReply } from '@/server/api';
import { timeLimit } from '@/server/client';
import type { RecordRow } from '@/store/road';

import type { AnyRecord, RecordKind } from './kinds';

/** After this time, others may well have changed or decided on what somebody has open. */
const OUTDATED_AFTER = 10 * 60_000;

/** So long an upload waits for a server that was just silent, and a save for what it only looks up. */
const A_MOMENT = 3_000;
const AN_INSTANT = 1_000;

/** Whether what came at that time is still taken for what the server has. */
export function isRecent(time = 0): boolean {
  const age = Date.now() - time;
  // A clock may have been set back since.
  return age >= 0 && age <= OUTDATED_AFTER;
}

/** Whether a time has come. One that is still to come is that of a clock which was set back since, and tells nothing. */
export const hasBeen = (time: number): boolean => time <= Date.now();

/** Why nothing came. After a loss it may come by the next request. */
interface Failure {
  isLost: boolean;
  /** The server was silent for as long as it may be. */
  isSilent: boolean;
}

/** What is wanted of a reading. */
interface Wanted {
  /** The earliest time at which it may have been requested, within the last ten minutes. */
  since?: number;
  /** When that was requested which has come last by another way. */
  came?: number;
  /** When the upload began that wants it: what has failed in that is not requested again, but for once after a loss. */
  begunAt?: number;
  /** She waits for a save, which goes without it, too. */
  isHurried?: boolean;
}

/** One list, or whatever else is read from the server and requested again. */
export class Reading<Failed extends Failure> {
  /** When that was requested which has come last. */
  requestedAt = 0;
  /** The request on its way. Until it has left, its answer will be as new as anybody could want. */
  private coming?: { requestedAt?: number; done: Promise<Failed | undefined> };
  private failure?: Failed;
  private failedAt: readonly number[] = [];

  /**
   * Sends a request. A call joins one that has not left yet, never one that has: the answer on its way may be older
   * than what the caller wants to see. `load` gives why nothing came.
   */
  renew(load: () => Promise<Failed | undefined>): Promise<Failed | undefined> {
    const earlier = this.coming;
    if (earlier && !earlier.requestedAt) return earlier.done;
    const coming: typeof this.coming = { done: Promise.resolve(undefined) };
    this.coming = coming;
    coming.done = (async () => {
      await earlier?.done;
      const requestedAt = Date.now();
      coming.requestedAt = requestedAt;
      this.failure = await load();
      this.failedAt = this.failure ? [...this.failedAt, Date.now()] : [];
      if (!this.failure) this.requestedAt = requestedAt;
      if (this.coming === coming) this.coming = undefined;
      return this.failure;
    })();
    return coming.done;
  }

  /** Sends a request where what came last is not recent enough. Gives why nothing newer came. */
  async renewIfOld(
    load: () => Promise<Failed | undefined>,
    { since = 0, came = 0, begunAt = Infinity, isHurried }: Wanted,
  ): Promise<Failed | undefined> {
    const willDo = (requestedAt = 0) => isRecent(requestedAt) && requestedAt >= since;
    if ([this.requestedAt, came].some(willDo)) return undefined;
    const { failure, failedAt, coming } = this;
    // What failed just as it began was requested before it.
    const times = failedAt.filter((time) => time > begunAt && hasBeen(time)).length;
    if (failure && times > (failure.isLost ? 1 : 0)) return failure;
    // A server that was just silent is not waited for again. An upload gives it a moment, once: the line may be better.
    if (failure?.isSilent && isRecent(failedAt.at(-1))) {
      const anew = this.renew(load);
      if (coming || begunAt === Infinity) return failure;
      const moment = new Promise<Failed>((resolve) =>
        setTimeout(resolve, isHurried ? AN_INSTANT : A_MOMENT, failure),
      );
      return Promise.race([anew, moment]);
    }
    if (willDo(coming?.requestedAt)) {
      const joined = await coming!.done;
      // On a slow line, it may be too old by now. One that was lost is requested once more.
      if (joined ? !joined.isLost || joined.isSilent : willDo(this.requestedAt)) return joined;
    }
    return this.renew(load);
  }
}

/** Why a list did not come. */
export class ListFailure extends Error {
  constructor(
    message: string,
    readonly reply?: ApiReply,
    /** The server refused because there are no records. What the phone holds stays all the same. */
    readonly isEmpty = false,
  ) {
    super(message);
  }

  /** Whether the answer was lost: the next request may bring it. */
  get isLost(): boolean {
    return !isRefused(this.reply) && !this.isHopeless;
  }

  get isSilent(): boolean {
    return isSilent(this.reply);
  }

  /** Whether no other list would come either. */
  get isHopeless(): boolean {
    return [isOffline, isSentAway, isSilent, isSignedOut].some((isSo) => isSo(this.reply));
  }
}

/** Names a list. Of a kind that is listed for each record of another, `item` is the number of one of those. */
export const nameOfList = ({ entity, part }: RecordKind, worker: string, item?: number) =>
  [entity, worker, item ?? part].join('/');

/** The number of the one for which a record is listed. */
export const itemOf = ({ each }: RecordKind, record: AnyRecord): number | undefined =>
  each && (Number(record[each.column]) || undefined);

/** Names the list in which a record of a worker stands. */
const nameWith = (kind: RecordKind, record: AnyRecord, worker: string): string =>
  nameOfList(kind, worker, itemOf(kind, record));

/** The phone's lists, by their names. */
const readings = new Map<string, Reading<ListFailure>>();

export function readingOf(name: string): Reading<ListFailure> {
  const reading = readings.get(name) ?? new Reading();
  readings.set(name, reading);
  return reading;
}

/** A record that was requested by itself. */
const nameOfOne = ({ entity }: RecordKind, { id }: AnyRecord): string => `${entity}/one/${String(id)}`;

/** Notes that a record has come by itself, as a profile for its screen. */
export const noteRead = (kind: RecordKind, record: object, requestedAt: number): void =>
  void (readingOf(nameOfOne(kind, { ...record })).requestedAt = requestedAt);

/** When a record was requested by itself that has come so. */
export const readAt = (kind: RecordKind, record: AnyRecord): number =>
  readingOf(nameOfOne(kind, record)).requestedAt;

/** When each list on a screen was requested, and since when it is shown: a form opened before has older values. */
const shownAt = new Map<string, number>();
const shownSince = new Map<string, number>();

export function noteShownList(kind: RecordKind, worker: string, requestedAt: number): void {
  shownAt.set(nameOfList(kind, worker), requestedAt);
  shownSince.set(nameOfList(kind, worker), Date.now());
}

/** When the list of a record was requested that has come last. */
export const cameLast = (kind: RecordKind, record: AnyRecord, worker: string): number =>
  readingOf(nameWith(kind, record, worker)).requestedAt;

/** Whether a list has come that was requested after this time. */
export const hasComeSince = (kind: RecordKind, worker: string, item: number | undefined, time = 0): boolean =>
  readingOf(nameOfList(kind, worker, item)).requestedAt > time;

/**
 * The names under which a record's list may have come: that of all records holds it, too. That of all members is put
 * together from those of the households that may have some, and notes each of these.
 */
export const namesOfList = (kind: RecordKind, record: AnyRecord, worker: string): string[] => [
  nameWith(kind, record, worker),
  ...(kind.each && !kind.listAll ? [] : [nameOfList(kind, worker)]),
];

/** What may change other lists, as the request of a visit that of couples: which ones, and until when. */
const changes = new Map<string, { names: readonly string[]; until: number }>();

/**
 * Has lists come anew before the next edit of one of their records goes out,
 * where they were requested before that time.
 */
export function noteChange(by: string, names: readonly string[], until = Date.now()): void {
  if (names.length > 0) changes.set(by, { names, until });
}

/** The same for the list in which a record stands. */
export const outdateList = (kind: RecordKind, worker: string, record: object = {}): void =>
  noteChange(kind.entity, [nameWith(kind, { ...record }, worker)]);

/** When somebody decided last on one of a user's records, as her bell has told. */
const decidedAt = new Map<string, number>();

/** The next edit of such a record looks first whether it is the one: see `lookForDecision` in `send.ts`. */
export const noteDecision = (kind: RecordKind, user: string, at: number): void =>
  void decidedAt.set(nameOfList(kind, user), Math.max(at, lastDecision(kind, user)));

export const lastDecision = (kind: RecordKind, user: string): number =>
  decidedAt.get(nameOfList(kind, user)) ?? 0;

/**
 * Whether the phone's copy of a record is newer than what she has opened: its list was requested since, or the server
 * has taken it after the list that her screen shows.
 */
export const isCopyNewer = (
  kind: RecordKind,
  { createdAt, userCode }: RecordRow,
  record: AnyRecord,
  openedAt: number,
): boolean =>
  namesOfList(kind, record, userCode).some((name) => {
    const isAfter = (time: number, other: number) => time > other && hasBeen(time);
    return (
      isAfter(readingOf(name).requestedAt, openedAt) ||
      isAfter(createdAt.getTime(), shownAt.get(name) ?? Infinity)
    );
  });

/** What is wanted of the list in which a record stands. */
export interface WantedList {
  /** The earliest time at which it may have been requested; `Infinity` has it come in any case. */
  since?: number;
  /** When her form was opened, with what a list on a screen had told by then. */
  openedAt?: number;
  /** When the upload began that wants it. */
  begunAt?: number;
  /** Something is only looked up in it: what the upload itself has changed there is no matter. */
  looksUp?: true;
  /** She waits for a save, which goes without it, too. */
  isHurried?: boolean;
}

/**
 * The same, as its `Reading` takes it. Nothing from before the list was changed will do; what came by another way will.
 */
export function wantedOf(
  kind: RecordKind,
  record: AnyRecord,
  worker: string,
  { since = 0, openedAt, begunAt, looksUp, isHurried }: WantedList,
): Wanted {
  const names = namesOfList(kind, record, worker);
  const changedUntil = [...changes.values()]
    // A time far ahead is that of a clock which was set back since.
    .filter(
      ({ names: its, until }) =>
        (isRecent(until) || isRecent(until - timeLimit.plain)) && its.some((one) => names.includes(one)),
    )
    .flatMap(({ until }) => (looksUp && until >= (begunAt ?? Infinity) ? [] : [until + 1]));
  const came = [nameOfOne(kind, record), ...names].flatMap((one) => [
    readingOf(one).requestedAt,
    ...(openedAt && (shownSince.get(one) ?? Infinity) <= openedAt ? [shownAt.get(one) ?? 0] : []),
  ]);
  return { since: Math.max(since, ...changedUntil), came: Math.max(...came), begunAt, isHurried };
}

export function forgetReadings(): void {
  for (const notes of [readings, shownAt, shownSince, changes, decidedAt]) notes.clear();
}
