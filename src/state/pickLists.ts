import type { ListItem } from './lists';
import { referenceLists, type ReferenceList, type ReferenceName } from './referenceLists';

import { useAppSelector } from '.';

export type { ReferenceName };

/** An entry of a reference list as a pick list shows it. Its own fields come along. */
export interface PickListItem extends ListItem {
  label: string;
  labelHindi: string;
}

// The Hindi name of "deathTypeEn" is "deathTypeHn", that of "casteName" is "casteNameHn".
const inHindi = (name: string) => (name === 'label' ? 'labelHindi' : `${name.replace(/Eng?$/, '')}Hn`);

/** The field that names an entry whose list has no settled one: what exists in Hindi, too, or else its only text. */
function namingField(entry: ListItem): string {
  const texts = Object.keys(entry).filter((name) => typeof entry[name] === 'string' && !/Hn$/.test(name));
  return texts.find((name) => inHindi(name) in entry) ?? (texts.length === 1 ? texts[0]! : 'label');
}

const made = new WeakMap<readonly ListItem[], readonly PickListItem[]>();

/** A reference list with both names of each entry, made once for each time that the list is loaded. */
export function pickList(name: ReferenceName, list: readonly ListItem[]): readonly PickListItem[] {
  const known = made.get(list);
  if (known) return known;
  const { shows = 'label' }: ReferenceList = referenceLists[name];
  const items = list.map((entry) => {
    const name = [shows, 'label'].find((one) => entry[one] ?? false) ?? namingField(entry);
    const label = String(entry[name] ?? '');
    const labelHindi = String(entry[inHindi(name)] ?? entry.labelHindi ?? label);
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
