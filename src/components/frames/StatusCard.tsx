import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { AppText } from '../theme/AppText';
import { Icon } from '../theme/Icon';
import { raisedCard, tone } from '../theme/look';
import { COLORS } from '../theme/palette';
import { rfv } from '../theme/sizing';

/** "0" before the first step, "YES" while one runs. Anything else counts as done. */
export type DownloadState = '0' | 'YES' | 'NO';

export type Sign = 'download-cloud' | 'spinner' | 'check';

export const signOf = (state: DownloadState): Sign =>
  state === '0' ? 'download-cloud' : state === 'YES' ? 'spinner' : 'check';

/** One line that says how far something has come, with a sign at its right. */
export function StatusCard({ words, sign }: { words: string; sign: Sign }) {
  return (
    <View style={styles.card}>
      <AppText preset="HEADING_B_14" color="black" style={styles.words} tx={words} />
      <View style={styles.sign}>
        {sign === 'spinner' ? (
          <ActivityIndicator size="small" color={COLORS.themeColor1} aria-hidden />
        ) : (
          <Icon name={sign} size={24} color={COLORS.green} />
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    ...raisedCard,
    flexDirection: 'row',
    minHeight: rfv(40),
    margin: rfv(10),
    borderWidth: 1,
    borderColor: tone.hairline,
  },
  words: { flex: 1, marginLeft: rfv(12) },
  sign: { marginRight: rfv(20) },
});
