import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';

import { setLanguage } from '@/base/texts';
import { NO_INTERNET_MSG } from '@/server/client';
import { store } from '@/state';

import { actFor } from './acting';
import { defineQuery, listFrom } from './queries';
import { useServerList, useServerQuery } from './useServerQuery';

const asked: { resolve(answer: string): void; reject(error: Error): void }[] = [];
const month = defineQuery(
  (_month: number) => new Promise<string>((resolve, reject) => asked.push({ resolve, reject })),
);
const wrapper = ({ children }: { children: ReactNode }) => <Provider store={store}>{children}</Provider>;
const open = (remembered = false) =>
  renderHook((id: number) => useServerQuery(id && month(id), { remembered }), { wrapper, initialProps: 1 });
const signIn = () => store.dispatch({ type: 'DO_LOGIN', payload: { userCode: 'U' } });

beforeEach(() => {
  asked.length = 0;
  store.dispatch({ type: 'DO_LOGOUT' });
  signIn();
});

test('an answer belongs to its question and its worker, and stays when a load fails', async () => {
  const { result, rerender } = open();
  rerender(2);
  await act(async () => asked[1]!.resolve('February'));
  await act(async () => asked[0]!.resolve('January'));
  await waitFor(() => expect(result.current).toMatchObject({ answer: 'February', loading: false }));

  await act(async () => result.current.refresh());
  await act(async () => result.current.refresh());
  await act(async () => asked[3]!.reject(new Error('Not now')));
  await act(async () => asked[2]!.resolve('older'));
  await waitFor(() => expect(result.current).toMatchObject({ answer: 'February', problem: 'Not now' }));

  await act(async () => actFor({ userCode: 'W' }));
  expect(result.current).toMatchObject({ answer: undefined, problem: undefined, loading: true });
  rerender(0);
  expect(result.current.loading).toBe(false);
  expect(asked).toHaveLength(5);
});

test('a sign-out forgets what was remembered', async () => {
  const first = open(true);
  await act(async () => asked[0]!.resolve('January'));
  first.unmount();
  const second = open(true);
  expect(second.result.current.answer).toBe('January');
  second.unmount();
  store.dispatch({ type: 'DO_LOGOUT' });
  signIn();
  expect(open(true).result.current.answer).toBeUndefined();
});

test.each([
  [{ status: 'EXPECTATION_FAILED', message: 'No Records Found' }, 'No Records Found', true],
  [{ status: 'CODE_ERROR', httpStatus: 404 }, undefined, true],
  [{ status: 'SERVER_ERROR', message: 'Not now' }, 'Not now', false],
])('a list that only the server has may be refused where it is empty: %j', async (...given) => {
  const [reply, problem, isRefused] = given;
  await setLanguage('en');
  const rows = defineQuery(() => listFrom(Promise.resolve(reply)));
  const { result } = renderHook(() => useServerList(rows()), { wrapper });
  await waitFor(() => expect(result.current.loading).toBe(false));
  expect(result.current).toMatchObject({ records: [], problem, isRefused });
});

test('why nothing came is said in the language that she changes to', async () => {
  await setLanguage('hi');
  const offline = defineQuery(() =>
    listFrom(Promise.resolve({ status: 'NO_INTERNET', message: NO_INTERNET_MSG })),
  );
  const { result } = renderHook(() => useServerQuery(offline()), { wrapper });
  await waitFor(() => expect(result.current.problem).toMatch(/इंटरनेट/));
  await act(() => setLanguage('en'));
  expect(result.current.problem).toBe(NO_INTERNET_MSG);
  await act(() => setLanguage('hi'));
  expect(result.current.problem).toMatch(/इंटरनेट/);
});
