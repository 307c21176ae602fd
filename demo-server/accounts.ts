import { randomBytes, randomInt, scryptSync, timingSafeEqual } from 'node:crypto';

import { fnDecryptLogin } from '@/base/cipher';

import { done, Refusal, type Answer } from './calls';
import { findUser, supervises } from './rights';
import type { Fields, Row, Store } from './store';
import { password as firstPassword } from './users';

const MOST_ATTEMPTS = 5;

const slowHash = (text: string, salt: string) => scryptSync(text, salt, 32).toString('hex');

const same = (one: string, other: string) => {
  return one.length === other.length && timingSafeEqual(Buffer.from(one), Buffer.from(other));
};

/** Whoever had this account is signed out, and no password opens it until it is reset. */
export function closeAccount(store: Store, userId: number) {
  store.put('accounts', { id: userId, attempts: 0, salt: '', hash: 'none' });
  store.remove('sessions', userId);
  store.remove('pushTokens', userId);
}

/** Keeps the passwords, and locks an account after too many wrong ones. */
export function accountDesk(store: Store) {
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

  const locked = () =>
    new Refusal(
      'Your account is locked. Ask your supervisor to unlock it.',
      'आपका खाता बंद हो गया है। अपने सुपरवाइज़र से खुलवाएँ।',
      { noOfAttempt: MOST_ATTEMPTS, loginAtmptLimit: MOST_ATTEMPTS },
    );

  /** The user whose code and encrypted password these are; every failure counts. */
  function proven(body: Fields): Row {
    const user = findUser(store, body.userCode);
    const text = fnDecryptLogin(String(body.password ?? ''));
    if (!user) throw new Refusal('Invalid user id or password.', 'यूज़र आईडी या पासवर्ड गलत है।');
    const attempts = Number(account(user).attempts ?? 0);
    if (attempts >= MOST_ATTEMPTS) throw locked();
    if (text !== undefined && isPassword(user, text)) {
      if (attempts > 0) store.put('accounts', { ...account(user), attempts: 0 });
      return user;
    }
    store.put('accounts', { ...account(user), attempts: attempts + 1 });
    if (attempts + 1 >= MOST_ATTEMPTS) throw locked();
    throw new Refusal('Invalid user id or password.', 'यूज़र आईडी या पासवर्ड गलत है।', {
      noOfAttempt: attempts + 1,
      loginAtmptLimit: MOST_ATTEMPTS,
    });
  }

  const answers: Record<string, Answer> = {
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
      store.remove('sessions', other.id);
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
        .filter((other) => supervises(user, other) && Number(account(other).attempts) >= MOST_ATTEMPTS),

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

  return { answers, proven, clear: () => resets.clear() };
}
