import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';

import { setLanguage } from '@/base/texts';
import { network } from '@/platform/network';
import { store } from '@/state';

import type { RecordKind } from './kinds';
import * as lists from './lists';
import * as loaded from './loaded';
import * as recent from './recent';
import { useRecords, withoutAlarm } from './useRecords';

const family: RecordKind = { title: 'Family Registration', entity: 'FamilyRegistration' };
const wrapper = ({ children }: { children: ReactNode }) => <Provider store={store}>{children}</Provider>;

test('a phone that cannot read its records says so, and reads them when asked again', async () => {
  await setLanguage('en');
  jest.spyOn(network, 'state').mockResolvedValue({ connected: false });
  const read = jest.spyOn(lists, 'listRecords').mockRejectedValueOnce(new Error('The phone is full.'));
  const { result } = renderHook(() => useRecords(family), { wrapper });
  await waitFor(() => expect(result.current.loading).toBe(false));
  expect(result.current.problem).toBe('The phone is full.');

  read.mockResolvedValue([{ rowKey: 5, sync_status: 1 }]);
  act(result.current.refresh);
  await waitFor(() => expect(result.current.records).toHaveLength(1));
  expect(result.current.problem).toBeUndefined();
});

test('without a network, only a list that has come before can be empty', async () => {
  jest.spyOn(network, 'state').mockResolvedValue({ connected: false });
  jest.spyOn(lists, 'listRecords').mockResolvedValue([]);
  const hasCome = jest.spyOn(loaded, 'hasCome').mockResolvedValue(false);
  const { result } = renderHook(() => useRecords(family), { wrapper });
  await waitFor(() => expect(result.current.problem).toContain('not on your phone yet'));
  hasCome.mockResolvedValue(true);
  act(result.current.refresh);
  await waitFor(() => expect(result.current.loading).toBe(false));
  expect(result.current.problem).toBeUndefined();
});

test('a failure is no longer shown once a save has brought the same list', async () => {
  jest.spyOn(network, 'state').mockResolvedValue({ connected: true });
  jest.spyOn(lists, 'listRecords').mockResolvedValue([{ rowKey: 5, sync_status: 1 }]);
  jest.spyOn(lists, 'tryList').mockResolvedValue(new recent.ListFailure('Try again'));
  const { result } = renderHook(() => useRecords(family), { wrapper });
  await waitFor(() => expect(result.current.problem).toBe('Try again'));
  const hasComeSince = jest.spyOn(recent, 'hasComeSince').mockReturnValue(true);
  act(() => lists.tellLists(family));
  await waitFor(() => expect(result.current.problem).toBeUndefined());
  hasComeSince.mockRestore();
});

test.each([
  [{ status: 'EXPECTATION_FAILED', message: 'No Records Found' }, 'No Records Found'],
  [{ status: 'CODE_ERROR', httpStatus: 404 }, undefined],
])('a refusal like %j where there are none is no alarm; where some are held, it is', async (reply, words) => {
  jest.spyOn(network, 'state').mockResolvedValue({ connected: true });
  const held = jest.spyOn(lists, 'listRecords').mockResolvedValue([]);
  const refusal = new recent.ListFailure(words ?? 'Something went wrong', reply);
  jest.spyOn(lists, 'tryList').mockResolvedValue(refusal);
  const { result } = renderHook(() => useRecords(family), { wrapper });
  await waitFor(() => expect(result.current.loading).toBe(false));
  expect(result.current).toMatchObject({ problem: words, isRefused: true });
  expect(withoutAlarm(result.current).problem).toBeUndefined();
  // What waits on the phone is none of the server's.
  held.mockResolvedValue([{ rowKey: -5, sync_status: 0 }]);
  act(result.current.refresh);
  await waitFor(() => expect(result.current).toMatchObject({ loading: false, isRefused: true }));
  // Nor does her first record, which the server has taken since, show that there were any then.
  held.mockResolvedValue([{ rowKey: 5, sync_status: 1 }]);
  act(() => lists.tellLists(family));
  await waitFor(() => expect(result.current.records).toMatchObject([{ rowKey: 5 }]));
  expect(result.current.isRefused).toBe(true);
  act(result.current.refresh);
  await waitFor(() => expect(withoutAlarm(result.current).problem).toBe(refusal.message));
});
