// Fields and lists that the forms of this folder share.
import { useMemo } from 'react';

import type { Id } from '@/base/values';
import { sameId, type PickItem } from '@/components/pickers/items';
import { useHeldRecords } from '@/records/useRecords';

import { family } from '../families/family';
import { asTaken, familiesOf } from '../families/familyChoice';

import type { Registration } from './registration';

type Home = Pick<
  Registration,
  | ('familyMbrId' | 'casteId' | 'religionId' | 'mohalla')
  | ('villageId' | 'villageName' | 'villageNameHn')
  | ('wardId' | 'wardName' | 'wardNameHn')
> & { tolaName?: string | null };

export interface Household extends PickItem {
  home: Home;
}

/** What a birth and a death both take of their household. */
export function placeAndGroup({ home }: Household) {
  const { casteId, religionId, villageId, villageName, villageNameHn, wardId, wardName, wardNameHn } = home;
  return { casteId, religionId, villageId, villageName, villageNameHn, wardId, wardName, wardNameHn };
}

/** The worker's households and that of the open record. `hasNone` once it is known that the phone holds none. */
export function useHouseholds(opened?: Home): { families: readonly Household[]; hasNone: boolean } {
  const held = useHeldRecords(family);
  return useMemo(() => {
    const homes = [...(opened ? [{ ...opened, hofName: null }] : []), ...(held ?? []).map(asTaken)];
    const byNumber = new Map<string, Home>(homes.map((home) => [String(home.familyMbrId), home]));
    const families = familiesOf(homes).map(({ id, label }) => ({
      id,
      label,
      home: byNumber.get(String(id))!,
    }));
    return { families, hasNone: held?.length === 0 };
  }, [opened, held]);
}

export const itemOf = <Item extends PickItem>(items: readonly Item[], id: Id): Item | undefined =>
  items.find((item) => sameId(item.id, id));
