import { StyleSheet, TextInput, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { withLatinDigits } from '@/base/values';
import { box, FieldFrame } from '@/components/fields/FieldFrame';
import { IconButton } from '@/components/theme/IconButton';
import { tone, TOUCH } from '@/components/theme/look';
import { FONT_SIZE, FONTS } from '@/components/theme/palette';

interface Props {
  label: string;
  value?: number;
  setValue: (value: number) => void;
  mandatory?: string;
  minValue?: number;
  maxValue?: number;
  disabled?: boolean;
}

/** A count that is typed or stepped, and never leaves its range. */
export function NumericInputWithButtons({
  label,
  value = 0,
  setValue,
  mandatory = '*',
  minValue = 0,
  maxValue = 500,
  disabled = false,
}: Props) {
  const { t } = useLanguage();
  const change = (wanted: number) => {
    if (!Number.isNaN(wanted)) setValue(Math.min(maxValue, Math.max(minValue, wanted)));
  };
  const step = (by: number, icon: 'minus' | 'plus', name: string, isAtEnd: boolean) => (
    <IconButton
      icon={icon}
      color={tone.mainDark}
      style={styles.step}
      name={`${name}: ${label}`}
      disabled={disabled || isAtEnd}
      onPress={() => change(value + by)}
    />
  );
  return (
    <FieldFrame title={label} mandatory={mandatory} containerStyle={styles.frame}>
      <View style={[box.base, disabled && box.locked]}>
        {step(-1, 'minus', t('Decrease count'), value <= minValue)}
        <TextInput
          aria-label={label}
          value={String(value)}
          onChangeText={(typed) => change(Number(withLatinDigits(typed).replace(/[^\d-]/g, '')))}
          editable={!disabled}
          maxLength={5}
          keyboardType="numeric"
          selectTextOnFocus
          allowFontScaling={false}
          style={styles.value}
        />
        {step(1, 'plus', t('Increase count'), value >= maxValue)}
      </View>
    </FieldFrame>
  );
}

const styles = StyleSheet.create({
  frame: { width: '100%' },
  step: { width: TOUCH * 1.3 },
  value: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    color: tone.ink,
    fontFamily: FONTS.primaryFont,
    fontSize: FONT_SIZE.medium,
    fontWeight: 'bold',
    textAlign: 'center',
  },
});
