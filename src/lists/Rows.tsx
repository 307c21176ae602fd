import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { useCallback, useEffect, useMemo, useRef, type ComponentType } from 'react';
import { ActivityIndicator, Platform, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { rowText, space, tone } from '@/components/theme/look';
import { FONT_SIZE } from '@/components/theme/palette';

import { RowHolder } from './RowHolder';
import { RowTools } from './RowTools';
import { approvalMark, isApprovedSince, rejectionMark } from './chain';
import type { Column, ListedRecord, ListSituation } from './declaration';
import { keyOf, textsOf } from './texts';

export interface RowsProps<Row extends ListedRecord> {
  records: readonly Row[];
  columns: readonly Column<Row>[];
  at: ListSituation;
  /** Called at a tap on a row. Without this, the rows are only read. */
  onPress?: (record: Row) => void;
  /** Called at a tap on the arrow of a card, where that does something else than the card. */
  onArrow?: (record: Row) => void;
  /** The text in place of the rows when there are none. */
  emptyText?: string;
  loading?: boolean;
  /** Whether the records did not come, so that nobody knows if there are any. */
  failed?: boolean;
  onRefresh?: () => void;
  /** Tells the records of which the first is in view when the rows have come. */
  startsAt?: (record: Row) => boolean;
  unnumbered?: boolean;
}

/** What a row gets to draw one record. It is drawn in the middle of a scroll, so everything is worked out before. */
export interface RowProps {
  record: ListedRecord;
  place: number;
  columns: readonly Pick<
    Column<ListedRecord>,
    'title' | 'stays' | 'warns' | 'isSettled' | 'press' | 'canPress' | 'lines' | 'icon' | 'tooltip'
  >[];
  texts: readonly (string | undefined)[];
  mark?: string;
  /** Whether the mark tells of an approval: it is green then. */
  isApproved?: boolean;
  onPress?: (record: ListedRecord) => void;
  onArrow?: (record: ListedRecord) => void;
}

interface Props<Rec extends ListedRecord> extends RowsProps<Rec> {
  Row: ComponentType<RowProps>;
  padded?: boolean;
}

/** The records that are in sight, and a few more above and below them. */
export function Rows<Rec extends ListedRecord>({
  records,
  columns,
  at,
  onPress,
  onArrow,
  emptyText,
  loading = false,
  failed = false,
  onRefresh,
  startsAt,
  Row,
  padded,
}: Props<Rec>) {
  const texts = useMemo(() => textsOf(columns, at), [columns, at]);
  const drawRow = useCallback(
    ({ item, index }: { item: Rec; index: number }) => {
      const isApproved = isApprovedSince(item, at);
      const markOf = isApproved ? approvalMark : (columns.find(({ mark }) => mark)?.mark ?? rejectionMark);
      return (
        <>
          <Row
            record={item}
            place={index}
            columns={columns as RowProps['columns']}
            texts={texts(item)}
            mark={markOf(item, at)}
            isApproved={isApproved}
            onPress={onPress as RowProps['onPress']}
            onArrow={onArrow as RowProps['onArrow']}
          />
          <RowTools record={item} place={index} at={at} onCard={padded} />
        </>
      );
    },
    [Row, columns, at, texts, onPress, onArrow, padded],
  );
  const list = useRef<FlashListRef<Rec>>(null);
  const first = startsAt ? records.findIndex(startsAt) : -1;
  const hasStarted = useRef(false);
  useEffect(() => {
    if (first < 0 || hasStarted.current) return;
    hasStarted.current = true;
    void list.current?.scrollToIndex({ index: first, animated: false });
  }, [first]);
  /** A browser says 0 of a list that a record covers: back in front, the list would draw its first rows out of sight. */
  const drawWhereItStands = () => {
    const shown: HTMLElement | undefined = list.current?.getScrollableNode();
    if (shown?.scrollTop !== list.current?.getAbsoluteLastScrollOffset()) {
      shown?.dispatchEvent(new Event('scroll'));
    }
  };
  return (
    <FlashList
      ref={list}
      data={records}
      // A record that moves up has a new number: by itself the list would not draw it again.
      extraData={records}
      keyExtractor={keyOf}
      renderItem={drawRow}
      CellRendererComponent={RowHolder}
      overrideProps={firstDrawing}
      maintainVisibleContentPosition={fromTheTop}
      keyboardShouldPersistTaps="handled"
      refreshing={loading && records.length > 0}
      onRefresh={onRefresh}
      onLayout={Platform.OS === 'web' ? drawWhereItStands : undefined}
      contentContainerStyle={padded ? styles.padded : styles.list}
      ListEmptyComponent={loading || !failed ? <Empty loading={loading} text={emptyText} /> : null}
    />
  );
}

// The first drawing has a screenful: by itself the list begins with two rows and measures the screen after each two.
const firstDrawing = { initialDrawBatchSize: 10 };

// New records are added on top, where keeping the scroll position would hide them.
const fromTheTop = { disabled: true };

/** What stands in place of the rows while they are loading, or where there are none. */
function Empty({ loading, text }: { loading: boolean; text?: string }) {
  const { t } = useLanguage();
  // As wide as the screen, the text is in sight also where the table is wider.
  const { width } = useWindowDimensions();
  return (
    <View style={[styles.empty, { width }]}>
      {loading ? (
        <ActivityIndicator size="large" color={tone.main} />
      ) : (
        <Text style={styles.none}>{text ?? t('No Records Found')}</Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { paddingBottom: space.l },
  padded: { padding: space.s, paddingBottom: space.l },
  empty: { maxWidth: '100%', padding: space.xl },
  none: { ...rowText, fontSize: FONT_SIZE.medium, textAlign: 'center' },
});
