import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';

import { AppOkAlert } from '@/base/alerts';
import { useLanguage } from '@/base/texts';
import { isWorker } from '@/records/chain';
import { goHome, routeActions } from '@/routes';
import {
  api,
  isConflict,
  isOffline,
  isUnanswered,
  isUnreachable,
  messageOf,
  statusOf,
  withWords,
  type ApiReply,
} from '@/server/api';
import { getOpenSession, noteSession } from '@/server/session';

import { lastUserIsGone, LogoutUser, LogoutUserTemp } from '../navigation/logout';

import type { LoginValues } from './LoginScreenComponent';
import { completeSignIn, signInOffline, userIn, type SignInData } from './signIn';
import type { useCaptcha } from './useCaptcha';
import { useWait, type Wait } from './useWait';

interface Attempts {
  noOfAttempt?: number;
  loginAtmptLimit?: number;
}

/** The steps from a user code and a password to her home, and what stands between them. */
export function useSignIn({ isConnected, getCaptcha, loseServer }: ReturnType<typeof useCaptcha>) {
  const navigation = useNavigation();
  const { t } = useLanguage();
  const { during, once, ...wait } = useWait();
  const [attempts, setAttempts] = useState<Attempts>({});
  /** The reply that waits for its one-time password, and the password that she has typed. */
  const [pending, setPending] = useState<SignInData & { typed: string }>();

  /** Says why the phone's storage failed: it may be full or unreadable. */
  const storeFailed = (error: Error) => t(error.message);

  const enter = async (reply: ApiReply, password: string, wait: Wait): Promise<void> => {
    // The one-time password has done its work: its window must not lie over what follows.
    setPending(undefined);
    const { userCode = '' } = userIn(reply) ?? {};
    wait.undo = () => void LogoutUserTemp(userCode);
    const problem = await completeSignIn(reply, password, () => wait.hasLeft).catch(storeFailed);
    if (wait.hasLeft) return;
    if (!problem) return navigation.dispatch(routeActions.startOnAuth('DataDownloadContainer'));
    await LogoutUserTemp(userCode);
    AppOkAlert(problem, getCaptcha);
  };

  const enterOffline = async ({ userCode, password }: LoginValues, isLost = false): Promise<void> => {
    const problem = await signInOffline(userCode, password, isLost).catch(storeFailed);
    return problem ? AppOkAlert(t(problem)) : goHome();
  };

  const askForOtp = (reply: ApiReply, data: SignInData, typed: LoginValues): void => {
    const sent =
      data.otpType === 'old'
        ? messageOf(reply)
        : t('OTP has been generated successfully and sent to your registered mobile number: ');
    const number = `******${String(data.mobile ?? '').slice(-6)}`;
    const userCode = data.userCode || typed.userCode;
    // Some servers want a password of their own back, others the same one again.
    const password = data.password || typed.password;
    AppOkAlert(`${t('OTP Notification')}\n${sent}${number}`, () =>
      setPending({ ...data, userCode, password, typed: typed.password }),
    );
  };

  /** The server still counts a session of hers: it ends with her consent, and she signs in again. */
  const askToEndSession = async (reply: ApiReply, userCode: string): Promise<void> => {
    getCaptcha();
    const isOwn = (await getOpenSession()) === userCode;
    const hint = t('It may be your last sign-in on this phone: the server has not heard that it ended.');
    const question = messageOf(reply) + t('Click on ok to re-login.');
    AppOkAlert(isOwn ? `${question}\n\n${hint}` : question, () =>
      during(() => LogoutUserTemp(userIn(reply)?.userCode || userCode)),
    );
  };

  const signIn = async (values: LoginValues, wait: Wait): Promise<void> => {
    await lastUserIsGone();
    if (!isConnected) return enterOffline(values);
    const reply = await api.user.signIn({}, {}, { ...values, otpValidate: false, otp: null });
    const isLost = isUnreachable(reply) && !isOffline(reply);
    // Also a server that fails, or a gateway that speaks for it, may have begun a session.
    if (wait.hasLeft || isUnanswered(reply)) await noteSession(values.userCode, true);
    if (wait.hasLeft) return;
    if (isUnreachable(reply)) {
      loseServer();
      return enterOffline(values, isLost);
    }
    const data = userIn<Attempts>(reply);
    const status = statusOf(reply);
    if (status === 'OK' && data) {
      return isWorker(data.roleId) ? enter(reply, values.password, wait) : askForOtp(reply, data, values);
    }
    if (status === 417) return AppOkAlert(messageOf(reply), () => LogoutUser(values.userCode));
    if (isConflict(reply)) return askToEndSession(reply, values.userCode);
    if (status === 'EXPECTATION_FAILED') setAttempts(data ?? {});
    // Some servers say no by the number 401 alone.
    const words = status === 401 ? withWords(reply, 'Bad Credentials') : reply;
    AppOkAlert(messageOf(words), getCaptcha);
  };

  /** Ends an attempt that waits for its one-time password. */
  const giveUp = () => {
    const { userCode = '' } = pending ?? {};
    setPending(undefined);
    void LogoutUserTemp(userCode);
  };

  return {
    loading: wait.loading,
    attempts,
    pending,
    signIn: (values: LoginValues) => once((wait) => signIn(values, wait)),
    verified: (reply: ApiReply) => during((wait) => enter(reply, pending?.typed ?? '', wait)),
    startAgain: () => {
      giveUp();
      getCaptcha();
    },
    /** A server that keeps her waiting is as good as none. */
    leaveOtp: () => {
      giveUp();
      loseServer();
    },
    leave: () => {
      wait.leave();
      setPending(undefined);
      loseServer();
    },
  };
}
