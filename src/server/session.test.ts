import AsyncStorage from '@react-native-async-storage/async-storage';

import { setLanguage } from '@/base/texts';
import { push } from '@/platform/push';

import { api } from './api';
import * as session from './session';
import { endSession } from './signOut';

afterEach(() => AsyncStorage.clear());

test('an empty store knows no session and speaks English', async () => {
  expect(await session.getLanguagePref()).toBe('en');
  const values = await Promise.all([
    session.getUserId(),
    session.getJwtToken(),
    session.getRoleId(),
    session.getOfflineData(),
    session.getMasterOfflineData(),
  ]);
  expect(values).toEqual([null, null, null, null, null]);
  expect(await session.signedInUserCode()).toBeUndefined();
});

test('values are kept as callers give them; nothing given means signed out', async () => {
  await session.saveUserId(JSON.stringify('KV101'));
  await session.saveRoleId(JSON.stringify(6));
  await session.saveId(42);
  await session.saveOfflineData();
  expect(await AsyncStorage.getItem('@userId')).toBe('"KV101"');
  expect([await session.getRoleId(), await session.getId(), await session.getOfflineData()]).toEqual([
    '6',
    '42',
    'true',
  ]);
  expect(await AsyncStorage.getItem('@appVersion')).toBe('1');
  expect(await session.signedInUserCode()).toBe('KV101');
  await session.saveUserId();
  expect(await session.signedInUserCode()).toBeUndefined();
});

test('the server hears of a sign-out while the token is still there; other values of the phone stay', async () => {
  await session.setJwtToken('"token"');
  await session.saveUserId('"KV101"');
  await session.saveMasterOfflineData('true');
  await AsyncStorage.setItem('half-filled form', '{}');
  await setLanguage('hi');
  let tokenAtTheTime: string | null = null;
  const logout = jest.spyOn(api.user, 'logout').mockImplementation(async () => {
    tokenAtTheTime = await session.getJwtToken();
    return null;
  });
  await endSession('KV101');
  expect(logout).toHaveBeenCalledWith({}, {}, { userCode: 'KV101' });
  expect(tokenAtTheTime).toBe('"token"');
  const left = ['@language_pref', '@masterOfflineDataDownlaed', '@openSession', 'half-filled form'];
  expect([...(await AsyncStorage.getAllKeys())].sort()).toEqual(left);

  // Nothing came back: the server may still count her as signed in, until it says otherwise of her.
  expect(await session.getOpenSession()).toBe('KV101');
  logout.mockResolvedValue({ status: 'OK' });
  await endSession('KV102');
  expect(await session.getOpenSession()).toBe('KV101');
  await endSession('KV101');
  expect(await session.getOpenSession()).toBeFalsy();
});

test('a profile is kept with its token and key, the push token is asked for once, and both go with the session', async () => {
  const register = jest.spyOn(push, 'register').mockResolvedValue('address');
  expect(await session.getUserProfileInfo()).toBeNull();
  await session.saveUserProfileInfo({ jwt: 'token', api_key: 7 });
  expect(
    await Promise.all([session.getJwtToken(), session.getApiKey(), session.getUserProfileInfo()]),
  ).toEqual(['token', '7', { jwt: 'token', api_key: 7 }]);
  expect([await session.getFCMToken(), await session.getFCMToken()]).toEqual(['address', 'address']);
  expect(register).toHaveBeenCalledTimes(1);
  await session.clearSession();
  expect(await AsyncStorage.getAllKeys()).toEqual([]);
});
