import { createContext, memo, use, useMemo } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { space, tone, TOUCH } from '@/components/theme/look';
import { FONT_SIZE, FONTS } from '@/components/theme/palette';
import { rfv } from '@/components/theme/sizing';

import { Marks } from './Marks';
import { Rows, rowText, type RowProps, type RowsProps } from './Rows';
import type { ListedRecord } from './declaration';

// As wide as "5000" on a phone and on a tablet, whose letters are larger.
const NUMBER_WIDTH = rfv(58);
const ARROW_WIDTH = rfv(40);
const SHARE = 0.28;

/** The style of each column. */
const CellContext = createContext<readonly object[]>([]);

/** A table whose head stays while its rows scroll, and which scrolls sideways as a whole. */
export function TableRows<Row extends ListedRecord>(props: RowsProps<Row>) {
  const { columns } = props;
  const { t } = useLanguage();
  const screen = useWindowDimensions().width;
  const { cells, whole } = useMemo(() => {
    const wished = columns.map(({ width = SHARE }) => width * screen);
    const sum = wished.reduce((all, width) => all + width, 0);
    const stretch = Math.max(1, (screen - NUMBER_WIDTH - ARROW_WIDTH) / sum);
    return {
      // Registered once, not made anew for each cell.
      cells: columns.map(({ warns }, place) => {
        const width = wished[place]! * stretch;
        return StyleSheet.create({ cell: { ...cell, width, ...(warns && { color: tone.wrong }) } }).cell;
      }),
      whole: sum * stretch + NUMBER_WIDTH + ARROW_WIDTH,
    };
  }, [columns, screen]);

  return (
    <ScrollView horizontal style={styles.screen}>
      <View style={{ width: whole }}>
        <View style={styles.head} role="row">
          <Text style={[styles.number, styles.title]}>{t('S.No')}</Text>
          {columns.map(({ title }, place) => (
            <Text key={title} style={[cells[place], styles.title]}>
              {t(title)}
            </Text>
          ))}
        </View>
        <CellContext value={cells}>
          <Rows {...props} Row={TableRow} />
        </CellContext>
      </View>
    </ScrollView>
  );
}

const TableRow = memo(function TableRow({ record, place, columns, texts, onPress }: RowProps) {
  const cells = use(CellContext);
  const cellAt = (style: object, column: number) => {
    const { press } = columns[column]!;
    return press && texts[column] ? (
      <Text key={column} onPress={() => press(record)} role="button" style={[style, styles.button]}>
        {texts[column]}
      </Text>
    ) : (
      <Text key={column} style={style}>
        {texts[column]}
      </Text>
    );
  };
  return (
    <Pressable
      onPress={() => onPress(record)}
      accessibilityRole="button"
      style={place % 2 === 1 ? styles.odd : styles.even}
    >
      <View style={styles.row}>
        <Text style={styles.number}>{place + 1}</Text>
        {cells.map(cellAt)}
        <Text style={styles.arrow} aria-hidden>
          ›
        </Text>
      </View>
      <Marks record={record} />
    </Pressable>
  );
});

const cell = { ...rowText, padding: space.s } as const;
const row = { flexDirection: 'row', alignItems: 'center', minHeight: TOUCH } as const;

const styles = StyleSheet.create({
  screen: { flex: 1 },
  head: { ...row, backgroundColor: tone.mainSoft },
  title: { color: tone.ink, fontFamily: FONTS.primaryBoldFont, fontWeight: '700' },
  row,
  even: { backgroundColor: tone.surface },
  odd: { backgroundColor: tone.ground },
  button: { color: tone.mainDark, fontWeight: 'bold', textDecorationLine: 'underline' },
  number: { ...cell, width: NUMBER_WIDTH },
  arrow: {
    ...cell,
    width: ARROW_WIDTH,
    color: tone.mainDark,
    fontSize: FONT_SIZE.large,
    textAlign: 'center',
  },
});
