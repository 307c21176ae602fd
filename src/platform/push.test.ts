import { push } from './push';

const mockPhone = { last: null as object | null, listeners: new Set<() => void>() };
jest.mock('expo-notifications', () => ({
  getLastNotificationResponse: () => mockPhone.last,
  clearLastNotificationResponse: () => (mockPhone.last = null),
  addNotificationResponseReceivedListener(listener: () => void) {
    mockPhone.listeners.add(listener);
    return { remove: () => mockPhone.listeners.delete(listener) };
  },
}));

function tap() {
  mockPhone.last = {};
  for (const listener of mockPhone.listeners) listener();
}

test('each tap is told once: that which opened the app, one while it is open, and none again to the next user', () => {
  tap();
  const first = jest.fn();
  const stop = push.watchTaps(first);
  expect(first).toHaveBeenCalledTimes(1);
  tap();
  expect(first).toHaveBeenCalledTimes(2);
  stop();
  const next = jest.fn();
  push.watchTaps(next);
  expect(next).not.toHaveBeenCalled();
});
