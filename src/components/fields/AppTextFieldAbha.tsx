import { memo } from 'react';
import { Pressable, StyleSheet } from 'react-native';

import { AppText } from '../theme/AppText';
import { radius, space, tone, TOUCH } from '../theme/look';

import { BoxedTextInput, type TextFieldProps } from './BoxedTextInput';
import { useIsLine } from './ReadLine';

type Props = TextFieldProps & {
  /** Offers to create a number instead of verifying the typed one. */
  enableCreate?: boolean;
  createText?: string;
  onCreate?: () => void;
  verifyText?: string;
  onVerify?: () => void;
};

/** The field of an ABHA number, with a button at its right end. */
export const AppTextFieldAbha = memo(function AppTextFieldAbha({
  enableCreate = false,
  createText,
  onCreate,
  verifyText,
  onVerify,
  ...field
}: Props) {
  if (useIsLine(field.disabled)) return <BoxedTextInput {...field} />;
  return (
    <BoxedTextInput
      {...field}
      right={
        <Pressable
          onPress={() => (enableCreate ? onCreate : onVerify)?.()}
          accessibilityRole="button"
          style={[styles.button, enableCreate ? styles.create : styles.verify]}
        >
          <AppText preset="HEADING_B_14" color="white" tx={enableCreate ? createText : verifyText} />
        </Pressable>
      }
    />
  );
});

const styles = StyleSheet.create({
  button: {
    alignSelf: 'stretch',
    minWidth: TOUCH * 1.5,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: space.m,
    borderTopRightRadius: radius.m - 1,
    borderBottomRightRadius: radius.m - 1,
  },
  create: { backgroundColor: tone.main },
  verify: { backgroundColor: tone.inkSoft },
});
