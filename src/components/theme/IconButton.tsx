import { ActivityIndicator, Pressable, StyleSheet, type StyleProp, type ViewStyle } from 'react-native';

import { Icon, type IconName } from './Icon';
import { tone, TOUCH } from './look';

type Props = {
  icon: IconName;
  /** The label for screen readers. */
  name: string;
  onPress?: () => void;
  size?: number;
  color?: string;
  disabled?: boolean;
  busy?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** An icon button with a full-size touch target. */
export function IconButton({
  icon,
  name,
  onPress,
  size,
  color,
  disabled = false,
  busy = false,
  style,
}: Props) {
  return (
    <Pressable
      onPress={onPress}
      disabled={disabled || busy}
      accessibilityRole="button"
      accessibilityLabel={name}
      aria-disabled={disabled || busy}
      aria-busy={busy}
      android_ripple={{ color: tone.hairline, borderless: true }}
      style={[styles.button, disabled && styles.faint, style]}
    >
      {busy ? <ActivityIndicator color={tone.mainDark} /> : <Icon name={icon} size={size} color={color} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: { minWidth: TOUCH, minHeight: TOUCH, alignItems: 'center', justifyContent: 'center' },
  faint: { opacity: 0.3 },
});
