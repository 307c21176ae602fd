// Whether what the phone has from the server is recent enough for edits, uploads and decisions. Else it is asked for again.

/** After this time, others may well have changed or decided on what somebody has open. */
const OUTDATED_AFTER = 10 * 60_000;

/** Whether what came at that time is still taken for what the server has. */
export function isRecent(time = 0): boolean {
  const age = Date.now() - time;
  // A clock may have been set back since.
  return age >= 0 && age <= OUTDATED_AFTER;
}

/** Why nothing came. After a loss it may come by the next request. */
interface Failure {
  isLost: boolean;
  /** The server was silent for as long as it may be. */
  isSilent: boolean;
}

/** What is wanted of a reading. */
interface Wanted {
  /** The earliest time at which it may have been asked for, within the last ten minutes. */
  since?: number;
  /** When that was asked for which has come last by another way. */
  came?: number;
  /** When the upload began that wants it: what has failed in that is not asked for again, but for once after a loss. */
  begunAt?: number;
}

/** One list, or whatever else is read from the server and asked for again. */
export class Reading<Failed extends Failure> {
  /** When that was asked for which has come last. */
  askedAt = 0;
  /** The request on its way. Until the server is asked, its answer will be as new as anybody could want. */
  private coming?: { askedAt?: number; done: Promise<Failed | undefined> };
  private failure?: Failed;
  private failedAt: readonly number[] = [];

  /**
   * Asks the server. A call joins one that has not asked yet, never one that has: the answer on its way may be older
   * than what the caller wants to see. `ask` gives why nothing came.
   */
  renew(ask: () => Promise<Failed | undefined>): Promise<Failed | undefined> {
    const earlier = this.coming;
    if (earlier && !earlier.askedAt) return earlier.done;
    const coming: typeof this.coming = { done: Promise.resolve(undefined) };
    this.coming = coming;
    coming.done = (async () => {
      await earlier?.done;
      const askedAt = Date.now();
      coming.askedAt = askedAt;
      this.failure = await ask();
      this.failedAt = this.failure ? [...this.failedAt, Date.now()] : [];
      if (!this.failure) this.askedAt = askedAt;
      if (this.coming === coming) this.coming = undefined;
      return this.failure;
    })();
    return coming.done;
  }

  /** Asks the server where what came last is not recent enough. Gives why nothing newer came. */
  async upToDate(
    ask: () => Promise<Failed | undefined>,
    { since = 0, came = 0, begunAt = Infinity }: Wanted,
  ): Promise<Failed | undefined> {
    const willDo = (askedAt = 0) => isRecent(askedAt) && askedAt >= since;
    if ([this.askedAt, came].some(willDo)) return undefined;
    const { failure, failedAt, coming } = this;
    // What failed just as it began was asked for before it.
    const times = failedAt.filter((time) => time > begunAt).length;
    if (failure && times > (failure.isLost ? 1 : 0)) return failure;
    // A server that was just silent is not waited for again.
    if (failure?.isSilent && isRecent(failedAt.at(-1))) {
      void this.renew(ask);
      return failure;
    }
    if (willDo(coming?.askedAt)) {
      const joined = await coming!.done;
      // On a slow line, it may be too old by now. One that was lost is asked for once more.
      if (joined ? !joined.isLost || joined.isSilent : willDo(this.askedAt)) return joined;
    }
    return this.renew(ask);
  }
}
