import { fnDecrypt, fnEncryption } from '@/base/cipher';
import { log } from '@/base/log';
import { settings } from '@/base/settings';
import { signedInUserCode } from '@/server/session';
import { LoginRepository } from '@/store';
import { LOGIN_TABLE } from '@/store/names';

import type { LoginData } from './auth';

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
