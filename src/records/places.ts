import { useMemo } from 'react';

import type { LoginData } from '@/state';
import { usePickList, type PickListItem } from '@/state/pickLists';

import { useActing, type Acting } from './acting';

/** `hierarchyTypeId`: the levels of places, as the server numbers them. */
export const Hierarchy = { cluster: 5, hscHwc: 6, gp: 7, village: 8, ward: 10, ulb: 12 } as const;

/** Whether the user works in a town, where places are wards, not villages. */
export const isUrban = (user: LoginData | undefined): boolean => Number(user?.locationTypeId) === 2;

const itemOf = (kind: 'village' | 'ward') => (record: object) => {
  const place = record as Readonly<Record<string, unknown>>;
  const id = Number(place[`${kind}Id`]);
  const label = String(place[`${kind}Name`] ?? '');
  return id ? [{ id, label, labelHindi: String(place[`${kind}NameHn`] ?? label) }] : [];
};

/**
 * The villages, or in a town the wards, that the worker looks after for whom the user acts; `all` where her
 * profile names none. The place of an opened record is always among them.
 */
export function placesOf(
  { user, worker }: Pick<Acting, 'user' | 'worker'>,
  all: readonly PickListItem[],
  opened: object = {},
): PickListItem[] {
  const item = itemOf(isUrban(user) ? 'ward' : 'village');
  const own = ((worker ? worker.villageList : user?.profileData?.villageList) ?? []).flatMap(item);
  // A village stands in a list once for each of its anganwadi centres.
  const places = [...item(opened), ...(own.length > 0 ? own : all)];
  return [...new Map(places.map((place) => [String(place.id), place])).values()];
}

export function usePlaces(opened?: object): readonly PickListItem[] {
  const { user, worker } = useActing();
  const all = usePickList(isUrban(user) ? 'wardsList' : 'villagesList');
  return useMemo(() => placesOf({ user, worker }, all, opened), [user, worker, all, opened]);
}
