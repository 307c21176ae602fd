import { settings } from '@/base/settings';
import { shownValue } from '@/base/shownValue';
import { keyValue } from '@/platform/keyValue';
import { push } from '@/platform/push';
import { secureStore } from '@/platform/secureStore';

export { getLanguagePref, saveLanguagePref } from '@/base/texts';

type Value = string | number | boolean | null | undefined;

type Place = typeof keyValue | typeof secureStore;

/** How one value is written and read. A value of nothing is kept as an empty text. */
const value = (key: string, place: Place = keyValue) =>
  [
    (given?: Value): Promise<void> => place.set(key, given ? String(given) : ''),
    (): Promise<string | null> => place.get(key),
  ] as const;

const removals: (() => Promise<void>)[] = [];

/** A value that is forgotten with the session. */
function kept(key: string, place: Place = keyValue) {
  removals.push(() => place.remove(key));
  return value(key, place);
}

// Reference lists are nobody's own, so the mark that they are on the phone outlives the session. Without it the next
// start would fetch them again, and a user who starts without a network could not work.
export const [saveMasterOfflineData, getMasterOfflineData] = value('@masterOfflineDataDownlaed');

const [saveOpenSession, getOpenSession] = value('@openSession');
export { getOpenSession };
/**
 * Notes whose last sign-in on this phone the server may still count: its answer to the sign-in or to the sign-out was
 * lost, or the phone had no network.
 */
export async function noteSession(userCode: string, mayBeOpen: boolean): Promise<void> {
  if (mayBeOpen) await saveOpenSession(userCode);
  else if ((await getOpenSession()) === userCode) await saveOpenSession();
}

// User code, role and names are kept as JSON text: callers encode and decode them.
export const [saveUserId, getUserId] = kept('@userId');
export const [saveRoleId, getRoleId] = kept('@roleId');
export const [saveUserName, getUserName] = kept('@userName');
export const [saveRoleName, getRoleName] = kept('@roleName');
export const [setJwtToken, getJwtToken] = kept('@jwtToken', secureStore);
// These two are written at sign-in. `getId` and `getApiKey` have no caller in the app.
export const [saveId, getId] = kept('@keyId');
export const [saveApiKey, getApiKey] = kept('@api_key', secureStore);
export const [saveBackLogPLA, getBackLogPLA] = kept('@isBackLogPLA');
export const [saveLateLists, getLateLists] = kept('@lateLists');
export const [saveRefusedLists, getRefusedLists] = kept('@refusedLists');
export const [saveLoadedLists, getLoadedLists] = kept('@loadedLists');
export const [saveToldFields, getToldFields] = kept('@toldFields');
export const [saveFailingLists, getFailingLists] = kept('@failingLists');
export const [saveYearRequestedAt, getYearRequestedAt] = kept('@yearAskedAt');
const [saveDownloaded, getDownloaded] = kept('@offlineDataDownlaed');
const [saveAppVersion, getStoreAppVersion] = kept('@appVersion');
export { getStoreAppVersion };

/** Notes that the user's own records are on the phone, and which build fetched them. */
export async function saveOfflineData(): Promise<void> {
  await saveDownloaded(true);
  await saveAppVersion(settings.ANDROID_VERSION_CODE);
}
export const getOfflineData = getDownloaded;

/** The value behind a JSON text of the session; nothing where there is none. */
export function decoded(json: string | null): string | undefined {
  if (!json) return undefined;
  try {
    return String(JSON.parse(json) ?? '') || undefined;
  } catch {
    return json;
  }
}

/** What a note of the session holds. One whose text cannot be read begins `anew`. */
export function noted<Note>(json: string | null, anew: Note): Note {
  try {
    return json ? (JSON.parse(json) as Note) : anew;
  } catch {
    return anew;
  }
}

/** The code of the user who is signed in. */
export const signedInUserCode = async (): Promise<string | undefined> => decoded(await getUserId());

/** The role of the user who is signed in. */
export const signedInRole = async (): Promise<string | undefined> => decoded(await getRoleId());

/** The last token that the server did not take: whoever still has it must sign in anew. */
export const refusedToken = shownValue<string>();

/** Whether the server has refused this token: then only a new sign-in helps. */
export function useIsRefused(token: unknown): boolean {
  const refused = refusedToken.use();
  return refused !== undefined && refused === token;
}

const ofDownload = [
  '@offlineDataDownlaed',
  '@appVersion',
  '@lateLists',
  '@refusedLists',
  '@loadedLists',
  '@toldFields',
  '@isBackLogPLA',
];

/**
 * Forgets what the phone has noted of its last user's download: another has signed in after her, whose own keys are
 * stored already. If her download is cut, it must be gone on with.
 */
export async function forgetDownload(): Promise<void> {
  await Promise.all(ofDownload.map((key) => keyValue.remove(key)));
}

/** Forgets everything about the session. Other things that the phone keeps stay. */
export async function clearSession(): Promise<void> {
  await Promise.all(removals.map((remove) => remove()));
}

// From here on nothing has a caller in the app. It stays for code outside it, and what that stores is forgotten with the
// session.

export const [saveEnv, getEnv] = kept('@env');
const [saveExpiry, getExpireJwtTime] = kept('tokenExpiredTimer');
const [saveInstalled, getAppInstalled] = kept('appInstalled');
export { getAppInstalled, getExpireJwtTime };

// Values that name a person, or let somebody speak for one, stay in the secure store.
export const [saveLoginData, getLoginData] = kept('@loginData', secureStore);
export const [saveMsgObj, getMsgObj] = kept('msgObj', secureStore);
export const [saveSessionId, getSessionId] = kept('sessionId', secureStore);
const [saveBeneficiaryJson, getBeneficary] = kept('@beneficaryDetails', secureStore);
const [savePushToken, getPushToken] = kept('fcmToken', secureStore);
export { getBeneficary };

export const setExpireJwtTime = (time?: Value): Promise<void> => saveExpiry(String(time));
export const setAppInstalled = (): Promise<void> => saveInstalled(true);
export const saveBeneficiary = (person: unknown): Promise<void> =>
  saveBeneficiaryJson(JSON.stringify(person));

/** No caller in the app: `shell/sign-in/signIn.ts` keeps what a sign-in gives. */
export async function saveUserProfileInfo(profile?: { jwt?: string; api_key?: Value }): Promise<void> {
  await setJwtToken(profile?.jwt);
  await saveApiKey(profile?.api_key);
  await saveLoginData(JSON.stringify(profile));
}

/** No caller in the app: the signed-in user stands in `loginData` of the state store. */
export const getUserProfileInfo = async (): Promise<unknown> => JSON.parse((await getLoginData()) || 'null');

/**
 * The phone's push token: the stored one, or else a new one from the push service. No caller in the app:
 * `shell/notifications/service.ts` asks for the token that the server is told.
 */
export async function getFCMToken(): Promise<string | undefined> {
  const stored = await getPushToken();
  if (stored) return stored;
  const token = await push.register();
  if (token) await savePushToken(token);
  return token;
}
