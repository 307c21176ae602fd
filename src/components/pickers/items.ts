import type { Language } from '@/base/texts';

/** One entry of a reference list, or anything else that can be picked from a list. */
export interface PickItem {
  id: number | string;
  label: string;
  labelHindi?: string | null;
  /** Among `options`: it is named, and cannot be chosen. */
  disabled?: boolean;
}

export const labelOf = (item: PickItem, language: Language): string =>
  (language === 'hi' && item.labelHindi) || item.label;

// Ids come as numbers from one list and as texts from another.
export const sameId = (one: unknown, other: unknown): boolean =>
  one !== null && one !== undefined && String(one) === String(other);

/** Each id once, as it is first named: the phone's list has a village once for each of its anganwadi centres. */
export const firstOfEach = <Item extends PickItem>(items: readonly Item[]): Item[] =>
  items.filter((item, place) => items.findIndex(({ id }) => sameId(id, item.id)) === place);
