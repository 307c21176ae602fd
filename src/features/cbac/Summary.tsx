import { StyleSheet, View } from 'react-native';

import { text, useLanguage } from '@/base/texts';
import { AppText } from '@/components/theme/AppText';
import { space, tone } from '@/components/theme/look';
import { useFormHand } from '@/forms/useFormHand';

import { AT_RISK, partScore, totalScore, type Checklist, type ChecklistValues } from './checklist';

/** Advice for the worker, numbered where the server has numbered it. */
export function Counselling({ lines }: { lines: readonly { id?: number; counselling: string }[] }) {
  const { t } = useLanguage();
  return (
    <View style={styles.lines}>
      {lines.map(({ id, counselling }, place) => (
        <AppText
          key={place}
          preset="HEADING_B_14"
          style={id === undefined ? styles.guidance : styles.line}
          tx={id === undefined ? t(counselling) : `${id}.  ${t(counselling)}`}
        />
      ))}
    </View>
  );
}

const parts = [
  ['A', text('Part A (RISK ASSESSMENT) Score')],
  ['B', text('Part B (Early Detection) Score')],
  ['C', text('Part C (COPD) Score')],
  ['D', text('Part D (PHQ 2) Score')],
] as const;

export function ScoreSummary({ checklist }: { checklist: Checklist }) {
  const { t } = useLanguage();
  const { values } = useFormHand<ChecklistValues>();
  const total = totalScore(checklist, values);
  return (
    <View style={[styles.lines, styles.scores]}>
      {parts.map(([part, label]) => (
        <AppText
          key={part}
          preset="PARAGRAPH_2M_14"
          color="black"
          tx={`${t(label)} : ${partScore(checklist, values, part)}`}
        />
      ))}
      <AppText
        preset="HEADING_B_16"
        style={total >= AT_RISK ? styles.atRisk : styles.well}
        tx={`${t('Total Score (Part A + Part B + Part C + Part D)')} : ${total}`}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  lines: { width: '100%', marginVertical: space.s, gap: space.s },
  line: { color: tone.ink },
  guidance: { color: '#1747A6' },
  scores: { paddingTop: space.m, borderTopWidth: 1, borderTopColor: tone.hairline },
  atRisk: { color: tone.wrong },
  well: { color: tone.main },
});
