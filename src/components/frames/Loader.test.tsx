import { act, renderHook } from '@testing-library/react-native';

import { useLoading } from './Loader';

test('a loader ends when the last piece of work has ended, also when one fails', async () => {
  const { result } = renderHook(() => useLoading());
  const isLoading = () => result.current[0];
  let fail = () => {};
  let succeed = () => {};
  let failing: Promise<unknown> = Promise.resolve();
  act(() => {
    failing = result.current[1](
      () => new Promise((_, reject) => (fail = () => reject(new Error('no network')))),
    );
    void result.current[1](() => new Promise<void>((resolve) => (succeed = resolve)));
  });
  expect(isLoading()).toBe(true);
  await act(async () => {
    fail();
    await expect(failing).rejects.toThrow('no network');
  });
  expect(isLoading()).toBe(true);
  await act(async () => succeed());
  expect(isLoading()).toBe(false);
});
