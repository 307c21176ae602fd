import { renderHook, waitFor } from '@testing-library/react-native';

import { answer, shownAlert } from '@/base/alerts';
import { network } from '@/platform/network';
import { registerFeatures } from '@/routes';
import { openOn } from '@/routes/navigation';
import { store } from '@/state';
import { DeviceInfoRepository, startDataSource } from '@/store';

import { useVersionPrompt } from './useVersionPrompt';

jest.mock('@/base/log');
jest.mock('@/routes/navigation');

const version = (sync_status: number) =>
  DeviceInfoRepository.storeRow({
    id: 1,
    latestVersionCode: 1,
    oldVersionCode: 0,
    createdAt: new Date(),
    sync_status,
  });

beforeAll(async () => {
  await startDataSource();
  registerFeatures([{ screens: { AllMastersDownloadContainer: () => () => null } }]);
});

test.each([
  [6, 'settingScreenStack'],
  [4, 'Auth'],
])('after an update, role %d is led to the refresh on her own stack', async (roleId, stack) => {
  const state = jest.spyOn(network, 'state').mockResolvedValue({ connected: true });
  store.dispatch({ type: 'DO_LOGIN', payload: { id: 1, userCode: '1', name: 'Sunita', roleId } });
  await version(0);
  const { unmount } = renderHook(useVersionPrompt);
  await waitFor(() => expect(shownAlert.get()).toBeDefined());
  const alert = shownAlert.get()!;
  answer(alert, alert.buttons[0]!);
  expect(openOn).toHaveBeenLastCalledWith(stack, 'AllMastersDownloadContainer', undefined);
  unmount();

  // Without a network it would only fail, and once it is done nobody is asked again.
  for (const [connected, status] of [
    [false, 0],
    [true, 1],
  ] as const) {
    await version(status);
    state.mockClear().mockResolvedValue({ connected });
    const later = renderHook(useVersionPrompt);
    await waitFor(() => expect(state).toHaveBeenCalled());
    await new Promise((resolve) => setTimeout(resolve, 400));
    expect(shownAlert.get()).toBeUndefined();
    later.unmount();
  }
});
