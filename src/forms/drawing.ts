import { startTransition, useEffect, useState } from 'react';

const FIRST = 12;
const STEP = 12;

/** The first screenful at once and the rest a little later, so that a long form opens as fast as a short one. */
export function useDrawnGradually<Item>(items: readonly Item[]): readonly Item[] {
  const [count, setCount] = useState(FIRST);
  useEffect(() => {
    if (count >= items.length) return undefined;
    const next = setTimeout(() => startTransition(() => setCount(count + STEP)));
    return () => clearTimeout(next);
  }, [count, items.length]);
  return count >= items.length ? items : items.slice(0, count);
}

/**
 * Keeps the object of before while its entries are the same: a screen makes a new one at each drawing. While it is
 * `held`, nothing changes it.
 */
export function useSame<Value>(value: Value, held: boolean): Value {
  const [kept, keep] = useState(value);
  if (held || sameEntries(kept, value)) return kept;
  keep(value);
  return value;
}

function sameEntries(one: unknown, other: unknown): boolean {
  if (Object.is(one, other)) return true;
  if (typeof one !== 'object' || typeof other !== 'object' || !one || !other) return false;
  const entries = Object.entries(one);
  return (
    entries.length === Object.keys(other).length &&
    entries.every(([key, value]) => Object.is(value, (other as Record<string, unknown>)[key]))
  );
}
