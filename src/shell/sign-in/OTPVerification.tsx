import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { OtpInput } from '@/components/fields/OtpInput';
import { Loader, useOneRequest } from '@/components/frames/Loader';
import { Sheet } from '@/components/frames/Sheet';
import { AppText } from '@/components/theme/AppText';
import { space } from '@/components/theme/look';
import {
  api,
  dataOf,
  fieldsOf,
  isConflict,
  isOffline,
  isOk,
  isTurnedDown,
  isUnanswered,
  messageOf,
  type ApiReply,
} from '@/server/api';

import type { SignInData } from './signIn';

const LENGTH = 6;
const EXPIRED = 'OTP expired, Please re-login';

// Seconds until another OTP can be requested: normally, after a refusal, and after too many attempts.
const PAUSE = 30;
const AFTER_REFUSAL = 120;
const AFTER_LAST = 900;

const two = (part: number) => String(Math.floor(part)).padStart(2, '0');
export const formatTime = (seconds: number): string => `${two(seconds / 60)}:${two(seconds % 60)}`;

interface Counts {
  otpResendFreq?: number;
  otpResendLimit?: number;
  isOtpResendMaxReached?: boolean;
  otpVerifyFreq?: number;
  otpVerifyLimit?: number;
}

type Props = {
  /** What the server answered to user code and password. */
  pending: SignInData;
  onVerified: (reply: ApiReply) => void;
  /** The attempt has ended, by the user or by the server. */
  onClose: () => void;
  /** She has given up waiting for the server, which ends the attempt too. */
  onLeave: () => void;
};

/** The second step of a supervisor's sign-in: the one-time password from her mobile. */
export function OTPVerification({ pending, onVerified, onClose, onLeave }: Props) {
  const { t } = useLanguage();
  const [loading, once] = useOneRequest();
  const [otpValue, setOtpValue] = useState('');
  const [timeLeft, setTimeLeft] = useState(PAUSE);
  const [counts, setCounts] = useState<Counts>({});
  const isResendDisabled = timeLeft > 0;

  // An answer that comes after she has stopped waiting changes nothing.
  const hasLeft = useRef(false);
  const leave = () => {
    hasLeft.current = true;
    onLeave();
  };

  useEffect(() => {
    if (!isResendDisabled) return;
    const timer = setInterval(() => setTimeLeft((seconds) => seconds - 1), 1000);
    return () => clearInterval(timer);
  }, [isResendDisabled]);

  /** An earlier answer was lost: the server may have taken the password. */
  const wasLost = useRef(false);
  const verify = async () => {
    const { userCode, password } = pending;
    const reply = await api.user.signIn(
      {},
      {},
      { userCode, password, otpValidate: true, otp: Number(otpValue) },
    );
    if (hasLeft.current) return;
    if (isOk(reply)) return onVerified(reply);
    if (isConflict(reply)) {
      return AppOkAlert(messageOf(reply) + t('Click on ok to re-login.'), onClose);
    }
    if (fieldsOf(reply).message === EXPIRED) {
      const lost = t('The answer to your OTP was lost, and it works only once. Please sign in again.');
      return AppOkAlert(wasLost.current ? lost : messageOf(reply), onClose);
    }
    // A password that never reached the server may still be right.
    if (isOffline(reply) || isUnanswered(reply)) {
      wasLost.current ||= !isOffline(reply);
      return AppOkAlert(messageOf(reply));
    }
    AppOkAlert(messageOf(reply), () => setOtpValue(''));
    if (!isTurnedDown(reply)) return;
    const { otpVerifyFreq, otpVerifyLimit } = dataOf<Counts>(reply) ?? {};
    setCounts((known) => ({ ...known, otpVerifyFreq, otpVerifyLimit }));
  };

  const handleVerifyOTP = () => {
    if (!otpValue.trim()) return AppOkAlert(t('Please enter OTP'));
    if (otpValue.length < LENGTH) return AppOkAlert(t('OTP must be 6 digits'));
    // A second request would find the password used, and end the session that the first has begun.
    once(verify);
  };

  const resend = async () => {
    const reply = await api.user.getReSendOtp({ userCode: pending.userCode });
    if (hasLeft.current) return;
    const isLast = isConflict(reply);
    if (isOk(reply) || isLast) setCounts((known) => ({ ...known, ...dataOf<Counts>(reply) }));
    if (!isOk(reply)) setTimeLeft(isLast ? AFTER_LAST : AFTER_REFUSAL);
    const { message } = fieldsOf(reply);
    const words = isOk(reply) ? t('OTP sent successfully!') : t('Failed to resend OTP. Please try again.');
    AppOkAlert(message ? messageOf(reply) : words);
  };

  const handleResendOTP = () => {
    setTimeLeft(PAUSE);
    if (counts.isOtpResendMaxReached) {
      return AppOkAlert(t('Maximum OTP resend attempts reached. Try again later.'));
    }
    once(resend);
  };

  const counted = (title: string, count = 0, limit = 0) =>
    count > 0 ? <AppText preset="PARAGRAPH_2R_14" color="text" tx={`${title} ${count}/${limit}`} /> : null;

  return (
    <Sheet tall title={t('Enter OTP')} onClose={onClose}>
      <View style={styles.content}>
        <OtpInput hidden name={t('Enter OTP')} value={otpValue} onChange={setOtpValue} />
        <AppButton title={t('Verify OTP')} onPress={handleVerifyOTP} />
        {counted(t('OTP Resend Attempts:'), counts.otpResendFreq, counts.otpResendLimit)}
        {counted(t('OTP Verification Attempts:'), counts.otpVerifyFreq, counts.otpVerifyLimit)}
        {counts.isOtpResendMaxReached ? (
          <AppText
            preset="PARAGRAPH_2M_14"
            color="red"
            tx={`\u26A0\uFE0F ${t('Maximum OTP resend limit reached. Please try again later.')}`}
          />
        ) : null}
        <AppText
          preset="PARAGRAPH_2R_14"
          color="text"
          style={styles.centred}
          tx={isResendDisabled ? `${t('Resend OTP in')} ${formatTime(timeLeft)}` : t('Didn’t receive OTP?')}
        />
        <AppButton
          kind="quiet"
          title={t('Resend OTP')}
          disabled={isResendDisabled}
          onPress={handleResendOTP}
        />
        <AppButton kind="quiet" title={t('close')} onPress={onClose} />
      </View>
      <Loader loading={loading} onLeave={leave} />
    </Sheet>
  );
}

const styles = StyleSheet.create({
  content: { gap: space.m, padding: space.l, paddingTop: space.s },
  centred: { textAlign: 'center' },
});
