// Since when lists do not come although there is a network. An edit waits for the list that it is compared with: one that
// never comes must not hold it back for ever.
import { subscribe } from '@/base/events';
import { getFailingLists, saveFailingLists } from '@/server/session';

const A_DAY = 24 * 60 * 60_000;

interface Failing {
  /** When each list failed first. */
  since: Record<string, number>;
  /** Since when there is no network: that time does not count. */
  offlineFrom?: number;
}

let reading: Promise<Failing> | undefined;
const read = () =>
  (reading ??= getFailingLists().then((kept) => JSON.parse(kept || '{"since":{}}') as Failing));

/** Changes the notes. Time without a network moves them on, as if it had not passed. */
async function amend(change: (failing: Failing, now: number) => void): Promise<Failing> {
  const now = Date.now();
  const failing = await read();
  const before = JSON.stringify(failing);
  const { since, offlineFrom } = failing;
  if (offlineFrom) for (const name of Object.keys(since)) since[name]! += Math.max(now - offlineFrom, 0);
  delete failing.offlineFrom;
  change(failing, now);
  const after = JSON.stringify(failing);
  if (after !== before) await saveFailingLists(after);
  return failing;
}

subscribe('OFFLINE_INITIATED', () => {
  void amend((failing, now) => {
    if (Object.keys(failing.since).length > 0) failing.offlineFrom = now;
  }).catch(console.warn);
});
subscribe('ONLINE_INITIATED', () => void amend(() => {}).catch(console.warn));

/** Notes that a list has come. One without an item, as of all families, has those of all items in it. */
export const noteCome = (list: string): Promise<unknown> =>
  amend(({ since }) => {
    for (const name of Object.keys(since))
      if (name === list || (list.endsWith('/') && name.startsWith(list))) delete since[name];
  });

/** Notes that the server has not given a list. Tells whether it has failed for a day. */
export async function hasFailedForLong(name: string): Promise<boolean> {
  const { since } = await amend((failing, now) => void (failing.since[name] ??= now));
  return Date.now() - since[name]! >= A_DAY;
}
