import { renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';

import { api } from '@/server/api';
import { store } from '@/state';

import { useBacklog } from './useBacklog';

jest.mock('@react-navigation/native', () => ({
  useFocusEffect: jest.requireActual<typeof import('react')>('react').useEffect,
}));

const wrapper = ({ children }: { children: ReactNode }) => <Provider store={store}>{children}</Provider>;

test.each([
  [{ isBackLog: true }, true],
  [{ isBackLog: null }, false],
  [{}, false],
])('a server that answers %j gives a worker her PLA tile', async (data, expected) => {
  store.dispatch({ type: 'DO_LOGOUT' });
  store.dispatch({ type: 'DO_LOGIN', payload: { id: 1, userCode: '61000001', name: 'Sunita', roleId: 6 } });
  jest.spyOn(api.user, 'getPLABacklogFlag').mockResolvedValue({ status: 'OK', data });
  const { result } = renderHook(useBacklog, { wrapper });
  await waitFor(() => expect(result.current).toBe(expected));
});
