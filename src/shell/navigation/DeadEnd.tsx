import { StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AppText } from '@/components/theme/AppText';
import { space } from '@/components/theme/look';
import { goHome } from '@/routes';

/** Shown in place of a screen that cannot be shown: says why, and leads home. */
export function DeadEnd({ message, onHome = goHome }: { message: string; onHome?: () => void }) {
  const { t } = useLanguage();
  return (
    <View style={styles.page}>
      <AppText preset="HEADING_2R_20" color="text" style={styles.text}>
        {t(message)}
      </AppText>
      <AppButton title={t('Home')} icon="home" onPress={onHome} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, justifyContent: 'center', gap: space.xl, padding: space.xl },
  text: { textAlign: 'center' },
});
