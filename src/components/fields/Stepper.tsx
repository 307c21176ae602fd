import { Pressable, StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';

import { AppText } from '../theme/AppText';
import { IconButton } from '../theme/IconButton';
import { tone, TOUCH } from '../theme/look';

import { box, FieldFrame, type FieldFrameProps } from './FieldFrame';

type Props = Omit<FieldFrameProps, 'children'> & {
  /** Null while nothing is counted yet: "One less" then gives the least. */
  value: number | null;
  onChange: (value: number) => void;
  min?: number;
  max?: number;
  /** Adds buttons for ten at a time. */
  tens?: boolean;
  disabled?: boolean;
};

/** A number that is counted up and down: nobody can mistype it. */
export function Stepper(props: Props) {
  const { value, onChange, min = 0, max = Infinity, tens, disabled = false, ...frame } = props;
  const { t } = useLanguage();
  const name = frame.title ?? '';
  const shown = String(value ?? '');
  const step = (by: number, says: string) => ({
    name: `${says}: ${name}`,
    disabled: disabled || (by < 0 ? value !== null && value <= min : (value ?? min) >= max),
    onPress: () => onChange(by < 0 ? Math.max(min, (value ?? min) + by) : Math.min(max, (value ?? min) + by)),
  });
  return (
    <FieldFrame {...frame}>
      <View
        style={[box.base, !!frame.error && box.wrong, disabled && box.locked, styles.box]}
        accessibilityLabel={name}
        accessibilityValue={{ text: shown }}
      >
        {tens ? <Ten sign="−" {...step(-10, t('Ten less'))} /> : null}
        <IconButton icon="minus" color={tone.mainDark} style={styles.step} {...step(-1, t('One less'))} />
        <AppText preset="HEADING_B_16" color="text" style={styles.value} tx={shown} />
        <IconButton icon="plus" color={tone.mainDark} style={styles.step} {...step(1, t('One more'))} />
        {tens ? <Ten sign="+" {...step(10, t('Ten more'))} /> : null}
      </View>
    </FieldFrame>
  );
}

function Ten(props: { sign: string; name: string; disabled: boolean; onPress: () => void }) {
  const { sign, name, disabled, onPress } = props;
  return (
    <Pressable
      role="button"
      aria-label={name}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      android_ripple={{ color: tone.hairline }}
      style={[styles.step, styles.ten, disabled && styles.faint]}
    >
      <AppText preset="HEADING_B_16" style={styles.tenText} tx={`${sign}10`} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  box: { justifyContent: 'space-between' },
  step: { width: TOUCH * 1.3 },
  ten: { minHeight: TOUCH, alignItems: 'center', justifyContent: 'center' },
  tenText: { color: tone.mainDark },
  faint: { opacity: 0.3 },
  value: { flex: 1, textAlign: 'center' },
});
