import { t, text } from '@/base/texts';
import { userQuery } from '@/records/acting';
import { api, fieldsOf, isOk, messageOf } from '@/server/api';
import type { Worker } from '@/state';

/** What is said where the server says nothing: `refused` to a reply without words, `failed` to no reply. */
export const ofOneUser = {
  refused: text('Failed to unlock user. Please try again.'),
  failed: text('An error occurred. Please try again later.'),
};
export const ofSelectedUsers = {
  refused: text('Failed to unlock selected users. Please try again.'),
  failed: text('An error occurred while unlocking selected users. Please try again.'),
};

/** Unlocks the accounts in one request. */
export async function unlock(
  users: readonly Pick<Worker, 'id' | 'roleId'>[],
  words: typeof ofOneUser,
): Promise<{ isDone: boolean; message: string }> {
  if (users.length === 0) return { isDone: false, message: t('Please select at least one user to unlock.') };
  const userModel = users.map(({ roleId, id }) => ({ roleId, userId: id }));
  try {
    const reply = await api.user.postUpdateUsersByUserCode(userQuery(), { userModel });
    const isDone = isOk(reply);
    return { isDone, message: isDone || fieldsOf(reply).message ? messageOf(reply) : t(words.refused) };
  } catch {
    return { isDone: false, message: t(words.failed) };
  }
}
