import { publish } from '@/base/events';
import { log } from '@/base/log';
import { settings } from '@/base/settings';
import { answerText } from '@/platform/answerText';
import { storedNowhere } from '@/platform/storedNowhere';

import { isConnectedToInternet } from './network';
import { inOneForm } from './oneForm';
import {
  ANOTHER_DEVICE,
  ANOTHER_DEVICE_FOR_FILE,
  isOk,
  isSentAway,
  withWords,
  type ApiReply,
  type ServerReply,
} from './replies';
import type { Bodies } from './requests';
import { decoded, getJwtToken, refusedToken, signedInUserCode } from './session';

export const API_STATUS = {
  NO_INTERNET: 'NO_INTERNET',
  BAD_REQUEST: 'BAD_REQUEST',
  SERVER_ERROR: 'SERVER_ERROR',
  CODE_ERROR: 'CODE_ERROR',
  OK: 'OK',
} as const;

export const NO_INTERNET_MSG =
  'No Internet connection. Make sure that Wi-Fi or mobile data is turned on,then try again';
const UNABLE = 'We are unable to process your request at this moment.Please try again later';

const offline = {
  message: NO_INTERNET_MSG,
  error: NO_INTERNET_MSG,
  status: API_STATUS.NO_INTERNET,
};

interface RequestDescription {
  /** The method's path below the server's address. */
  url: string;
  method: 'GET' | 'HEAD' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
  params?: object;
  body?: unknown;
  isFormData?: boolean;
}

/**
 * Names a function in the query of a call, which is told of the body just before that leaves the phone. It stands in no
 * address.
 */
export const whenItLeaves = Symbol('when it leaves');

interface Upload {
  url: string;
  params?: object;
  body: { file?: Blob };
  callback: (outcome: UploadOutcome) => void;
}

type UploadOutcome = { status: 'success'; response: object; httpStatus: unknown } | { error: string };

type Headers = Record<string, string>;

/** A token that the phone cannot read any more is none: the server will ask for a new sign-in. */
const presentToken = () => getJwtToken().then(decoded, () => undefined);

/** Here she proves who she is: whatever the server says to it with an HTTP 4xx, in whatever form, is meant for her. */
const proofs = ['user/signIn', 'user/getReSendOtp'];

/** What leads to a session. The last one's token may be dead, and a server that checks it would let nobody in. */
const waysIn = ['user/captchaImg', ...proofs];

async function tokenFor({ url, body }: RequestDescription): Promise<string | undefined> {
  if (waysIn.includes(url)) return undefined;
  const token = await presentToken();
  if (url !== 'user/logout' || !token) return token;
  // Only her own live token speaks for a user who leaves: another one's may still be on the phone.
  const { userCode } = body as Bodies['logout'];
  return token !== refusedToken.get() && userCode === (await signedInUserCode()) ? token : undefined;
}

/**
 * How long the server may be silent, in milliseconds: before its answer, and in the middle of it. Uploading a photo
 * on a village's network takes minutes.
 */
export const timeLimit = { plain: 60_000, long: 10 * 60_000 };

/** When the server has last answered a request, whatever it said. */
export const lastAnswer = { at: 0 };

/** Whether a gateway has answered, because the server does not. */
const isOfGateway = ({ status }: Response): boolean => status >= 502 && status <= 504;

class Silence extends Error {}

/** Makes the caller's reply of an answer. `body` waits for the whole text. */
type Reader<Reply> = (response: Response, body: () => Promise<string>) => Promise<Reply>;

/** Who waits for an answer until then has waited long. */
export const longWait = (): number => timeLimit.plain / 6;
export const isLongSince = (time: number): boolean => Date.now() - time > longWait();

/** Fetches and reads an answer. Fails when the server is silent for longer than it may be. */
export async function fetchInTime<Reply>(
  address: string,
  options: RequestInit,
  read: Reader<Reply>,
  beforeAnswer = timeLimit.plain,
): Promise<Reply> {
  const limit = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const allow = (silence: number) => {
    clearTimeout(timer);
    timer = setTimeout(() => limit.abort(), silence);
  };
  allow(beforeAnswer);
  const startedAt = Date.now();
  try {
    const response = await fetch(address, { ...options, signal: limit.signal });
    // A long answer may take its time, for as long as more of it comes.
    const reply = await read(response, () => answerText(response, () => allow(timeLimit.plain)));
    if (limit.signal.aborted) throw new Silence();
    if (!isOfGateway(response)) lastAnswer.at = Date.now();
    else if (isLongSince(startedAt)) publish('SERVER_SILENT', { wasLong: true });
    return reply;
  } catch (error) {
    // A line on which nothing gets through mostly breaks at once, but a phone may look for the server's address for long.
    publish('SERVER_SILENT', { wasLong: isLongSince(startedAt) });
    throw limit.signal.aborted ? new Silence() : error;
  } finally {
    clearTimeout(timer);
  }
}

/** The one way to the server. Whatever happens, the caller gets a reply and never an exception. */
export class ApiClient {
  /** Read at each request: tests start their server after the app's own client was made. */
  get prefix() {
    return settings.API_URL;
  }

  get = (url: string, params: object = {}) => this.request({ url, method: 'GET', params });
  postImage = (url: string, body: unknown = {}, params: object = {}, isFormData?: boolean) =>
    this.requestImage({ url, method: 'POST', params, body, isFormData });
  postParamsPayload = (url: string, params: object = {}, body: unknown = {}) =>
    this.request({ url, method: 'POST', params, body });

  // From here to `upload` nothing has a caller in the app. It stays for code outside it.
  getMasters = (url: string) => this.request({ url, method: 'GET' });
  post = (url: string, body: unknown = {}, isFormData?: boolean) =>
    this.request({ url, method: 'POST', body, isFormData });
  postParams = (url: string, params: object = {}) => this.request({ url, method: 'POST', params });
  postTwoParams = this.postParams;
  put = (url: string, body: unknown = {}) => this.request({ url, method: 'PUT', body });
  patch = (url: string, body: unknown = {}) => this.request({ url, method: 'PATCH', body });
  delete = (url: string, params: object = {}) => this.request({ url, method: 'DELETE', params });
  upload = (
    url: string,
    params: object = {},
    body: Upload['body'] = {},
    callback: Upload['callback'] = () => {},
  ) => this.uploadFile({ url, params, body, callback });

  /** A JSON call. */
  request(description: RequestDescription): Promise<ApiReply> {
    const headers = {
      Accept: 'application/json; charset=utf-8',
      'Access-Control-Allow-Origin': '*',
      e_platform: 'mobile',
      'Cache-Control': 'no-cache, no-store, must-revalidate',
      Pragma: 'no-cache',
      Expires: '0',
    };
    return this.exchange(description, headers, async (response, body) => {
      const { url } = description;
      if (response.status === 401 && !waysIn.includes(url)) return { message: ANOTHER_DEVICE };
      return readReply(response, body, [200, 417], proofs.includes(url));
    });
  }

  /** A form with a file. */
  requestImage(description: RequestDescription): Promise<ApiReply> {
    return this.exchange(description, {}, async (response, body) => {
      if (response.status === 401) return { message: ANOTHER_DEVICE_FOR_FILE };
      if (response.status >= 500) {
        return { message: 'Bad response from server', status: API_STATUS.SERVER_ERROR };
      }
      return readReply(response, body, [200]);
    });
  }

  /** A file whose outcome comes through a callback, once. No caller in the app: files go by `postImage`. */
  async uploadFile({ url, params, body, callback }: Upload): Promise<ServerReply | undefined> {
    if (!(await isConnectedToInternet())) return { error: NO_INTERNET_MSG, message: NO_INTERNET_MSG };
    const form = new FormData();
    if (body.file) form.append('file', body.file);
    let outcome: UploadOutcome;
    try {
      outcome = await this.send({ url, method: 'POST', params, body: form }, {}, readUpload);
    } catch {
      outcome = { error: UNABLE };
    }
    callback(outcome);
    return undefined;
  }

  private async exchange(
    description: RequestDescription,
    headers: Headers,
    read: Reader<ApiReply>,
  ): Promise<ApiReply> {
    if (!(await isConnectedToInternet())) return { ...offline };
    try {
      return await this.send(description, headers, read);
    } catch (error) {
      return {
        message: UNABLE,
        status: API_STATUS.CODE_ERROR,
        ...(error instanceof Silence && { silent: true }),
      };
    }
  }

  /** Fails when the request cannot be made. */
  private async send<Reply>(
    description: RequestDescription,
    headers: Headers,
    read: Reader<Reply>,
  ): Promise<Reply> {
    const { url, method, params, body, isFormData } = description;
    const token = await tokenFor(description);
    const hasFile = isFormData || body instanceof FormData;
    const asItIs = hasFile || typeof body === 'string';
    if (!asItIs && body) await tellOf(body, params);
    const options: RequestInit = {
      method,
      headers: { ...headers, ...contentType(body, isFormData), ...(token && { Authorization: token }) },
      body:
        method === 'GET' || method === 'HEAD'
          ? undefined
          : asItIs
            ? (body as BodyInit)
            : JSON.stringify(body),
      // A browser would keep whole lists of patients on the disk, also after the sign-out. On the phone the headers say
      // it, and this option would add a number to each address.
      cache: storedNowhere.cache,
    };
    const heed: Reader<Reply> = async (response, text) => {
      outcome = response.status;
      // A slow request may end after she has signed in anew.
      if (outcome === 401 && token && token === (await presentToken())) {
        refusedToken.set(token);
        publish('SESSION_REFUSED', undefined);
      }
      return read(response, text);
    };
    let outcome: number | string = 'no answer';
    try {
      const address = `${this.prefix}/${url}?${queryText(params)}`;
      return await fetchInTime(address, options, heed, hasFile ? timeLimit.long : timeLimit.plain);
    } finally {
      // Log nothing more: bodies and headers hold personal data and the token.
      log(`${method} ${url} ${outcome}`);
    }
  }
}

const tellOf = (body: unknown, params: { [whenItLeaves]?: (body: unknown) => Promise<void> } = {}) =>
  params[whenItLeaves]?.(body);

/** The platform sets a form's content type, since only it knows the multipart boundary. */
function contentType(body: unknown, isFormData = body instanceof FormData): Headers {
  if (isFormData) return {};
  return { 'Content-Type': typeof body === 'string' ? 'text/plain' : 'application/json' };
}

const queryText = (params: object = {}): string =>
  Object.entries(params)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`)
    .join('&');

/** What came with an HTTP 4xx. Many servers say no by that number and a message alone; with `isText`, a text is one. */
function refusedReply(reply: ApiReply, httpStatus: number, isText: boolean): ApiReply {
  if (isOk(reply)) return reply;
  const isReadable = typeof reply === 'object' && reply !== null && !Array.isArray(reply);
  // A text is as a rule the page of a gateway.
  const status = isReadable || isText ? httpStatus : API_STATUS.CODE_ERROR;
  const words = isText && typeof reply === 'string' && !/^\s*</.test(reply) && { message: reply.trim() };
  const known = { status, ...(isReadable && reply), ...words, httpStatus };
  return isSentAway(known) ? withWords(known, UNABLE) : known;
}

async function readReply(
  response: Response,
  body: () => Promise<string>,
  fine: readonly number[],
  isText = false,
): Promise<ApiReply> {
  const reply = await readBody(response, body, fine);
  const { status } = response;
  return status >= 400 && status < 500 ? refusedReply(reply, status, isText) : reply;
}

async function readBody(
  response: Response,
  body: () => Promise<string>,
  fine: readonly number[],
): Promise<ApiReply> {
  let text: string;
  try {
    text = await body();
  } catch {
    return { message: 'Something went wrong.', status: API_STATUS.CODE_ERROR };
  }
  let value: ApiReply | number | boolean;
  try {
    value = inOneForm(JSON.parse(text) as ApiReply | number | boolean);
  } catch {
    return text === 'Success' ? { status: true } : text;
  }
  if (typeof value !== 'number' && typeof value !== 'boolean') return value;
  // A reply that is only a number or a boolean takes its meaning from the HTTP status.
  const { status } = response;
  if (fine.includes(status)) return { message: value, status: API_STATUS.OK, data: value };
  if (status >= 500) return { message: value || 'Bad response from server', status: API_STATUS.SERVER_ERROR };
  if (status >= 400) return { message: value || 'Bad Credentials', status: API_STATUS.BAD_REQUEST };
  return response as unknown as ServerReply;
}

async function readUpload(response: Response, body: () => Promise<string>): Promise<UploadOutcome> {
  const { status } = response;
  if (status === 413) return { error: 'File Size too large.' };
  if (status === 417) return { error: 'Exception Occured' };
  if (status === 401) return { error: ANOTHER_DEVICE };
  if (status >= 500) return { error: 'Internal server error' };
  const text = await body();
  if (!text) return { error: 'Unable to upload file. Try Again later.' };
  let reply: ServerReply & { response?: unknown; httpStatus?: unknown };
  try {
    reply = JSON.parse(text) ?? {};
  } catch {
    reply = {};
  }
  const { response: stored, httpStatus, message } = reply;
  if ((reply.status === 'success' || reply.status === 'OK') && typeof stored === 'object' && stored) {
    return { status: 'success', response: stored, httpStatus };
  }
  let error = reply.error;
  if (reply.status === 'failed') error = `${stored || message} ${httpStatus}`;
  if (status >= 400) error = String(message || 'Bad Credentials');
  return { error: error || 'Something went wrong' };
}
