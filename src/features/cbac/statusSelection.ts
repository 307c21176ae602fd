// Ticks statuses of a family, with a note of every press. No caller in the app.
import { sameId, type PickItem } from '@/components/pickers/items';

import { toggleItemSelection as toggleStatus, type Checklist } from '../families/statusChecklist';

interface StatusSelection extends Checklist {
  selectedIds: readonly PickItem['id'][];
}

export function toggleItemSelection(before: StatusSelection, id: PickItem['id']): StatusSelection {
  const isKnown = before.items.some((one) => sameId(one.id, id));
  return {
    ...toggleStatus(before, id),
    selectedIds: isKnown ? [...before.selectedIds, id] : before.selectedIds,
  };
}
