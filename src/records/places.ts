import { useMemo } from 'react';

import { inLanguage, type Language } from '@/base/texts';
import { eachOnce } from '@/base/values';
import { store, type LoginData } from '@/state';
import { pickList, usePickList, type PickListItem } from '@/state/pickLists';

import { useActing, type Acting } from './acting';
import { isAlike } from './alike';
import { villagesOfWork } from './newRecord';

/** `hierarchyTypeId`: the levels of places, as the server numbers them. */
export const Hierarchy = { cluster: 5, hscHwc: 6, gp: 7, village: 8, ward: 10, ulb: 12 } as const;

/** Whether the user works in a town, where places are wards, not villages. */
export const isUrban = (user: LoginData | undefined): boolean => Number(user?.locationTypeId) === 2;

const hindiNames = new WeakMap<readonly PickListItem[], ReadonlyMap<string, string | undefined>>();

function hindiNameIn(list: readonly PickListItem[], id: unknown): string | undefined {
  const names = hindiNames.get(list) ?? new Map(list.map((place) => [String(place.id), place.labelHindi]));
  hindiNames.set(list, names);
  return names.get(String(id));
}

/**
 * What a record's village or ward is called. Many lists of the server tell the Hindi name to nobody: the phone has it.
 */
export function placeName(record: object, kind: 'village' | 'ward', language: Language): string {
  const own = record as Readonly<Record<string, string | null | undefined>>;
  const { villageList } = record as { villageList?: readonly (typeof own)[] | null };
  // The list may be older than the place that she has chosen since.
  const isListed = !own[`${kind}Id`] || isAlike(own[`${kind}Id`], villageList?.[0]?.[`${kind}Id`]);
  const listed = (isListed && villageList?.[0]) || {};
  const [id, name, hindi] = ['Id', 'Name', 'NameHn'].map((part) => own[kind + part] || listed[kind + part]);
  if (language !== 'hi' || hindi || !id) return inLanguage(language, name, hindi);
  const { master } = store.getState();
  const lists = kind === 'ward' ? (['wardsList'] as const) : (['villagesList', 'bafVillagesList'] as const);
  const known = lists.map((list) => hindiNameIn(pickList(list, master[list]), id)).find(Boolean);
  return inLanguage(language, name, known);
}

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
function placesOf(
  acts: Pick<Acting, 'user' | 'worker'>,
  all: readonly PickListItem[],
  opened: object = {},
): PickListItem[] {
  const item = itemOf(isUrban(acts.user) ? 'ward' : 'village');
  const own = villagesOfWork(acts).flatMap(item);
  // A village stands in a list once for each of its anganwadi centres.
  return eachOnce([...item(opened), ...(own.length > 0 ? own : all)]);
}

export function usePlaces(opened?: object): readonly PickListItem[] {
  const { user, worker } = useActing();
  const all = usePickList(isUrban(user) ? 'wardsList' : 'villagesList');
  return useMemo(() => placesOf({ user, worker }, all, opened), [user, worker, all, opened]);
}
