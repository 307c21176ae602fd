import { api } from './api';
import { clearSession } from './session';

// By then the request is on its way and carries its token.
const patience = 5000;

/** Tells the server, which must still know who speaks, and then forgets the session. */
export async function endSession(userCode: string): Promise<void> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  await Promise.race([
    api.user.logout({}, {}, { userCode }),
    new Promise((resolve) => {
      timer = setTimeout(resolve, patience);
    }),
  ]);
  clearTimeout(timer);
  await clearSession();
}
