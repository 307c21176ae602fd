// The server does not hand a value back letter by letter: "4" returns as 4, false as null, a list with names added.
import type { AnyRecord } from './kinds';

const textOf = (value: unknown): string => String(value ?? '').trim();

/** The ways in which forms and the server say "nothing". */
export const isNothing = (value: unknown): boolean =>
  Array.isArray(value) ? value.length === 0 : !value || ['', '0'].includes(textOf(value));

const isObject = (value: unknown): value is AnyRecord => typeof value === 'object' && value !== null;
const day = /^\d{4}-\d\d-\d\d$/;

/** Whether a value of a request says the same as the one that the server lists. */
export function isAlike(sent: unknown, listed: unknown): boolean {
  if (isNothing(sent) || isNothing(listed)) return isNothing(sent) && isNothing(listed);
  if (Array.isArray(sent) && Array.isArray(listed)) {
    return sent.length === listed.length && sent.every((entry, place) => isAlike(entry, listed[place]));
  }
  if (isObject(sent) && isObject(listed)) {
    return Object.entries(sent).every(([name, value]) => {
      if (name === 'isDeleted') return isAlike(value, listed[name]);
      const isNumberedThere = /^id$|Id$/.test(name) && isNothing(value);
      return isNumberedThere || !(name in listed) || isAlike(value, listed[name]);
    });
  }
  const [one, other] = [textOf(sent), textOf(listed)];
  const isDayOf = (date: string, moment: string) => day.test(date) && moment.startsWith(date);
  return one === other || isDayOf(one, other) || isDayOf(other, one);
}
