import { useState } from 'react';

import { useLanguage } from '@/base/texts';
import { AppDateTimePicker, DateField } from '@/components/fields/AppDateTimePicker';
import { ChoiceField } from '@/components/fields/ChoiceField';
import { MultiSelectPicker } from '@/components/fields/MultiSelectPicker';
import { labelOf } from '@/components/pickers/items';
import { AppDropDownFamilyStatusSelect } from '@/components/spare-fields/AppDropDownFamilyStatusSelect';
import { AppDropDownNew } from '@/components/spare-fields/AppDropDownNew';

import { sample, villages } from './samples';

export function Choosing() {
  const { language } = useLanguage();
  const words = sample(language);
  const [village, setVillage] = useState<number | null>(null);
  const [birth, setBirth] = useState('');
  const [time, setTime] = useState('');
  const [many, setMany] = useState<(string | number)[]>([1, 6]);
  const items = villages.map((item) => ({ id: item.id, label: labelOf(item, language), alias: item.label }));
  return (
    <>
      <ChoiceField title={words.village} mandatory="*" items={items} value={village} onChange={setVillage} />
      <AppDropDownNew
        label={words.religion}
        items={items.map((item) => item.label)}
        error={words.fillIn}
        mandatory="*"
      />
      <AppDropDownNew label={words.religion} items={[]} defaultText={words.villageName} disabled />
      <DateField title={words.birth} mandatory="*" value={birth} onChange={setBirth} to={new Date()} />
      <DateField title={words.visit} value="2024-06-10" onChange={() => {}} disabled />
      <AppDateTimePicker
        title={words.time}
        mode="time"
        selectedDate={time}
        placeholder={words.time}
        onDateSelected={(date) => setTime(date.toTimeString().slice(0, 5))}
        error={time ? undefined : words.fillIn}
      />
      <MultiSelectPicker
        items={items}
        uniqueKey="id"
        displayKey="label"
        selectedItems={many}
        onSelectedItemsChange={setMany}
        selectText={words.village}
      />
      <AppDropDownFamilyStatusSelect
        items={villages}
        setModalVisible={() => {}}
        setServicesSelected={() => {}}
        setStatusSelected={() => {}}
      />
    </>
  );
}
