import { subscribe } from '@/base/events';
import { isConnectedToInternet } from '@/server/network';

/** After this time, what got no answer is tried again, also where the network has never gone. */
const PAUSE = 10 * 60_000;
const MOST_TRIES = 10;

/**
 * Does a piece of work once at each start, as soon as there is a network and nothing stands in its way. Work that gives
 * `false` got no answer: it is done again when the network is back or after a pause, but not without end.
 */
export function onceAtStart(work: () => Promise<unknown>, isHeldUp = () => false): () => void {
  let isDue = true;
  let hasEnded = false;
  let tries = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const begin = async () => {
    if (!(await isConnectedToInternet()) || !isDue || isHeldUp()) return;
    isDue = false;
    clearTimeout(timer);
    tries += 1;
    const outcome = await work().catch(console.warn);
    if (outcome !== false || hasEnded || tries === MOST_TRIES) return;
    isDue = true;
    timer = setTimeout(() => void begin(), PAUSE);
  };
  void begin();
  const stop = subscribe('ONLINE_INITIATED', () => void begin());
  return () => {
    isDue = false;
    hasEnded = true;
    clearTimeout(timer);
    stop();
  };
}
