import { Image, StyleSheet, View, type ImageSourcePropType } from 'react-native';

import { tone } from '../theme/look';
import { rfv } from '../theme/sizing';

type Props = {
  /** The address of the person's photo. */
  photo?: string | null;
  /** Shown while there is no photo. */
  placeholder: ImageSourcePropType;
  badge?: ImageSourcePropType | null;
};

/** A person's round photo with her badge over its lower right. */
export function Portrait({ photo, placeholder, badge }: Props) {
  return (
    <View>
      <Image source={photo ? { uri: photo } : placeholder} style={styles.photo} />
      {badge ? <Image source={badge} style={styles.badge} /> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  photo: { width: rfv(100), height: rfv(100), borderRadius: rfv(50), backgroundColor: tone.locked },
  badge: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    width: rfv(40),
    height: rfv(40),
    borderRadius: rfv(20),
  },
});
