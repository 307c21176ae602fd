import { useMemo, useState } from 'react';
import { FlatList, Pressable, StyleSheet } from 'react-native';

import { useLanguage } from '@/base/texts';
import { holding, searchedFor } from '@/base/values';

import { Sheet } from '../frames/Sheet';
import { AppText } from '../theme/AppText';
import { Icon } from '../theme/Icon';
import { space, tone, TOUCH } from '../theme/look';

import { AppButton } from './AppButton';
import { SearchInput } from './SearchInput';

export type Choice<Id extends string | number = string | number> = {
  id: Id;
  label: string;
  /** Another wording under which the search finds it, as the English one of a Hindi label. */
  alias?: string;
};

type Props<Id extends string | number> = {
  title?: string;
  items: readonly Choice<Id>[];
  chosen: readonly Id[];
  onPick: (id: Id) => void;
  onClose: () => void;
  /** With it, rows are ticked and the sheet stays open until this button is pressed. */
  submitText?: string;
  /** Called after `onClose` when the button was pressed. */
  onSubmit?: () => void;
  onSearch?: (text: string) => void;
  searchPlaceholder?: string;
};

/** The rows of a drop-down, with a search field above them. */
export function ChoiceSheet<Id extends string | number>({
  title,
  items,
  chosen,
  onPick,
  onClose,
  submitText,
  onSubmit,
  onSearch,
  searchPlaceholder,
}: Props<Id>) {
  const { t } = useLanguage();
  const [search, setSearch] = useState('');
  // Searching never ends by itself: if the list moved during a tap, the tap would land on another row.
  const [searching, setSearching] = useState(false);
  const found = useMemo(() => {
    const wanted = plain(search);
    if (!wanted) return items;
    const holds = holding(wanted);
    return items.filter(({ label, alias = '' }) => holds(plain(`${label} ${alias}`)));
  }, [items, search]);
  const many = submitText !== undefined;

  return (
    <Sheet ownScroll title={title} onClose={onClose} tall={searching}>
      <SearchInput
        value={search}
        placeholder={searchPlaceholder ?? t('Search')}
        onChangeText={(text) => {
          setSearch(text);
          onSearch?.(text);
        }}
        onFocus={() => setSearching(true)}
        style={styles.search}
      />
      <FlatList
        data={found}
        extraData={chosen}
        keyExtractor={({ id }) => String(id)}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        initialNumToRender={14}
        style={styles.list}
        ListEmptyComponent={<AppText preset="PARAGRAPH_2R_14" style={styles.none} tx={t('Nothing found')} />}
        renderItem={({ item }) => {
          const checked = chosen.includes(item.id);
          return (
            <Pressable
              onPress={() => onPick(item.id)}
              accessibilityRole={many ? 'checkbox' : 'radio'}
              aria-checked={checked}
              accessibilityLabel={item.label}
              android_ripple={{ color: tone.hairline }}
              style={[styles.row, checked && styles.chosen]}
            >
              <AppText preset="PARAGRAPH_1M_16" color="text" style={styles.label} tx={item.label} />
              {many ? (
                <Icon
                  name={checked ? 'check-square' : 'square'}
                  color={checked ? tone.mainDark : tone.edge}
                />
              ) : checked ? (
                <Icon name="check" color={tone.mainDark} />
              ) : null}
            </Pressable>
          );
        }}
      />
      {many ? (
        <AppButton
          title={submitText}
          onPress={() => {
            onClose();
            onSubmit?.();
          }}
          style={styles.submit}
        />
      ) : null}
    </Sheet>
  );
}

const plain = (text: string) => searchedFor(text).replace(/\s+/g, '');

const styles = StyleSheet.create({
  search: { marginHorizontal: space.l, marginBottom: space.s },
  list: { flexGrow: 0, flexShrink: 1 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: TOUCH,
    paddingHorizontal: space.l,
    paddingVertical: space.s,
    gap: space.m,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: tone.hairline,
  },
  chosen: { backgroundColor: '#c2dab8' },
  label: { flex: 1 },
  none: { padding: space.xl, textAlign: 'center' },
  submit: { marginHorizontal: space.l, marginTop: space.s },
});
