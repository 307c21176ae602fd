// For tests without a screen; those with one have `until` and `lookFor` in hands.ts.
import { setTimeout } from 'node:timers/promises';

/**
 * Waits for what has to come: a busy machine is slow, not wrong. Look for what is new: something that was there before
 * ends the wait at once.
 */
export async function comes<Found>(look: () => Found | Promise<Found>, what: string): Promise<Found> {
  for (let time = 0; time < 800; time += 1) {
    const found = await look();
    if (found) return found;
    await setTimeout(25);
  }
  throw new Error(`${what} has not come`);
}
