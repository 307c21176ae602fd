import { useMemo, useState } from 'react';
import { View } from 'react-native';

import { useLanguage } from '@/base/texts';

import { labelOf, type PickItem } from '../pickers/items';

import { ChoiceField } from './ChoiceField';
import { FieldFrame } from './FieldFrame';
import { MultiSelectPicker } from './MultiSelectPicker';

type Id = PickItem['id'];

interface Props {
  /** The wards: all of them are offered, whatever cluster is chosen. */
  items: readonly PickItem[];
  /** The clusters. */
  items2: readonly PickItem[];
  /** Told the chosen wards at every change, in the order of the list. */
  setServicesSelected?: (wards: PickItem[]) => void;
  setSelectedClusterId?: (clusterId: Id) => void;
  /** For a holder without a button of its own: "Tag" under the wards hides its pop-up and sends the choice. */
  callWardTag?: (wardIds: Id[], clusterId: Id | undefined) => void;
  setModalVisible?: (visible: boolean) => void;
}

/** One urban cluster and any number of wards. It starts without a choice: draw it only while its pop-up shows. */
export function MultiSelectDropDown(props: Props) {
  const { items, items2, setServicesSelected, setSelectedClusterId, callWardTag, setModalVisible } = props;
  const { t, language } = useLanguage();
  const [wardIds, setWardIds] = useState<Id[]>([]);
  const [clusterId, setClusterId] = useState<Id>();
  const [wards, clusters] = useMemo(() => {
    const named = (item: PickItem) => ({ id: item.id, label: labelOf(item, language) });
    return [items.map(named), items2.map(named)];
  }, [items, items2, language]);

  const confirm = () => {
    setModalVisible?.(false);
    callWardTag?.(wardIds, clusterId);
  };
  return (
    <View>
      <ChoiceField
        title={t('Select Cluster')}
        placeholder={t('Select Cluster')}
        items={clusters}
        value={clusterId}
        onChange={(id) => {
          setClusterId(id);
          setSelectedClusterId?.(id);
        }}
      />
      <FieldFrame title={t('Select Ward')}>
        <MultiSelectPicker
          items={wards}
          uniqueKey="id"
          displayKey="label"
          selectedItems={wardIds}
          onSelectedItemsChange={(ids) => {
            setWardIds(ids);
            setServicesSelected?.(items.filter(({ id }) => ids.includes(id)));
          }}
          searchPlaceholder={t('Search Items...')}
          submitButtonText={t('Tag')}
          onSubmit={callWardTag && confirm}
        />
      </FieldFrame>
    </View>
  );
}
