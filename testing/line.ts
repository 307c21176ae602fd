// The line between the app and the demo server, and the ways in which it breaks.
import { runInThisContext } from 'node:vm';

// Jest's `fetch` is React Native's mock, which reaches nothing; this one reaches a server.
export const reachServer = runInThisContext('fetch') as typeof fetch;

const saves = /\/(save\w+|post\w*Save\w*|createkorvelprofile)\?/;
/** Whether an address takes a record: not its file. */
export const isSave = (address: unknown): boolean =>
  saves.test(String(address)) && !/upload|saveProfilePic/i.test(String(address));

const replyWith = (body: object, status = 200) => new Response(JSON.stringify(body), { status });

/** A gateway that waited for the server in vain. */
export const gaveUp = async () => replyWith({ status: 504 }, 504);

export const mendLine = () => void (globalThis.fetch = reachServer);

/** No save reaches the server; something else answers for it. */
export function answerSaves(reply: object, status?: number): void {
  globalThis.fetch = async (address, options) =>
    isSave(address) ? replyWith(reply, status) : reachServer(address, options);
}
export const loseSaves = () => answerSaves({ status: 504 }, 504);

/** The next save gets no answer, and nothing else does until the line is mended. The server has it if it `arrives`. */
export function breakLine(arrives = true) {
  const line = { sent: 0, refusal: '' };
  globalThis.fetch = async (address, options) => {
    if (line.sent > 0) return gaveUp();
    if (!isSave(address)) return reachServer(address, options);
    line.sent += 1;
    const reply = arrives && (await (await reachServer(address, options)).json());
    if (reply && reply.status !== 'OK') line.refusal = JSON.stringify(reply);
    return gaveUp();
  };
  return line;
}

/** The server gets these requests, and their answers are held back until `come` is called. */
export function holdAnswers(to: RegExp) {
  let isHeld = true;
  const held: (() => void)[] = [];
  globalThis.fetch = async (address, options) => {
    const reply = await reachServer(address, options);
    if (isHeld && to.test(String(address))) await new Promise<void>((resolve) => held.push(resolve));
    return reply;
  };
  return {
    held,
    come() {
      // One may still be on its way.
      isHeld = false;
      mendLine();
      for (const now of held) now();
    },
  };
}

const realNow = Date.now;
let ahead = 0;

/** Sets the clock forward, or back. Unless told, past the time in which a request may still be at work. */
export function later(by = 61_000): void {
  ahead += by;
  jest.spyOn(Date, 'now').mockImplementation(() => realNow() + ahead);
}

/** The server is silent for as long as it may be. No test waits for that, nor sets a limit that a busy machine outruns. */
export const staySilent: typeof fetch = async (_, options) => {
  later();
  Object.defineProperty(options!.signal, 'aborted', { value: true });
  throw new Error('Aborted');
};

export const setClockRight = () => void (ahead = 0);

/**
 * What she is asked after a lost answer where somebody else was there: they have corrected the same, or something that
 * shows only in how the record reads.
 */
export const askedAboutOthers =
  /[Ss]omebody else (has corrected the same as you|may have corrected it since)\. /;
