import { subscribe } from '@/base/events';
import { isConnectedToInternet } from '@/server/network';

/** Does a piece of work once at each start, as soon as there is a network and nothing stands in its way. */
export function onceAtStart(work: () => Promise<unknown>, isHeldUp = () => false): () => void {
  let isDue = true;
  const begin = async () => {
    if (!(await isConnectedToInternet()) || !isDue || isHeldUp()) return;
    isDue = false;
    await work().catch(console.warn);
  };
  void begin();
  const stop = subscribe('ONLINE_INITIATED', () => void begin());
  return () => {
    isDue = false;
    stop();
  };
}
