import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';

import { AppButton } from '../fields/AppButton';
import { AppText } from '../theme/AppText';
import { radius, space, tone } from '../theme/look';

/** Says that something is on its way from the server, or why it did not come. */
export function AnswerLine({ problem, onRetry }: { problem?: string; onRetry: () => void }) {
  const { t } = useLanguage();
  return (
    <View style={styles.line} role={problem ? 'alert' : 'status'}>
      {problem ? null : <ActivityIndicator color={tone.waiting} aria-hidden />}
      <AppText preset="PARAGRAPH_2M_14" style={styles.text} tx={problem ?? t('Loading from the server…')} />
      {problem ? <AppButton title={t('Try again')} kind="quiet" onPress={onRetry} /> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  line: {
    width: '100%',
    flexDirection: 'row',
    // Under a field of half the width the button finds no room beside the text.
    flexWrap: 'wrap',
    alignItems: 'center',
    padding: space.s,
    gap: space.s,
    backgroundColor: tone.waitingSoft,
    borderRadius: radius.m,
  },
  text: { flexGrow: 1, flexShrink: 1, flexBasis: 90, color: tone.waiting },
});
