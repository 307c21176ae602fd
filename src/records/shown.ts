// What an approver has read of a record, and how it stands by now:
// she decides on that, whatever became of it meanwhile.
import { publish } from '@/base/events';
import { text } from '@/base/texts';
import { timeLimit } from '@/server/client';

import { isAlike } from './alike';
import type { RecordModeEntry } from './chain';
import type { AnyRecord, Shown } from './kinds';
import { isRecent, Reading } from './recent';

/** How records are requested again: always by the way they came, since another method may write them otherwise. */
export interface Origin {
  load: () => Promise<readonly object[]>;
  /** One of them as the phone has it by now, where it keeps copies of just this list. */
  held?: (record: AnyRecord) => Promise<AnyRecord | undefined>;
  /** They are never decided on where they cannot be read anew. */
  isReadAnew?: true;
}

const notTold = text('The server has not sent this list.');

/** Why records could not be read anew. */
class Unread {
  readonly isLost = true;
  constructor(
    readonly error: unknown,
    readonly isSilent: boolean,
  ) {}
}

/** Makes what is known of records that came together. Requested again, they come together, too. */
export function shownOfAll(records: readonly object[], origin: Origin) {
  const { load, held, isReadAnew = false } = origin;
  const reading = new Reading<Unread>();
  reading.requestedAt = Date.now();
  let latest = records as readonly AnyRecord[];
  const renew = async () => {
    const startedAt = Date.now();
    try {
      const now = (await load()) as readonly AnyRecord[];
      // Not all can have gone at once: an answer without them tells nothing.
      if (now.length === 0 && latest.length > 0) return new Unread(new Error(notTold), false);
      latest = now;
      return undefined;
    } catch (error) {
      return new Unread(error, Date.now() - startedAt >= timeLimit.plain);
    }
  };

  return (record: AnyRecord): Shown => ({
    record,
    isReadAnew,
    async now(since, mayBeOlder = false) {
      const failure = await (since === undefined
        ? reading.renew(renew)
        : reading.renewIfOld(renew, { since }));
      if (failure && !(mayBeOlder && isRecent(reading.requestedAt))) throw failure.error;
      // The phone may have been put away before the answer was read.
      if (!failure && !isRecent(reading.requestedAt)) await reading.renew(renew);
      return held ? held(record) : latest.find(({ id }) => isAlike(id, record.id));
    },
    // The screen that has loaded them does so anew.
    renew: () => publish('SERVER_CHANGED', undefined),
  });
}

/** A part of what she has read, as one day of a plan. */
export function shownIn(whole: Shown, part: (whole: AnyRecord) => object | undefined): Shown {
  let latest = whole.record ?? {};
  return {
    record: part(latest) as AnyRecord | undefined,
    isReadAnew: whole.isReadAnew,
    async now(...wanted) {
      latest = (await whole.now(...wanted)) ?? {};
      return part(latest) as AnyRecord | undefined;
    },
    renew: () => whole.renew(latest),
  };
}

const keyOf = ({ modeId }: RecordModeEntry, id: unknown) => `${modeId}/${String(id)}`;

/** What an approver was shown of each record. */
const shown = new Map<string, Shown>();
/** The latest reading of each record that has changed since. */
const latestReadings = new Map<string, AnyRecord>();

/** Notes what an approver is shown. */
export function noteShown(mode: RecordModeEntry, records: readonly object[], origin: Origin): void {
  const of = shownOfAll(records, origin);
  for (const record of records as readonly AnyRecord[]) {
    const renew = (now: AnyRecord) => noteLatest(mode, record, now);
    shown.set(keyOf(mode, record.id), { ...of(record), renew });
  }
}

export const shownOf = (mode: RecordModeEntry, { id }: { id?: unknown }): Shown | undefined =>
  shown.get(keyOf(mode, id));

/** What an approver has decided herself is no news to her. */
export const forgetShown = (mode: RecordModeEntry, { id }: { id?: unknown }): void =>
  void shown.delete(keyOf(mode, id));

/**
 * Nor is what she has saved herself: from then on she knows the record as the server has it after that. Gives it so,
 * where it can be read. Else she knows it as she has `saved` it.
 */
export async function noteOwnSave(
  mode: RecordModeEntry,
  { id }: { id?: unknown },
  saved: object,
): Promise<AnyRecord | undefined> {
  const name = keyOf(mode, id);
  const before = shown.get(name);
  if (!before) return undefined;
  const unread = { ...before, record: undefined };
  shown.set(name, unread);
  const now = await before.now().catch(() => undefined);
  if (shown.get(name) === unread)
    shown.set(name, now ? { ...before, record: now, saved: undefined } : { ...before, saved: { ...saved } });
  return now;
}

/** Notes what has become of a record: lists that were handed over before show it. */
export function noteLatest(mode: RecordModeEntry, { id }: AnyRecord, now: AnyRecord): void {
  const name = keyOf(mode, id);
  const before = shown.get(name);
  if (before) shown.set(name, { ...before, record: { ...now, id } });
  latestReadings.set(name, now);
  publish('SERVER_CHANGED', undefined);
}

export const latestKnown = (mode: RecordModeEntry, id: unknown): AnyRecord | undefined =>
  latestReadings.get(keyOf(mode, id));

/** Forgets these notes: whoever loads them anew, or signs out, gets the records as they are now. */
export function forgetAllShown(): void {
  latestReadings.clear();
  shown.clear();
}
