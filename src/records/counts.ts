// Numbers that add up to another one, as the boys and girls of a household to its children.
import { withOnly } from '@/base/values';

import type { AnyRecord, Versions } from './kinds';

export const sumOf = (record: AnyRecord, names: readonly string[]): number =>
  names.reduce((sum, name) => sum + (Number(record[name]) || 0), 0);

interface Counted {
  whole: string;
  parts: readonly string[];
  /** How many there are in a list of them, as the births of a couple, once what both have entered there was put together. */
  listed?: number;
}

const changeOf = (name: string, one: AnyRecord, then: AnyRecord): number =>
  (Number(one[name]) || 0) - (Number(then[name]) || 0);

/**
 * How to put together what two people have counted anew: by the `last` value of each part, by what each has `added` or taken away, or
 * by `hers` alone. One may have counted one child fewer, and the other one have put right who is a girl and who a boy: with the last
 * value of each part there would be children that nobody has counted.
 */
export function wayToCount(
  laid: AnyRecord,
  { whole, parts, listed }: Counted,
  { hers, theirs, then, sent = [] }: Versions,
): 'last' | 'added' | 'hers' {
  if ([whole, ...parts].every((name) => changeOf(name, hers, then) === 0)) return 'last';
  const [own, other] = [hers, theirs].map((one) => changeOf(whole, one, then)) as [number, number];
  const total = (Number(theirs[whole]) || 0) + own;
  // A request of hers that went unanswered has brought there what she has counted, and somebody has put that right.
  const isCountedThere =
    own !== 0 && own === other && listed !== total && sent.some((one) => changeOf(whole, one, theirs) === 0);
  if (isCountedThere) return 'hers';
  if (sumOf(laid, parts) === total) return 'last';
  // A record may have told how many children there are before anybody has told girls from boys.
  const addsUp = [hers, theirs, then].every((one) => sumOf(one, parts) === (Number(one[whole]) || 0));
  if (addsUp && (own === 0 || other === 0 || listed === total)) return 'added';
  // Both have counted the same new child, and one of them perhaps another. Else it is one number that both have typed.
  return addsUp && own > 0 && other > 0 ? 'last' : 'hers';
}

/** The parts of a whole that two people have counted anew. */
export function partsOfBoth(record: object, counted: Counted, both?: Versions): AnyRecord {
  const { parts } = counted;
  const laid: AnyRecord = { ...record };
  const last = withOnly(laid, parts);
  const way = both ? wayToCount(laid, counted, both) : 'last';
  if (!both || way === 'last') return last;
  const { hers, theirs, then } = both;
  if (way === 'hers') return withOnly(hers, parts);
  // What she has left alone gives way first.
  const changes = parts
    .map((name) => ({ name, change: changeOf(name, hers, then) }))
    .sort((one, next) => Math.abs(one.change) - Math.abs(next.change));
  const added = changes.map(({ name, change }) => ({ name, number: (Number(theirs[name]) || 0) + change }));
  for (const one of added.filter(({ number }) => number < 0)) {
    const most = added.reduce((all, other) => (other.number > all.number ? other : all));
    most.number += one.number;
    one.number = 0;
  }
  return Object.fromEntries(added.map(({ name, number }) => [name, number]));
}
