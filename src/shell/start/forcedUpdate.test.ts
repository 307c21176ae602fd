import { waitFor } from '@testing-library/react-native';

import { answer, shownAlert } from '@/base/alerts';
import { settings } from '@/base/settings';
import { openLink } from '@/platform/links';
import { push } from '@/platform/push';
import { getJwtToken, setJwtToken } from '@/server/session';
import type { LoginData } from '@/state';
import { getAllMasters, readLoginRecord } from '@/state/loginRecord';
import { DeviceInfoRepository, FamilyRepository, startDataSource } from '@/store';

import { checkVersionUpdate } from './forcedUpdate';

jest.mock('@/base/log');
jest.mock('@/platform/links', () => ({ openLink: jest.fn(async () => {}) }));
jest.mock('@/platform/random', () => ({ randomText: () => 'salt' }));

const user: LoginData = { id: 1, userCode: '61000001', name: 'सुनीता', roleId: 6 };
const publish = (version_code: string, is_force_update_required: unknown = true) => {
  globalThis.fetch = jest.fn(async () => ({
    ok: true,
    json: async () => ({ is_force_update_required, version_code }),
  })) as never;
};
const pause = () => new Promise((resolve) => setTimeout(resolve, 350));

beforeAll(() => startDataSource());
beforeEach(async () => {
  Object.assign(settings, { ANDROID_VERSION_CODE: 9, ENVIRONMENT: 'PRODUCTION' });
  await getAllMasters(user);
  await setJwtToken('"token"');
});

test.each([
  ['an older build', 'PRODUCTION', '10', true, true],
  ['an older build under test', 'QA', '10', true, true],
  ['an older build of a developer', 'DEV', '10', true, false],
  ['the newest build', 'PRODUCTION', '9', true, false],
  ['an older build that may go on', 'PRODUCTION', '10', false, false],
  ['one that may go on, said in a text', 'PRODUCTION', '10', 'false', false],
  ['one that may not, said in a text', 'PRODUCTION', '10', 'true', true],
])('%s (%s)', async (_, environment, version, required, asked) => {
  settings.ENVIRONMENT = environment;
  publish(version, required);
  await checkVersionUpdate();
  await pause();
  const alert = shownAlert.get();
  expect(alert !== undefined).toBe(asked);
  shownAlert.set(undefined);
});

test('an update signs out whoever signed in before it, and keeps what she has not sent', async () => {
  const family = { createdAt: new Date(), name: 'F', json: '{}', userCode: user.userCode };
  await FamilyRepository.storeRow({ ...family, id: 1, sync_status: 0 });
  publish('10');
  await checkVersionUpdate();
  await pause();
  const alert = shownAlert.get()!;
  const forget = jest.spyOn(push, 'forget');
  answer(alert, alert.buttons[0]!);
  // Her session goes last.
  await waitFor(async () => expect(await getJwtToken()).toBeNull());

  expect(openLink).toHaveBeenCalledWith(settings.STORE_URL);
  expect(await DeviceInfoRepository.findFirstRow({ id: 10 })).toMatchObject({
    latestVersionCode: 10,
    oldVersionCode: 9,
    sync_status: 0,
  });
  expect(await readLoginRecord()).toBeUndefined();
  expect(forget).toHaveBeenCalled();
  expect(await FamilyRepository.countRows()).toBe(1);
});
