import { SafeAreaView } from 'react-native-safe-area-context';

import { AppText } from '@/components/theme/AppText';

/** Placeholder for a sign-in by PIN. No route leads here. */
export const PinScreen = () => (
  <SafeAreaView>
    <AppText tx="testhghfhfhj" />
  </SafeAreaView>
);
