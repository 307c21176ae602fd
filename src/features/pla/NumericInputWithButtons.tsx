import { StyleSheet, TextInput, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { withLatinDigits } from '@/base/values';
import { box, FieldFrame } from '@/components/fields/FieldFrame';
import { ReadLine, useIsLine } from '@/components/fields/ReadLine';
import { IconButton } from '@/components/theme/IconButton';
import { tone, TOUCH } from '@/components/theme/look';
import { FONT_SIZE, FONTS } from '@/components/theme/palette';
import { isNotWhole } from '@/forms/bounds';

interface Props {
  label: string;
  value?: number | string;
  /** Gets a text where she typed no whole number, as "2.5", which stays in view with a message. */
  setValue: (value: number | string) => void;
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
  const isLine = useIsLine(disabled);
  const isFraction = isNotWhole(value);
  const count = Math.trunc(Number(value)) || 0;
  const change = (wanted: number) => {
    if (!Number.isNaN(wanted)) setValue(Math.min(maxValue, Math.max(minValue, wanted)));
  };
  if (isLine) return <ReadLine title={label} value={String(value)} />;
  const type = (typed: string) => {
    const text = withLatinDigits(typed).replace(/[^\d.-]/g, '');
    if (text.includes('.')) setValue(text);
    else change(Number(text));
  };
  const step = (by: number, icon: 'minus' | 'plus', name: string, isAtEnd: boolean) => (
    <IconButton
      icon={icon}
      color={tone.mainDark}
      style={styles.step}
      name={`${name}: ${label}`}
      disabled={disabled || isAtEnd}
      onPress={() => change(count + by)}
    />
  );
  return (
    <FieldFrame
      title={label}
      mandatory={mandatory}
      error={isFraction ? t('Please enter a whole number') : undefined}
    >
      <View style={[box.base, isFraction && box.wrong, disabled && box.locked]}>
        {step(-1, 'minus', t('Decrease count'), count <= minValue)}
        <TextInput
          aria-label={label}
          value={String(value)}
          onChangeText={type}
          editable={!disabled}
          maxLength={5}
          keyboardType="numeric"
          selectTextOnFocus
          allowFontScaling={false}
          style={styles.value}
        />
        {step(1, 'plus', t('Increase count'), count >= maxValue)}
      </View>
    </FieldFrame>
  );
}

const styles = StyleSheet.create({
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
