import { StyleSheet, View } from 'react-native';

import { text, useLanguage } from '@/base/texts';
import { AppText } from '@/components/theme/AppText';
import { Icon } from '@/components/theme/Icon';
import { radius, space, tone } from '@/components/theme/look';

import type { ListedRecord } from './declaration';

interface Props {
  record: ListedRecord;
  /** What else is to be known of the record, as a rejection. */
  mark?: string;
  /** Whether the mark tells of an approval: it is green then. */
  isApproved?: boolean;
}

/** An English wording for a record that waits. */
export const waitsFor = ({ unanswered }: ListedRecord): string =>
  unanswered ? text('No answer from the server yet') : text('Not sent yet');

/** Says that a record is on this phone alone, or that it came back, and why. */
export function RecordMarks({ record, mark, isApproved = false }: Props) {
  const { sync_status, refusal } = record;
  const { t } = useLanguage();
  const isUnsent = sync_status === 0;
  const wrong = isUnsent ? refusal : isApproved ? undefined : mark;
  if (!isUnsent && !mark) return null;
  const words = wrong ?? [isUnsent && t(waitsFor(record)), mark].filter(Boolean).join('\n');
  const color = wrong ? tone.wrong : isApproved ? tone.mainDark : tone.waiting;
  const icon = isUnsent ? 'upload-cloud' : isApproved ? 'check-circle' : 'x-circle';
  return (
    <View style={[styles.mark, isApproved && styles.approved]}>
      <Icon name={icon} size={16} color={color} />
      <AppText preset="PARAGRAPH_2M_14" style={[styles.text, { color }]} tx={words} />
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
  approved: { backgroundColor: tone.mainSoft },
  text: { flexShrink: 1 },
});
