import { text } from '@/base/texts';
import { acting } from '@/records/acting';
import type { RecordKind } from '@/records/kinds';
import { dataFrom, type ServerQuery } from '@/records/queries';
import { noteRead, outdateList } from '@/records/recent';
import { listed, rowOf, withoutMarks } from '@/records/rows';
import { noteShown } from '@/records/shown';
import { api, dataOf, isOk } from '@/server/api';
import { isConnectedToInternet } from '@/server/network';
import { replaceServerCopies, visibleRow } from '@/store/road';

import { withBlanks } from './people';
import type { Profile } from './profile';

/** The user's own profile as the server has it now, or as it was when she signed in. */
async function ownProfile(): Promise<Profile> {
  const { userCode = '', profileData } = acting().user ?? {};
  const requestedAt = Date.now();
  const reply = await api.user.getProfileById(userCode);
  const profile = isOk(reply) && dataOf<Profile>(reply);
  return profile ? { ...profile, requestedAt } : (profileData ?? {});
}

/**
 * Puts a profile that has come whole in place of the phone's copy, unless that is newer:
 * what her form shows is what her correction stands on.
 */
async function keepWhole(kind: RecordKind<Profile>, profile: Profile, requestedAt: number): Promise<Profile> {
  const whole = await withBlanks(withoutMarks(profile));
  const user = acting().user?.userCode ?? '';
  await replaceServerCopies(kind, null, [rowOf(kind, whole, user)], requestedAt);
  noteRead(kind, profile, requestedAt);
  return whole;
}

/** Somebody's profile as the server has it now: as it came, and with its blanks. */
async function readProfile(kind: RecordKind<Profile>, userCode: string) {
  const requestedAt = Date.now();
  const { user } = acting();
  const profile = await dataFrom<Profile>(api.user.getProfileById(userCode));
  if (acting().user?.userCode !== user?.userCode) throw new Error(text('Please sign in again.'));
  // Without a profile the form would be empty, and be saved as somebody new.
  if (!profile?.id) throw new Error(text('The server has no profile with this user code.'));
  return { profile, whole: await keepWhole(kind, profile, requestedAt) };
}

export const profileOf = async (kind: RecordKind<Profile>, userCode: string): Promise<Profile> =>
  (await readProfile(kind, userCode)).whole;

/**
 * The newest that is known of a profile: what the user has not sent yet, else what has just come from the server,
 * else what the phone holds. Without `handed`, it is her own.
 */
export async function newestProfile(kind: RecordKind<Profile>, handed?: Profile | null): Promise<Profile> {
  const { requestedAt = Date.now(), ...profile } = handed ?? (await ownProfile());
  const user = acting().user?.userCode ?? '';
  if (profile.sync_status === 0 || !profile.id) return profile;
  // Only a profile that was fetched by itself lists its files.
  if ('mediaFileList' in profile && (await isConnectedToInternet()))
    await keepWhole(kind, profile, requestedAt);
  const load = async () => [(await readProfile(kind, String(profile.userCode))).profile];
  if (kind.mode) noteShown(kind.mode, [profile], { load, isReadAnew: true });
  const row = await visibleRow(kind, profile.id, user);
  const newest = { ...profile, ...(row && listed<Profile>(row)) };
  // A list need not tell all of her: what she cannot see now must come before her correction goes out.
  if (!('mediaFileList' in newest)) outdateList(kind, user);
  return newest;
}

/** `newestProfile` as a query, loaded once for each screen that opens a profile. */
export const profileFor = (
  screenKey: string,
  kind: RecordKind<Profile>,
  handed?: Profile | null,
): ServerQuery<Profile> => ({
  key: ['profile', screenKey],
  load: () => newestProfile(kind, handed),
  own: true,
});
