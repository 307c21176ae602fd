import { Pressable, StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';

import { AppText } from '../theme/AppText';
import { Icon, type IconName } from '../theme/Icon';
import { tone, TOUCH } from '../theme/look';

import { box, FieldFrame, type FieldFrameProps } from './FieldFrame';

type Props = Omit<FieldFrameProps, 'children'> & {
  value: number;
  onChange: (value: number) => void;
  min?: number;
  max?: number;
  disabled?: boolean;
};

/** A small number, changed by one at a time: nobody can mistype it. */
export function Stepper({ value, onChange, min = 0, max = Infinity, disabled = false, ...frame }: Props) {
  const { t } = useLanguage();
  const name = frame.title ?? '';
  return (
    <FieldFrame {...frame}>
      <View
        style={[box.base, !!frame.error && box.wrong, disabled && box.locked, styles.box]}
        accessibilityLabel={name}
        accessibilityValue={{ text: String(value) }}
      >
        <Step
          icon="minus"
          name={`${t('One less')}: ${name}`}
          disabled={disabled || value <= min}
          onPress={() => onChange(value - 1)}
        />
        <AppText preset="HEADING_B_16" color="text" style={styles.value} tx={String(value)} />
        <Step
          icon="plus"
          name={`${t('One more')}: ${name}`}
          disabled={disabled || value >= max}
          onPress={() => onChange(value + 1)}
        />
      </View>
    </FieldFrame>
  );
}

function Step(props: { icon: IconName; name: string; disabled: boolean; onPress: () => void }) {
  const { icon, name, disabled, onPress } = props;
  return (
    <Pressable
      onPress={onPress}
      disabled={disabled}
      accessibilityRole="button"
      accessibilityLabel={name}
      accessibilityState={{ disabled }}
      style={styles.step}
    >
      <Icon name={icon} color={disabled ? tone.hairline : tone.mainDark} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  box: { justifyContent: 'space-between' },
  step: { width: TOUCH * 1.3, minHeight: TOUCH, alignItems: 'center', justifyContent: 'center' },
  value: { flex: 1, textAlign: 'center' },
});
