// Ticking statuses of a family, of which "none" is a flag of its own. No field of the fixed form does so yet.
import type { Language } from '@/base/texts';
import type { PickItem } from '@/components/pickers/items';

export interface StatusItem extends PickItem {
  isChecked: boolean;
  language?: Language;
}

export interface StatusSelection {
  statuses: readonly StatusItem[];
  none: boolean;
  selectedIds: readonly PickItem['id'][];
  chosen: readonly StatusItem[];
}

const NONE = 7;

/** The chosen items in step with the ticks of a list. */
export function filterDataN(statuses: readonly StatusItem[], chosen: readonly StatusItem[]): StatusItem[] {
  const kept = chosen.filter(({ id }) => !statuses.some((one) => one.id === id && !one.isChecked));
  return [...kept, ...statuses.filter((one) => one.isChecked && !kept.some(({ id }) => id === one.id))];
}

export function toggleItemSelection(before: StatusSelection, id: PickItem['id'], language: Language) {
  const pressed = before.statuses.find((one) => one.id === id);
  const isNone = id === NONE && pressed?.isChecked === false;
  const statuses = before.statuses.map((one) => ({
    ...one,
    language,
    isChecked: one === pressed && !isNone ? !one.isChecked : one.isChecked,
  }));
  return {
    statuses,
    none: isNone ? !before.none : before.none,
    selectedIds: pressed ? [...before.selectedIds, id] : before.selectedIds,
    chosen: filterDataN(statuses, before.chosen),
  } satisfies StatusSelection;
}
