import { subscribe } from '@/base/events';
import { shownValue } from '@/base/shownValue';
import type { EventNotice } from '@/components/kit';
import { api, isOk, listOf } from '@/server/api';
import { isConnectedToInternet } from '@/server/network';
import { store, type LoginData } from '@/state';

/** The programme's current notices for the signed-in user; nothing while the phone is offline. */
export const events = shownValue<readonly EventNotice[]>();

/** Asks the server for the notices of the user's role. Where it has none to give, those that are shown stay. */
export async function callEventList({ userCode, roleId }: LoginData): Promise<void> {
  const reply = await api.user.getNewEventListByUsercode({}, { userCode }, { roleIds: [roleId] });
  const isStillHere = store.getState().auth.loginData?.userCode === userCode;
  if (isOk(reply) && isStillHere) events.set(listOf<EventNotice>(reply));
}

/** Has the notices ready for every screen that shows them. */
export function followEvents(user: LoginData): () => void {
  const load = async () => {
    if (!events.get() && (await isConnectedToInternet())) await callEventList(user);
  };
  void load();
  const ends = [
    subscribe('ONLINE_INITIATED', () => void load()),
    subscribe('OFFLINE_INITIATED', () => events.set(undefined)),
    () => events.set(undefined),
  ];
  return () => ends.forEach((end) => end());
}

/** Counts a press on the link of a notice. The page opens whether or not it was counted. */
export function callEventCountApi(eventId: number): void {
  const { userCode, id, profileData } = store.getState().auth.loginData ?? {};
  const userId = profileData?.userId ?? id;
  void api.user.saveEventClickCount({ userCode }, { id: 0, userId, eventId });
}
