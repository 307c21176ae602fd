// Choosing the household that a new record belongs to.
import { useMemo } from 'react';

import { text } from '@/base/texts';
import type { PickItem } from '@/components/pickers/items';
import type { Field } from '@/forms/declaration';
import { isPhoneKey, linkTo } from '@/records/needs';
import type { Listed } from '@/records/rows';
import { useHeldRecords } from '@/records/useRecords';

import { family, type Family } from './family';

/** What a record holds of its household. */
export type OfFamily = Pick<
  Family,
  | ('familyMbrId' | 'casteId' | 'religionId')
  | ('villageId' | 'villageName' | 'villageNameHn')
  | ('wardId' | 'wardName' | 'wardNameHn')
> & { hofName: string | null };

export interface FamilyItem extends PickItem {
  taken: OfFamily;
}

const asText = (id: Family['casteId'] | undefined) => (id ? String(id) : null);

/** The server takes these ids of the household as texts, and its ward as it is. */
const taken = (record: OfFamily): OfFamily => {
  const { familyMbrId, hofName, casteId, religionId } = record;
  const { villageId, villageName, villageNameHn, wardId, wardName, wardNameHn } = record;
  return {
    familyMbrId,
    hofName,
    casteId: asText(casteId),
    religionId: asText(religionId),
    villageId: asText(villageId),
    villageName,
    villageNameHn,
    wardId: wardId || null,
    wardName,
    wardNameHn,
  };
};

/**
 * The households of some records, each once, by the name of its head and its number. Until it has one, the mobile number
 * tells it from others of that name.
 */
export function familiesOf(records: readonly (OfFamily & { mobNo?: unknown })[]): readonly FamilyItem[] {
  const items = records.flatMap((record) => {
    const { familyMbrId: id, hofName, mobNo } = record;
    if (!id) return [];
    const label = [hofName, isPhoneKey(id) ? mobNo : id].filter(Boolean).join(' · ');
    return [[String(id), { id, label, taken: taken(record) }] as const];
  });
  return [...new Map(items).values()];
}

/** A family that is not sent yet goes by its key on this phone, until the server has given it a number. */
export const asTaken = (record: Listed<Family>) => ({
  ...record,
  familyMbrId: linkTo(record, record.familyMbrId),
  hofName: record.name,
});

/** The worker's households, and that of the record that is open. */
export function useFamilies(opened?: OfFamily): readonly FamilyItem[] {
  const held = useHeldRecords(family);
  return useMemo(
    () => familiesOf([...(opened ? [opened] : []), ...(held ?? []).map(asTaken)]),
    [opened, held],
  );
}

/** Households that other records name, called as they are by now: their head may have been corrected since. */
export function calledAs(
  named: readonly FamilyItem[],
  households: readonly FamilyItem[],
): readonly FamilyItem[] {
  const labels = new Map(households.map(({ id, label }) => [String(id), label]));
  return named.map((one) => ({ ...one, label: labels.get(String(one.id)) ?? one.label }));
}

export const familyChoice = {
  kind: 'choice',
  name: 'familyMbrId',
  label: text('Family ID'),
  items: ({ given }) => given.families,
  fill: (item) => (item as FamilyItem).taken,
} as const satisfies Field<OfFamily, { families: readonly FamilyItem[] }>;
