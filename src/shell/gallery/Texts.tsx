import { StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppText, textPresets, type TextPreset } from '@/components/theme/AppText';
import { WebLink } from '@/components/theme/WebLink';
import { COLORS } from '@/components/theme/palette';

export function Texts() {
  const { language } = useLanguage();
  return (
    <>
      {(Object.keys(textPresets) as TextPreset[]).map((preset) => (
        <View key={preset} style={styles.row}>
          <AppText preset="PARAGRAPH_2R_12" color="gray" tx={preset} />
          <AppText
            preset={preset}
            color="text"
            tx={language === 'hi' ? 'गर्भवती हूँ, टीकाकरण र्कि ॐ' : 'Pregnant, immunised'}
          />
        </View>
      ))}
      <WebLink
        text={language === 'hi' ? 'आज का कार्यक्रम' : 'Event of the day'}
        address="https://example.org"
      />
      <View style={styles.colours}>
        {Object.entries(COLORS).map(([name, color]) => (
          <View key={name} style={[styles.colour, { backgroundColor: color }]} accessibilityLabel={name} />
        ))}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  row: { backgroundColor: 'white', marginBottom: 8, overflow: 'hidden' },
  colours: { flexDirection: 'row', flexWrap: 'wrap', gap: 4 },
  colour: { width: 40, height: 40, borderRadius: 6 },
});
