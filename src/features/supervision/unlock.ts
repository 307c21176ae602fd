import { t, text } from '@/base/texts';
import { sameId } from '@/components/pickers/items';
import { ofUser } from '@/records/acting';
import { listRecords, refreshList } from '@/records/lists';
import { findOut } from '@/records/lookAgain';
import { api, fieldsOf, isOk, isUnanswered, outcomeOf } from '@/server/api';
import type { Worker } from '@/state';

import { lockedUsers } from './kinds';

/** What is said where the server says nothing: `refused` to a reply without words, `failed` to no reply. */
export const ofOneUser = {
  refused: text('Failed to unlock user. Please try again.'),
  failed: text('An error occurred. Please try again later.'),
};
export const ofSelectedUsers = {
  refused: text('Failed to unlock selected users. Please try again.'),
  failed: text('An error occurred while unlocking selected users. Please try again.'),
};

/**
 * Whether the server lists none of these accounts as locked any more; nothing where it does not say. Her list takes the
 * answer, too: she may read it minutes after she pressed the button.
 */
async function areUnlocked(users: readonly Pick<Worker, 'id'>[]): Promise<boolean | undefined> {
  if (await refreshList(lockedUsers)) return undefined;
  const locked = await listRecords(lockedUsers);
  return !locked.some((one) => users.some(({ id }) => sameId(id, one.id)));
}

/** Unlocks the accounts in one request. */
export async function unlock(
  users: readonly Pick<Worker, 'id' | 'roleId'>[],
  words: typeof ofOneUser,
): Promise<{ isDone: boolean; message: string }> {
  if (users.length === 0) return { isDone: false, message: t('Please select at least one user to unlock.') };
  const userModel = users.map(({ roleId, id }) => ({ roleId, userId: id }));
  try {
    const reply = await api.user.postUpdateUsersByUserCode(ofUser(), { userModel });
    if (isUnanswered(reply)) {
      return await findOut(
        () => areUnlocked(users),
        users.length === 1 ? text('The account is unlocked.') : text('The accounts are unlocked.'),
        text('The server did not answer, and the account is still locked. Please unlock it again.'),
      );
    }
    const isDone = isOk(reply);
    return { isDone, message: isDone || fieldsOf(reply).message ? outcomeOf(reply) : t(words.refused) };
  } catch {
    return { isDone: false, message: t(words.failed) };
  }
}
