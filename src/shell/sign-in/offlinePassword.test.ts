import { forgetOfflinePassword, isOfflinePassword, keepOfflinePassword } from './offlinePassword';

jest.mock('@/platform/random', () => ({ randomText: () => String(Math.random()) }));

test('a hash that nobody waits for counts at once, and outlives neither a newer one nor the sign-out', async () => {
  void keepOfflinePassword('KV1', 'old');
  void keepOfflinePassword('KV1', 'new');
  expect(await isOfflinePassword('KV1', 'new')).toBe(true);
  expect(await isOfflinePassword('KV1', 'old')).toBe(false);

  const hashing = keepOfflinePassword('KV1', 'last');
  await forgetOfflinePassword();
  await hashing;
  expect(await isOfflinePassword('KV1', 'last')).toBe(false);
});
