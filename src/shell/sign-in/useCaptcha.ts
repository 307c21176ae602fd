import { useCallback, useEffect, useRef, useState } from 'react';

import { AppOkAlert } from '@/base/alerts';
import { api, dataOf, isOk, isUnreachable, messageOf } from '@/server/api';
import { useOnline } from '@/server/useOnline';

export interface Captcha {
  captchaId: string;
  /** A PNG picture in Base64. */
  captchaImg: string;
}

/** How long the app waits before it tries a server again that it could not reach, in milliseconds. */
const PAUSE = 10_000;

/** The picture whose letters she types at the sign-in, and whether the server that sends it can be reached. */
export function useCaptcha() {
  const isOnline = useOnline();
  // Behind a Wi-Fi's own sign-in page the phone has a network that leads nowhere.
  const [isReached, setReached] = useState(true);
  /** Absent while the captcha is fetched, and null where it did not come. */
  const [captcha, setCaptcha] = useState<Captcha | null>();

  const requests = useRef(0);
  const fetchCaptcha = useCallback(() => {
    const turn = ++requests.current;
    void api.user.captchaImg().then((reply) => {
      if (turn !== requests.current) return;
      setReached(!isUnreachable(reply));
      setCaptcha(isOk(reply) ? dataOf<Captcha>(reply) : null);
      if (!isOk(reply) && !isUnreachable(reply)) AppOkAlert(messageOf(reply));
    });
  }, []);
  useEffect(() => {
    if (isOnline) fetchCaptcha();
  }, [isOnline, fetchCaptcha]);

  // Nothing tells the app when the way to the server is free again.
  useEffect(() => {
    if (!isOnline || isReached) return undefined;
    const timer = setInterval(
      () => void api.user.captchaImg().then((reply) => isOk(reply) && fetchCaptcha()),
      PAUSE,
    );
    return () => clearInterval(timer);
  }, [isOnline, isReached, fetchCaptcha]);

  const getCaptcha = () => {
    setCaptcha(undefined);
    fetchCaptcha();
  };
  return {
    isConnected: isOnline && isReached,
    captcha,
    getCaptcha,
    /** Counts the server as out of reach until it sends a captcha. */
    loseServer: () => {
      setReached(false);
      getCaptcha();
    },
  };
}
