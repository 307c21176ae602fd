import { backgroundTask } from './backgroundTask.web';

const HOUR = 60 * 60_000;

test('a page that is opened seldom does its work at the start, as soon as there is a network', async () => {
  jest.useFakeTimers();
  let isOnline = true;
  const work = jest.fn(async () => isOnline);
  backgroundTask.define(work);
  /** Opens the page anew, so many hours later. */
  const openAfter = async (hours: number) => {
    jest.setSystemTime(Date.now() + hours * HOUR);
    await backgroundTask.schedule(12 * 60);
    await jest.advanceTimersByTimeAsync(0);
    return work.mock.calls.length;
  };
  expect([await openAfter(0), await openAfter(11), await openAfter(1)]).toEqual([0, 0, 1]);

  isOnline = false;
  expect([await openAfter(5), await openAfter(8)]).toEqual([1, 2]);
  isOnline = true;
  await jest.advanceTimersByTimeAsync(HOUR);
  expect(work).toHaveBeenCalledTimes(3);

  // Who signs in anew has just got everything.
  await backgroundTask.cancel();
  expect(await openAfter(48)).toBe(3);
  await backgroundTask.cancel();
});
