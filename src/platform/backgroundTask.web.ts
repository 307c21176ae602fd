import { keyValue } from './keyValue';

const LAST_RUN = '@backgroundWork';
const TEN_MINUTES = 10 * 60_000;

let work = async (): Promise<boolean> => false;
let timer: ReturnType<typeof setInterval>;

const noteRun = () => keyValue.set(LAST_RUN, String(Date.now()));

async function workIfDue(minutes: number): Promise<void> {
  const last = Number(await keyValue.get(LAST_RUN));
  // Who has just signed in has everything.
  if (!last) await noteRun();
  else if (Math.abs(Date.now() - last) >= minutes * 60_000 && (await work())) await noteRun();
}

/**
 * A closed page does nothing: the work runs while the app is open, and at its start where it is due by then. Without a
 * network it stays due.
 */
export const backgroundTask = {
  define(given: () => Promise<boolean>): void {
    work = given;
  },
  async schedule(minutes: number): Promise<void> {
    const look = () => void workIfDue(minutes).catch(() => {});
    clearInterval(timer);
    timer = setInterval(look, TEN_MINUTES);
    look();
  },
  async cancel(): Promise<void> {
    clearInterval(timer);
    await keyValue.remove(LAST_RUN);
  },
};
