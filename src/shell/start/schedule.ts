import { log } from '@/base/log';
import { backgroundTask } from '@/platform/backgroundTask';

const TWELVE_HOURS = 12 * 60;

/** Lets the phone start the background work every twelve hours for as long as somebody is signed in. */
export function workInBackground(): (isSignedOut: boolean) => void {
  const failed = () => log('the phone does not run work in the background');
  backgroundTask.schedule(TWELVE_HOURS).catch(failed);
  return (isSignedOut) => {
    if (isSignedOut) backgroundTask.cancel().catch(failed);
  };
}
