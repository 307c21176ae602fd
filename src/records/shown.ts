// What an approver has read of a record, and how it stands by now: she decides on that, whatever became of it meanwhile.
import { publish } from '@/base/events';
import { timeLimit } from '@/server/client';

import { isAlike } from './alike';
import type { RecordModeEntry } from './chain';
import type { AnyRecord } from './kinds';
import { isRecent } from './recent';

/** How records are asked for again: always by the way they came, since another method may write them otherwise. */
export interface Origin {
  ask: () => Promise<readonly object[]>;
  /** One of them as the phone has it by now, where it keeps copies of just this list. */
  held?: (record: AnyRecord) => Promise<AnyRecord | undefined>;
  /** They are read anew before each decision, however young they are, and never decided on unread. */
  isReadAnew?: true;
}

export interface Shown {
  /** The record as she has read it; nothing until her own save of it has been read. */
  record?: AnyRecord;
  isReadAnew: boolean;
  /** As she has saved it since, where it could not be read after that. */
  saved?: AnyRecord;
  /**
   * The record by now: the server is asked where it was not for ten minutes, or where `isAnew`. Fails where it does not
   * tell, and gives nothing where it has no such record any more.
   */
  now: (isAnew?: boolean) => Promise<AnyRecord | undefined>;
  /** Has the lists show it as it is by `now`: that is what she reads from then on. */
  renew: (now: AnyRecord) => void;
}

/** Makes what is known of records that came together. Asked for again, they come together, too. */
export function shownOfAll(records: readonly object[], origin: Origin, askedAt = Date.now()) {
  const { ask, held, isReadAnew = false } = origin;
  let latest = { records: records as readonly AnyRecord[], askedAt };
  let asking: Promise<void> | undefined;
  let silence: { since: number; error: unknown } | undefined;
  const renew = () =>
    (asking ??= (async () => {
      const startedAt = Date.now();
      try {
        latest = { records: (await ask()) as readonly AnyRecord[], askedAt: startedAt };
        silence = undefined;
      } catch (error) {
        silence = Date.now() - startedAt >= timeLimit.plain ? { since: Date.now(), error } : undefined;
        throw error;
      }
    })().finally(() => (asking = undefined)));

  return (record: AnyRecord): Shown => ({
    record,
    isReadAnew,
    async now(isAnew = isReadAnew) {
      if (isAnew || !isRecent(latest.askedAt)) {
        const renewed = renew();
        // A server that was just silent for a minute is not waited for again.
        if (!isAnew && silence && isRecent(silence.since)) {
          renewed.catch(() => undefined);
          throw silence.error;
        }
        await renewed;
        // The phone may have been put away before the answer was read.
        if (!isRecent(latest.askedAt)) await renew();
      }
      return held ? held(record) : latest.records.find(({ id }) => isAlike(id, record.id));
    },
    // The screen that has asked for them asks anew.
    renew: () => publish('SERVER_CHANGED', undefined),
  });
}

/** A part of what she has read, as one day of a plan. */
export function shownIn(whole: Shown, part: (whole: AnyRecord) => object | undefined): Shown {
  let latest = whole.record ?? {};
  return {
    record: part(latest) as AnyRecord | undefined,
    isReadAnew: whole.isReadAnew,
    async now(isAnew) {
      latest = (await whole.now(isAnew)) ?? {};
      return part(latest) as AnyRecord | undefined;
    },
    renew: () => whole.renew(latest),
  };
}

const nameOf = ({ modeId }: RecordModeEntry, id: unknown) => `${modeId}/${String(id)}`;

/** What an approver was shown of each record. */
const shown = new Map<string, Shown>();
/** How records stand that have changed since. */
const standings = new Map<string, AnyRecord>();

/** Notes what an approver is shown. */
export function noteShown(mode: RecordModeEntry, records: readonly object[], origin: Origin): void {
  const of = shownOfAll(records, origin);
  for (const record of records as readonly AnyRecord[]) {
    const renew = (now: AnyRecord) => noteStanding(mode, record, now);
    shown.set(nameOf(mode, record.id), { ...of(record), renew });
  }
}

export const shownOf = (mode: RecordModeEntry, { id }: { id?: unknown }): Shown | undefined =>
  shown.get(nameOf(mode, id));

/** What an approver has decided herself is no news to her. */
export const forgetShown = (mode: RecordModeEntry, { id }: { id?: unknown }): void =>
  void shown.delete(nameOf(mode, id));

/**
 * Nor is what she has saved herself: from then on she knows the record as the server has it after that. Gives it so, where
 * it can be read. Else she knows it as she has `saved` it.
 */
export async function noteOwnSave(
  mode: RecordModeEntry,
  { id }: { id?: unknown },
  saved: object,
): Promise<AnyRecord | undefined> {
  const name = nameOf(mode, id);
  const before = shown.get(name);
  if (!before) return undefined;
  const unread = { ...before, record: undefined };
  shown.set(name, unread);
  const now = await before.now(true).catch(() => undefined);
  if (shown.get(name) === unread)
    shown.set(name, now ? { ...before, record: now, saved: undefined } : { ...before, saved: { ...saved } });
  return now;
}

/** Notes how a record stands by now: lists that were handed over before show it. */
export function noteStanding(mode: RecordModeEntry, { id }: AnyRecord, now: AnyRecord): void {
  const name = nameOf(mode, id);
  const before = shown.get(name);
  if (before) shown.set(name, { ...before, record: { ...now, id } });
  standings.set(name, now);
  publish('SERVER_CHANGED', undefined);
}

export const standingNow = (mode: RecordModeEntry, id: unknown): AnyRecord | undefined =>
  standings.get(nameOf(mode, id));

/** Forgets these notes: whoever asks the server anew, or signs out, gets the records as they are now. */
export function forgetStandings(): void {
  standings.clear();
  shown.clear();
}
