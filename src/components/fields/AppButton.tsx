import { ActivityIndicator, Pressable, StyleSheet, type StyleProp, type ViewStyle } from 'react-native';

import { AppText } from '../theme/AppText';
import { Icon, type IconName } from '../theme/Icon';
import { radius, space, tone, TOUCH } from '../theme/look';

type AppButtonProps = {
  title: string;
  onPress: () => void;
  /** `main`: the one thing to do on this screen; `quiet`: anything beside it; `wrong`: rejects or removes. */
  kind?: 'main' | 'quiet' | 'wrong';
  icon?: IconName;
  disabled?: boolean;
  /** Turns a wheel while a press is being dealt with, and takes no second press. */
  busy?: boolean;
  style?: StyleProp<ViewStyle>;
};

export function AppButton({
  title,
  onPress,
  kind = 'main',
  icon,
  disabled = false,
  busy = false,
  style,
}: AppButtonProps) {
  const color = disabled ? tone.inkSoft : kind === 'quiet' ? tone.mainDark : tone.surface;
  return (
    <Pressable
      onPress={onPress}
      disabled={disabled || busy}
      accessibilityRole="button"
      accessibilityLabel={title}
      aria-disabled={disabled || busy}
      aria-busy={busy}
      android_ripple={{ color: '#00000022' }}
      style={({ pressed }) => [
        styles.base,
        styles[kind],
        pressed && styles.pressed,
        disabled && styles.disabled,
        style,
      ]}
    >
      {busy ? (
        <ActivityIndicator color={color} />
      ) : icon ? (
        <Icon name={icon} size={20} color={color} />
      ) : null}
      <AppText preset="HEADING_B_16" style={[styles.text, { color }]} tx={title} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  base: {
    minHeight: TOUCH,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
    paddingHorizontal: space.l,
    paddingVertical: space.s,
    borderRadius: radius.m,
    overflow: 'hidden',
  },
  main: { backgroundColor: tone.main },
  quiet: { backgroundColor: tone.surface, borderWidth: 1, borderColor: tone.mainDark },
  wrong: { backgroundColor: tone.wrong },
  pressed: { opacity: 0.8 },
  disabled: { backgroundColor: tone.locked, borderColor: tone.hairline },
  text: { textAlign: 'center', flexShrink: 1, lineHeight: undefined },
});
