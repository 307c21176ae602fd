import type { PickItem } from '@/components/pickers/items';
import { useAppSelector } from '@/state';
import { pickList } from '@/state/pickLists';

import { resolve, type AnySituation, type AnyValues } from './check';
import type { Items } from './declaration';

const none: [] = [];

/** The items of a choice: those of a reference list, or what the form gives. */
export function useItems(
  items: Items<AnyValues, unknown> | undefined,
  at: AnySituation,
): readonly PickItem[] {
  const list = useAppSelector(({ master }) => (typeof items === 'string' ? master[items] : none));
  return typeof items === 'string' ? pickList(items, list) : resolve(items ?? none, at);
}
