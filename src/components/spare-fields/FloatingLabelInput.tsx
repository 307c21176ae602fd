// No screen has this input, which stays for code outside the app: take `AppTextField`.
import { useState, type ReactNode, type Ref } from 'react';
import {
  StyleSheet,
  TextInput,
  View,
  type StyleProp,
  type TextInputProps,
  type ViewStyle,
} from 'react-native';

import { AppText } from '../theme/AppText';
import { FONTS } from '../theme/palette';
import { rfv } from '../theme/sizing';

type Props = TextInputProps & {
  label: string;
  refs?: Ref<TextInput>;
  containerStyle?: StyleProp<ViewStyle>;
  right?: ReactNode;
};

/** A line to write on, with its label on it until there is something to read. */
export function FloatingLabelInput({
  label,
  value,
  refs,
  containerStyle,
  right,
  onFocus,
  onBlur,
  ...rest
}: Props) {
  const [focused, setFocused] = useState(false);
  const isEmpty = value === '' && rest.defaultValue === '';
  return (
    <View style={[styles.field, containerStyle]}>
      <AppText
        preset="PARAGRAPH_2M_14"
        color="black"
        style={[styles.label, !focused && isEmpty && styles.lowered]}
        pointerEvents="none"
        tx={label}
      />
      <View style={styles.line}>
        <TextInput
          accessibilityLabel={label}
          {...rest}
          ref={refs}
          onFocus={(event) => {
            setFocused(true);
            onFocus?.(event);
          }}
          onBlur={(event) => {
            setFocused(false);
            onBlur?.(event);
          }}
          submitBehavior="blurAndSubmit"
          allowFontScaling={false}
          style={styles.input}
        />
        {right}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  field: { paddingTop: 18 },
  label: { position: 'absolute', top: 0, left: 0 },
  lowered: { top: 18 },
  line: { flexDirection: 'row', alignItems: 'center', borderBottomWidth: 0.5, borderBottomColor: 'black' },
  input: {
    flex: 1,
    height: rfv(32),
    padding: 0,
    color: 'black',
    fontFamily: FONTS.primaryFont,
    fontSize: 13,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
});
