import { getForegroundPermissionsAsync, requestForegroundPermissionsAsync } from 'expo-location';

import { askPermission } from './permissions';

jest.mock('expo-image-picker', () => ({}));
jest.mock('expo-location', () => ({
  getForegroundPermissionsAsync: jest.fn(),
  requestForegroundPermissionsAsync: jest.fn(),
}));

const states = {
  unasked: { status: 'undetermined', granted: false, canAskAgain: true },
  refused: { status: 'denied', granted: false, canAskAgain: true },
  blocked: { status: 'denied', granted: false, canAskAgain: false },
  approximate: { status: 'granted', granted: true, canAskAgain: true, android: { accuracy: 'coarse' } },
  precise: { status: 'granted', granted: true, canAskAgain: true, android: { accuracy: 'fine' } },
};
type State = keyof typeof states;

test.each<[State, State, string, boolean | undefined]>([
  ['unasked', 'precise', 'granted', undefined],
  ['unasked', 'approximate', 'denied', undefined],
  ['precise', 'precise', 'granted', undefined],
  ['blocked', 'blocked', 'blocked', undefined],
  ['refused', 'precise', 'granted', true],
  ['refused', 'precise', 'denied', false],
])('the location, %s before and %s when asked, is %s', async (before, after, permission, agrees) => {
  jest.mocked(getForegroundPermissionsAsync).mockResolvedValue(states[before] as never);
  jest.mocked(requestForegroundPermissionsAsync).mockResolvedValue(states[after] as never);
  const explain = jest.fn(async () => !!agrees);
  expect(await askPermission('location', explain)).toBe(permission);
  expect(explain).toHaveBeenCalledTimes(agrees === undefined ? 0 : 1);
});
