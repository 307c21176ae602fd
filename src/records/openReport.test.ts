import { act, renderHook } from '@testing-library/react-native';

import { shownAlert } from '@/base/alerts';
import { settings } from '@/base/settings';
import { setLanguage } from '@/base/texts';
import { openLink } from '@/platform/links';

import { useReportLink } from './openReport';

jest.mock('@/platform/links');

const linked = (downloadPath: string) => ({ status: 'OK', data: { downloadPath } });

test.each([
  [linked('https://reports.example/1.pdf'), 'https://reports.example/1.pdf', undefined],
  [linked('//elsewhere.example/1.pdf'), '{server}/elsewhere.example/1.pdf', undefined],
  [linked(''), undefined, 'The report could not be opened.'],
  [{ status: 'EXPECTATION_FAILED', message: 'No report yet' }, undefined, 'No report yet'],
])('two presses ask once, and %j opens a link or says why not', async (reply, link, message) => {
  jest.useFakeTimers();
  jest.mocked(openLink).mockClear();
  shownAlert.set(undefined);
  settings.API_URL = 'https://server.example/api';
  await setLanguage('en');
  const load = jest.fn(async () => reply);
  const { result } = renderHook(useReportLink);
  await act(() => Promise.all([result.current.openReport(load), result.current.openReport(load)]));
  await act(() => jest.advanceTimersByTimeAsync(1000));
  expect(load).toHaveBeenCalledTimes(1);
  expect(jest.mocked(openLink).mock.calls[0]?.[0]).toBe(link?.replace('{server}', settings.API_URL));
  expect(shownAlert.get()?.message).toBe(message);
  expect(result.current.busy).toBe(false);
});
