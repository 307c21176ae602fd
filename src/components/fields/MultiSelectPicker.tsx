import { useMemo, useState } from 'react';
import { Pressable, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { useLanguage } from '@/base/texts';

import { AppText } from '../theme/AppText';
import { Icon } from '../theme/Icon';
import { radius, space, tone, TOUCH } from '../theme/look';

import { BoxButton } from './ChoiceField';
import { ChoiceSheet } from './ChoiceSheet';

type Key = string | number;

type Props<Item extends object> = {
  items: readonly Item[];
  /** The fields of an item that hold its key and its text. */
  uniqueKey: keyof Item;
  displayKey: keyof Item;
  selectedItems: readonly Key[];
  /** Told the whole new list of keys after every tick. */
  onSelectedItemsChange: (keys: Key[]) => void;
  /** The text of the closed field. */
  selectText?: string;
  submitButtonText?: string;
  /** Told what is typed into the search field. */
  onChangeInput?: (text: string) => void;
  /** The list was closed, by its button or otherwise. */
  onClose?: () => void;
  /** The list was closed by its button. */
  onSubmit?: () => void;
  searchPlaceholder?: string;
  /** Leaves out the tags of the chosen items under the field. */
  hideTags?: boolean;
  error?: boolean;
  style?: StyleProp<ViewStyle>;
  tagStyle?: StyleProp<ViewStyle>;
};

/** Any number of items out of a list. The caller owns the choice. */
export function MultiSelectPicker<Item extends object>({
  items,
  uniqueKey,
  displayKey,
  selectedItems,
  onSelectedItemsChange,
  selectText,
  submitButtonText,
  onChangeInput,
  onClose,
  onSubmit,
  searchPlaceholder,
  hideTags = false,
  error,
  style,
  tagStyle,
}: Props<Item>) {
  const { t } = useLanguage();
  const [open, setOpen] = useState(false);
  const choices = useMemo(
    () => items.map((item) => ({ id: item[uniqueKey] as Key, label: String(item[displayKey] ?? '') })),
    [items, uniqueKey, displayKey],
  );
  const toggle = (key: Key) =>
    onSelectedItemsChange(
      selectedItems.includes(key) ? selectedItems.filter((one) => one !== key) : [...selectedItems, key],
    );
  const heading = selectText || t('Pick Items');
  return (
    <View style={styles.field}>
      <BoxButton
        name={heading}
        text={heading}
        icon={open ? 'chevron-up' : 'chevron-down'}
        expanded={open}
        wrong={error}
        onPress={() => setOpen(true)}
        style={style}
      />
      {hideTags ? null : (
        <View style={styles.tags}>
          {choices
            .filter(({ id }) => selectedItems.includes(id))
            .map(({ id, label }) => (
              <Pressable
                key={id}
                onPress={() => toggle(id)}
                accessibilityRole="button"
                accessibilityLabel={t('Remove {{name}}', { name: label })}
                style={[styles.tag, tagStyle]}
              >
                <AppText preset="PARAGRAPH_2M_14" color="black" style={styles.tagText} tx={label} />
                <Icon name="x" size={18} color={tone.ink} />
              </Pressable>
            ))}
        </View>
      )}
      {open ? (
        <ChoiceSheet
          title={heading}
          items={choices}
          chosen={selectedItems}
          onPick={toggle}
          onSearch={onChangeInput}
          searchPlaceholder={searchPlaceholder}
          onSubmit={onSubmit}
          submitText={submitButtonText || t('Submit', { context: 'picker' })}
          onClose={() => {
            setOpen(false);
            onClose?.();
          }}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { marginVertical: space.s },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s, marginTop: space.s },
  tag: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: TOUCH,
    maxWidth: '100%',
    paddingHorizontal: space.m,
    gap: space.s,
    borderWidth: 1,
    borderColor: tone.ink,
    borderRadius: radius.round,
  },
  tagText: { flexShrink: 1 },
});
