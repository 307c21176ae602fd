import type { Fields, Row, Store, Value } from './store';

/** One call of a method, its arguments sorted out. */
export interface Call {
  store: Store;
  /** The signed-in user's profile. Methods that need no session must not ask for it. */
  user: Row;
  query: Record<string, string>;
  body: Fields;
  id: string;
  form: FormData;
  /** The address under which the caller reached this server. */
  origin: string;
  /** Keeps a file; answers with its path on this server. */
  saveFile(content: Uint8Array, extension: string): string;
  /** Tells the signed-in phones of a user that her notifications changed. */
  notify(userId: number): void;
}

/** A reply that is not the usual {status: "OK", message, data}. */
export class Reply {
  constructor(
    readonly body: unknown,
    readonly httpStatus = 200,
  ) {}
}

export type Answer = (call: Call) => Value | Reply | Promise<Value | Reply>;

/** A refusal, with the reason for the user in both languages. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly messageHn: string,
    readonly data: Value = null,
    readonly status: string | number = 'EXPECTATION_FAILED',
  ) {
    super(message);
  }
}

export const done = (message: string, messageHn: string, data: Value = null) =>
  new Reply({ status: 'OK', message, messageHn, data });

/** Today, or so many days from it, as "YYYY-MM-DD". */
export const day = (offset = 0, from: Value = undefined): string => {
  const date = from ? new Date(String(from)) : new Date();
  date.setDate(date.getDate() + offset);
  const two = (value: number) => String(value).padStart(2, '0');
  return `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`;
};

/** A date as forms send it: "YYYY-MM-DD", with or without a time, or "DD-MM-YYYY". */
export const readDate = (value: Value): Date | undefined => {
  const text = String(value ?? '').replace(/^(\d\d)-(\d\d)-(\d{4})/, '$3-$2-$1');
  const date = new Date(/^\d{4}-\d\d-\d\d$/.test(text) ? `${text}T00:00:00` : text);
  return text === '' || Number.isNaN(date.getTime()) ? undefined : date;
};
