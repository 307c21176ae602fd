// The family statuses as a list of tick boxes, for a screen that shows them without the picker.
// No screen in the app does.
import { currentLanguage } from '@/base/texts';
import { sameId, type PickItem } from '@/components/pickers/items';

import { NO_STATUS } from './family';

export type Status = PickItem & { isChecked?: boolean; language?: string };

export interface Checklist {
  items: readonly Status[];
  /** The ticked statuses, in the order of the ticks. */
  ticked: readonly Status[];
  /** "None" is kept apart: it never stands in a list with another status. */
  isNone: boolean;
}

/** The ticked statuses after a change of the boxes. */
export function filterDataN(items: readonly Status[], ticked: readonly Status[]): readonly Status[] {
  const isIn = (list: readonly Status[]) => (one: Status) => list.some(({ id }) => sameId(id, one.id));
  const checked = items.filter(({ isChecked }) => isChecked);
  return [...ticked.filter(isIn(checked)), ...checked.filter((one) => !isIn(ticked)(one))];
}

/** The checklist after a press on the box of one status. */
export function toggleItemSelection(before: Checklist, id: Status['id']): Checklist {
  const pressed = before.items.find((item) => sameId(item.id, id));
  const isNone = sameId(id, NO_STATUS) && !pressed?.isChecked;
  const items = before.items.map((item) => ({
    ...item,
    language: currentLanguage(),
    isChecked: item === pressed && !isNone ? !item.isChecked : item.isChecked,
  }));
  return {
    items,
    ticked: filterDataN(items, before.ticked),
    isNone: isNone ? !before.isNone : before.isNone,
  };
}
