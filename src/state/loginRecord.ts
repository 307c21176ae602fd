import { fnDecrypt, fnEncryption } from '@/base/cipher';
import { log } from '@/base/log';
import { settings } from '@/base/settings';
import { signedInUserCode } from '@/server/session';
import { LoginRepository } from '@/store';
import { LOGIN_TABLE } from '@/store/names';

import type { LoginData, Worker } from './auth';

/** What the phone keeps of the signed-in user, so that she starts without a network. */
export interface LoginRecord extends LoginData {
  korvelCode: string;
  korvelSathiCode: string;
  anmCode: string;
  bttCode: string;
}

/** Writes the login record, in place of the one that is there. Gives it back, or nothing where that failed. */
export async function getAllMasters(loginData: LoginData): Promise<LoginRecord | undefined> {
  const codes = { korvelCode: loginData.userCode, korvelSathiCode: '', anmCode: '', bttCode: '' };
  const record = { ...loginData, ...codes };
  const json = fnEncryption(JSON.stringify(record));
  if (!json) return undefined;
  try {
    await LoginRepository.storeRow({
      id: 1,
      name: LOGIN_TABLE,
      json,
      updatedOn: Date.now(),
      code: loginData.userCode,
      versionCode: settings.ANDROID_VERSION_CODE,
    });
    return record;
  } catch {
    log('the login record could not be stored');
    return undefined;
  }
}

/** Writes the places of the signed-in user into her login record. Somebody else's stays as it is. */
export async function keepPlaces(user: LoginData): Promise<void> {
  const record = await readLoginRecord();
  const json =
    record?.userCode === user.userCode ? fnEncryption(JSON.stringify({ ...record, ...user })) : undefined;
  if (json) await LoginRepository.updateRows({ id: 1, code: user.userCode }, { json, updatedOn: Date.now() });
}

type ProfilePlaces = Partial<LoginData> & Pick<Worker, 'villageList'>;

const levels = [
  'state',
  'district',
  'block',
  'cluster',
  'hscHwc',
  'gp',
  'village',
  'ulb',
  'uchc',
  'uphc',
  'ward',
] as const;

/**
 * The user with the places of a newer profile. What that leaves out stays, but for the names of places that she has
 * left. Of a worker, a list need not tell whether she works in a town: her supervisor's `locationTypeId` does.
 */
export function withPlaces(
  user: LoginData,
  profile: ProfilePlaces,
  locationTypeId = user.locationTypeId,
): LoginData {
  const villageList = profile.villageList?.length
    ? profile.villageList
    : (user.profileData?.villageList ?? []);
  const own = Number(locationTypeId) === 2 ? 'wardId' : 'villageId';
  const at = (id: unknown) => villageList.find((place) => !!id && String(place[own]) === String(id));
  // A supervisor has villages, and none of them is her own.
  const home = at(profile[own]) ?? at(user[own]) ?? (user[own] ? villageList[0] : undefined);
  const entered = home && home !== at(user[own]) ? home : undefined;
  const now: Record<string, unknown> = { ...user };
  for (const level of levels) {
    const id = profile[`${level}Id`] || entered?.[`${level}Id`] || user[`${level}Id`];
    if (String(id) === String(user[`${level}Id`])) continue;
    now[`${level}Id`] = id;
    const place = String(home?.[`${level}Id`]) === String(id) ? home : undefined;
    for (const name of [`${level}Name`, `${level}NameHn`]) now[name] = profile[name] ?? place?.[name];
  }
  if (user.hscHWCId) now.hscHWCId = now.hscHwcId;
  return { ...(now as LoginData), profileData: { ...user.profileData, villageList } };
}

/** The signed-in user: the one whom session and login record both name. An interrupted sign-in can leave two. */
export async function readSignedInUser(): Promise<LoginRecord | undefined> {
  const [userCode, record] = await Promise.all([signedInUserCode(), readLoginRecord()]);
  return record && String(record.userCode) === userCode ? record : undefined;
}

/** The user whose login record is on the phone; nobody where there is none that this build can read. */
export async function readLoginRecord(): Promise<LoginRecord | undefined> {
  const [row] = await LoginRepository.readAllRows(['json']);
  if (!row?.json) return undefined;
  try {
    const record: unknown = JSON.parse(fnDecrypt(row.json));
    return typeof record === 'object' ? ((record as LoginRecord | null) ?? undefined) : undefined;
  } catch {
    log('the login record cannot be read');
    return undefined;
  }
}
