import { fnEncryptionLogin } from '@/base/cipher';
import { api } from '@/server/api';
import { store } from '@/state';
import { startDataSource } from '@/store';

import { completeSignIn, signInOffline } from './signIn';

jest.mock('@/base/log');
jest.mock('@/platform/random', () => ({ randomText: () => 'salt' }));

test('a role that comes as a text and a code that comes as a number let her in, also without network', async () => {
  await startDataSource();
  jest.spyOn(api.user, 'getProfileById').mockResolvedValue({ status: 'OK', data: {} });
  const data = {
    id: 1,
    userCode: 61000001,
    roleId: '6',
    name: 'Sunita',
    jwt: 'token',
    password: 'of the server',
  };
  const typed = fnEncryptionLogin('mahua');
  expect(await completeSignIn({ status: 'OK', data }, typed, () => false)).toBeUndefined();
  const user = store.getState().auth.loginData;
  expect(user).toMatchObject({ userCode: '61000001', roleId: 6 });
  expect(user).not.toHaveProperty('password');
  expect(await signInOffline('61000001', typed, false)).toBeUndefined();
});
