import { useFocusEffect, useNavigation } from '@react-navigation/native';
import { useCallback, useEffect, useState } from 'react';

import { beginInHindi } from '@/base/texts';
import { toastAtTop } from '@/base/toast';
import { Loader } from '@/components/frames/Loader';
import { routeActions } from '@/routes';
import { MasterRepository } from '@/store';

import { lastUserIsGone } from '../navigation/logout';

import { LoginScreenComponent } from './LoginScreenComponent';
import { OTPVerification } from './OTPVerification';
import { knowsLastUser } from './signIn';
import { useCaptcha } from './useCaptcha';
import { useSignIn } from './useSignIn';

/** Whether the phone's last user gets in without a network; unknown until the phone has looked. */
function useKnownUser(isConnected?: boolean): boolean | undefined {
  const [isKnown, setKnown] = useState<boolean>();
  useEffect(() => {
    // A sign-out that is still at work removes the record.
    if (isConnected === false)
      void lastUserIsGone()
        .then(knowsLastUser)
        .then(setKnown, () => setKnown(false));
  }, [isConnected]);
  return isKnown;
}

/** Leads a new phone, which has no reference lists yet, to their download. */
function useFirstDownload(): void {
  const navigation = useNavigation();
  useEffect(() => {
    const download = () => navigation.dispatch(routeActions.startOnAuth('MasterDataDownloadContainer'));
    // Row 1 is the first reference list to be downloaded: if it is missing, all are.
    MasterRepository.findFirstRow({ id: 1 }).then((row) => row ?? download(), download);
  }, [navigation]);
}

/** The sign-in begins in Hindi, and keeps its lower end free: what works without a network stands there. */
function useHindiInFront(): void {
  useFocusEffect(
    useCallback(() => {
      void beginInHindi();
      toastAtTop.set(true);
      return () => toastAtTop.set(undefined);
    }, []),
  );
}

/** The sign-in. Without a network, only the user who last signed in online on this phone gets in. */
export function LoginScreen() {
  useFirstDownload();
  useHindiInFront();
  const server = useCaptcha();
  const isKnown = useKnownUser(server.isConnected);
  const { loading, attempts, pending, signIn, verified, startAgain, leaveOtp, leave } = useSignIn(server);
  return (
    <>
      <LoginScreenComponent
        onSignIn={signIn}
        isConnected={server.isConnected}
        isKnown={isKnown}
        captchaRes={server.captcha}
        getCaptcha={server.getCaptcha}
        loginAttemptCount={attempts.noOfAttempt ?? 0}
        loginAttemptLimit={attempts.loginAtmptLimit ?? 5}
      />
      {pending ? (
        <OTPVerification pending={pending} onVerified={verified} onClose={startAgain} onLeave={leaveOtp} />
      ) : null}
      <Loader loading={loading} onLeave={leave} />
    </>
  );
}
