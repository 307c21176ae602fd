import { StyleSheet, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';

import { useLanguage } from '@/base/texts';
import { FieldFrame } from '@/components/fields/FieldFrame';
import { MultiSelectPicker } from '@/components/fields/MultiSelectPicker';
import { ReadLine, useIsLine } from '@/components/fields/ReadLine';
import { AppText } from '@/components/theme/AppText';

type Key = string | number;

interface Props<Item> {
  items: readonly Item[];
  uniqueKey: keyof Item;
  displayKey: keyof Item;
  selectedItems: readonly Key[];
  /** Called after every tick, with all keys that are chosen now. */
  onSelectedItemsChange: (keys: Key[]) => void;
  onChangeInput?: (text: string) => void;
  label?: string;
  mandatory?: string;
  selectText?: string;
  /** The chosen answers are only shown. */
  disabled?: boolean;
  textStyle?: StyleProp<TextStyle>;
  tagContainerStyle?: StyleProp<ViewStyle>;
  mainView1?: StyleProp<ViewStyle>;
}

/** A question that takes any number of answers. The caller owns the choice. */
export function MultiDropDown<Item extends object>(props: Props<Item>) {
  const { label, mandatory, disabled, textStyle, tagContainerStyle, mainView1, ...choice } = props;
  const { t } = useLanguage();
  const isLine = useIsLine(disabled);
  const names = choice.items
    .filter((item) => choice.selectedItems.includes(item[choice.uniqueKey] as Key))
    .map((item) => item[choice.displayKey]);
  if (isLine) return <ReadLine title={label} value={names.join(', ')} />;
  return (
    <FieldFrame title={label} mandatory={mandatory} titleStyle={textStyle} containerStyle={styles.field}>
      {disabled ? (
        <AppText preset="PARAGRAPH_1M_16" color="text" tx={names.join(', ') || '–'} />
      ) : (
        <MultiSelectPicker
          {...choice}
          searchPlaceholder={t('Search Items...')}
          style={mainView1}
          tagStyle={tagContainerStyle}
        />
      )}
    </FieldFrame>
  );
}

const styles = StyleSheet.create({ field: { width: '100%' } });
