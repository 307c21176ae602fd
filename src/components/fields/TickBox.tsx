import { Pressable, StyleSheet, type StyleProp, type ViewStyle } from 'react-native';

import { useLanguage } from '@/base/texts';

import { AppText } from '../theme/AppText';
import { Icon } from '../theme/Icon';
import { radius, space, tone, TOUCH } from '../theme/look';

import { ReadLine, useIsLine } from './ReadLine';

interface Props {
  label: string;
  checked: boolean;
  onChange: (checked: boolean) => void;
  disabled?: boolean;
  wrong?: boolean;
  /** Acts as a radio button: only one of its group can be ticked. */
  oneOf?: boolean;
  /** The answer refuses something: chosen, it is red and crossed. */
  refuses?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A check box with its label. */
export function TickBox({ label, checked, onChange, disabled = false, wrong, oneOf, refuses, style }: Props) {
  const { t } = useLanguage();
  const isLine = useIsLine(disabled) && !oneOf;
  const [on, off] = oneOf ? (['check-circle', 'circle'] as const) : (['check-square', 'square'] as const);
  const isRed = checked && refuses;
  if (isLine) return <ReadLine title={label} value={checked ? t('Yes') : t('No')} />;
  return (
    <Pressable
      onPress={() => onChange(!checked)}
      disabled={disabled}
      accessibilityRole={oneOf ? 'radio' : 'checkbox'}
      aria-checked={checked}
      aria-disabled={disabled}
      accessibilityLabel={label}
      style={[
        styles.box,
        wrong && styles.wrong,
        checked && styles.checked,
        isRed && styles.red,
        disabled && styles.locked,
        style,
      ]}
    >
      {isRed ? (
        <Icon name="x-circle" color={tone.wrong} />
      ) : (
        <Icon name={checked ? on : off} color={checked ? tone.mainDark : tone.edge} />
      )}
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
  red: { borderColor: tone.wrong, borderWidth: 2, backgroundColor: tone.wrongSoft },
  locked: { backgroundColor: tone.locked, borderColor: tone.hairline },
  text: { flexShrink: 1 },
});
