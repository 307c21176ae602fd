import { StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';

import { AppText } from '../theme/AppText';
import { IconButton } from '../theme/IconButton';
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
        <IconButton
          icon="minus"
          color={tone.mainDark}
          style={styles.step}
          name={`${t('One less')}: ${name}`}
          disabled={disabled || value <= min}
          onPress={() => onChange(value - 1)}
        />
        <AppText preset="HEADING_B_16" color="text" style={styles.value} tx={String(value)} />
        <IconButton
          icon="plus"
          color={tone.mainDark}
          style={styles.step}
          name={`${t('One more')}: ${name}`}
          disabled={disabled || value >= max}
          onPress={() => onChange(value + 1)}
        />
      </View>
    </FieldFrame>
  );
}

const styles = StyleSheet.create({
  box: { justifyContent: 'space-between' },
  step: { width: TOUCH * 1.3 },
  value: { flex: 1, textAlign: 'center' },
});
