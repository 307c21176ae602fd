import { useIsFocused, useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { isWebAddress } from '@/base/links';
import { settings } from '@/base/settings';
import { useLanguage } from '@/base/texts';
import { HeaderComponentNew } from '@/components/headers/HeaderComponent';
import { useRoleName } from '@/components/kit';
import { AppText } from '@/components/theme/AppText';
import { space, tone } from '@/components/theme/look';
import { WebPage } from '@/platform/WebPage';
import type { ScreenProps } from '@/routes';
import { useAppSelector } from '@/state';

/** A page of another service under a header that says who is signed in. */
function WebScreen({ address, talks }: { address: string; talks?: boolean }) {
  const { t } = useLanguage();
  const navigation = useNavigation();
  // The drawer keeps its screens when they are left.
  const isOpen = useIsFocused();
  const roleName = useRoleName();
  const user = useAppSelector(({ auth }) => auth.loginData);
  return (
    <View style={styles.page}>
      <HeaderComponentNew
        name="arrowleft"
        onPress={navigation.goBack}
        title={user?.name ?? ''}
        title1={user?.userCode ?? ''}
        title2={roleName ?? ''}
      />
      {isWebAddress(address) ? (
        isOpen && <WebPage address={address.trim()} talks={talks} />
      ) : (
        <AppText
          preset="PARAGRAPH_1M_16"
          color="text"
          style={styles.problem}
          tx={t('This page cannot be opened')}
        />
      )}
    </View>
  );
}

/** Where patients talk to a doctor. */
export const TeleconsultationScreen = () => <WebScreen address={settings.TELECONSULTATION_URL} talks />;

/** Where a family member gets a health account. */
export const AbhaScreen = ({ route }: ScreenProps<'AbhaScreen'>) => (
  <WebScreen address={route.params?.targetUrl ?? ''} />
);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: tone.surface },
  problem: { padding: space.xl, textAlign: 'center' },
});
