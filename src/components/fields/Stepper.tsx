import { StyleSheet, View } from 'react-native';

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
  disabled?: boolean;
};

/** A small number, changed by one at a time: nobody can mistype it. */
export function Stepper({ value, onChange, min = 0, max = Infinity, disabled = false, ...frame }: Props) {
  const { t } = useLanguage();
  const name = frame.title ?? '';
  const shown = String(value ?? '');
  return (
    <FieldFrame {...frame}>
      <View
        style={[box.base, !!frame.error && box.wrong, disabled && box.locked, styles.box]}
        accessibilityLabel={name}
        accessibilityValue={{ text: shown }}
      >
        <IconButton
          icon="minus"
          color={tone.mainDark}
          style={styles.step}
          name={`${t('One less')}: ${name}`}
          disabled={disabled || (value !== null && value <= min)}
          onPress={() => onChange(value === null ? min : value - 1)}
        />
        <AppText preset="HEADING_B_16" color="text" style={styles.value} tx={shown} />
        <IconButton
          icon="plus"
          color={tone.mainDark}
          style={styles.step}
          name={`${t('One more')}: ${name}`}
          disabled={disabled || (value ?? min) >= max}
          onPress={() => onChange((value ?? min) + 1)}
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
