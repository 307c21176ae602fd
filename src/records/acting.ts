import { actions, store, useAppSelector, type AppState, type LoginData, type Worker } from '@/state';

/** For whom the user works: for herself, or for the worker whom she picked. */
export interface Acting {
  /** The signed-in user. */
  user?: LoginData;
  worker?: Worker;
  /** Whose records are saved, listed and refreshed; empty when nobody is signed in. */
  userCode: string;
}

const read = ({ auth }: AppState): Acting => {
  const { loginData: user, selectedKorvel: worker } = auth;
  return { user, worker, userCode: worker?.userCode ?? user?.userCode ?? '' };
};

export const acting = (): Acting => read(store.getState());

/** From now on everything is the worker's, until home or the worker list end it. */
export const actFor = (worker: Worker): void => {
  store.dispatch(actions.saveSelectedKorvel(worker));
};

export const endActing = (): void => {
  if (acting().worker) store.dispatch(actions.saveSelectedKorvel());
};

export function useActing(): Acting {
  const user = useAppSelector(({ auth }) => auth.loginData);
  const worker = useAppSelector(({ auth }) => auth.selectedKorvel);
  return { user, worker, userCode: worker?.userCode ?? user?.userCode ?? '' };
}
