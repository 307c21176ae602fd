import { runInThisContext } from 'node:vm';

import { fnEncryptionLogin } from '@/base/cipher';
import { methods, pathOf, verbOf, type Group } from '@/server/methods';

import { oneTimePassword, password as firstPassword } from './users';

export interface PhoneReply {
  http: number;
  status?: string | number;
  message?: string;
  messageHn?: string;
  // Tests look into replies of every shape.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  data?: any;
  body: unknown;
}
interface Arguments {
  query?: Record<string, unknown>;
  id?: string | number;
  body?: unknown;
  form?: FormData;
}

// Unit tests of the app replace the global one by a phone's, which reaches nothing.
const fetch = runInThisContext('fetch') as typeof globalThis.fetch;

/** A phone as the demo server sees it, for tests that need no app. */
export function phone(url: string) {
  let token = '';

  const read = async (response: Response): Promise<PhoneReply> => {
    const text = await response.text();
    const isJson = response.headers.get('content-type')?.startsWith('application/json');
    const body: unknown = isJson ? JSON.parse(text) : text;
    const fields = typeof body === 'object' && body !== null && !Array.isArray(body) ? body : {};
    return { ...fields, http: response.status, body };
  };

  /** Calls a method, as "user.saveFamilyReg". */
  const call = async (method: string, { query, id, body, form }: Arguments = {}) => {
    const [group, name] = method.split('.') as [Group, string];
    const roles = (methods[group] as Record<string, Parameters<typeof verbOf>[0]>)[name];
    if (!roles) throw new Error(`There is no method ${method}`);
    const address = new URL(`${url}/api/${pathOf(group, name)}`);
    for (const [field, value] of Object.entries({ ...query, ...(id === undefined ? {} : { id }) })) {
      address.searchParams.set(field, String(value));
    }
    const isPost = verbOf(roles) === 'POST';
    return read(
      await fetch(address, {
        method: verbOf(roles),
        headers: {
          ...(token ? { Authorization: token } : {}),
          ...(isPost && !form ? { 'Content-Type': 'application/json' } : {}),
        },
        body: isPost ? (form ?? JSON.stringify(body ?? {})) : undefined,
      }),
    );
  };

  const demo = async (path: string, body?: unknown) => {
    const response = await fetch(`${url}/demo/${path}`, {
      method: body === undefined ? 'GET' : 'POST',
      body: body === undefined ? undefined : JSON.stringify(body),
    });
    return response.json();
  };

  /** One attempt with the right captcha. */
  const attempt = async (userCode: string, password = firstPassword) => {
    // The server refuses whoever comes with the token of a session that has ended.
    token = '';
    const { captchaId } = (await call('user.captchaImg')).data;
    const { answer } = await demo(`captcha?id=${captchaId}`);
    const credentials = { userCode, password: fnEncryptionLogin(password), captchaId, captchaAnswer: answer };
    return call('user.signIn', { body: { ...credentials, otpValidate: false, otp: null } });
  };

  const confirm = (reply: PhoneReply, otp = Number(oneTimePassword)) => {
    const { userCode, password } = reply.data;
    return call('user.signIn', { body: { userCode, password, otpValidate: true, otp } });
  };

  return {
    call,
    demo,
    attempt,
    confirm,
    keep(jwt: string) {
      token = jwt;
    },
    /** The whole way in, also where another phone is still signed in. */
    async signIn(userCode: string, password?: string) {
      let reply = await attempt(userCode, password);
      if (reply.status === 'CONFLICT') {
        await call('user.logout', { body: { userCode } });
        reply = await attempt(userCode, password);
      }
      if (reply.status === 'OK' && !reply.data.jwt) reply = await confirm(reply);
      if (reply.status !== 'OK') throw new Error(`${userCode} could not sign in: ${reply.message}`);
      token = reply.data.jwt;
      return reply.data;
    },
  };
}
