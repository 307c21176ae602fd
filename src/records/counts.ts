// Numbers that add up to another one, as the boys and girls of a household to its children.
import { withOnly } from '@/base/values';

import type { AnyRecord, Versions } from './kinds';

export const sumOf = (record: AnyRecord, names: readonly string[]): number =>
  names.reduce((sum, name) => sum + (Number(record[name]) || 0), 0);

/**
 * The parts of a whole that two people have counted anew. Where one has counted one child fewer, and the other has put right who is a
 * girl and who a boy, what each has changed is added up: with the last value of each part there would be children that nobody has
 * counted.
 */
export function partsOfBoth(
  record: object,
  whole: string,
  parts: readonly string[],
  both?: Versions,
): AnyRecord {
  const laid: AnyRecord = { ...record };
  const last = withOnly(laid, parts);
  if (!both) return last;
  const { hers, theirs, then } = both;
  const changeOf = (name: string, one: AnyRecord) => (Number(one[name]) || 0) - (Number(then[name]) || 0);
  // Both have counted another child, or the same one.
  if (changeOf(whole, hers) && changeOf(whole, theirs)) return last;
  const total = (Number(theirs[whole]) || 0) + changeOf(whole, hers);
  if (sumOf(laid, parts) === total) return last;
  // What she has left alone gives way first.
  const byHers = [...parts].sort(
    (one, next) => Math.abs(changeOf(one, hers)) - Math.abs(changeOf(next, hers)),
  );
  const counted = byHers.map((name) => ({
    name,
    number: (Number(theirs[name]) || 0) + changeOf(name, hers),
  }));
  for (const one of counted.filter(({ number }) => number < 0)) {
    const most = counted.reduce((all, other) => (other.number > all.number ? other : all));
    most.number += one.number;
    one.number = 0;
  }
  const values = Object.fromEntries(counted.map(({ name, number }) => [name, number]));
  return sumOf(values, parts) === total ? values : last;
}
