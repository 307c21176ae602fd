import { StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AppText } from '@/components/theme/AppText';
import { space } from '@/components/theme/look';
import { goHome } from '@/routes';

/** Stands where the drawer leads to a screen that is not built yet. */
export function NotReady() {
  const { t } = useLanguage();
  return (
    <View style={styles.page}>
      <AppText preset="HEADING_2R_20" color="text" style={styles.text}>
        {t('This part of the app is not ready yet')}
      </AppText>
      <AppButton title={t('Home')} icon="home" onPress={goHome} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, justifyContent: 'center', gap: space.xl, padding: space.xl },
  text: { textAlign: 'center' },
});
