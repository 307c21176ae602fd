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

const write = async () => saveFailingLists(JSON.stringify(await read()));

subscribe('OFFLINE_INITIATED', () => {
  const now = Date.now();
  void read()
    .then((failing) => {
      if (failing.offlineFrom || Object.keys(failing.since).length === 0) return undefined;
      failing.offlineFrom = now;
      return write();
    })
    .catch(console.warn);
});

/** Notes that a list has come. */
export async function noteCome(name: string): Promise<void> {
  const { since } = await read();
  if (!(name in since)) return;
  delete since[name];
  await write();
}

/** Notes that the server has not given a list. Tells whether it has failed for a day. */
export async function hasFailedForLong(name: string): Promise<boolean> {
  const failing = await read();
  const { since, offlineFrom } = failing;
  const now = Date.now();
  if (offlineFrom) for (const one of Object.keys(since)) since[one]! += Math.max(now - offlineFrom, 0);
  delete failing.offlineFrom;
  since[name] ??= now;
  await write();
  return now - since[name] >= A_DAY;
}
