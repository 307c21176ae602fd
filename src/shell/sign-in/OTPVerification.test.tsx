import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { AppOkAlert } from '@/base/alerts';
import { setLanguage } from '@/base/texts';
import { api, type ApiReply } from '@/server/api';

import { OTPVerification } from './OTPVerification';
import type { SignInData } from './signIn';

jest.mock('@/base/alerts');

const edges = { top: 0, left: 0, right: 0, bottom: 0 };
const metrics = { insets: edges, frame: { x: 0, y: 0, width: 360, height: 640 } };

/** She has typed her OTP and waits for the answer. */
async function waiting() {
  await setLanguage('en');
  const calls = { onVerified: jest.fn(), onClose: jest.fn(), onLeave: jest.fn() };
  let give: (reply: ApiReply) => void;
  const signIn = jest.spyOn(api.user, 'signIn').mockImplementation(() => new Promise((to) => (give = to)));
  signIn.mockClear();
  render(
    <SafeAreaProvider initialMetrics={metrics}>
      <OTPVerification pending={{ userCode: '5', password: 'p' } as SignInData} {...calls} />
    </SafeAreaProvider>,
  );
  fireEvent.changeText(screen.getByDisplayValue(''), '123456');
  const verify = screen.getByText('Verify OTP');
  // A quick second tap comes before the loader.
  await act(async () => [1, 2].forEach(() => fireEvent.press(verify)));
  expect(signIn).toHaveBeenCalledTimes(1);
  return { ...calls, answer: (reply: ApiReply) => act(async () => give(reply)) };
}

test('she can stop waiting, and an "OK" that comes later signs nobody in', async () => {
  const { answer, onLeave, onVerified } = await waiting();
  fireEvent.press(screen.getByText('Stop waiting'));
  await answer({ status: 'OK', data: {} });
  expect(onLeave).toHaveBeenCalledTimes(1);
  expect(onVerified).not.toHaveBeenCalled();
});

test.each([
  ['the page of a Wi-Fi', '<h1>Wi-Fi</h1>', '123456'],
  ['a broken line', { status: 'CODE_ERROR' }, '123456'],
  ['a gateway that says so in words', { message: 'Endpoint request timed out' }, '123456'],
  ['a refusal', { status: 'EXPECTATION_FAILED' }, ''],
])('what is left of the OTP after %s', async (_, reply, left) => {
  jest.mocked(AppOkAlert).mockImplementation((_message, onRead) => void onRead?.());
  await (await waiting()).answer(reply);
  expect(screen.getByDisplayValue(left)).toBeTruthy();
});
