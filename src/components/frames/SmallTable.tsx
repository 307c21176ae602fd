import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useLanguage } from '@/base/texts';

import { rowText, space, tone, TOUCH } from '../theme/look';

export interface SmallColumn<Row> {
  title: string;
  /** The column's share of the width; 1 unless told. */
  share?: number;
  cell: (row: Row) => ReactNode;
  colour?: (row: Row) => { backgroundColor: string; color: string } | undefined;
}

interface Props<Row> {
  columns: readonly SmallColumn<Row>[];
  rows: readonly Row[];
  /** What a press on a row does; nothing for a row that is only read. */
  pressOf?: (row: Row) => (() => void) | undefined;
  /** Makes each row a tick box. */
  isTicked?: (row: Row) => boolean;
  headless?: boolean;
}

/** A few columns that fit the screen, within a form or a pop-up that scrolls. */
export function SmallTable<Row>({ columns, rows, pressOf, isTicked, headless }: Props<Row>) {
  const { t } = useLanguage();
  const cellsOf = (row: Row) =>
    columns.map(({ title, share = 1, cell, colour }) => {
      const content = cell(row);
      const { backgroundColor, color = tone.ink } = colour?.(row) ?? {};
      return (
        <View key={title} style={[styles.cell, { flex: share, backgroundColor }]}>
          {typeof content === 'object' ? content : <Text style={[rowText, { color }]}>{content}</Text>}
        </View>
      );
    });
  return (
    <View style={styles.table}>
      {headless ? null : (
        <View style={[styles.row, styles.head]}>
          {columns.map(({ title, share = 1 }) => (
            <View key={title} style={[styles.cell, { flex: share }]}>
              <Text style={styles.title}>{t(title)}</Text>
            </View>
          ))}
        </View>
      )}
      {rows.map((row, place) => {
        const press = pressOf?.(row);
        const style = [styles.row, place % 2 === 1 && styles.odd];
        return press ? (
          <Pressable
            key={place}
            onPress={press}
            role={isTicked ? 'checkbox' : 'button'}
            aria-checked={isTicked?.(row)}
            style={style}
          >
            {cellsOf(row)}
          </Pressable>
        ) : (
          <View key={place} role="group" style={style}>
            {cellsOf(row)}
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  table: {
    width: '100%',
    marginTop: space.s,
    backgroundColor: tone.surface,
    borderWidth: 1,
    borderColor: tone.hairline,
  },
  row: { flexDirection: 'row', minHeight: TOUCH, borderBottomWidth: 1, borderColor: tone.hairline },
  head: { backgroundColor: tone.mainSoft },
  odd: { backgroundColor: tone.ground },
  cell: { justifyContent: 'center', paddingHorizontal: space.xs },
  title: { ...rowText, fontWeight: '700' },
});
