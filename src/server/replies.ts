import { currentLanguage, t, text, type Language } from '@/base/texts';

/** What the server normally answers. */
export interface ServerReply {
  status?: string | number | boolean;
  message?: unknown;
  messageHn?: string | null;
  data?: unknown;
  count?: number;
  error?: string;
  /** That of a refusal, whatever its body says. */
  httpStatus?: unknown;
  [field: string]: unknown;
}

/** Whatever came back. Read it with the functions below: it may be a list, a bare text or null. */
export type ApiReply = ServerReply | unknown[] | string | null;

type Reply = ApiReply | undefined;

/** The fields of a reply; none where it is no object. */
export const fieldsOf = (reply: Reply): ServerReply =>
  typeof reply === 'object' && reply !== null && !Array.isArray(reply) ? reply : {};

export const statusOf = (reply: Reply): ServerReply['status'] => fieldsOf(reply).status;

export const isOk = (reply: Reply): boolean => statusOf(reply) === 'OK';

export const isOffline = (reply: Reply): boolean => statusOf(reply) === 'NO_INTERNET';

/** Whether no answer began within the time limit, or it stood still for that long. */
export const isSilent = (reply: Reply): boolean => fieldsOf(reply).silent === true;

/** Whether nothing came from the server itself, but at most the page of a gateway or of a Wi-Fi's sign-in. */
export const isUnreachable = (reply: Reply): boolean =>
  typeof reply === 'string' || isOffline(reply) || statusOf(reply) === 'CODE_ERROR';

/** Whether a reply is the server's usual "no", of all its refusals. */
export const isTurnedDown = (reply: Reply): boolean => statusOf(reply) === 'EXPECTATION_FAILED';

/** Whether something stands in the way on the server, as a session on another phone. */
export const isConflict = (reply: Reply): boolean => ['CONFLICT', '409'].includes(String(statusOf(reply)));

const refusals = ['EXPECTATION_FAILED', 'CONFLICT', 'NOT_FOUND', 'BAD_REQUEST'];

/** The server was too slow (408) or is too busy: none of these is its word on what it was asked. */
const isLater = (status: unknown): boolean => [408, 425, 429].includes(Number(status));

const isNo = (status: unknown): boolean =>
  refusals.includes(String(status)) || (Number(status) >= 400 && Number(status) < 500 && !isLater(status));

/** Whether the server has understood a request, and will not do it. */
export const isRefused = (reply: Reply): boolean => isNo(statusOf(reply));

/** The same for a request that may be repeated: there the page of a gateway counts as an answer, too. */
export const isAnsweredNo = (reply: Reply): boolean => isRefused(reply) || isNo(fieldsOf(reply).httpStatus);

const meansNone = (status: unknown) =>
  ['404', 'NOT_FOUND', '417', 'EXPECTATION_FAILED'].includes(String(status));

/** Whether a server that was asked for a list may mean that there is none. Each has words of its own for that. */
export const saysNone = (reply: Reply): boolean =>
  meansNone(statusOf(reply)) || meansNone(fieldsOf(reply).httpStatus);

/** Whether the server has sent a request away unread, because there are too many: that has left nothing there. */
export const isSentAway = (reply: Reply): boolean =>
  [statusOf(reply), fieldsOf(reply).httpStatus].some((status) => isLater(status) && Number(status) !== 408);

/** The only message of a reply when the server does not know the session any more. */
export const ANOTHER_DEVICE = 'Another User Logged In Another Device';
/** The message that a request with a file gets in its place. */
export const ANOTHER_DEVICE_FOR_FILE = 'Another User logged in another device';

export const isSignedOut = (reply: Reply): boolean =>
  statusOf(reply) === undefined &&
  [ANOTHER_DEVICE, ANOTHER_DEVICE_FOR_FILE].includes(fieldsOf(reply).message as string);

/** Whether the server may have done what it was asked: the request has left the phone, and got neither yes nor no. */
export const isUnanswered = (reply: Reply): boolean =>
  !isOk(reply) && !isRefused(reply) && !isOffline(reply) && !isSentAway(reply) && !isSignedOut(reply);

export const dataOf = <Data = Record<string, unknown>>(reply: Reply): Data | undefined =>
  (fieldsOf(reply).data ?? undefined) as Data | undefined;

const noList = text('The server has not sent this list.');

/**
 * The reply to a request for a list.
 * An "OK" without any `data` is none, unless somebody knows that there is nothing to list.
 */
export const withList = (reply: ApiReply): ApiReply =>
  isOk(reply) && fieldsOf(reply).data === undefined ? { status: 'NO_LIST', message: t(noList) } : reply;

/** Whether the server has left the list out of its answer, as many do with an empty one. */
export const isLeftOut = (reply: Reply): boolean => statusOf(reply) === 'NO_LIST';

/** The list that a reply carries, empty where it carries none. */
export function listOf<Item = Record<string, unknown>>(reply: Reply): Item[] {
  const data = dataOf<unknown>(reply);
  return Array.isArray(data) ? data.filter((item) => item !== null) : [];
}

/** A refusal with the number 417 reads like this, whatever the server says of it. */
export const when417 = (reply: ApiReply, message: string): ApiReply =>
  Number(statusOf(reply)) === 417 ? { status: 'EXPECTATION_FAILED', message } : reply;

/** Whether a success is told in English alone to somebody who reads Hindi. */
function isForeign(reply: ApiReply): boolean {
  const { message, messageHn } = fieldsOf(reply);
  if (currentLanguage() !== 'hi' || !isOk(reply) || messageHn) return false;
  return t(String(message)) === message && !/[\u0900-\u097f]/.test(message);
}

/** A reply with these words for the user, where the server has sent none with it that she reads. */
export const withWords = (reply: ApiReply, words: string): ApiReply =>
  fieldsOf(reply).message && !isForeign(reply) ? reply : { ...fieldsOf(reply), message: words };

/** What to tell the user: the server's words where it has some, in her language where it knows it. */
export function messageOf(reply: Reply, language: Language = currentLanguage()): string {
  const { message, messageHn } = fieldsOf(reply);
  if (language === 'hi' && messageHn) return messageHn;
  const words = typeof message === 'string' || typeof message === 'number' ? String(message) : '';
  return t(words || (isOk(reply) ? 'Done.' : 'Something went wrong'), { lng: language });
}

/** What to tell where nothing follows a success but her "OK": in her language, or only that it is done. */
export const outcomeOf = (reply: ApiReply): string =>
  messageOf(isOk(reply) ? withWords(reply, t('Done.')) : reply);
