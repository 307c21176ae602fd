// Small operations on plain values.

/** Whether two objects have the same own names with identical values. Nested objects are not looked into. */
export function isObjectEquivalent(one: object, other: object): boolean {
  const names = Object.getOwnPropertyNames(one);
  return (
    names.length === Object.getOwnPropertyNames(other).length &&
    names.every((name) => Reflect.get(one, name) === Reflect.get(other, name))
  );
}

/** No caller in the app. */
export const addArrayItemAtIndex = <Item>(list: readonly Item[], index: number, item: Item): Item[] => [
  ...list.slice(0, index),
  item,
  ...list.slice(index),
];

/** A Hindi keyboard types Devanagari digits: they count as digits. */
export const withLatinDigits = (typed: string): string =>
  typed.replace(/[०-९]/g, (digit) => String(digit.charCodeAt(0) - '०'.charCodeAt(0)));

export const digitsOf = (typed: string): string => withLatinDigits(typed).replace(/\D/g, '');

/** A mobile number without what stands ahead of it in a list of contacts: the code of the country, or a 0. */
export const withoutCountryCode = (digits: string): string => digits.replace(/^((00)?91|0)(?=\d{10}$)/, '');

/**
 * What a box for so many digits holds once she has typed or pasted: where it is full, a further digit changes nothing.
 */
export const withinLength = (digits: string, held: string, most = Infinity): string =>
  digits.length <= most ? digits : held.length >= most ? held : digits.slice(0, most);

/** The digits of a typed number. A point stays, to be pointed out: without it, "2.5" would be 25. */
export const countOf = (typed: string): string => withLatinDigits(typed).replace(/[^\d.]/g, '');

/** A typed count as a record keeps it. What is none, as "2.5" or "-5", stays a text. */
export const numberOfCount = (typed: string): number | string | null => {
  const count = withLatinDigits(typed).replace(/[^\d.-]/g, '');
  if (count === '') return null;
  return /^\d+$/.test(count) ? Number(count) : count;
};

/** Keyboards put joiners and direction marks between letters, which nobody can see or take out. */
export const withoutInvisible = (typed: string): string =>
  typed.replace(/[\u00AD\u200B-\u200F\u202A-\u202E\u2060\uFEFF]/g, '');

/** What is meant by a typed search: keyboards add a space after a word. */
export const searchedFor = (typed: string): string => withLatinDigits(withoutInvisible(typed)).trim();

/**
 * Tells whether a text holds what is searched for, in capitals or not. A pattern compares them, since on a phone it can
 * take a call into Java to change a text to capitals: too slow for each text at each letter.
 */
export function holding(wanted: string): (text: string) => boolean {
  const pattern = new RegExp(wanted.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&'), 'i');
  return (text) => pattern.test(text);
}

const starred = (digits: string) => digits.replace(/\d/g, '*');

/** Hides the digits among the first six characters of a number of twelve or more. No caller in the app. */
export const maskDigits = (number: string): string =>
  number.length > 11 ? starred(number.slice(0, 6)) + number.slice(6) : number;

/** Puts one star in place of the first eight characters; a number of up to five is hidden whole. */
export const maskDigitsUpdated = (number: string): string =>
  number.length > 5 ? number.replace(/^.{8}/, '*') : starred(number);

/** A text as it can stand in HTML, whoever wrote it. */
export const escapeHtml = (value: unknown): string =>
  String(value ?? '').replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);

/** The named keys of an object, in their order. */
export const withOnly = (object: object, keys: readonly string[]): Record<string, unknown> =>
  Object.fromEntries(keys.map((key) => [key, Reflect.get(object, key)]));

/** The same object, less the named keys. */
export const without = <Fields extends object>(object: Fields, keys: readonly string[]): Partial<Fields> =>
  Object.fromEntries(Object.entries(object).filter(([key]) => !keys.includes(key))) as Partial<Fields>;

export const isBlank = (value: unknown): boolean => String(value ?? '').trim() === '';

/** An id as a record holds it: one list gives it as a number, another as a text. */
export type Id = number | string | null;

/** An id out of a reply or an opened record; nothing where there is none. */
export const idIn = (value: unknown): Id | undefined =>
  typeof value === 'number' || typeof value === 'string' || value === null ? value : undefined;

/** Each id once: where it first stands, as it is last named. */
export const eachOnce = <Item extends { id?: unknown }>(items: readonly Item[]): Item[] => [
  ...new Map(items.map((item) => [String(item.id), item])).values(),
];
