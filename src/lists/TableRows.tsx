import { createContext, memo, use, useMemo, useRef, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { Tooltip } from '@/components/frames/Tooltip';
import { Icon } from '@/components/theme/Icon';
import { radius, rowText, space, tone, TOUCH } from '@/components/theme/look';
import { FONT_SIZE, FONTS } from '@/components/theme/palette';
import { rfv } from '@/components/theme/sizing';

import { Marks } from './Marks';
import { Rows, type RowProps, type RowsProps } from './Rows';
import type { ListedRecord } from './declaration';
import { isWarning } from './texts';

// As wide as "5000" on a phone and on a tablet, whose letters are larger.
const NUMBER_WIDTH = Math.max(44, rfv(44));
const ARROW_WIDTH = rfv(40);
const SHARE = 0.28;

/** The style of each column. */
const CellContext = createContext<readonly object[]>([]);
const UnnumberedContext = createContext(false);

/** A table whose head stays while its rows scroll, and which scrolls sideways as a whole. */
export function TableRows<Row extends ListedRecord>(props: RowsProps<Row>) {
  const { columns, onPress, unnumbered = false } = props;
  const number = unnumbered ? 0 : NUMBER_WIDTH;
  const scroll = useRef<ScrollView>(null);
  const [isAtEnd, setAtEnd] = useState(false);
  const arrow = onPress && !columns.some(({ icon }) => icon) ? ARROW_WIDTH : 0;
  const { t } = useLanguage();
  const screen = useWindowDimensions().width;
  const { cells, whole } = useMemo(() => {
    const wished = columns.map(({ width = SHARE }) => width * screen);
    const sum = wished.reduce((all, width) => all + width, 0);
    const stretch = Math.max(1, (screen - number - arrow) / sum);
    return {
      // Registered once, not made anew for each cell.
      cells: wished.map((width) => StyleSheet.create({ cell: { ...cell, width: width * stretch } }).cell),
      whole: sum * stretch + number + arrow,
    };
  }, [columns, screen, number, arrow]);

  return (
    <View style={styles.screen}>
      <ScrollView
        ref={scroll}
        horizontal
        persistentScrollbar
        keyboardShouldPersistTaps="handled"
        scrollEventThrottle={100}
        onScroll={({ nativeEvent }) => setAtEnd(nativeEvent.contentOffset.x + screen >= whole - space.m)}
        style={styles.screen}
      >
        <View style={{ width: whole }}>
          {/* A screen reader hears the titles in each row. */}
          <View style={styles.head}>
            {unnumbered ? null : <Text style={[styles.number, styles.title]}>{t('S.No')}</Text>}
            {columns.map(({ title }, place) => (
              <Text key={title} style={[cells[place], styles.title]}>
                {t(title)}
              </Text>
            ))}
          </View>
          <CellContext value={cells}>
            <UnnumberedContext value={unnumbered}>
              <Rows {...props} Row={TableRow} />
            </UnnumberedContext>
          </CellContext>
        </View>
      </ScrollView>
      {whole > screen + 1 && !isAtEnd ? (
        <Pressable
          onPress={() => scroll.current?.scrollToEnd()}
          role="button"
          aria-label={t('More columns')}
          hitSlop={space.m}
          style={styles.more}
        >
          <Icon name="chevrons-right" size={18} color={tone.surface} />
        </Pressable>
      ) : null}
    </View>
  );
}

const TableRow = memo(function TableRow({ record, place, columns, texts, mark, onPress }: RowProps) {
  const { t } = useLanguage();
  const { width } = useWindowDimensions();
  const cells = use(CellContext);
  const unnumbered = use(UnnumberedContext);
  const cellAt = (style: object, at: number) => {
    const column = columns[at]!;
    const { press, icon, tooltip = column.title } = column;
    if (icon) {
      return (
        <Tooltip key={at} title={t(tooltip)} onPress={() => onPress?.(record)} style={style}>
          <Icon name={icon(record)} color={tone.mainDark} />
        </Tooltip>
      );
    }
    return press && texts[at] && (column.canPress?.(record) ?? true) ? (
      <Text key={at} onPress={() => press(record)} role="button" style={[style, styles.button]}>
        {texts[at]}
      </Text>
    ) : (
      <Text key={at} style={isWarning(column, record) ? [style, styles.warning] : style}>
        {texts[at]}
      </Text>
    );
  };
  const spoken = [
    ...columns.map(({ title }, at) => texts[at] && `${t(title)} ${texts[at]}`),
    record.sync_status === 0 ? (record.refusal ?? t('Not sent yet')) : mark,
  ];
  return (
    <Pressable
      onPress={() => onPress?.(record)}
      role={onPress ? 'button' : 'group'}
      aria-label={spoken.filter(Boolean).join(', ')}
      style={place % 2 === 1 ? styles.odd : styles.even}
    >
      <View style={styles.row}>
        {unnumbered ? null : <Text style={styles.number}>{place + 1}</Text>}
        {cells.map(cellAt)}
        {onPress && !columns.some(({ icon }) => icon) ? (
          <Text style={styles.arrow} aria-hidden>
            ›
          </Text>
        ) : null}
      </View>
      <View style={{ maxWidth: width - space.l }}>
        <Marks record={record} mark={mark} />
      </View>
    </Pressable>
  );
});

const cell = { ...rowText, paddingVertical: space.xs, paddingHorizontal: space.xs } as const;
const row = { flexDirection: 'row', alignItems: 'center', minHeight: TOUCH } as const;

const styles = StyleSheet.create({
  screen: { flex: 1 },
  head: { ...row, backgroundColor: tone.mainSoft },
  title: { color: tone.ink, fontFamily: FONTS.primaryBoldFont, fontWeight: '700' },
  more: {
    position: 'absolute',
    top: 0,
    right: 0,
    width: 20,
    height: TOUCH,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: tone.mainDark,
    borderBottomLeftRadius: radius.m,
  },
  warning: { color: tone.wrong, fontWeight: 'bold' },
  row,
  even: { backgroundColor: tone.surface },
  odd: { backgroundColor: tone.ground },
  button: {
    paddingVertical: (TOUCH - rowText.lineHeight) / 2,
    color: tone.mainDark,
    fontWeight: 'bold',
    textDecorationLine: 'underline',
  },
  number: { ...cell, width: NUMBER_WIDTH },
  arrow: {
    ...cell,
    width: ARROW_WIDTH,
    color: tone.mainDark,
    fontSize: FONT_SIZE.large,
    textAlign: 'center',
  },
});
