import { subscribe } from '@/base/events';
import { log } from '@/base/log';
import { settings } from '@/base/settings';
import { push } from '@/platform/push';
import { openOnceHome } from '@/routes';
import { api, isOk } from '@/server/api';
import { isConnectedToInternet } from '@/server/network';
import { store, type LoginData } from '@/state';

import {
  entriesOf,
  fetchHistory,
  keepHistory,
  notificationKey,
  notifications,
  readFrame,
  showStoredHistory,
} from './history';
import { noteNews } from './news';

const KEEP_ALIVE = 10_000;
const PAUSE = 30_000;

/** Has the phone remember how the records stand that a notification can mean, before their lists come anew. */
async function noteNewest(justSent: readonly string[] = []): Promise<void> {
  const entries = entriesOf(notifications.get());
  if (entries.length > 0) await noteNews(entries, store.getState().master.serviceApprovalsList, justSent);
}

/** A socket over which the server sends the user's notifications, until it closes. */
function openSocket(user: LoginData, onClose: () => void): WebSocket {
  const { id, name, userCode } = user;
  const socket = new WebSocket(`${settings.WEBSOCKET_URL}/korvel-de/notificationstatus`);
  let alive: ReturnType<typeof setInterval> | undefined;
  let told: readonly string[] | undefined;
  socket.onopen = () => {
    socket.send(JSON.stringify({ name, userCode, action: 'register', userId: String(id) }));
    alive = setInterval(() => socket.send('ping'), KEEP_ALIVE);
  };
  socket.onmessage = ({ data }) => {
    const history = readFrame(data);
    if (!history) return;
    const keys = entriesOf(history).map(notificationKey);
    // The first one tells of all that came before.
    const justSent = told ? keys.filter((key) => !told?.includes(key)) : [];
    told = keys;
    keepHistory(user, history)
      .then(() => noteNewest(justSent))
      .catch(() => log('the notifications could not be kept'));
  };
  // The socket closes after every error.
  socket.onclose = () => {
    clearInterval(alive);
    onClose();
  };
  return socket;
}

/**
 * Brings the user's notifications to her bell and their list: those that the phone kept, those that the server
 * has, and each new one as it comes.
 */
export function configureFirebaseNotification(user: LoginData): (isSignedOut?: boolean) => void {
  let socket: WebSocket | undefined;
  let address: Promise<string | undefined> | undefined;
  let isRegistered = false;
  let isFetched = false;
  let isBusy = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  /** Sends the push token to the server, if the user allows notifications. */
  const saveFcmNotification = async () => {
    address ??= push.register();
    const fcmToken = await address.catch(() => (address = undefined));
    if (fcmToken === undefined) return false;
    return isOk(await api.user.saveFcmNotificationToken({ id: 0, userId: String(user.id), fcmToken }));
  };

  const connect = async () => {
    isRegistered ||= await saveFcmNotification();
    // Only a registered user gets the socket; the others see the history that was fetched.
    if (isRegistered && !ended) {
      const opened = openSocket(user, () => {
        if (socket !== opened || ended) return;
        socket = undefined;
        timer = setTimeout(goOn, PAUSE);
      });
      socket = opened;
    } else if (!isFetched) {
      await fetchHistory(user);
      await noteNewest();
      isFetched = true;
    }
  };
  const goOn = async () => {
    if (isBusy || socket) return;
    isBusy = true;
    if (await isConnectedToInternet()) await connect().catch(() => log('the notifications do not come'));
    isBusy = false;
  };

  /** A socket that has lost its network may take minutes to notice. */
  const giveUp = () => {
    const lost = socket;
    socket = undefined;
    lost?.close();
  };

  let ended = false;
  let forgetTap = () => {};
  showStoredHistory(user).catch(() => log('the notifications of this phone could not be read'));
  void goOn();
  const ends = [
    push.watchTaps(() => {
      forgetTap();
      forgetTap = openOnceHome('PushNotification');
    }),
    subscribe('ONLINE_INITIATED', goOn),
    subscribe('OFFLINE_INITIATED', giveUp),
    giveUp,
  ];
  return (isSignedOut) => {
    ended = true;
    // What she wanted to read is not for the next user.
    if (isSignedOut) forgetTap();
    clearTimeout(timer);
    for (const end of ends) end();
    notifications.set(undefined);
  };
}
