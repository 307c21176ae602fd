import { publish } from '@/base/events';
import { network } from '@/platform/network';

import { onceAtStart } from './atStart';

const MINUTE = 60_000;

test('work that got no answer is done again when the network is back or after a while, and not without end', async () => {
  jest.useFakeTimers();
  jest.spyOn(network, 'state').mockResolvedValue({ connected: true });
  const work = jest.fn<Promise<unknown>, []>().mockResolvedValue(false);
  const done = async (minutes = 0) => {
    await jest.advanceTimersByTimeAsync(minutes * MINUTE);
    return work.mock.calls.length;
  };
  let stop = onceAtStart(work);
  expect(await done()).toBe(1);
  publish('ONLINE_INITIATED', { onlineStatus: true });
  expect(await done()).toBe(2);
  expect(await done(9)).toBe(2);
  expect(await done(2)).toBe(3);
  expect(await done(24 * 60)).toBe(10);
  stop();

  work.mockClear().mockResolvedValueOnce(false).mockResolvedValue(undefined);
  stop = onceAtStart(work);
  expect(await done(24 * 60)).toBe(2);
  stop();

  work.mockClear().mockResolvedValue(false);
  stop = onceAtStart(work);
  await done();
  stop();
  expect(await done(24 * 60)).toBe(1);
});
