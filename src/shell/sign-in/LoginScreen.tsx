import { useFocusEffect, useNavigation } from '@react-navigation/native';
import { useCallback, useEffect, useRef, useState } from 'react';

import { AppOkAlert } from '@/base/alerts';
import { beginInHindi, useLanguage } from '@/base/texts';
import { toastAtTop } from '@/base/toast';
import { Loader } from '@/components/frames/Loader';
import { isWorker } from '@/records/chain';
import { goHome, routeActions } from '@/routes';
import {
  api,
  dataOf,
  isOffline,
  isOk,
  isUnreachable,
  messageOf,
  statusOf,
  type ApiReply,
} from '@/server/api';
import { getOpenSession, noteSession } from '@/server/session';
import { useOnline } from '@/server/useOnline';
import { MasterRepository } from '@/store';

import { lastUserIsGone, LogoutUser, LogoutUserTemp } from '../navigation/logout';

import { LoginScreenComponent, type Captcha, type LoginValues } from './LoginScreenComponent';
import { OTPVerification } from './OTPVerification';
import { completeSignIn, knowsLastUser, signInOffline, type SignInData } from './signIn';

interface Attempts {
  noOfAttempt?: number;
  loginAtmptLimit?: number;
}

interface Wait {
  hasLeft: boolean;
  /** Ends what the server has begun by then. */
  undo?: () => void;
}

/** The sign-in. Without a network, only the user who last signed in online on this phone gets in. */
export function LoginScreen() {
  const navigation = useNavigation();
  const { t } = useLanguage();
  const [loading, setLoading] = useState(false);
  /** What she waits for. Once she has left it, its answer changes nothing. */
  const waiting = useRef<Wait>(undefined);
  const isOnline = useOnline();
  // Behind a Wi-Fi's own sign-in page the phone has a network that leads nowhere.
  const [isReached, setReached] = useState(true);
  const isConnected = isOnline && isReached;
  /** Unknown until the phone has looked. */
  const [isKnown, setKnown] = useState<boolean>();
  const [captchaRes, setCaptchaRes] = useState<Captcha | null>();
  const [attempts, setAttempts] = useState<Attempts>({});
  /** The reply that waits for its one-time password. */
  const [pending, setPending] = useState<SignInData>();

  const asked = useRef(0);
  const fetchCaptcha = useCallback(() => {
    const turn = ++asked.current;
    void api.user.captchaImg().then((reply) => {
      if (turn !== asked.current) return;
      setReached(!isUnreachable(reply));
      setCaptchaRes(isOk(reply) ? dataOf<Captcha>(reply) : null);
      if (!isOk(reply) && !isUnreachable(reply)) AppOkAlert(messageOf(reply));
    });
  }, []);
  const getCaptcha = () => {
    setCaptchaRes(undefined);
    fetchCaptcha();
  };

  useEffect(() => {
    if (isOnline) fetchCaptcha();
  }, [isOnline, fetchCaptcha]);

  useEffect(() => {
    // A sign-out that is still at work removes the record.
    if (isConnected === false)
      void lastUserIsGone()
        .then(knowsLastUser)
        .then(setKnown, () => setKnown(false));
  }, [isConnected]);

  // Nothing tells the app when the way to the server is free.
  useEffect(() => {
    if (!isOnline || isReached) return undefined;
    const timer = setInterval(
      () => void api.user.captchaImg().then((reply) => isOk(reply) && fetchCaptcha()),
      10_000,
    );
    return () => clearInterval(timer);
  }, [isOnline, isReached, fetchCaptcha]);

  const during = async (work: (wait: Wait) => Promise<void>): Promise<void> => {
    const wait: Wait = { hasLeft: false };
    waiting.current = wait;
    setLoading(true);
    try {
      await work(wait);
    } finally {
      if (waiting.current === wait) {
        waiting.current = undefined;
        setLoading(false);
      }
    }
  };
  const leave = () => {
    if (waiting.current) waiting.current.hasLeft = true;
    waiting.current?.undo?.();
    waiting.current = undefined;
    setLoading(false);
    setPending(undefined);
    // A server that kept her waiting is as good as none, until it sends a captcha.
    setReached(false);
    getCaptcha();
  };

  useFocusEffect(
    useCallback(() => {
      void beginInHindi();
      // What works without a network stands at the lower end.
      toastAtTop.set(true);
      return () => toastAtTop.set(undefined);
    }, []),
  );

  useEffect(() => {
    const download = () => navigation.dispatch(routeActions.startOnAuth('MasterDataDownloadContainer'));
    // Row 1 is the first reference list to be downloaded: if it is missing, all are.
    MasterRepository.findFirstRow({ id: 1 }).then((row) => row ?? download(), download);
  }, [navigation]);

  /** The phone's storage may be full or unreadable. */
  const storeFailed = (error: Error) => t(error.message);

  const enter = async (reply: ApiReply, password: string, wait: Wait): Promise<void> => {
    // The one-time password has done its work: its window must not lie over what follows.
    setPending(undefined);
    const { userCode = '' } = dataOf<SignInData>(reply) ?? {};
    wait.undo = () => void LogoutUserTemp(userCode);
    const problem = await completeSignIn(reply, password, () => wait.hasLeft).catch(storeFailed);
    if (wait.hasLeft) return;
    if (!problem) return navigation.dispatch(routeActions.startOnAuth('DataDownloadContainer'));
    await LogoutUserTemp(userCode);
    AppOkAlert(problem, getCaptcha);
  };

  const signIn = async (values: LoginValues, wait: Wait): Promise<void> => {
    await lastUserIsGone();
    const withoutServer = async () => {
      const problem = await signInOffline(values.userCode, values.password).catch(storeFailed);
      return problem ? AppOkAlert(t(problem)) : goHome();
    };
    if (!isConnected) return withoutServer();
    const reply = await api.user.signIn({}, {}, { ...values, otpValidate: false, otp: null });
    if (wait.hasLeft || (isUnreachable(reply) && !isOffline(reply))) await noteSession(values.userCode, true);
    if (wait.hasLeft) return;
    if (isUnreachable(reply)) {
      setReached(false);
      getCaptcha();
      return withoutServer();
    }
    const data = dataOf<SignInData & Attempts>(reply);
    const status = statusOf(reply);
    if (status === 'OK' && data) {
      if (isWorker(data.roleId)) return enter(reply, values.password, wait);
      const sent =
        data.otpType === 'old'
          ? messageOf(reply)
          : t('OTP has been generated successfully and sent to your registered mobile number: ');
      const number = `******${String(data.mobile ?? '').slice(-6)}`;
      return AppOkAlert(`${t('OTP Notification')}\n${sent}${number}`, () =>
        setPending({ ...data, password: values.password }),
      );
    }
    if (status === 417) return AppOkAlert(messageOf(reply), () => LogoutUser(values.userCode));
    if (status === 'CONFLICT') {
      getCaptcha();
      const isOwn = (await getOpenSession()) === values.userCode;
      const hint = t('It may be your last sign-in on this phone: the server has not heard that it ended.');
      const question = messageOf(reply) + t('Click on ok to re-login.');
      return AppOkAlert(isOwn ? `${question}\n\n${hint}` : question, () =>
        during(() => LogoutUserTemp(data?.userCode ?? values.userCode)),
      );
    }
    if (status === 'EXPECTATION_FAILED') setAttempts(data ?? {});
    AppOkAlert(messageOf(reply), getCaptcha);
  };

  /** She starts again: with a new captcha, and with nothing left of this attempt. */
  const startAgain = () => {
    const { userCode = '' } = pending ?? {};
    setPending(undefined);
    getCaptcha();
    void LogoutUserTemp(userCode);
  };

  return (
    <>
      <LoginScreenComponent
        // A quick second tap comes before the loader.
        onSignIn={(values) => {
          if (!waiting.current) void during((wait) => signIn(values, wait));
        }}
        isConnected={isConnected}
        isKnown={isKnown}
        captchaRes={captchaRes}
        getCaptcha={getCaptcha}
        loginAttemptCount={attempts.noOfAttempt ?? 0}
        loginAttemptLimit={attempts.loginAtmptLimit ?? 5}
      />
      {pending ? (
        <OTPVerification
          pending={pending}
          onVerified={(reply) => during((wait) => enter(reply, pending.password ?? '', wait))}
          onClose={startAgain}
          onLeave={() => {
            setReached(false);
            startAgain();
          }}
        />
      ) : null}
      <Loader loading={loading} onLeave={leave} />
    </>
  );
}
