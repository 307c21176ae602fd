import type { Fields } from './store';

/**
 * What goes wrong with the next calls of a method, on a test's request:
 * - fail: the server answers that it failed; refuse: it refuses, with a message
 * - empty: a reply without a body; reply: a reply of the test's own
 * - late: the reply comes after `delay` milliseconds
 * - cut: the connection ends before anything happens; drop: it ends after the call was carried out
 * - none: from now on, every list without entries is refused; `method` is "*". `body` and `httpStatus` say how
 */
export interface Fault {
  method: string;
  kind: 'fail' | 'refuse' | 'empty' | 'reply' | 'late' | 'cut' | 'drop' | 'none';
  /** How many calls fail, and how many succeed first; 1 and 0 by default. */
  times?: number;
  after?: number;
  delay?: number;
  message?: string;
  httpStatus?: number;
  body?: unknown;
}

const kinds = ['fail', 'refuse', 'empty', 'reply', 'late', 'cut', 'drop', 'none'];

export function faultDesk() {
  let faults: Fault[] = [];
  return {
    add(fields: Fields): string | undefined {
      if (typeof fields.method !== 'string') return '"method" names the method that goes wrong';
      if (!kinds.includes(String(fields.kind))) return `"kind" is one of ${kinds.join(', ')}`;
      faults.push({ times: 1, after: 0, ...(fields as unknown as Fault) });
      return undefined;
    },
    /** The fault to apply to this call, if any. */
    next(method: string): Fault | undefined {
      const fault = faults.find((one) => one.method === method && (one.times ?? 1) > 0);
      if (!fault) return undefined;
      if ((fault.after ?? 0) > 0) {
        fault.after = (fault.after ?? 0) - 1;
        return undefined;
      }
      fault.times = (fault.times ?? 1) - 1;
      return fault;
    },
    /** How an empty list is refused, if it is. */
    ofEmptyLists: () => faults.findLast(({ kind }) => kind === 'none'),
    clear() {
      faults = [];
    },
  };
}
