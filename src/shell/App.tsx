import { Text, View } from 'react-native';

import { useLanguage } from '@/base/texts';

export function App() {
  const { t } = useLanguage();
  return (
    <View>
      <Text>{t('Save')}</Text>
    </View>
  );
}
