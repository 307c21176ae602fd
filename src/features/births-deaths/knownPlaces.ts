// The names of the places in the addresses of deaths. A record has only their ids, and the server's lists have the
// names: the phone keeps them for the time without network.
import { useEffect, useState } from 'react';

import type { Id } from '@/base/values';
import type { PickItem } from '@/components/pickers/items';
import type { PlaceLevel } from '@/forms/placeFields';
import { keyValue } from '@/platform/keyValue';
import type { NoQuery, ServerQuery } from '@/records/queries';

import { itemOf } from './fields';

export type KnownPlaces = Readonly<Record<string, PickItem>>;

const KEY = '@placeNames';

let known: KnownPlaces = {};
let reading: Promise<void> | undefined;
const listeners = new Set<(places: KnownPlaces) => void>();

const tell = (places: KnownPlaces) => {
  known = places;
  for (const listener of listeners) listener(places);
};

const readOnce = () =>
  (reading ??= keyValue
    .get(KEY)
    .then((json) => tell({ ...(JSON.parse(json ?? '{}') as KnownPlaces), ...known }))
    .catch(console.warn));

const keyOf = (level: PlaceLevel, id: Id) => `${level}/${id}`;

export const knownPlace = (places: KnownPlaces, level: PlaceLevel, id: Id): PickItem[] =>
  [places[keyOf(level, id)]].filter((place) => place !== undefined);

export async function keepPlace(level: PlaceLevel, { id, label, labelHindi }: PickItem): Promise<void> {
  await readOnce();
  const before = known[keyOf(level, id)];
  if (before?.label === label && before.labelHindi === labelHindi) return;
  tell({ ...known, [keyOf(level, id)]: { id, label, labelHindi } });
  await keyValue.set(KEY, JSON.stringify(known)).catch(console.warn);
}

/** The same query, which also keeps the name of the chosen place. Where its list lacks that, `wider` is loaded. */
export function keepingName(
  level: PlaceLevel,
  chosen: Id,
  query: ServerQuery<readonly PickItem[]> | NoQuery,
  wider?: ServerQuery<readonly PickItem[]>,
): ServerQuery<readonly PickItem[]> | NoQuery {
  if (!query || !chosen) return query;
  return {
    ...query,
    async load() {
      const places = await query.load();
      const place = itemOf(places, chosen) ?? itemOf((await wider?.load().catch(() => [])) ?? [], chosen);
      if (place) await keepPlace(level, place);
      return places;
    },
  };
}

export function useKnownPlaces(): KnownPlaces {
  const [places, setPlaces] = useState(known);
  useEffect(() => {
    listeners.add(setPlaces);
    void readOnce().then(() => setPlaces(known));
    return () => void listeners.delete(setPlaces);
  }, []);
  return places;
}
