import { LinearGradient } from 'expo-linear-gradient';
import { use, useMemo, useState } from 'react';
import { FlatList, Keyboard, Pressable, StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

import { Overlay } from '@/base/Overlay';
import { question } from '@/base/alerts';
import { DateHelper, toDate } from '@/base/dates';
import { log } from '@/base/log';
import { useLanguage, type Language } from '@/base/texts';
import { eachOnce, holding, searchedFor } from '@/base/values';

import { AppButton } from '../fields/AppButton';
import { DateSheet } from '../fields/DateSheet';
import { SearchInput } from '../fields/SearchInput';
import { HEADER_GRADIENT } from '../headers/HeaderComponent';
import { AppText } from '../theme/AppText';
import { Icon } from '../theme/Icon';
import { IconButton } from '../theme/IconButton';
import { space, tone, TOUCH } from '../theme/look';

import { labelOf, sameId, type PickItem } from './items';
import { isAmong, shownPicker, ticked, type DatedItem, type OpenPicker } from './openPicker';

/** Draws the picker that a screen has opened. Mounted once, above every screen. */
export function PickerHost() {
  const picker = shownPicker.use();
  return picker ? <Picker {...picker} /> : null;
}

/** How many days back a date may be: when a row is first ticked, and from the row's calendar button. */
const DAYS_BACK = { tick: 270, row: 360 };

const none: readonly never[] = [];

const daysAgo = (days: number): Date => {
  const date = new Date();
  date.setDate(date.getDate() - days);
  return date;
};

const plain = (text: string) => searchedFor(text).replaceAll(' ', '');

function nameOf(item: PickItem, language: Language, codeKeys: readonly string[] = []): string {
  const fields = item as unknown as Record<string, unknown>;
  if (fields.symptonsVal) return `${item.label}(${String(fields.symptonsVal)})`;
  const code = codeKeys.map((key) => fields[key]).find(Boolean);
  return labelOf(item, language) + (code ? ` - (${String(code)})` : '');
}

function Picker({ own, options, close }: OpenPicker) {
  const { title, isCheckable = true, showDate = false, onTick } = options;
  const { language, t } = useLanguage();
  const insets = use(SafeAreaInsetsContext);
  const [items, setItems] = useState<readonly DatedItem[]>(options.items);
  const [checked, setChecked] = useState(options.checked ?? none);
  const [search, setSearch] = useState('');
  const [dating, setDating] = useState<{ item: DatedItem; days: number }>();

  // Items of one id are one row, which shows the last of them.
  const rows = useMemo(() => eachOnce(items), [items]);
  const found = useMemo(() => {
    const wanted = plain(search);
    if (!wanted) return rows;
    const holds = holding(wanted);
    return rows.filter(({ label, labelHindi }) => holds(plain(`${label}\n${labelHindi ?? ''}`)));
  }, [rows, search]);

  const write = (id: PickItem['id'], changes: Partial<DatedItem>) =>
    setItems((all) => all.map((item) => (sameId(item.id, id) ? { ...item, ...changes } : item)));

  const tap = (item: DatedItem) => {
    if (!isCheckable) return close([item]);
    const next = ticked(checked, item.id);
    setChecked(next);
    if (!isAmong(next, item.id)) {
      if (item.conMethodDate) write(item.id, { conMethodDate: null });
      return;
    }
    if (showDate && isAmong(own.dated ?? [], item.id) && !item.conMethodDate) {
      setDating({ item, days: DAYS_BACK.tick });
    }
    onTick?.(item)
      .then((more) => more && write(item.id, more))
      .catch(() => log('picker: nothing more could be learnt about an item'));
  };

  const submit = () => {
    const picked = items.filter(({ id }) => isAmong(checked, id));
    const placeOf = ({ id }: DatedItem) => checked.findIndex((one) => sameId(one, id));
    close(options.asTicked ? picked.sort((one, other) => placeOf(one) - placeOf(other)) : picked);
  };
  const hasChanged = isCheckable && (checked !== (options.checked ?? none) || items !== options.items);
  const leave = () => {
    if (!hasChanged) return close(undefined);
    question(t('Leave without it'), t('Keep it'))(t('Keep what you have chosen here?'), submit, () =>
      close(undefined),
    );
  };

  return (
    <Overlay animationType="slide" onRequestClose={leave}>
      <View style={styles.screen}>
        <LinearGradient
          colors={HEADER_GRADIENT}
          start={{ x: 0, y: 0 }}
          end={{ x: 1, y: 0 }}
          style={[styles.head, { paddingTop: insets?.top }]}
        >
          <IconButton
            icon="arrowleft"
            size={28}
            color="white"
            name={t('Back')}
            onPress={leave}
            style={styles.back}
          />
          <AppText preset="HEADING_2M_20" color="white" style={styles.title} role="heading" tx={title} />
        </LinearGradient>
        <View style={styles.search}>
          <SearchInput value={search} onChangeText={setSearch} style={styles.searchBox} />
          <AppButton title={t('Search')} kind="quiet" onPress={Keyboard.dismiss} />
        </View>
        <FlatList
          data={found}
          keyExtractor={({ id }) => String(id)}
          keyboardShouldPersistTaps="handled"
          initialNumToRender={14}
          windowSize={5}
          style={styles.list}
          ListEmptyComponent={<AppText style={styles.none} tx={t('No Records Found')} />}
          renderItem={({ item }) => (
            <Row
              item={item}
              name={nameOf(item, language, own.codeKeys)}
              mark={isCheckable ? isAmong(checked, item.id) : undefined}
              onPress={tap}
              onDate={showDate ? (one) => setDating({ item: one, days: DAYS_BACK.row }) : undefined}
            />
          )}
        />
        {isCheckable ? (
          <AppButton title={t('Submit', { context: 'picker' })} onPress={submit} style={styles.submit} />
        ) : null}
        {dating ? (
          <DateSheet
            title={`${t('Select Date')}: ${labelOf(dating.item, language)}`}
            start={toDate(dating.item.conMethodDate) ?? new Date()}
            bounds={{ from: daysAgo(dating.days), to: new Date() }}
            onCancel={() => setDating(undefined)}
            onConfirm={(date) => {
              write(dating.item.id, { conMethodDate: DateHelper.formatToDateYYYYMMDD(date) });
              setDating(undefined);
            }}
          />
        ) : null}
      </View>
    </Overlay>
  );
}

interface RowProps {
  item: DatedItem;
  name: string;
  /** Whether the row is ticked; left out, the row has no box. */
  mark?: boolean;
  onPress: (item: DatedItem) => void;
  onDate?: (item: DatedItem) => void;
}

function Row({ item, name, mark, onPress, onDate }: RowProps) {
  const { t } = useLanguage();
  return (
    <View style={styles.row}>
      <Pressable
        onPress={() => onPress(item)}
        accessibilityRole={mark === undefined ? 'button' : 'checkbox'}
        aria-checked={mark}
        accessibilityLabel={name}
        android_ripple={{ color: tone.hairline }}
        style={styles.choice}
      >
        {mark === undefined ? null : (
          <Icon name={mark ? 'check-square' : 'square'} color={mark ? tone.mainDark : tone.edge} />
        )}
        <AppText preset="PARAGRAPH_1M_16" color="text" style={styles.name} tx={name} />
      </Pressable>
      {onDate ? (
        <Pressable
          onPress={() => onDate(item)}
          accessibilityRole="button"
          accessibilityLabel={`${t('Select Date')}: ${name}`}
          accessibilityValue={{ text: DateHelper.formatToOnlyDate(item.conMethodDate) }}
          style={styles.date}
        >
          {item.conMethodDate ? (
            <AppText
              preset="PARAGRAPH_2M_14"
              color="text"
              tx={DateHelper.formatToOnlyDate(item.conMethodDate)}
            />
          ) : null}
          <Icon name="calendar-alt" color={tone.mainDark} />
        </Pressable>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: tone.surface },
  head: { flexDirection: 'row', alignItems: 'center', paddingRight: space.m },
  back: { minHeight: TOUCH * 1.2 },
  title: { flex: 1 },
  search: { flexDirection: 'row', gap: space.s, padding: space.m },
  searchBox: { flex: 1 },
  list: { flex: 1 },
  none: { padding: space.xl, textAlign: 'center' },
  row: {
    flexDirection: 'row',
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: tone.hairline,
  },
  choice: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: TOUCH,
    paddingHorizontal: space.l,
    paddingVertical: space.s,
    gap: space.m,
  },
  name: { flex: 1 },
  date: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: TOUCH,
    paddingHorizontal: space.m,
    gap: space.xs,
  },
  submit: { marginHorizontal: space.l, marginVertical: space.m },
});
