import { fnDecryptLogin } from '@/base/cipher';
import { publish } from '@/base/events';
import { log } from '@/base/log';
import { t, text } from '@/base/texts';
import { isKorvelSathi, isWorker, RoleId } from '@/records/chain';
import { linksOf } from '@/records/personFiles';
import { api, dataOf, isOk, isSilent, isUnreachable, messageOf, type ApiReply } from '@/server/api';
import {
  noteSession,
  saveApiKey,
  saveId,
  saveRoleId,
  saveRoleName,
  saveUserId,
  saveUserName,
  setJwtToken,
} from '@/server/session';
import { actions, store, type LoginData } from '@/state';
import { getAllMasters, readLoginRecord } from '@/state/loginRecord';

import { makeRoomFor } from '../navigation/logout';

import { isOfflinePassword, keepOfflinePassword } from './offlinePassword';

/** What the server answers to a user code and a password. */
export interface SignInData extends LoginData {
  jwt?: string;
  /** For the request that brings the one-time password, and for nothing else: it is the server's own. */
  password?: string;
  otpType?: string;
}

/** Whom a reply of the sign-in names. The server may write her code as a number, and her role as a text. */
export function userIn<Data = unknown>(reply: ApiReply): (SignInData & Data) | undefined {
  const data = dataOf<SignInData & Data>(reply);
  return data && { ...data, userCode: String(data.userCode ?? ''), roleId: Number(data.roleId) };
}

const roles = new Set<number>(Object.values(RoleId));

// A block supervisor decides on what others sent: without a network there is nothing for her to do.
const worksOffline = (role: number) => isWorker(role) || isKorvelSathi(role);

async function saveKeys({ userCode, jwt, id, roleId, name, roleName }: LoginData): Promise<void> {
  await Promise.all([
    saveUserId(JSON.stringify(userCode)),
    setJwtToken(JSON.stringify(jwt)),
    saveId(id),
    saveApiKey(String(jwt)),
    saveRoleId(JSON.stringify(roleId)),
    saveUserName(JSON.stringify(name)),
    saveRoleName(JSON.stringify(roleName)),
  ]);
}

function welcome(user: LoginData): void {
  publish('ROLE_ID', { roleId: user.roleId });
  store.dispatch(actions.saveLoginName(user.name));
  store.dispatch(actions.doLoginActions(user));
  publish('LOGIN_DATA', { loginData: user });
}

function withProfile(data: LoginData, profile: Record<string, unknown>): LoginData {
  const { mediaFileList, ...profileData } = profile;
  const { photo, asha, fitness } = linksOf(data.roleId, mediaFileList);
  return { ...data, profileData, picUrl: photo, ashaCertificateUrl: asha, fitnessCertificateUrl: fitness };
}

/**
 * Completes a sign-in that the server accepted. `encrypted` is the password that she has typed. If it still fails,
 * returns the message, and the session that the server has begun must be ended.
 */
export async function completeSignIn(
  reply: ApiReply,
  encrypted: string,
  hasLeft: () => boolean,
): Promise<string | undefined> {
  // The server's password is kept nowhere, and of her own only a hash.
  const { password: _, ...data } = userIn(reply) ?? ({} as SignInData);
  if (!data.jwt) return messageOf(reply);
  if (!roles.has(data.roleId)) return t('Unauthorized Login');
  await saveKeys(data);
  await noteSession(data.userCode, false);
  const loadProfile = () => api.user.getProfileById(data.userCode);
  const first = await loadProfile();
  // A second attempt often comes through, and saves her another one-time password.
  const profile = isUnreachable(first) && !isSilent(first) && !hasLeft() ? await loadProfile() : first;
  if (hasLeft()) return undefined;
  const details = dataOf(profile);
  if (!isOk(profile) || !details) return `${t('Profile Info-')}${messageOf(profile)}`;

  const user = withProfile(data, details);
  await makeRoomFor(user.userCode);
  await getAllMasters(user);
  keepOfflinePassword(user.userCode, fnDecryptLogin(encrypted) ?? '').catch(() =>
    log('without a network she cannot sign in here'),
  );
  welcome(user);
  return undefined;
}

/** Whether this phone would let its last user in without a network. */
export async function knowsLastUser(): Promise<boolean> {
  const record = await readLoginRecord();
  return record !== undefined && worksOffline(record.roleId);
}

/**
 * Offline sign-in, for the user who last signed in online on this phone. Returns a message if it fails. `isLost`:
 * the phone has a network, and the server's answer did not come.
 */
export async function signInOffline(
  userCode: string,
  encrypted: string,
  isLost: boolean,
): Promise<string | undefined> {
  const record = await readLoginRecord();
  const password = fnDecryptLogin(encrypted) ?? '';
  // After a sign-out the phone knows no password, so it cannot call one wrong.
  if (record?.userCode !== userCode)
    return isLost
      ? text('The server did not answer. Please sign in again.')
      : text('Signing in needs the network. Please connect and try again.');
  if (!(await isOfflinePassword(userCode, password))) return text('Invalid Login Details');
  if (!worksOffline(record.roleId)) return text('Your role can sign in only with a network');
  // Her last session, if the server still knows it. If not, she signs in anew when there is a network.
  await saveKeys(record);
  welcome(record);
  return undefined;
}
