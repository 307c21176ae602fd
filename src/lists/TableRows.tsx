import { createContext, memo, use, useCallback, useMemo, useRef, useState } from 'react';
import {
  Animated,
  Pressable,
  StyleSheet,
  Text,
  useWindowDimensions,
  View,
  type ScrollView,
  type TextProps,
} from 'react-native';

import { useLanguage } from '@/base/texts';
import { Tooltip } from '@/components/frames/Tooltip';
import { Icon } from '@/components/theme/Icon';
import { radius, rowText, space, tone, TOUCH } from '@/components/theme/look';
import { FONT_SIZE, FONTS } from '@/components/theme/palette';
import { rfv } from '@/components/theme/sizing';

import { RecordMarks, waitsFor } from './Marks';
import { Rows, type RowProps, type RowsProps } from './Rows';
import { EdgeContext, Staying, type Hold } from './Staying';
import type { ListedRecord } from './declaration';
import { followSideways, lastStop, nextStop, sidewaysOf, stopsOf } from './sideways';
import { isWarning } from './texts';

// The column of numbers is as wide as "5000", on a phone and on a tablet, whose letters are larger.
const NUMBER_WIDTH = Math.max(44, rfv(44));
const ARROW_WIDTH = rfv(40);
const SHARE = 0.28;

/** The style of each column. */
const CellContext = createContext<readonly object[]>([]);
/** What holds the columns that stay in view, by their place. */
const HoldContext = createContext<readonly (Hold | undefined)[]>([]);
const UnnumberedContext = createContext(false);

// Most tables are never scrolled sideways: until then nothing follows the scroll. The parts are the same ones before
// and after, or the first pixels would take away a button under her finger, and her press with it.
const atRest: Hold = { transform: [{ translateX: 0 }] };

/** A cell. With `hold` it lies over the cells that scroll away under it. */
function Cell({ hold, back, ...rest }: TextProps & { hold?: Hold; back?: object }) {
  if (!hold) return <Text {...rest} />;
  return (
    <Animated.View style={[styles.held, back, hold]}>
      <Text {...rest} />
    </Animated.View>
  );
}

/** Lets a part go with the others for this way, and then stay where it is. */
const holdAfter = (way: number, scrolled: Animated.Value): Hold => ({
  transform: [
    {
      translateX: scrolled.interpolate({
        inputRange: [way, way + 1],
        outputRange: [0, 1],
        extrapolateLeft: 'clamp',
      }),
    },
  ],
});

/** Each held column goes with the others until it reaches the left edge, or the one that is held before it. */
function holdsOf(
  columns: readonly { stays?: boolean }[],
  widths: readonly number[],
  number: number,
  scrolled: Animated.Value,
) {
  const isMarked = columns.some(({ stays }) => stays);
  let [left, held] = [number, 0];
  return columns.map(({ stays }, place): Hold | undefined => {
    const way = left - held;
    left += widths[place]!;
    if (isMarked ? !stays : place > 0) return undefined;
    held += widths[place]!;
    return holdAfter(way, scrolled);
  });
}

/** A table whose head stays while its rows scroll, and which scrolls sideways as a whole, but for what names a row. */
export function TableRows<Row extends ListedRecord>(props: RowsProps<Row>) {
  const { columns, onPress, unnumbered = false } = props;
  const number = unnumbered ? 0 : NUMBER_WIDTH;
  const scroll = useRef<ScrollView>(null);
  const [isAtEnd, setAtEnd] = useState(false);
  /** Where the table goes on, once it has moved. */
  const [next, setNext] = useState<number>();
  const [hasMoved, setMoved] = useState(false);
  const [scrolled] = useState(() => new Animated.Value(0));
  const arrow = onPress && !columns.some(({ icon }) => icon) ? ARROW_WIDTH : 0;
  const { t } = useLanguage();
  const screen = useWindowDimensions().width;
  const { cells, whole, stops, last, holds, edge } = useMemo(() => {
    const wished = columns.map(({ width = SHARE }) => width * screen);
    const sum = wished.reduce((all, width) => all + width, 0);
    const stretch = Math.max(1, (screen - number - arrow) / sum);
    const widths = wished.map((width) => width * stretch);
    const whole = sum * stretch + number + arrow;
    const holds = holdsOf(columns, widths, number, scrolled);
    const stops = stopsOf(widths, (place) => !!holds[place], number);
    return {
      // Each column's style is registered once, not made anew for each cell.
      cells: widths.map((width) => StyleSheet.create({ cell: { ...cell, width } }).cell),
      whole,
      stops,
      last: lastStop(stops, whole, screen),
      holds,
      edge: holdAfter(0, scrolled),
    };
  }, [columns, screen, number, arrow, scrolled]);
  const held = useMemo(() => (hasMoved ? holds : holds.map((hold) => hold && atRest)), [hasMoved, holds]);
  const moved = useCallback(
    (x: number) => {
      if (x > 0) setMoved(true);
      setNext(nextStop(stops, x, screen)?.at);
      setAtEnd(x + screen >= whole - space.m);
    },
    [screen, stops, whole],
  );
  const follow = useMemo(() => followSideways(scrolled, moved), [scrolled, moved]);
  const goOn = () => {
    const stop = hasMoved ? next : nextStop(stops, 0, screen)?.at;
    scroll.current?.scrollTo({ x: Math.min(stop ?? last, last) });
  };

  return (
    <View style={styles.screen}>
      <Animated.ScrollView
        ref={scroll}
        horizontal
        persistentScrollbar
        keyboardShouldPersistTaps="handled"
        scrollEventThrottle={16}
        onScroll={follow}
        onLayout={({ nativeEvent }) => {
          const x = sidewaysOf(scroll.current);
          const isCovered = nativeEvent.layout.width === 0;
          if (isCovered || x === undefined || !(x || hasMoved)) return;
          scrolled.setValue(x);
          moved(x);
        }}
        style={styles.screen}
      >
        <View style={{ width: Math.max(whole, last + screen) }}>
          {/* A screen reader hears the titles in each row. */}
          <View style={styles.head}>
            {unnumbered ? null : <Text style={[styles.number, styles.title]}>{t('S.No')}</Text>}
            {columns.map(({ title }, place) => (
              <Cell
                key={title}
                hold={held[place]}
                back={styles.headBack}
                style={[cells[place], styles.title]}
              >
                {t(title)}
              </Cell>
            ))}
          </View>
          <CellContext value={cells}>
            <UnnumberedContext value={unnumbered}>
              <HoldContext value={held}>
                <EdgeContext value={hasMoved ? edge : atRest}>
                  <Rows {...props} Row={TableRow} />
                </EdgeContext>
              </HoldContext>
            </UnnumberedContext>
          </CellContext>
        </View>
      </Animated.ScrollView>
      {whole > screen + 1 && !isAtEnd ? (
        <Pressable
          onPress={goOn}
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

const TableRow = memo(function TableRow({
  record,
  place,
  columns,
  texts,
  mark,
  isApproved,
  onPress,
}: RowProps) {
  const { t } = useLanguage();
  const { width } = useWindowDimensions();
  const cells = use(CellContext);
  const unnumbered = use(UnnumberedContext);
  const holds = use(HoldContext);
  const back = place % 2 === 1 ? styles.odd : styles.even;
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
      <Cell
        key={at}
        hold={holds[at]}
        back={back}
        onPress={() => press(record)}
        role="button"
        style={[style, styles.button]}
      >
        {texts[at]}
      </Cell>
    ) : (
      <Cell
        key={at}
        hold={holds[at]}
        back={back}
        numberOfLines={column.lines}
        style={isWarning(column, record) ? [style, styles.warning] : style}
      >
        {texts[at]}
      </Cell>
    );
  };
  const spoken = [
    ...columns.map(({ title }, at) => texts[at] && `${t(title)} ${texts[at]}`),
    record.sync_status === 0 ? (record.refusal ?? t(waitsFor(record))) : mark,
  ];
  return (
    <Pressable
      onPress={() => onPress?.(record)}
      role={onPress ? 'button' : 'group'}
      aria-label={spoken.filter(Boolean).join(', ')}
      style={back}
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
      <Staying style={{ maxWidth: width - space.l }}>
        <RecordMarks record={record} mark={mark} isApproved={isApproved} />
      </Staying>
    </Pressable>
  );
});

// A single line stands in the middle of its row, several begin where it would.
const cell = {
  ...rowText,
  paddingTop: (TOUCH - rowText.lineHeight) / 2,
  // Padding would show the line below the last one that a cell may have.
  marginBottom: space.xs,
  paddingHorizontal: space.xs,
} as const;
const row = { flexDirection: 'row', alignItems: 'flex-start', minHeight: TOUCH } as const;
const headBack = { backgroundColor: tone.mainSoft };

const styles = StyleSheet.create({
  screen: { flex: 1 },
  head: { ...row, ...headBack },
  headBack,
  held: { zIndex: 1, alignSelf: 'stretch' },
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
