// How the records of this phone stood when a notification came. No list has to tell when a record was decided on, but
// one that stood so before is not the one that is meant.
import { withOnly } from '@/base/values';
import { store } from '@/state';
import { MasterRepository } from '@/store';
import { NOTIFICATION_NOTES_ROW, PUSH_NOTIFICATION_LIST } from '@/store/names';

import { entriesOf, notificationKey, notifications, type BellEntry } from './history';

interface Noted {
  /** The records that stood at its level before it was sent; nothing where there were too many. */
  stood?: readonly string[];
  /** The phone's list was newer than it, or had not come yet: others may have stood there before, too. */
  isUnsure?: true;
  /** Those that it can mean, as the lists told when she first read it. It means no others later. */
  meant?: readonly string[];
}
/** What is noted of each notification, by its key. */
export type Notes = Readonly<Record<string, Noted>>;

interface Stored {
  user: string;
  notes: Notes;
}

async function read(user: string): Promise<Notes> {
  const row = await MasterRepository.findFirstRow({ id: NOTIFICATION_NOTES_ROW });
  const stored = row && (JSON.parse(row.json) as Stored);
  return stored?.user === user ? stored.notes : {};
}

let last: Promise<unknown> = Promise.resolve();

/** Changes what is noted of her notifications, one change after the other, and gives all of it. */
export function note(
  entries: readonly BellEntry[],
  change: (one: BellEntry, known: Noted | undefined) => Noted | undefined | Promise<Noted | undefined>,
): Promise<Notes> {
  // A history that did not come is no reason to forget.
  if (entries.length === 0) return Promise.resolve({});
  const user = store.getState().auth.loginData?.userCode ?? '';
  const changed = last.then(async () => {
    const before = await read(user);
    // A newer history may have come while these were looked at.
    const there = entriesOf(notifications.get()).map(notificationKey);
    const notes: Record<string, Noted> = withOnly(before, there) as Notes;
    for (const one of entries) {
      const key = notificationKey(one);
      const now = await change(one, before[key]);
      if (now) notes[key] = now;
    }
    const json = JSON.stringify({ user, notes } satisfies Stored);
    if (JSON.stringify({ user, notes: before }) !== json) {
      await MasterRepository.storeRow({
        id: NOTIFICATION_NOTES_ROW,
        createdAt: new Date(),
        name: PUSH_NOTIFICATION_LIST,
        json,
        sync_status: 1,
      });
    }
    return notes;
  });
  last = changed.catch(console.warn);
  return changed;
}
