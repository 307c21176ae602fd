import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { useLanguage } from '@/base/texts';

import { rowText, space, tone, TOUCH } from '../theme/look';
import { rfv } from '../theme/sizing';

interface TableProps {
  columns: readonly (readonly [title: string, width: number])[];
  rows: readonly (readonly ReactNode[])[];
}

/** A few rows, which scroll sideways. It takes the height that they need, so it can stand among other things. */
export function WideTable({ columns, rows }: TableProps) {
  const { t } = useLanguage();
  const line = (cells: readonly ReactNode[], isHead = false) =>
    columns.map(([title, width], at) => (
      <View key={title} style={[styles.cell, { width: rfv(width) }]}>
        {typeof cells[at] === 'object' ? (
          cells[at]
        ) : (
          <Text style={isHead ? styles.title : rowText}>{cells[at]}</Text>
        )}
      </View>
    ));
  const titles = columns.map(([title]) => t(title));
  return (
    // The keys must reach what lies out of sight.
    <ScrollView horizontal persistentScrollbar tabIndex={0} style={styles.table}>
      <View>
        <View style={[styles.row, styles.head]}>{line(titles, true)}</View>
        {rows.map((cells, place) => (
          <View key={place} style={styles.row}>
            {line(cells)}
          </View>
        ))}
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  table: { width: '100%', flexGrow: 0 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: TOUCH,
    borderBottomWidth: 1,
    borderBottomColor: tone.hairline,
  },
  head: { backgroundColor: tone.mainSoft },
  cell: { padding: space.xs },
  title: { ...rowText, fontWeight: '700' },
});
