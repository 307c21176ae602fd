import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';

import { isWorker } from '@/records/chain';
import { api, dataOf, isOk } from '@/server/api';
import { getBackLogPLA, saveBackLogPLA } from '@/server/session';
import { actions, store, useAppSelector } from '@/state';

const known = () => store.getState().auth.isBackLogPLA;

/** Asks whether PLA meetings of past months are missing. Until the server answers, its last answer counts. */
async function getPLABackLogFlag(userCode: string): Promise<void> {
  const kept = known() === undefined ? await getBackLogPLA() : null;
  const isSignedIn = () => store.getState().auth.loginData?.userCode === userCode;
  if (kept !== null && isSignedIn()) store.dispatch(actions.saveIsBackLogPLA(kept === 'true'));
  const reply = await api.user.getPLABacklogFlag({ userCode });
  const data = dataOf(reply);
  if (!isOk(reply) || !data || !isSignedIn()) return;
  // Many servers leave out what is false.
  const flag = data.isBackLog === true;
  if (flag !== known()) store.dispatch(actions.saveIsBackLogPLA(flag));
  await saveBackLogPLA(flag);
}

/** Decides which PLA tile a worker sees. It is asked anew each time the screen comes to the front. */
export function useBacklog(): boolean | undefined {
  const user = useAppSelector(({ auth }) => auth.loginData);
  useFocusEffect(
    useCallback(() => {
      if (user && isWorker(user.roleId)) void getPLABackLogFlag(user.userCode);
    }, [user]),
  );
  return useAppSelector(({ auth }) => auth.isBackLogPLA);
}
