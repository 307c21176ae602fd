import type { Answer, Call } from './calls';
import { isStockEntry } from './features/stock';

/** How long an answer is remembered: far longer than a browser or a phone waits before it repeats a request. */
const REMEMBERED = { timed: 10 * 60_000, others: 10_000 };

/** New records that tell the moment of their entry: two that are alike are one and the same. */
const isTimed = ({ body: { id, entryDate } }: Call) => id === 0 && /\d:\d\d/.test(String(entryDate));

/** Each request may bring another cipher of the same number. */
const withoutCiphers = (name: string, value: unknown) => (/aadha?ar/i.test(name) ? undefined : value);

/**
 * Knows a save that comes a second time: browsers and phones repeat it by themselves where a connection breaks, though
 * the first may have been carried out, or still be. `sent` is the request as it came, with the token of its session.
 */
export function repeatDesk() {
  const answers = new Map<string, Promise<Awaited<ReturnType<Answer>>>>();
  /** What forgets each user's last save that tells no time. */
  const last = new Map<unknown, () => void>();
  return {
    /** Carries a call out, or answers as it did the first time. What was refused is tried again. */
    async once(method: string, call: Call, sent: string, carryOut: Answer) {
      const timed = isTimed(call) && JSON.stringify(call.body, withoutCiphers);
      const { userCode } = call.user;
      const request = JSON.stringify([method, userCode, call.query, timed || sent]);
      const known = answers.get(request);
      if (known) return known;
      // She has had the answer to what came before: who ties a ward, releases it and ties it again means all three.
      last.get(userCode)?.();
      const answer = Promise.resolve(call).then(carryOut);
      answers.set(request, answer);
      const forget = () => void (answers.get(request) === answer && answers.delete(request));
      answer.then(() => {
        // The same may be handed out twice a day, and both entries come at once when there is a network.
        if (isStockEntry(call.body)) return forget();
        if (!timed) last.set(userCode, forget);
        setTimeout(forget, timed ? REMEMBERED.timed : REMEMBERED.others).unref();
      }, forget);
      return answer;
    },
    clear: () => answers.clear(),
  };
}
