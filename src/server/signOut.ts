import { api, isOk } from './api';
import { clearSession, noteSession } from './session';

// How long she waits for the answer, in milliseconds. By then the request is on its way with its token.
const patience = 5000;

/** Tells the server, which must still know who speaks, and then forgets the session. True where the server agreed. */
export async function endSession(userCode: string): Promise<boolean> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const reply = await Promise.race([
    api.user.logout({}, {}, { userCode }),
    new Promise<null>((resolve) => {
      timer = setTimeout(() => resolve(null), patience);
    }),
  ]);
  clearTimeout(timer);
  await noteSession(userCode, !isOk(reply));
  await clearSession();
  return isOk(reply);
}
