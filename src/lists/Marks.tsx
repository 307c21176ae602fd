import { StyleSheet, View } from 'react-native';

import { text, useLanguage } from '@/base/texts';
import { AppText } from '@/components/theme/AppText';
import { Icon } from '@/components/theme/Icon';
import { radius, space, tone } from '@/components/theme/look';

import type { ListedRecord } from './declaration';

interface Props {
  record: ListedRecord;
  /** What else is to be known of it, as a rejection. */
  mark?: string;
}

/** An English wording for a record that waits. */
export const waitsFor = ({ unanswered }: ListedRecord): string =>
  unanswered ? text('Sent, no answer yet') : text('Not sent yet');

/** Says that a record is on this phone alone, or that it came back, and why. */
export function Marks({ record, mark }: Props) {
  const { sync_status, refusal } = record;
  const { t } = useLanguage();
  const isUnsent = sync_status === 0;
  const wrong = isUnsent ? refusal : mark;
  if (!isUnsent && !wrong) return null;
  const waiting = [t(waitsFor(record)), mark].filter(Boolean).join('\n');
  return (
    <View style={styles.mark}>
      <Icon
        name={isUnsent ? 'upload-cloud' : 'x-circle'}
        size={16}
        color={wrong ? tone.wrong : tone.waiting}
      />
      <AppText
        preset="PARAGRAPH_2M_14"
        style={[styles.text, !!wrong && styles.refused]}
        tx={wrong ?? waiting}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  mark: {
    alignSelf: 'flex-start',
    maxWidth: '100%',
    marginHorizontal: space.s,
    marginBottom: space.s,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: space.s,
    gap: space.xs,
    backgroundColor: tone.waitingSoft,
    borderRadius: radius.s,
  },
  text: { flexShrink: 1, color: tone.waiting },
  refused: { color: tone.wrong },
});
