import { useCallback, useState } from 'react';
import { Image, StyleSheet, View, type ImageSourcePropType } from 'react-native';

import { tone } from '../theme/look';
import { rfv } from '../theme/sizing';

type Props = {
  /** The address of the person's photo. */
  photo?: string | null;
  /** Shown while there is no photo, or it cannot be fetched. */
  placeholder: ImageSourcePropType;
  badge?: ImageSourcePropType | null;
};

/** A person's round photo with her badge over its lower right. */
export function Portrait({ photo, placeholder, badge }: Props) {
  const [failed, setFailed] = useState<Props['photo']>();
  // The browser's image loads anew whenever this function changes.
  const onError = useCallback(() => setFailed(photo), [photo]);
  return (
    <View>
      <Image
        source={photo && photo !== failed ? { uri: photo } : placeholder}
        onError={onError}
        style={styles.photo}
      />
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
