import { combineReducers, configureStore as createStore, type UnknownAction } from '@reduxjs/toolkit';
import { useSelector } from 'react-redux';

import { authReducer } from './auth';
import { masterReducer } from './lists';

export { countActions, getRowCounts, increment, loadLists } from './lists';
export { actions, actionTypes } from './auth';
export type { LoginData, Worker } from './auth';

const slices = combineReducers({ auth: authReducer, master: masterReducer });

/** A sign-out starts the store afresh, so that the next user meets nothing of the last. */
export const rootReducer: typeof slices = (state, action: UnknownAction) =>
  slices(action.type === 'DO_LOGOUT' ? undefined : state, action);

export const configureStore = () =>
  createStore({
    reducer: rootReducer,
    // Both checks walk through the whole state after every action, and reference lists are long.
    middleware: (defaults) => defaults({ serializableCheck: false, immutableCheck: false }),
    devTools: false,
  });

export const store = configureStore();

export type AppState = ReturnType<typeof store.getState>;

export const useAppSelector = useSelector.withTypes<AppState>();
