import type { Answer, Call } from './calls';

/** How long an answer is remembered: far longer than a browser or a phone waits before it repeats a request. */
const REMEMBERED = { timed: 10 * 60_000, others: 10_000 };

/** New records that tell the moment of their entry: two that are alike are one and the same. */
const isTimed = ({ body: { id, entryDate } }: Call) => id === 0 && /\d:\d\d/.test(String(entryDate));

/** Each request may bring another cipher of the same number. */
const withoutCiphers = (name: string, value: unknown) => (/aadha?ar/i.test(name) ? undefined : value);

/**
 * Knows a save that comes a second time: browsers and phones repeat it by themselves where a connection breaks, though
 * the first may have been carried out, or still be. `sent` is the request as it came, byte by byte.
 */
export function repeatDesk() {
  const answers = new Map<string, Promise<Awaited<ReturnType<Answer>>>>();
  return {
    /** Carries a call out, or answers as it did the first time. What was refused is tried again. */
    async once(method: string, call: Call, sent: Buffer, carryOut: Answer) {
      const timed = isTimed(call) && JSON.stringify(call.body, withoutCiphers);
      const request = JSON.stringify([
        method,
        call.user.userCode,
        call.query,
        timed || sent.toString('base64'),
      ]);
      const known = answers.get(request);
      if (known) return known;
      const answer = Promise.resolve(call).then(carryOut);
      answers.set(request, answer);
      const forget = () => answers.delete(request);
      answer.then(
        () => void setTimeout(forget, timed ? REMEMBERED.timed : REMEMBERED.others).unref(),
        forget,
      );
      return answer;
    },
    clear: () => answers.clear(),
  };
}
