let work = async () => {};
let timer: ReturnType<typeof setInterval>;

/** A closed page does nothing: here the work runs while the app is open. */
export const backgroundTask = {
  define(given: () => Promise<void>): void {
    work = given;
  },
  async schedule(minutes: number): Promise<void> {
    clearInterval(timer);
    timer = setInterval(() => void work().catch(() => {}), minutes * 60_000);
  },
  async cancel(): Promise<void> {
    clearInterval(timer);
  },
};
