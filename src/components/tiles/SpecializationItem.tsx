import { memo, useId } from 'react';
import { Image, Pressable, StyleSheet, View, type ImageSourcePropType } from 'react-native';

import { AppText } from '../theme/AppText';
import { describedBy } from '../theme/describedBy';
import { radius, space, tone } from '../theme/look';
import { rfv } from '../theme/sizing';

type Props = {
  id: number;
  title: string;
  imagePath: ImageSourcePropType;
  /** `card`: two of them share a row; `bar`: one fills it. */
  look: 'card' | 'bar';
  /** The number of records. Zero and unknown look the same. */
  count?: number;
  onPress: (id: number) => void;
};

/** A tile that opens a form. */
export const SpecializationItem = memo(function SpecializationItem({
  id,
  title,
  imagePath,
  look,
  count,
  onPress,
}: Props) {
  const isCard = look === 'card';
  const numberId = useId();
  const number = count ? <AppText id={numberId} style={styles.count} tx={String(count)} /> : null;
  return (
    <Pressable
      onPress={() => onPress(id)}
      testID={`${look}-${id}`}
      accessibilityRole="button"
      accessibilityLabel={title}
      accessibilityValue={count ? { text: String(count) } : undefined}
      {...describedBy(count ? numberId : undefined)}
      android_ripple={{ color: '#00000018' }}
      style={({ pressed }) => [styles.tile, styles[look], pressed && styles.pressed]}
    >
      {isCard ? (
        <View style={styles.top}>
          <Image source={imagePath} style={styles.picture} />
          {number}
        </View>
      ) : (
        <View style={styles.circle}>
          <Image source={imagePath} style={styles.icon} />
        </View>
      )}
      <AppText color={isCard ? 'text' : 'white'} style={styles.title} tx={title} />
    </Pressable>
  );
});

const styles = StyleSheet.create({
  tile: { overflow: 'hidden' },
  card: {
    flex: 1,
    gap: space.s,
    padding: space.m,
    backgroundColor: tone.surface,
    borderWidth: 1,
    borderColor: tone.hairline,
    borderRadius: radius.m,
  },
  bar: {
    width: '90%',
    minHeight: rfv(60),
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.s,
    paddingVertical: space.xs,
    backgroundColor: tone.main,
    borderRadius: radius.round,
  },
  pressed: { opacity: 0.75 },
  top: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  picture: { width: rfv(48), height: rfv(48) },
  circle: {
    width: rfv(47),
    height: rfv(47),
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: tone.surface,
    borderRadius: radius.round,
  },
  icon: { width: rfv(35), height: rfv(35) },
  title: { flexShrink: 1, fontSize: rfv(16), fontWeight: 'bold' },
  count: { color: tone.mainDark, fontSize: rfv(22), fontWeight: 'bold' },
});
