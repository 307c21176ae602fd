import { StyleSheet, Text, View } from 'react-native';

import { useLanguage } from '@/base/texts';

import { AppText } from '../theme/AppText';
import { rowText, space, tone } from '../theme/look';

type Value = string | number | null | undefined;

export interface FactsProps {
  title?: string;
  /** Each label is an English wording, marked with `text()`. */
  lines: readonly (readonly [label: string, value: Value])[];
}

/** What a record says, line by line, for reading in a pop-up or within a form. */
export function Facts({ title, lines }: FactsProps) {
  const { t } = useLanguage();
  return (
    <View style={styles.facts}>
      {title ? <AppText preset="HEADING_B_16" color="black" role="heading" tx={t(title)} /> : null}
      {lines.map(([label, value]) => (
        <Text key={label} style={styles.label}>
          {`${t(label)} : `}
          <Text style={styles.value}>{value}</Text>
        </Text>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  facts: { width: '100%', gap: space.xs },
  label: { ...rowText, color: tone.inkSoft },
  value: { ...rowText, fontWeight: '500' },
});
