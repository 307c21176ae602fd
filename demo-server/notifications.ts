import { WebSocket } from 'ws';

import type { Answer } from './calls';
import { maySee } from './rights';
import type { Fields, Row, Store } from './store';

/** A phone without a push service gets a token too, so that notifications can be tried. */
const tokenOf = (store: Store, userId: number) =>
  String(store.get('pushTokens', userId)?.fcmToken || `demo-phone-${userId}`);

/** Adds an entry to a user's bell; one about a decision names the kind of record. */
export const keepNotification = (
  store: Store,
  { id }: Row,
  message: Fields,
  { modeId = null, modeName = String(message.title) }: Fields = {},
) =>
  store.put('notifications', {
    UserId: id,
    modeId,
    modeName,
    isRead: false,
    read: false,
    createdOn: Date.now(),
    message: JSON.stringify(message),
  });

/** Keeps each user's notifications and tells her open sockets when they change. */
export function notificationDesk(store: Store, isSignedIn: (userId: number) => boolean) {
  const listeners = new Map<WebSocket, number>();

  const history = (userId: number): Fields => {
    const own = store.all('notifications').filter((one) => one.UserId === userId);
    const newest = own.reverse();
    return {
      count: own.filter((one) => one.isRead !== true).length,
      approvals: newest.filter((one) => one.modeId),
      messages: newest.filter((one) => !one.modeId),
    };
  };

  const notify = (userId: number) => {
    const frame = JSON.stringify({ pushNotificationHistory: history(userId) });
    for (const [socket, listener] of listeners) {
      if (listener === userId && socket.readyState === WebSocket.OPEN) socket.send(frame);
    }
  };

  const answers: Record<string, Answer> = {
    saveFcmNotificationToken({ body, user }) {
      store.put('pushTokens', { id: user.id, fcmToken: body.fcmToken });
      return null;
    },
    getFcmToken: ({ query }) => {
      const user = store.get('users', query.userId);
      return { fcmToken: user ? tokenOf(store, user.id) : null };
    },
    sendNotification({ body, user }) {
      // A decision stands in the bell already: of that, the phone tells a push service, and there is none here.
      if (/approved|reje|pending/i.test(String(body.title))) return null;
      const tokens = Array.isArray(body.tokenList) ? body.tokenList : [];
      for (const other of store.all('users')) {
        // Only those who work with one another can write to one another.
        const related = maySee(user, other) || maySee(other, user);
        if (!related || !tokens.includes(tokenOf(store, other.id))) continue;
        keepNotification(store, other, { title: body.title, body: body.body });
        notify(other.id);
      }
      return null;
    },
    getPushNotificationData: ({ user }) => history(user.id),
    updateReadandDelete({ body, user }) {
      const one = store.get('notifications', body.id);
      if (one?.UserId === user.id) {
        if (body.isDeleted === true) store.remove('notifications', one.id);
        else store.put('notifications', { ...one, isRead: true, read: true });
        notify(user.id);
      }
      return null;
    },
  };

  return {
    answers,
    notify,
    /** The socket says for whom it listens; only somebody who is signed in gets an answer. */
    connect(socket: WebSocket) {
      socket.on('message', (data) => {
        const text = String(data);
        if (text === 'ping') return socket.send('pong');
        try {
          const message = JSON.parse(text) as Fields;
          const user = store.get('users', message.userId);
          if (user?.userCode !== String(message.userCode) || !isSignedIn(user.id)) return;
          listeners.set(socket, user.id);
          notify(user.id);
        } catch {
          socket.close(1003, 'Not a message of this socket');
        }
      });
      socket.on('close', () => listeners.delete(socket));
      socket.on('error', () => listeners.delete(socket));
    },
  };
}
