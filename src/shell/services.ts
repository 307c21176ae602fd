import { followPickedWorker } from '@/download/records';
import { store, type LoginData } from '@/state';

import { followEvents } from './events/events';
import { showContact } from './navigation/contact';
import { configureFirebaseNotification } from './notifications/service';
import { noticeRefusedSession } from './sign-in/refusedSession';
import { reportDevice } from './start/reportDevice';
import { workInBackground } from './start/schedule';

/** Runs for as long as one user is signed in. Returns the function that stops it. */
export type Service = (user: LoginData) => () => void;

/** Sockets, timers and listeners stand here, one line each, and not in screens. */
const services: readonly Service[] = [
  noticeRefusedSession,
  showContact,
  configureFirebaseNotification,
  followEvents,
  workInBackground,
  reportDevice,
  followPickedWorker,
];

function begin(user: LoginData): () => void {
  let ends: (() => void)[] = [];
  // Delayed, so that the first screen is drawn before the services start.
  const waiting = requestIdleCallback(() => {
    ends = services.map((service) => service(user));
  });
  return () => {
    cancelIdleCallback(waiting);
    for (const end of ends) end();
  };
}

/** Starts the services with each sign-in, and ends them with it. */
export function followSignedInUser(): () => void {
  let current: string | undefined;
  let end = () => {};
  const follow = () => {
    const user = store.getState().auth.loginData;
    // The same user may sign in anew, with another token.
    const session = user && `${user.userCode} ${user.jwt}`;
    if (session === current) return;
    current = session;
    end();
    end = user ? begin(user) : () => {};
  };
  follow();
  return store.subscribe(follow);
}
