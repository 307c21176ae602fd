import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { radius, rowText, space, tone, TOUCH } from '@/components/theme/look';

import { RecordMarks } from './Marks';
import { Rows, type RowProps, type RowsProps } from './Rows';
import type { ListedRecord } from './declaration';
import { isWarning } from './texts';

/** Each record on a card of its own. */
export function CardRows<Row extends ListedRecord>(props: RowsProps<Row>) {
  return <Rows {...props} Row={Card} padded />;
}

const Card = memo(function Card({ record, columns, texts, mark, isApproved, onPress, onArrow }: RowProps) {
  const { t } = useLanguage();
  // Many cards have a line with the reason already: the mark does not repeat it.
  const isTold = !!mark && !isApproved && texts.some((line) => line && mark.endsWith(line));
  const arrow = (
    <Text style={styles.arrow} aria-hidden>
      ›
    </Text>
  );
  return (
    <View style={styles.card}>
      <Pressable onPress={() => onPress?.(record)} role={onPress && 'button'} style={styles.body}>
        <View style={styles.lines}>
          {columns.map((column, place) => {
            const { title, press } = column;
            const warns = isWarning(column, record);
            const status = column.isSettled && (column.isSettled(record) ? styles.settled : styles.waiting);
            return texts[place] === undefined ? null : press ? (
              <Text key={place} onPress={() => press(record)} role="button" style={styles.button}>
                {texts[place]}
              </Text>
            ) : (
              <Text key={place} style={warns ? styles.warning : styles.line}>
                {title ? `${t(title)} : ` : null}
                <Text style={[warns ? styles.warning : styles.value, status]}>{texts[place]}</Text>
              </Text>
            );
          })}
          <RecordMarks record={record} mark={isTold ? undefined : mark} isApproved={isApproved} />
        </View>
        {onPress && !onArrow ? arrow : null}
      </Pressable>
      {onArrow ? (
        <Pressable onPress={() => onArrow(record)} role="button" aria-label={t('Open')} style={styles.side}>
          {arrow}
        </Pressable>
      ) : null}
    </View>
  );
});

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    marginBottom: space.s,
    backgroundColor: tone.surface,
    borderWidth: 1,
    borderColor: tone.hairline,
    borderRadius: radius.m,
  },
  body: { flex: 1, flexDirection: 'row', alignItems: 'center', padding: space.m, gap: space.s },
  side: { width: TOUCH, alignItems: 'center', justifyContent: 'center' },
  lines: { flex: 1, gap: space.xs },
  line: { ...rowText, color: tone.inkSoft },
  value: { ...rowText, fontWeight: '500' },
  warning: { ...rowText, color: tone.wrong },
  settled: { color: tone.mainDark },
  waiting: { color: tone.waiting },
  button: {
    ...rowText,
    alignSelf: 'flex-start',
    marginTop: space.xs,
    paddingHorizontal: space.l,
    paddingVertical: (TOUCH - rowText.lineHeight) / 2,
    color: tone.mainDark,
    fontWeight: 'bold',
    borderWidth: 1,
    borderColor: tone.mainDark,
    borderRadius: radius.m,
  },
  arrow: { ...rowText, fontSize: 28, color: tone.mainDark },
});
