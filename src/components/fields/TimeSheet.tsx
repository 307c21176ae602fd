import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';

import { text, useLanguage } from '@/base/texts';

import { Sheet } from '../frames/Sheet';
import { space, TOUCH } from '../theme/look';

import { AppButton } from './AppButton';
import { Cell } from './DateSheet';
import { atTime } from './calendar';

const HOURS = Array.from({ length: 12 }, (_, hour) => hour + 1);
const MINUTES = Array.from({ length: 60 }, (_, minute) => minute);
const HALVES = ['AM', 'PM'] as const;
const names = { AM: text('AM'), PM: text('PM') };

type Props = { title?: string; start: Date; onConfirm: (date: Date) => void; onCancel: () => void };

/** Picks a time on the 12-hour clock. */
export function TimeSheet({ title, start, onConfirm, onCancel }: Props) {
  const { t } = useLanguage();
  const [date, setDate] = useState(start);
  const hour = date.getHours() % 12 || 12;
  const minute = date.getMinutes();
  const half = date.getHours() < 12 ? 'AM' : 'PM';
  return (
    <Sheet ownScroll title={title || t('Choose a time')} onClose={onCancel}>
      <View style={styles.columns}>
        <Column
          values={HOURS}
          chosen={hour}
          nameOf={(value) => t('{{count}} o’clock', { count: value })}
          onPick={(value) => setDate(atTime(date, value, minute, half))}
        />
        <Column
          values={MINUTES}
          chosen={minute}
          nameOf={(value) => t('{{count}} minutes', { count: value })}
          onPick={(value) => setDate(atTime(date, hour, value, half))}
        />
        <View style={styles.column}>
          {HALVES.map((value) => (
            <View key={value} style={styles.row}>
              <Cell
                text={t(names[value])}
                chosen={value === half}
                onPress={() => setDate(atTime(date, hour, minute, value))}
              />
            </View>
          ))}
        </View>
      </View>
      <View style={styles.buttons}>
        <AppButton kind="quiet" title={t('Cancel')} onPress={onCancel} style={styles.button} />
        <AppButton title={t('OK')} onPress={() => onConfirm(date)} style={styles.button} />
      </View>
    </Sheet>
  );
}

type ColumnProps = {
  values: number[];
  chosen: number;
  nameOf: (value: number) => string;
  onPick: (value: number) => void;
};

function Column({ values, chosen, nameOf, onPick }: ColumnProps) {
  const [first] = useState(() => Math.max(0, values.indexOf(chosen) - 2));
  return (
    <FlatList
      data={values}
      extraData={chosen}
      keyExtractor={String}
      getItemLayout={(_, row) => ({ length: TOUCH, offset: TOUCH * row, index: row })}
      initialScrollIndex={first}
      showsVerticalScrollIndicator={false}
      style={styles.column}
      renderItem={({ item }) => (
        <View style={styles.row}>
          <Cell
            text={String(item).padStart(2, '0')}
            name={nameOf(item)}
            chosen={item === chosen}
            onPress={() => onPick(item)}
          />
        </View>
      )}
    />
  );
}

const styles = StyleSheet.create({
  columns: { flexDirection: 'row', gap: space.m, height: TOUCH * 5, paddingHorizontal: space.l },
  column: { flex: 1 },
  row: { flexDirection: 'row' },
  buttons: { flexDirection: 'row', gap: space.m, paddingHorizontal: space.l, paddingTop: space.m },
  button: { flex: 1 },
});
