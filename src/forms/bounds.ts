import { DateHelper, type DateInput } from '@/base/dates';
import { t } from '@/base/texts';

import type { Situation, ValueField } from './declaration';

type At = Situation<Record<string, unknown>, unknown>;
type Bounded = ValueField<Record<string, unknown>, unknown>;

const read = (bound: unknown, at: At): unknown => (typeof bound === 'function' ? bound(at) : bound);
const numberOf = (value: unknown) => ((value ?? '') === '' ? undefined : Number(value));
// As "YYYY-MM-DD", days compare as their texts do.
const sortableDay = (value: unknown) => DateHelper.formatToDateYYYYMMDD(value as DateInput) || undefined;

/** A field's value between its bounds, all three in one form; nothing for a field that has none. */
function span(field: Bounded, at: At) {
  const value = at.values[field.name];
  if (field.kind === 'date') return [read(field.from, at), value, read(field.to, at)].map(sortableDay);
  if (field.kind !== 'count' && field.kind !== 'number' && field.kind !== 'decimal') return [];
  return [read(field.min, at) ?? (field.kind === 'count' ? 0 : null), value, read(field.max, at)].map(
    numberOf,
  );
}

/** Whether a value reads as "2.5" or "-5". One with letters does not: no field lets her type it. */
export const isNotWhole = (value: unknown): boolean => /^[\d.-]*[.-][\d.-]*$/.test(String(value ?? ''));

/** Complains of a fraction where whole things are counted, unless it came with the record and she left it alone. */
function wholeMessage({ kind, name }: Bounded, at: At, before?: At): string | undefined {
  if (!['count', 'number', 'digits'].includes(kind)) return undefined;
  const value = at.values[name];
  return !isNotWhole(value) || Object.is(value, before?.values[name])
    ? undefined
    : t('Please enter a whole number');
}

/**
 * Why a value lies outside its field's bounds. `before` is how the stored record stood: a value that she left alone
 * passes while the bound that it breaks is what it was, or an old record could never be corrected.
 */
export function boundsMessage(field: Bounded, at: At, before?: At): string | undefined {
  const notWhole = wholeMessage(field, at, before);
  if (notWhole) return notWhole;
  const [low, value, high] = span(field, at);
  if (value === undefined) return undefined;
  const isAsStored = (place: number, bound: unknown) => {
    const stored = before && span(field, before);
    return !!stored && Object.is(stored[1], value) && stored[place] === bound;
  };
  const isDate = field.kind === 'date';
  if (Number.isNaN(value) && !isAsStored(0, low)) return t('Please enter a number');
  if (low !== undefined && value < low && !isAsStored(0, low)) {
    return isDate
      ? t('The date cannot be before {{date}}', { date: DateHelper.formatToOnlyDate(low) })
      : t('This cannot be less than {{min}}', { min: low });
  }
  if (high !== undefined && value > high && !isAsStored(2, high)) {
    return isDate
      ? t('The date cannot be after {{date}}', { date: DateHelper.formatToOnlyDate(high) })
      : t('This cannot be more than {{max}}', { max: high });
  }
  return undefined;
}
