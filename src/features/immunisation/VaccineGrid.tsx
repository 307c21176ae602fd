import { FlashList } from '@shopify/flash-list';
import { memo, startTransition, useCallback, useMemo, useState } from 'react';
import { Animated, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { text, useLanguage } from '@/base/texts';
import { Tooltip } from '@/components/frames/Tooltip';
import { Icon } from '@/components/theme/Icon';
import { rowText, space, tone, TOUCH } from '@/components/theme/look';
import { FONT_SIZE } from '@/components/theme/palette';
import { RowHolder } from '@/lists/RowHolder';
import { followSideways } from '@/lists/sideways';

import { cellOf, groupedChildData, headingsOf, type RowGroups } from './groups';
import type { Vaccine } from './vaccination';
import { nameOfRange, nameOfVaccine } from './wording';

export const LIGHT_GREEN = '#9edb79';

const colours = StyleSheet.create({
  done: { backgroundColor: LIGHT_GREEN },
  due: { backgroundColor: 'green' },
  notEligible: { backgroundColor: '#d7e1e2' },
});

const looks = {
  done: { icon: 'check-square', name: text('Vaccine done') },
  due: { icon: 'square', name: text('Add vaccine') },
  notEligible: { icon: 'square', name: text('Not Eligible') },
} as const;

// The columns' shares of the screen's width. In narrower ones, names break in the middle of a word.
const NAME = 0.24;
const CELL = 0.2;
const COLUMNS_IN_VIEW = Math.ceil((1 - NAME) / CELL);

type Child = ReturnType<typeof groupedChildData>[number];

interface Layout {
  vaccines: readonly Vaccine[];
  cell: { width: number };
  /** The first column moves against the scroll, so that it stays in view. */
  name: { width: number; transform: { translateX: Animated.Value }[] };
}

interface RowProps {
  child: Child;
  layout: Layout;
}

const Cell = memo(function Cell({ child, layout, vaccine }: RowProps & { vaccine: Vaccine }) {
  const { t } = useLanguage();
  const state = cellOf(child, vaccine);
  if (!state) return <View style={[styles.cell, layout.cell]} />;
  const { icon, name } = looks[state];
  return (
    <View
      role="img"
      aria-label={`${child.title}, ${nameOfVaccine(vaccine)}: ${t(name)}`}
      style={[styles.cell, layout.cell, colours[state]]}
    >
      <Tooltip title={t(name)} style={styles.icon}>
        <Icon name={icon} size={24} color="black" />
      </Tooltip>
    </View>
  );
});

const GridRow = memo(function GridRow({ child, layout, columns }: RowProps & { columns: number }) {
  return (
    <View style={styles.row}>
      <Animated.View style={[styles.name, layout.name]}>
        <Text style={rowText}>{child.title}</Text>
        <Text style={styles.small}>{child.id}</Text>
      </Animated.View>
      {layout.vaccines.slice(0, columns).map((vaccine) => (
        <Cell key={vaccine.vaccineId} child={child} layout={layout} vaccine={vaccine} />
      ))}
    </View>
  );
});

const keyOf = ({ id }: Child) => String(id);

// Each row has many cells, so that only a screenful of rows is drawn at first.
const firstDrawing = { initialDrawBatchSize: 6 };

/** Children by vaccines. Only the rows in view are drawn, and of those the columns in view first. */
export function VaccineGrid({ overview }: { overview: RowGroups }) {
  const { t } = useLanguage();
  const { width } = useWindowDimensions();
  const [scrolled] = useState(() => new Animated.Value(0));
  const follow = useMemo(() => followSideways(scrolled), [scrolled]);
  const children = useMemo(() => groupedChildData(overview), [overview]);
  const ranges = useMemo(() => headingsOf(overview), [overview]);
  const layout = useMemo(
    (): Layout => ({
      vaccines: ranges.flatMap(({ data }) => data),
      cell: { width: width * CELL },
      name: { width: width * NAME, transform: [{ translateX: scrolled }] },
    }),
    [ranges, width, scrolled],
  );
  const [columns, setColumns] = useState(COLUMNS_IN_VIEW);
  const drawRow = useCallback(
    ({ item }: { item: Child }) => <GridRow child={item} layout={layout} columns={columns} />,
    [layout, columns],
  );

  return (
    <Animated.ScrollView
      horizontal
      persistentScrollbar
      onScroll={follow}
      scrollEventThrottle={16}
      style={styles.grid}
    >
      <View style={{ width: layout.name.width + layout.vaccines.length * layout.cell.width }}>
        <View style={[styles.row, styles.head]}>
          <Animated.View style={[styles.name, styles.head, layout.name]}>
            <Text style={styles.title}>{t('Child Name')}</Text>
          </Animated.View>
          {ranges.map(({ title, data }) => (
            <View key={title} style={{ width: data.length * layout.cell.width }}>
              <Text style={[styles.cell, styles.title]}>{nameOfRange(title)}</Text>
              <View style={[styles.row, styles.grid]}>
                {data.map((vaccine) => (
                  <Text
                    key={vaccine.vaccineId}
                    style={[styles.cell, styles.small, styles.vaccine, layout.cell]}
                  >
                    {nameOfVaccine(vaccine)}
                  </Text>
                ))}
              </View>
            </View>
          ))}
        </View>
        <FlashList
          data={children}
          keyExtractor={keyOf}
          renderItem={drawRow}
          CellRendererComponent={RowHolder}
          drawDistance={TOUCH * 2}
          overrideProps={firstDrawing}
          onLoad={() => startTransition(() => setColumns(Infinity))}
        />
      </View>
    </Animated.ScrollView>
  );
}

const lined = { borderRightWidth: 1, borderBottomWidth: 1, borderColor: tone.hairline } as const;

const styles = StyleSheet.create({
  grid: { flexGrow: 1, flexShrink: 1 },
  row: { flexDirection: 'row' },
  head: { backgroundColor: tone.mainSoft },
  name: {
    ...lined,
    zIndex: 1,
    justifyContent: 'center',
    paddingHorizontal: space.xs,
    backgroundColor: tone.surface,
  },
  cell: lined,
  icon: { flexGrow: 1, alignItems: 'center' },
  title: { ...rowText, fontSize: FONT_SIZE.small, fontWeight: '700', textAlign: 'center' },
  small: { ...rowText, fontSize: FONT_SIZE.small },
  vaccine: { textAlign: 'center' },
});
