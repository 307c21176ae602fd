// She may be moved to another village or ward while she is signed in: from then on she works there.
import { isObjectEquivalent } from '@/base/values';
import { api, dataOf, isAnsweredNo, isOk, isSignedOut } from '@/server/api';
import { actions, loadLists, store, type LoginData } from '@/state';
import { keepPlaces, withPlaces } from '@/state/loginRecord';

import { onceAtStart } from './atStart';
import { placeSteps } from './places';
import { noteRefused, passing } from './refused';
import { prepareDownload } from './steps';

/** Gives false where the server has not answered. */
async function renewPlaces({ userCode, jwt }: LoginData): Promise<boolean> {
  const reply = await api.user.getProfileById(userCode);
  if (!isOk(reply) && !isAnsweredNo(reply) && !isSignedOut(reply)) return false;
  const profile = isOk(reply) && dataOf<LoginData>(reply);
  const user = store.getState().auth.loginData;
  // She may have signed out, or in anew, in the meantime.
  if (!profile || user?.userCode !== userCode || user.jwt !== jwt) return true;
  const now = withPlaces(user, profile);
  const before = user.profileData?.villageList ?? [];
  const hasMoved = !isObjectEquivalent({ ...now, profileData: null }, { ...user, profileData: null });
  if (!hasMoved && JSON.stringify(now.profileData?.villageList) === JSON.stringify(before)) return true;
  await keepPlaces(now);
  store.dispatch(actions.doLoginActions(now));
  // The lists from which forms offer places are those of her old ones.
  const pass = passing(now);
  const download = prepareDownload([placeSteps(now).map((step) => pass(step, true))]);
  await download.run();
  for (const { name, state } of download.steps()) if (state !== 'done') await noteRefused(now, name, true);
  await store.dispatch(loadLists());
  return true;
}

/** Asks for her profile at each start, and keeps the places that it names. */
export const followPlaces = (user: LoginData): (() => void) => onceAtStart(() => renewPlaces(user));
