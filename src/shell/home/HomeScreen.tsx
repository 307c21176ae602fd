import { StyleSheet, View } from 'react-native';

import { AppText } from '@/components/theme/AppText';
import { space } from '@/components/theme/look';
import { useAppSelector } from '@/state';

export function HomeScreen() {
  const name = useAppSelector(({ auth }) => auth.loginData?.name);
  return (
    <View style={styles.page}>
      <AppText preset="HEADING_2M_20" color="text" tx={name} />
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, padding: space.l } });
