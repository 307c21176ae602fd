import { StyleSheet, TextInput, View } from 'react-native';

import { digitsOf } from '@/base/values';

import { AppText } from '../theme/AppText';
import { radius, space, tone } from '../theme/look';

const LENGTH = 6;

interface Props {
  /** What a screen reader calls it. */
  name: string;
  value: string;
  onChange: (digits: string) => void;
  /** Shows dots in place of the digits. */
  hidden?: boolean;
}

/** A one-time password: a cell for each digit, and one field over them all that takes what is typed or pasted. */
export function OtpInput({ name, value, onChange, hidden = false }: Props) {
  return (
    <View style={styles.cells}>
      {Array.from({ length: LENGTH }, (_, place) => (
        <View key={place} style={[styles.cell, place === value.length && styles.next]} aria-hidden>
          <AppText preset="HEADING_2M_20" color="text" tx={hidden && value[place] ? '•' : value[place]} />
        </View>
      ))}
      <TextInput
        value={value}
        onChangeText={(typed) => onChange(digitsOf(typed).slice(0, LENGTH))}
        accessibilityLabel={name}
        keyboardType="number-pad"
        autoComplete="sms-otp"
        secureTextEntry={hidden}
        maxLength={LENGTH}
        caretHidden
        allowFontScaling={false}
        style={[StyleSheet.absoluteFill, styles.input]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  cells: { flexDirection: 'row', justifyContent: 'center', gap: space.s },
  cell: {
    width: 42,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: tone.surface,
    borderWidth: 1,
    borderColor: tone.edge,
    borderRadius: radius.s,
  },
  next: { borderWidth: 2, borderColor: tone.main },
  input: { opacity: 0.01 },
});
