import { createHash, randomBytes, randomInt, scryptSync, timingSafeEqual } from 'node:crypto';

import { fnDecryptLogin } from '@/base/cipher';
import { isWorker } from '@/records/chain';

import { done, Refusal, type Answer } from './calls';
import { captchaPicture } from './picture';
import { findUser, supervises } from './rights';
import type { Fields, Row, Store } from './store';
import { oneTimePassword, password as firstPassword, roleName } from './users';

const limits = { password: 5, verify: 3, resend: 3 };
const minutes = 60_000;

const digest = (text: string) => createHash('sha256').update(text).digest('hex');
const slowHash = (text: string, salt: string) => scryptSync(text, salt, 32).toString('hex');
const same = (one: string, other: string) => {
  return one.length === other.length && timingSafeEqual(Buffer.from(one), Buffer.from(other));
};

/** Who is signed in, and everything on the way there. */
export function signInDesk(store: Store) {
  const captchas = new Map<string, { answer: string; until: number }>();
  const waiting = new Map<string, { tries: number; resends: number; until: number }>();
  // Users who proved their password while another phone was signed in: they may end that session.
  const takeovers = new Map<string, number>();
  const resets = new Map<number, { password: string; by: number }>();

  const account = (user: Row): Row => store.get('accounts', user.id) ?? { id: user.id, attempts: 0 };
  const setPassword = (user: Row, text: string) => {
    const salt = randomBytes(16).toString('hex');
    store.put('accounts', { id: user.id, attempts: 0, salt, hash: slowHash(text, salt) });
  };
  const isPassword = (user: Row, text: string) => {
    const { hash, salt } = account(user);
    return hash ? same(String(hash), slowHash(text, String(salt))) : same(firstPassword, text);
  };
  const endSession = (user: Row) => store.remove('sessions', user.id);

  const locked = () =>
    new Refusal(
      'Your account is locked. Ask your supervisor to unlock it.',
      'आपका खाता बंद हो गया है। अपने सुपरवाइज़र से खुलवाएँ।',
      { noOfAttempt: limits.password, loginAtmptLimit: limits.password },
    );

  /** The user whose code and encrypted password these are; every failure counts. */
  function proven(body: Fields): Row {
    const user = findUser(store, body.userCode);
    const text = fnDecryptLogin(String(body.password ?? ''));
    if (!user) throw new Refusal('Invalid user id or password.', 'यूज़र आईडी या पासवर्ड गलत है।');
    const attempts = Number(account(user).attempts ?? 0);
    if (attempts >= limits.password) throw locked();
    if (text !== undefined && isPassword(user, text)) {
      if (attempts > 0) store.put('accounts', { ...account(user), attempts: 0 });
      return user;
    }
    store.put('accounts', { ...account(user), attempts: attempts + 1 });
    if (attempts + 1 >= limits.password) throw locked();
    throw new Refusal('Invalid user id or password.', 'यूज़र आईडी या पासवर्ड गलत है।', {
      noOfAttempt: attempts + 1,
      loginAtmptLimit: limits.password,
    });
  }

  function loginData(user: Row, body: Fields, jwt?: string): Fields {
    const { villageList: _villages, aadharNo: _aadhar, ...profile } = user;
    return {
      ...profile,
      roleName: roleName(Number(user.roleId)),
      hscHWCId: user.hscHwcId,
      // The phone sends this back with the one-time password.
      password: body.password,
      otpType: 'new',
      ...(jwt ? { jwt } : {}),
    };
  }
  const welcome = (user: Row, body: Fields) => {
    const jwt = randomBytes(24).toString('hex');
    store.put('sessions', { id: user.id, token: digest(jwt) });
    waiting.delete(String(user.userCode));
    return done('Signed in successfully', 'साइन इन हो गया', loginData(user, body, jwt));
  };

  const signIn: Answer = ({ body }) => {
    const code = String(body.userCode);
    if (body.otpValidate === true) {
      const expected = waiting.get(code);
      const expired = () =>
        new Refusal('OTP expired, Please re-login', 'ओटीपी का समय खत्म हो गया, फिर से साइन इन करें');
      if (!expected || expected.until < Date.now()) throw expired();
      const user = proven(body);
      if (Number(body.otp) === Number(oneTimePassword)) return welcome(user, body);
      expected.tries += 1;
      if (expected.tries >= limits.verify) {
        waiting.delete(code);
        throw expired();
      }
      const counts = { otpVerifyFreq: expected.tries, otpVerifyLimit: limits.verify };
      throw new Refusal('Wrong OTP.', 'ओटीपी गलत है।', counts);
    }

    const captcha = captchas.get(String(body.captchaId));
    captchas.delete(String(body.captchaId));
    if (!captcha || captcha.until < Date.now() || captcha.answer !== String(body.captchaAnswer).trim()) {
      throw new Refusal('The captcha code is wrong.', 'कोड गलत है। नया कोड देखकर लिखें।');
    }
    const user = proven(body);
    if (user.isVacant === true) {
      throw new Refusal('This post is vacant.', 'यह पद खाली है।', null, 417);
    }
    if (store.get('sessions', user.id)) {
      takeovers.set(code, Date.now() + 10 * minutes);
      const message = 'You are signed in on another phone. ';
      throw new Refusal(message, 'आप दूसरे फ़ोन में साइन इन हैं। ', { userCode: user.userCode }, 'CONFLICT');
    }
    if (isWorker(Number(user.roleId))) return welcome(user, body);
    waiting.set(code, { tries: 0, resends: 0, until: Date.now() + 10 * minutes });
    return done('The OTP was sent to ', 'ओटीपी भेजा गया ', loginData(user, body));
  };

  const answers: Record<string, Answer> = {
    signIn,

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
        endSession(other);
      }
      takeovers.delete(code);
      waiting.delete(code);
      return done('Signed out', 'साइन आउट हो गया');
    },

    saveResetPassword({ body, user }) {
      // The form sends the old password as `userCode` and the new one as `resettedBy`.
      const next = String(body.resettedBy ?? '').trim();
      if (!isPassword(user, String(body.userCode ?? ''))) {
        throw new Refusal('The old password is wrong.', 'पुराना पासवर्ड गलत है।');
      }
      if (next.length < 6) {
        throw new Refusal('The new password needs 6 characters or more.', 'नया पासवर्ड कम से कम 6 अक्षर का रखें।');
      }
      setPassword(user, next);
      return done('Password changed successfully', 'पासवर्ड बदल गया');
    },

    doResetPassword({ body, user }) {
      const other = findUser(store, body.userCode);
      if (!other || !supervises(user, other)) {
        throw new Refusal('You may not reset this password.', 'आप यह पासवर्ड नहीं बदल सकतीं।');
      }
      const password = `Naya${randomInt(1000, 9999)}`;
      setPassword(other, password);
      endSession(other);
      resets.set(other.id, { password, by: user.id });
      return done('The password was reset.', 'नया पासवर्ड बन गया।');
    },

    getNewPassword({ query, user }) {
      const other = findUser(store, query.userCode);
      const reset = other && resets.get(other.id);
      if (!reset || reset.by !== user.id)
        throw new Refusal('Reset the password first.', 'पहले पासवर्ड रीसेट करें।');
      return reset.password;
    },

    getLockedUsersByUserCode: ({ user }) =>
      store
        .all('users')
        .filter((other) => supervises(user, other) && Number(account(other).attempts) >= limits.password),

    postUpdateUsersByUserCode({ body, user }) {
      const ids = (Array.isArray(body.userModel) ? (body.userModel as Fields[]) : []).map(
        (one) => one.userId,
      );
      const others = ids.map((id) => store.get('users', id));
      if (others.length === 0 || others.some((other) => !other || !supervises(user, other))) {
        throw new Refusal('You may not unlock this user.', 'आप यह खाता नहीं खोल सकतीं।');
      }
      for (const other of others) if (other) store.put('accounts', { ...account(other), attempts: 0 });
      return done('Unlocked successfully', 'खाता खुल गया');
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
      for (const map of [captchas, waiting, takeovers, resets]) map.clear();
    },
  };
}
