import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { MessageHost } from './MessageHost';
import {
  AppBackAlert,
  AppForceUpdateAlert,
  AppOkAlert,
  AppOkCancelAlert,
  AppYesNoAlert,
  leaveScreens,
} from './alerts';
import { showToast } from './toast';

const wait = (milliseconds: number) => act(() => jest.advanceTimersByTime(milliseconds));
const press = (label: string) => fireEvent.press(screen.getByRole('button', { name: label }));

beforeEach(() => {
  jest.useFakeTimers();
  render(<MessageHost />);
});
afterEach(() => {
  jest.useRealTimers();
});

test('an alert opens a moment after the call and closes with its button only', () => {
  const done = jest.fn();
  AppOkAlert(417, done);
  wait(299);
  expect(screen.queryByText('417')).toBeNull();
  wait(1);
  expect(screen.getByText('KorvelApp')).toBeOnTheScreen();
  fireEvent(screen.getByText('417'), 'requestClose');
  expect(screen.getByText('417')).toBeOnTheScreen();
  press('OK');
  expect(screen.queryByText('417')).toBeNull();
  expect(done).toHaveBeenCalledTimes(1);
});

test('several alerts follow one another, and a double tap answers only the one that was read', () => {
  const first = jest.fn();
  const [yes, no] = [jest.fn(), jest.fn()];
  AppOkAlert('saved', first, 'Go on', 'Invalid Number');
  AppYesNoAlert('open settings?', yes, no);
  wait(300);
  expect(screen.queryByText('open settings?')).toBeNull();
  const button = screen.getByRole('button', { name: 'Go on' });
  fireEvent.press(button);
  expect(screen.queryAllByRole('button')).toEqual([]);
  wait(300);
  press('NO');
  expect([first, yes, no].map((action) => action.mock.calls.length)).toEqual([1, 0, 1]);
});

test('the confirming button acts, the declining one may do nothing', () => {
  const navigation = { goBack: jest.fn() };
  AppBackAlert('leave?', navigation);
  wait(300);
  press('OK');
  expect(navigation.goBack).toHaveBeenCalledTimes(1);
  AppOkCancelAlert('again?', navigation.goBack);
  wait(300);
  press('Cancel');
  expect(navigation.goBack).toHaveBeenCalledTimes(1);
});

test('a double tap asks once', () => {
  const [first, second] = [jest.fn(), jest.fn()];
  AppOkCancelAlert('delete?', first);
  wait(200);
  AppOkCancelAlert('delete?', second);
  wait(300);
  press('OK');
  wait(300);
  expect(screen.queryAllByRole('button')).toEqual([]);
  // It may have been beside another record.
  expect([first, second].map((action) => action.mock.calls.length)).toEqual([0, 1]);
});

test('what waits to be read when all screens close leads nowhere, and questions go', () => {
  const [list, leave, update] = [jest.fn(), jest.fn(), jest.fn()];
  AppOkAlert('sign in again', leaveScreens);
  AppOkAlert('kept on this phone', list);
  AppYesNoAlert('leave?', leave);
  AppForceUpdateAlert('a new version', update);
  wait(300);
  press('OK');
  wait(300);
  expect(screen.getByText('kept on this phone')).toBeOnTheScreen();
  press('OK');
  wait(300);
  press('Update');
  wait(300);
  expect(screen.queryAllByRole('button')).toEqual([]);
  expect([list, leave, update].map((action) => action.mock.calls.length)).toEqual([0, 0, 1]);
});

test('a toast goes by itself, and a newer one takes its place for the full time', () => {
  act(() => showToast('offline'));
  wait(3000);
  act(() => showToast('online'));
  expect(screen.queryByText('offline')).toBeNull();
  wait(3000);
  expect(screen.getByText('online')).toBeOnTheScreen();
  wait(1000);
  expect(screen.queryByText('online')).toBeNull();
});
