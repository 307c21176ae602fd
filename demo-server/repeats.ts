import type { Answer, Call } from './calls';

/** Far longer than a browser waits before it repeats a request. */
const REMEMBERED = 10 * 60_000;

/** New records that tell the moment of their entry: two that are alike are one and the same. */
const isUnmistakable = ({ body: { id, entryDate } }: Call) => id === 0 && /\d:\d\d/.test(String(entryDate));

/**
 * Knows a save that comes a second time: a browser repeats it by itself where a connection breaks, though the first
 * may have been carried out, or still be.
 */
export function repeatDesk() {
  const answers = new Map<string, Promise<Awaited<ReturnType<Answer>>>>();
  return {
    /** Carries a call out, or answers as it did the first time. What was refused is tried again. */
    async once(method: string, call: Call, carryOut: Answer) {
      if (!isUnmistakable(call)) return carryOut(call);
      const request = JSON.stringify([method, call.user.userCode, call.query, call.body]);
      const known = answers.get(request);
      if (known) return known;
      const answer = Promise.resolve(call).then(carryOut);
      answers.set(request, answer);
      answer.catch(() => answers.delete(request));
      setTimeout(() => answers.delete(request), REMEMBERED).unref();
      return answer;
    },
    clear: () => answers.clear(),
  };
}
