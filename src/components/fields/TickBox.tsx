import { Pressable, StyleSheet, type StyleProp, type ViewStyle } from 'react-native';

import { AppText } from '../theme/AppText';
import { Icon } from '../theme/Icon';
import { radius, space, tone, TOUCH } from '../theme/look';

interface Props {
  label: string;
  checked: boolean;
  onChange: (checked: boolean) => void;
  disabled?: boolean;
  wrong?: boolean;
  /** One of several boxes of which one can be ticked. */
  oneOf?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** One thing that is so or not so. */
export function TickBox({ label, checked, onChange, disabled = false, wrong, oneOf, style }: Props) {
  const [on, off] = oneOf ? (['check-circle', 'circle'] as const) : (['check-square', 'square'] as const);
  return (
    <Pressable
      onPress={() => onChange(!checked)}
      disabled={disabled}
      accessibilityRole={oneOf ? 'radio' : 'checkbox'}
      accessibilityState={{ checked, disabled }}
      accessibilityLabel={label}
      style={[styles.box, wrong && styles.wrong, checked && styles.checked, disabled && styles.locked, style]}
    >
      <Icon name={checked ? on : off} color={checked ? tone.mainDark : tone.edge} />
      <AppText preset="PARAGRAPH_1M_16" color="text" style={styles.text} tx={label} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  box: {
    minHeight: TOUCH,
    flexDirection: 'row',
    alignItems: 'center',
    marginTop: space.s,
    paddingHorizontal: space.m,
    paddingVertical: space.s,
    gap: space.s,
    backgroundColor: tone.surface,
    borderWidth: 1,
    borderColor: tone.edge,
    borderRadius: radius.m,
  },
  wrong: { borderColor: tone.wrong },
  checked: { borderColor: tone.mainDark, backgroundColor: tone.mainSoft },
  locked: { backgroundColor: tone.locked, borderColor: tone.hairline },
  text: { flexShrink: 1 },
});
