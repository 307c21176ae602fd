import { createHash, randomBytes, randomInt } from 'node:crypto';

import { isWorker } from '@/records/chain';

import { accountDesk } from './accounts';
import { done, Refusal, type Answer } from './calls';
import { captchaPicture } from './picture';
import { findUser } from './rights';
import type { Fields, Row, Store } from './store';
import { oneTimePassword, roleName } from './users';

const limits = { verify: 3, resend: 3 };
const minutes = 60_000;

const secret = () => randomBytes(24).toString('hex');
const digest = (text: string) => createHash('sha256').update(text).digest('hex');

/** The user as the phone gets her from the sign-in. `password` is what the request with her one-time password holds. */
function loginData(user: Row, password: string, jwt?: string): Fields {
  const { villageList: _villages, aadharNo: _aadhar, ...profile } = user;
  return {
    ...profile,
    roleName: roleName(Number(user.roleId)),
    hscHWCId: user.hscHwcId,
    password,
    otpType: 'new',
    ...(jwt ? { jwt } : {}),
  };
}

/** Who is signed in, and everything on the way there. */
export function signInDesk(store: Store) {
  const accounts = accountDesk(store);
  const captchas = new Map<string, { answer: string; until: number }>();
  const waiting = new Map<string, { password: string; tries: number; resends: number; until: number }>();
  // Users who proved their password while another phone was signed in: they may end that session.
  const takeovers = new Map<string, number>();

  const welcome = (user: Row) => {
    const jwt = secret();
    store.put('sessions', { id: user.id, token: digest(jwt) });
    waiting.delete(String(user.userCode));
    return done('Signed in successfully', 'साइन इन हो गया', loginData(user, secret(), jwt));
  };

  /** The second step of a supervisor: the one-time password. */
  function checkOneTimePassword(body: Fields) {
    const code = String(body.userCode);
    const expected = waiting.get(code);
    const expired = () =>
      new Refusal('OTP expired, Please re-login', 'ओटीपी का समय खत्म हो गया, फिर से साइन इन करें');
    if (!expected || expected.until < Date.now()) throw expired();
    const user = findUser(store, code);
    // She has typed her password once. This request brings back the one that the server gave her for it.
    if (!user || body.password !== expected.password) {
      throw new Refusal('Invalid user id or password.', 'यूज़र आईडी या पासवर्ड गलत है।');
    }
    if (Number(body.otp) === Number(oneTimePassword)) return welcome(user);
    expected.tries += 1;
    if (expected.tries >= limits.verify) {
      waiting.delete(code);
      throw expired();
    }
    const counts = { otpVerifyFreq: expected.tries, otpVerifyLimit: limits.verify };
    throw new Refusal('Wrong OTP.', 'ओटीपी गलत है।', counts);
  }

  /** The first step: captcha and password. A worker is signed in with it. */
  function checkPassword(body: Fields) {
    const code = String(body.userCode);
    const captcha = captchas.get(String(body.captchaId));
    captchas.delete(String(body.captchaId));
    if (!captcha || captcha.until < Date.now() || captcha.answer !== String(body.captchaAnswer).trim()) {
      throw new Refusal('The captcha code is wrong.', 'कोड गलत है। नया कोड देखकर लिखें।');
    }
    const user = accounts.proven(body);
    if (user.isVacant === true) {
      throw new Refusal('This post is vacant.', 'यह पद खाली है।', null, 417);
    }
    if (store.get('sessions', user.id)) {
      takeovers.set(code, Date.now() + 10 * minutes);
      const message = 'You are signed in on another phone. ';
      throw new Refusal(message, 'आप दूसरे फ़ोन में साइन इन हैं। ', { userCode: user.userCode }, 'CONFLICT');
    }
    if (isWorker(Number(user.roleId))) return welcome(user);
    const password = secret();
    waiting.set(code, { password, tries: 0, resends: 0, until: Date.now() + 10 * minutes });
    return done('The OTP was sent to ', 'ओटीपी भेजा गया ', loginData(user, password));
  }

  const answers: Record<string, Answer> = {
    ...accounts.answers,

    signIn: ({ body }) => (body.otpValidate === true ? checkOneTimePassword(body) : checkPassword(body)),

    captchaImg() {
      const captchaId = randomBytes(8).toString('hex');
      const answer = String(randomInt(10_000, 99_999));
      captchas.set(captchaId, { answer, until: Date.now() + 10 * minutes });
      // Nobody answers an old captcha any more.
      if (captchas.size > 1000) captchas.delete([...captchas.keys()][0] ?? '');
      return { captchaId, captchaImg: captchaPicture(answer).toString('base64') };
    },

    getReSendOtp({ body }) {
      const expected = waiting.get(String(body.userCode));
      if (!expected) throw new Refusal('Sign in again.', 'फिर से साइन इन करें।');
      const isMax = expected.resends >= limits.resend;
      if (!isMax) expected.resends += 1;
      const data = {
        otpResendFreq: expected.resends,
        otpResendLimit: limits.resend,
        isOtpResendMaxReached: expected.resends >= limits.resend,
      };
      if (isMax) throw new Refusal('No more OTPs for now.', 'अभी और ओटीपी नहीं मिलेगा।', data, 'CONFLICT');
      return done('OTP sent successfully!', 'ओटीपी भेज दिया गया!', data);
    },

    logout({ body, user }) {
      const code = String(body.userCode);
      const other = findUser(store, code);
      const mayEnd = user?.userCode === code || (takeovers.get(code) ?? 0) > Date.now();
      if (other && store.get('sessions', other.id)) {
        if (!mayEnd) throw new Refusal('Sign in first.', 'पहले साइन इन करें।');
        store.remove('sessions', other.id);
      }
      takeovers.delete(code);
      waiting.delete(code);
      return done('Signed out', 'साइन आउट हो गया');
    },
  };

  return {
    answers,
    /** The user of a session, by its token. */
    userOf(token: string | undefined): Row | undefined {
      const session = token && store.all('sessions').find((one) => one.token === digest(token));
      return session ? store.get('users', session.id) : undefined;
    },
    isSignedIn: (userId: number) => store.get('sessions', userId) !== undefined,
    captchaAnswer: (id: string) => captchas.get(id)?.answer,
    clear() {
      accounts.clear();
      for (const map of [captchas, waiting, takeovers]) map.clear();
    },
  };
}
