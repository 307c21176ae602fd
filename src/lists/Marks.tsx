import { StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppText } from '@/components/theme/AppText';
import { Icon } from '@/components/theme/Icon';
import { radius, space, tone } from '@/components/theme/look';

import type { ListedRecord } from './declaration';

/** Says that a record is on this phone alone, and why, where the server refused it. */
export function Marks({ record: { sync_status, refusal } }: { record: ListedRecord }) {
  const { t } = useLanguage();
  if (sync_status !== 0) return null;
  return (
    <View style={styles.mark}>
      <Icon name="upload-cloud" size={16} color={refusal ? tone.wrong : tone.waiting} />
      <AppText
        preset="PARAGRAPH_2M_12"
        style={[styles.text, !!refusal && styles.refused]}
        tx={refusal ?? t('Not sent yet')}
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
