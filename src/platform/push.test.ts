import { push } from './push';

const mockPhone = {
  last: null as object | null,
  listeners: new Set<() => void>(),
  dismissAllNotificationsAsync: jest.fn(async () => {}),
  unregisterForNotificationsAsync: jest.fn(async () => {}),
};
jest.mock('expo-notifications', () => ({
  AndroidImportance: {},
  setNotificationChannelAsync: async () => {},
  requestPermissionsAsync: async () => ({ granted: false }),
  dismissAllNotificationsAsync: () => mockPhone.dismissAllNotificationsAsync(),
  unregisterForNotificationsAsync: () => mockPhone.unregisterForNotificationsAsync(),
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

test('who leaves takes her messages along: those in the tray, and those that would still come', async () => {
  await push.forget();
  expect(mockPhone.dismissAllNotificationsAsync).toHaveBeenCalled();
  expect(mockPhone.unregisterForNotificationsAsync).toHaveBeenCalled();
});

test('the next user gets her token only once that of the last one is gone: else it would go, too', async () => {
  const steps: string[] = [];
  mockPhone.unregisterForNotificationsAsync.mockImplementation(async () => {
    await new Promise((resolve) => setTimeout(resolve, 20));
    steps.push('gone');
  });
  void push.forget();
  await push.register();
  expect([...steps, 'new']).toEqual(['gone', 'new']);
});
