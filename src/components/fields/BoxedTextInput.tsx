import { useState, type ReactNode, type Ref } from 'react';
import {
  StyleSheet,
  TextInput,
  View,
  type StyleProp,
  type TextInputProps,
  type TextStyle,
  type ViewStyle,
} from 'react-native';

import { headingFont, space } from '../theme/look';
import { COLORS, FONT_SIZE } from '../theme/palette';

import { box, FieldFrame, type FieldIcon } from './FieldFrame';
import { LiveInput } from './LiveInput';
import { ReadLine, useIsLine } from './ReadLine';
import type { LiveInputProps, LiveText } from './liveText';
import { ownLayout } from './ownLayout';

export type TextFieldProps = Omit<TextInputProps, 'style' | 'value' | 'defaultValue' | 'placeholder'> & {
  title?: string;
  /** Shown in red after the title, as a rule "*". */
  mandatory?: string;
  iconType?: FieldIcon;
  placeHolder?: string;
  value?: string | null;
  /** In place of `value`. */
  text?: LiveText;
  defaultValue?: string;
  disabled?: boolean;
  /** The error shows once the field was touched. */
  touched?: boolean;
  error?: string;
  ref?: Ref<TextInput>;
  /** An older name of `ref`. */
  refs?: Ref<TextInput>;
  containerStyle?: StyleProp<ViewStyle>;
  /** The row of the title. */
  iconStyle?: StyleProp<ViewStyle>;
  /** The title. */
  style?: StyleProp<TextStyle>;
  /** The box. */
  viewStyle?: StyleProp<ViewStyle>;
  textFiledStyle?: StyleProp<ViewStyle>;
  /** The typed text. */
  inputStyle?: StyleProp<TextStyle>;
};

/** A labelled box to type into, with a place for a button at its right end. */
export function BoxedTextInput({
  title,
  mandatory,
  iconType,
  placeHolder,
  value,
  text,
  disabled = false,
  touched,
  error,
  ref,
  refs,
  containerStyle,
  iconStyle,
  style,
  viewStyle,
  textFiledStyle,
  inputStyle,
  placeholderTextColor,
  editable = true,
  multiline = false,
  onFocus,
  onBlur,
  onSubmitEditing,
  right,
  ...rest
}: TextFieldProps & { right?: ReactNode }) {
  const [focused, setFocused] = useState(false);
  const shownError = touched && error;
  const locked = disabled || !editable;
  const isLine = useIsLine(locked);
  const props: Omit<LiveInputProps, 'text'> = {
    accessibilityLabel: title,
    accessibilityHint: shownError || undefined,
    ...rest,
    ref: ref ?? refs,
    placeholder: placeHolder,
    placeholderTextColor: placeholderTextColor ? COLORS.black : COLORS.gray,
    editable: !locked,
    accessibilityState: { disabled: locked },
    multiline,
    contextMenuHidden: true,
    allowFontScaling: false,
    onFocus(event) {
      setFocused(true);
      onFocus?.(event);
    },
    onBlur(event) {
      setFocused(false);
      onBlur?.(event);
    },
    onSubmitEditing,
    style: [styles.input, multiline ? [styles.inFlow, styles.multiline] : styles.line, inputStyle],
  };
  if (isLine) return <ReadLine title={title} value={value} text={text} right={right} />;
  const input = text ? (
    <LiveInput {...props} text={text} />
  ) : (
    // Null is how a form holds "not filled in"; the input would then keep the text it had.
    <TextInput {...props} value={value === null ? '' : value} />
  );
  return (
    <FieldFrame
      title={title}
      mandatory={mandatory}
      iconType={iconType}
      error={shownError}
      containerStyle={containerStyle}
      headingStyle={iconStyle}
      titleStyle={style}
    >
      <View
        style={[
          box.base,
          shownError && box.wrong,
          focused && box.focused,
          locked && box.locked,
          viewStyle,
          textFiledStyle,
        ]}
      >
        {right && !multiline ? <View style={styles.inFlow}>{input}</View> : input}
        {right}
      </View>
    </FieldFrame>
  );
}

const styles = StyleSheet.create({
  inFlow: { flex: 1, minWidth: 0, alignSelf: 'stretch' },
  // The box stands outside the flow, so that a letter does not lay out the whole form anew.
  line: { ...ownLayout, position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 },
  input: {
    paddingHorizontal: space.m,
    paddingVertical: space.s,
    color: COLORS.black,
    fontFamily: headingFont,
    fontSize: FONT_SIZE.small_medium,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  multiline: { minHeight: 96, textAlignVertical: 'top' },
});
