import { Image, StyleSheet, View } from 'react-native';

import { AppText } from '@/components/theme/AppText';
import { Common, IconsImage, Specializations } from '@/components/theme/images';

export function Pictures() {
  return (
    <View style={styles.grid}>
      {Object.entries({ ...Common, ...IconsImage, ...Specializations }).map(([name, source]) => (
        <View key={name} style={styles.picture}>
          <Image source={source} style={styles.image} resizeMode="contain" />
          <AppText preset="PARAGRAPH_3R_10" color="gray" numberOfLines={1} tx={name} />
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  picture: { width: 72, alignItems: 'center' },
  image: { width: 56, height: 56 },
});
