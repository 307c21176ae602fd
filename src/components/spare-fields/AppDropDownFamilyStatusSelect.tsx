// No screen has this drop-down, which stays for code outside the app: take `MultiSelectPicker`.
import { useMemo, useState } from 'react';

import { useLanguage } from '@/base/texts';

import { MultiSelectPicker } from '../fields/MultiSelectPicker';
import { labelOf, sameId, type PickItem } from '../pickers/items';

type Props<Item extends PickItem> = {
  items: readonly Item[];
  setModalVisible: (open: boolean) => void;
  setServicesSelected: (labels: string[]) => void;
  setStatusSelected: (items: Item[]) => void;
};

const NEVER_OFFERED = 7;

/** The family statuses that a list is narrowed to. */
export function AppDropDownFamilyStatusSelect<Item extends PickItem>({
  items,
  setModalVisible,
  setServicesSelected,
  setStatusSelected,
}: Props<Item>) {
  const { language, t } = useLanguage();
  const [chosen, setChosen] = useState<(string | number)[]>([]);
  const offered = useMemo(
    () =>
      items
        .filter(({ id }) => !sameId(id, NEVER_OFFERED))
        .map((item) => ({ id: item.id, name: labelOf(item, language) })),
    [items, language],
  );
  return (
    <MultiSelectPicker
      items={offered}
      uniqueKey="id"
      displayKey="name"
      selectedItems={chosen}
      selectText={t('Pick Items')}
      searchPlaceholder={t('Search Items...')}
      hideTags
      onSelectedItemsChange={(ids) => {
        setChosen(ids);
        const picked = ids.flatMap((id) => items.filter((item) => sameId(item.id, id)));
        setServicesSelected(picked.map((item) => labelOf(item, language)));
        setStatusSelected(picked);
      }}
      onClose={() => setModalVisible(false)}
    />
  );
}
