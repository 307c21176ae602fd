import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { radius, space, tone, TOUCH } from '@/components/theme/look';

import { Marks } from './Marks';
import { Rows, rowText, type RowProps, type RowsProps } from './Rows';
import type { ListedRecord } from './declaration';

/** Each record on a card of its own. */
export function CardRows<Row extends ListedRecord>(props: RowsProps<Row>) {
  return <Rows {...props} Row={Card} padded />;
}

const Card = memo(function Card({ record, columns, texts, onPress }: RowProps) {
  const { t } = useLanguage();
  return (
    <Pressable onPress={() => onPress(record)} accessibilityRole="button" style={styles.card}>
      <View style={styles.lines}>
        {columns.map(({ title, warns, press }, place) =>
          texts[place] === undefined ? null : press ? (
            <Text key={title} onPress={() => press(record)} role="button" style={styles.button}>
              {texts[place]}
            </Text>
          ) : (
            <Text key={title} style={warns ? styles.warning : styles.line}>
              {t(title)}
              {' : '}
              <Text style={warns ? styles.warning : styles.value}>{texts[place]}</Text>
            </Text>
          ),
        )}
        <Marks record={record} />
      </View>
      <Text style={styles.arrow} aria-hidden>
        ›
      </Text>
    </Pressable>
  );
});

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    marginBottom: space.s,
    padding: space.m,
    gap: space.s,
    backgroundColor: tone.surface,
    borderWidth: 1,
    borderColor: tone.hairline,
    borderRadius: radius.m,
  },
  lines: { flex: 1, gap: space.xs },
  line: { ...rowText, color: tone.inkSoft },
  value: { ...rowText, fontWeight: '500' },
  warning: { ...rowText, color: tone.wrong },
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
