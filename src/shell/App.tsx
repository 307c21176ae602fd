import { useLinkingURL } from 'expo-linking';
import type { ComponentType } from 'react';
import { Text, View } from 'react-native';

import { useLanguage } from '@/base/texts';

export function App() {
  const { t } = useLanguage();
  const address = useLinkingURL();
  if (__DEV__ && address?.endsWith('/gallery')) {
    // Required here, so that a production bundle does not carry it.
    const { Gallery } = require('./gallery/Gallery') as { Gallery: ComponentType };
    return <Gallery />;
  }
  return (
    <View>
      <Text>{t('Save')}</Text>
    </View>
  );
}
