import { useState, type ReactNode } from 'react';
import { Pressable, StyleSheet, type StyleProp, type ViewStyle } from 'react-native';

import { AppText } from '../theme/AppText';
import { radius, space, tone, TOUCH } from '../theme/look';

interface Props {
  title: string;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Names an icon while it is held or pointed at. A screen reader hears the row or button around it instead. */
export function Tooltip({ title, onPress, style, children }: Props) {
  const [isShown, setShown] = useState(false);
  return (
    <Pressable
      onPress={onPress}
      onLongPress={() => setShown(true)}
      onPressOut={() => setShown(false)}
      onHoverIn={() => setShown(true)}
      onHoverOut={() => setShown(false)}
      accessible={false}
      tabIndex={-1}
      style={[styles.place, style]}
    >
      {children}
      {isShown ? (
        <AppText preset="PARAGRAPH_2M_14" color="white" role="tooltip" style={styles.bubble} tx={title} />
      ) : null}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  place: { minHeight: TOUCH, justifyContent: 'center' },
  // Beside the icon, where her finger does not cover it.
  bubble: {
    position: 'absolute',
    right: '100%',
    minWidth: TOUCH + space.l,
    padding: space.xs,
    textAlign: 'center',
    backgroundColor: tone.ink,
    borderRadius: radius.s,
  },
});
