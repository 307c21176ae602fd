import type { ListItem } from './lists';
import { referenceLists, type ReferenceList, type ReferenceName } from './referenceLists';

import { useAppSelector } from '.';

export type { ReferenceName };

/** An entry of a reference list as a pick list shows it. Its own fields come along. */
export interface PickListItem extends ListItem {
  label: string;
  labelHindi: string;
}

const made = new WeakMap<readonly ListItem[], readonly PickListItem[]>();

/** A reference list with both names of each entry, made once for each time that the list is loaded. */
export function pickList(name: ReferenceName, list: readonly ListItem[]): readonly PickListItem[] {
  const known = made.get(list);
  if (known) return known;
  const { shows = 'label' }: ReferenceList = referenceLists[name];
  // The Hindi name of "deathTypeEn" is "deathTypeHn", that of "casteName" is "casteNameHn".
  const hindi = shows === 'label' ? 'labelHindi' : `${shows.replace(/Eng?$/, '')}Hn`;
  const items = list.map((entry) => {
    const label = String(entry[shows] ?? entry.label ?? '');
    const labelHindi = String(entry[hindi] ?? entry.labelHindi ?? label);
    // Some lists, as that of the venues, name the id "Id".
    return { ...entry, id: entry.id ?? entry.Id, label, labelHindi };
  });
  made.set(list, items);
  return items;
}

export const usePickList = (name: ReferenceName): readonly PickListItem[] =>
  pickList(
    name,
    useAppSelector(({ master }) => master[name]),
  );
