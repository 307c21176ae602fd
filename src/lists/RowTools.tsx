// Buttons and tick box of a row. They stand under it: the last column of a wide table is out of sight.
import { createContext, use, useMemo, useState } from 'react';
import { Pressable, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { TickBox } from '@/components/fields/TickBox';
import { Icon, type IconName } from '@/components/theme/Icon';
import { radius, space, tone, TOUCH } from '@/components/theme/look';
import { FONT_SIZE, FONTS } from '@/components/theme/palette';

import { Staying } from './Staying';
import type { ListedRecord, ListSituation } from './declaration';

export interface RowAction<Row> {
  icon: IconName;
  /** An English wording, marked with `text()`. */
  name: string;
  show?(record: Row, at: ListSituation): boolean;
  /** `waiting` is the correction of the record that waits to be sent: only a button `besides` is told of it. */
  press(this: void, record: Row, waiting?: object): void;
  /**
   * The button does something else than to open the record in its form, as "Follow-up" or "Download NDD". While a
   * correction of the record waits, any other button opens that; this one still does its own.
   */
  besides?: true;
}

export interface Selection<Row> {
  /** The ticked rows, as the list has them now: one that has left the list is ticked no more. */
  chosen: readonly Row[];
  has(record: Row): boolean;
  set(records: readonly Row[], ticked: boolean): void;
  clear(): void;
}

/**
 * Tick boxes for the rows of a list: hand it to the `RecordList` as `selection`. `keyOf` tells a row from the others,
 * where neither `rowKey` nor `id` does.
 */
export function useSelection<Row extends ListedRecord>(
  records: readonly Row[],
  keyOf: (record: Row) => unknown = ({ id, rowKey }) => rowKey ?? id,
): Selection<Row> {
  const [keys, setKeys] = useState<ReadonlySet<unknown>>(new Set());
  const has = (record: Row) => keys.has(keyOf(record));
  return {
    chosen: records.filter(has),
    has,
    set: (some, ticked) =>
      setKeys((before) => {
        const now = new Set(before);
        for (const record of some) now[ticked ? 'add' : 'delete'](keyOf(record));
        return now;
      }),
    clear: () => setKeys(new Set()),
  };
}

interface Tools {
  actions?: readonly RowAction<ListedRecord>[];
  selection?: Selection<ListedRecord>;
}
export const ToolsContext = createContext<Tools>({});

export const useTools = <Row extends ListedRecord>(
  actions?: readonly RowAction<Row>[],
  selection?: Selection<Row>,
): Tools => useMemo(() => ({ actions, selection }), [actions, selection]);

interface Props {
  record: ListedRecord;
  place: number;
  at: ListSituation;
  onCard?: boolean;
}

export function RowTools({ record, place, at, onCard }: Props) {
  const { actions = [], selection } = use(ToolsContext);
  const { t } = useLanguage();
  const { width } = useWindowDimensions();
  const offered = actions.filter((action) => action.show?.(record, at) ?? true);
  if (offered.length === 0 && !selection) return null;
  return (
    <View style={onCard ? styles.card : place % 2 === 1 ? styles.odd : styles.even}>
      <Staying style={[styles.tools, { maxWidth: width }]}>
        {selection ? (
          <TickBox
            label={t('Select')}
            checked={selection.has(record)}
            onChange={(ticked) => selection.set([record], ticked)}
            style={styles.tick}
          />
        ) : null}
        {offered.map((action) => (
          <Pressable
            key={action.name}
            role="button"
            onPress={() => action.press(record)}
            style={styles.action}
          >
            <Icon name={action.icon} size={18} color={tone.mainDark} />
            <Text style={styles.name}>{t(action.name)}</Text>
          </Pressable>
        ))}
      </Staying>
    </View>
  );
}

/** Ticks the rows that are shown, and no others. */
export function SelectAll<Row>({ selection, shown }: { selection: Selection<Row>; shown: readonly Row[] }) {
  const { t } = useLanguage();
  if (shown.length === 0) return null;
  return (
    <TickBox
      label={`${t('Select all')} (${selection.chosen.length})`}
      checked={shown.every(selection.has)}
      onChange={(ticked) => selection.set(shown, ticked)}
      style={styles.all}
    />
  );
}

const styles = StyleSheet.create({
  even: { backgroundColor: tone.surface },
  odd: { backgroundColor: tone.ground },
  // Joins the card above it.
  card: {
    marginTop: -space.s - radius.m,
    marginBottom: space.s,
    backgroundColor: tone.surface,
    borderWidth: 1,
    borderTopWidth: 0,
    borderColor: tone.hairline,
    borderBottomLeftRadius: radius.m,
    borderBottomRightRadius: radius.m,
  },
  tools: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s, padding: space.s, paddingTop: 0 },
  tick: { marginTop: 0 },
  all: { margin: space.xs, marginTop: space.xs },
  action: {
    minHeight: TOUCH,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: space.m,
    gap: space.xs,
    borderWidth: 1,
    borderColor: tone.mainDark,
    borderRadius: radius.m,
  },
  name: {
    color: tone.mainDark,
    fontFamily: FONTS.primaryFont,
    fontSize: FONT_SIZE.small_medium,
    fontWeight: 'bold',
  },
});
