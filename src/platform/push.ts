import {
  addNotificationResponseReceivedListener,
  AndroidImportance,
  clearLastNotificationResponse,
  dismissAllNotificationsAsync,
  getDevicePushTokenAsync,
  getLastNotificationResponse,
  requestPermissionsAsync,
  setNotificationChannelAsync,
  setNotificationHandler,
  subscribeToTopicAsync,
  unregisterForNotificationsAsync,
} from 'expo-notifications';

/** The last user's token on its way out. A new one that came before its end would go with it. */
let leaving: Promise<unknown> = Promise.resolve();

/** Messages that reach the phone while the app may be closed. */
export const push = {
  /** Asks for permission to notify. Returns the push token; nothing if the user declined. */
  async register(): Promise<string | undefined> {
    await leaving;
    // Android asks for a channel before it asks the user.
    await setNotificationChannelAsync('other', { name: 'Other', importance: AndroidImportance.DEFAULT });
    if (!(await requestPermissionsAsync()).granted) return undefined;
    // A message that comes while the app is open is shown like any other.
    setNotificationHandler({
      handleNotification: async () => ({
        shouldShowBanner: true,
        shouldShowList: true,
        shouldPlaySound: false,
        shouldSetBadge: false,
      }),
    });
    // A failure here only loses broadcasts; personal messages still arrive.
    await subscribeToTopicAsync('mytopic').catch(() => undefined);
    return String((await getDevicePushTokenAsync()).data);
  },

  /**
   * Tells each tap on a notification once, the one that opened the app included, until the returned function is called.
   */
  watchTaps(listener: () => void): () => void {
    const tell = () => {
      // The phone keeps the last tap for whoever asks next.
      clearLastNotificationResponse();
      listener();
    };
    if (getLastNotificationResponse()) tell();
    const taps = addNotificationResponseReceivedListener(tell);
    return () => taps.remove();
  },

  /** Unregisters the push token, so that no more of this user’s messages come, and takes away those that have. */
  async forget(): Promise<void> {
    const gone = Promise.all([dismissAllNotificationsAsync(), unregisterForNotificationsAsync()]);
    const patience = new Promise((resolve) => setTimeout(resolve, 30_000));
    leaving = Promise.race([gone.catch(() => undefined), patience]);
    await gone;
  },
};
