import { finishDownload } from '@/download/behindHome';
import { followYear } from '@/download/newYear';
import { followPlaces } from '@/download/ownPlaces';
import { followPickedWorker, loadMissingAtStart } from '@/download/records';
import { store, type LoginData } from '@/state';
import { followUnanswered } from '@/sync/unanswered';

import { followEvents } from './events/events';
import { showContact } from './navigation/contact';
import { configureFirebaseNotification } from './notifications/service';
import { noticeRefusedSession } from './sign-in/refusedSession';
import { reportDevice } from './start/reportDevice';
import { workInBackground } from './start/schedule';

/** Runs for as long as one user is signed in. Returns the function that stops it. */
export type Service = (user: LoginData) => End;

/** Services also end while she stays signed in: when Android closes or recreates the activity. */
type End = (isSignedOut: boolean) => void;

/** Sockets, timers and listeners stand here, one line each, and not in screens. */
const services: readonly Service[] = [
  noticeRefusedSession,
  showContact,
  configureFirebaseNotification,
  followEvents,
  workInBackground,
  reportDevice,
  followPickedWorker,
  followUnanswered,
  finishDownload,
  loadMissingAtStart,
  followYear,
  followPlaces,
];

function begin(user: LoginData): End {
  let ends: End[] = [];
  // Delayed, so that the first screen is drawn before the services start.
  const waiting = requestIdleCallback(() => {
    ends = services.map((service) => service(user));
  });
  return (isSignedOut) => {
    cancelIdleCallback(waiting);
    for (const end of ends) end(isSignedOut);
  };
}

/** Starts the services with each sign-in, and ends them with it or with the returned function. */
export function followSignedInUser(): () => void {
  let current: string | undefined;
  let end: End = () => {};
  const follow = () => {
    const user = store.getState().auth.loginData;
    // The same user may sign in anew, with another token.
    const session = user && `${user.userCode} ${user.jwt}`;
    if (session === current) return;
    current = session;
    end(!user);
    end = user ? begin(user) : () => {};
  };
  follow();
  const unsubscribe = store.subscribe(follow);
  return () => {
    unsubscribe();
    end(false);
  };
}
