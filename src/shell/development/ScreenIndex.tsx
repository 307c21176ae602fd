import { useState } from 'react';
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { SearchInput } from '@/components/fields/SearchInput';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import { AppText } from '@/components/theme/AppText';
import { space, tone, TOUCH } from '@/components/theme/look';
import { featureScreens, goHome, openScreen, sampleParams, type ScreenName } from '@/routes';

const open = async (name: ScreenName) => openScreen(name, (await sampleParams(name)) as never);

/** Opens every registered screen by its name: many are opened by no tile. */
export function ScreenIndex() {
  const { t } = useLanguage();
  const [typed, setTyped] = useState('');
  const names = featureScreens()
    .map(([name]) => name)
    .filter((name) => name !== 'ScreenIndex' && name.toLowerCase().includes(typed.trim().toLowerCase()))
    .sort();
  return (
    <View style={styles.screen}>
      <ScreenHeader title={t('All screens')} onBack={goHome} />
      <SearchInput value={typed} onChangeText={setTyped} style={styles.search} />
      <ScrollView keyboardShouldPersistTaps="handled">
        {names.map((name) => (
          <Pressable key={name} accessibilityRole="button" onPress={() => void open(name)} style={styles.row}>
            <AppText preset="PARAGRAPH_2M_14" color="text" tx={name} />
          </Pressable>
        ))}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: tone.surface },
  search: { margin: space.xs },
  row: { minHeight: TOUCH, justifyContent: 'center', paddingHorizontal: space.l },
});
