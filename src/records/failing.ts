// Lists that did not come. An edit waits for the list that it is compared with: one that never comes must not hold it
// back for ever. What follows from a record, as the children to visit from a birth, is requested until it has come.
import { subscribe } from '@/base/events';
import { getFailingLists, noted, saveFailingLists } from '@/server/session';

import { acting } from './acting';

const A_DAY = 24 * 60 * 60_000;

interface Failing {
  /** When each list failed first. */
  since: Record<string, number>;
  /** Since when there is no network: that time does not count. */
  offlineFrom?: number;
  /** Those that are out of date, as the phone knows. */
  owed?: string[];
  /** The waiting records on which the server was silent: `sync/turns.ts` has them sent last. */
  silentOn?: string[];
}

let known: { user?: string; failing: Promise<Failing> } | undefined;
/** The sign-out forgets these notes. Where they cannot be read, they begin anew: every upload needs them. */
export function readFailing(): Promise<Failing> {
  const user = acting().user?.userCode;
  if (!known || known.user !== user) {
    const failing = getFailingLists()
      .catch(() => null)
      .then((kept) => noted<Failing>(kept, { since: {} }));
    known = { user, failing };
  }
  return known.failing;
}

/** Changes the notes. Time without a network moves them on, as if it had not passed. */
export async function amendFailing(change: (failing: Failing, now: number) => void): Promise<Failing> {
  const now = Date.now();
  const failing = await readFailing();
  const before = JSON.stringify(failing);
  const { since, offlineFrom } = failing;
  if (offlineFrom) for (const name of Object.keys(since)) since[name]! += Math.max(now - offlineFrom, 0);
  delete failing.offlineFrom;
  change(failing, now);
  const after = JSON.stringify(failing);
  // A full phone that cannot keep them sends all the same.
  if (after !== before) await saveFailingLists(after).catch(console.warn);
  return failing;
}

subscribe('OFFLINE_INITIATED', () => {
  void amendFailing((failing, now) => {
    if (Object.keys(failing.since).length > 0) failing.offlineFrom = now;
  }).catch(console.warn);
});
subscribe('ONLINE_INITIATED', () => void amendFailing(() => {}).catch(console.warn));

/**
 * Notes that the server has answered for a list. One without an item, as of all families, has those of all items in it.
 */
export function noteCome(list: string): Promise<unknown> {
  const isIn = (name: string) => name === list || (list.endsWith('/') && name.startsWith(list));
  return amendFailing((failing) => {
    for (const name of Object.keys(failing.since)) if (isIn(name)) delete failing.since[name];
    if (failing.owed) failing.owed = failing.owed.filter((name) => !isIn(name));
  });
}

/** Notes that lists are out of date, and gives all that are. */
export const noteOwed = async (names: readonly string[]): Promise<readonly string[]> =>
  (await amendFailing((failing) => void (failing.owed = [...new Set([...(failing.owed ?? []), ...names])])))
    .owed ?? [];

/** Notes that the server has not given a list. Tells whether it has failed for a day. */
export async function hasFailedForLong(name: string): Promise<boolean> {
  const { since } = await amendFailing(
    (failing, now) => void (failing.since[name] = Math.min(failing.since[name] ?? now, now)),
  );
  return Date.now() - since[name]! >= A_DAY;
}
