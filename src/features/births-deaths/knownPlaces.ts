// The names of the places in the addresses of deaths. A record has only their ids, and the server's lists have the
// names: the phone keeps them for the time without network.
import { useEffect } from 'react';

import { shownValue } from '@/base/shownValue';
import type { Id } from '@/base/values';
import type { PickItem } from '@/components/pickers/items';
import type { PlaceLevel } from '@/forms/placeFields';
import { keyValue } from '@/platform/keyValue';
import type { NoQuery, ServerQuery } from '@/records/queries';

import { itemOf } from './fields';

export type KnownPlaces = Readonly<Record<string, PickItem>>;

const KEY = '@placeNames';

const none: KnownPlaces = {};
const known = shownValue<KnownPlaces>();
let reading: Promise<void> | undefined;

const readOnce = () =>
  (reading ??= keyValue
    .get(KEY)
    .then((json) => known.set({ ...(JSON.parse(json ?? '{}') as KnownPlaces), ...known.get() }))
    .catch(console.warn));

const keyOf = (level: PlaceLevel, id: Id) => `${level}/${id}`;

export const knownPlace = (places: KnownPlaces, level: PlaceLevel, id: Id): PickItem[] =>
  [places[keyOf(level, id)]].filter((place) => place !== undefined);

export async function keepPlace(level: PlaceLevel, { id, label, labelHindi }: PickItem): Promise<void> {
  await readOnce();
  const before = known.get()?.[keyOf(level, id)];
  if (before?.label === label && before.labelHindi === labelHindi) return;
  const places = { ...known.get(), [keyOf(level, id)]: { id, label, labelHindi } };
  known.set(places);
  await keyValue.set(KEY, JSON.stringify(places)).catch(console.warn);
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
  useEffect(() => void readOnce(), []);
  return known.use() ?? none;
}
