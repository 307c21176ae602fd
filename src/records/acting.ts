import { actions, store, useAppSelector, type LoginData, type Worker } from '@/state';
import type { Whose } from '@/store/road';

import type { RecordKind } from './kinds';

/** For whom the user works: for herself, or for the worker whom she picked. */
export interface Acting {
  /** The signed-in user. */
  user?: LoginData;
  worker?: Worker;
  /** Whose records are saved, listed and refreshed; empty when nobody is signed in. */
  userCode: string;
}

const of = (user?: LoginData, worker?: Worker): Acting => ({
  user,
  worker,
  userCode: worker?.userCode ?? user?.userCode ?? '',
});

export const acting = (): Acting => {
  const { loginData, selectedKorvel } = store.getState().auth;
  return of(loginData, selectedKorvel);
};

export const useActing = (): Acting =>
  of(
    useAppSelector(({ auth }) => auth.loginData),
    useAppSelector(({ auth }) => auth.selectedKorvel),
  );

/** Names the signed-in user in the address of a request, for whomever she acts. */
export const ofUser = () => ({ userCode: acting().user?.userCode ?? '' });

/** Names the worker whose records are meant, in the address of a request. */
export const ofWorker = () => ({ userCode: acting().userCode });

/** Whose records of a kind are meant now: of some kinds the signed-in user has one list for all workers. */
export const ownerOf = (kind: RecordKind, { user, userCode }: Acting = acting()): string =>
  kind.own ? (user?.userCode ?? '') : userCode;

/** The same with the signed-in user, as it is when she presses: after a wait, both may be others. */
export const whoseNow = (kind: RecordKind, acts: Acting = acting()): Whose => ({
  worker: ownerOf(kind, acts),
  user: acts.user?.userCode ?? '',
});

/** For whom the user acted before a record was opened that belongs to somebody else. */
let before: { worker?: Worker } | undefined;

/** Acts for a worker, until home or the list of workers ends it. */
export const actFor = (worker: Worker): void => {
  before = undefined;
  store.dispatch(actions.saveSelectedKorvel(worker));
};

/**
 * Acts for somebody else for a while: gives what brings back the one for whom the user acts now, unless she has turned
 * to another, gone home or signed out meanwhile.
 */
export function actMeanwhile(worker: Worker | undefined): () => void {
  const mine = (before = { worker: before ? before.worker : acting().worker });
  store.dispatch(actions.saveSelectedKorvel(worker));
  return () => {
    if (before !== mine) return;
    before = undefined;
    if (acting().user) store.dispatch(actions.saveSelectedKorvel(mine.worker));
  };
}

export const endActing = (): void => {
  before = undefined;
  if (acting().worker) store.dispatch(actions.saveSelectedKorvel());
};
