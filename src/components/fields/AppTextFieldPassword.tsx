import { memo } from 'react';

import { COLORS, FONT_SIZE, FONTS } from '../theme/palette';

import { AppTextField, type AppTextFieldProps } from './AppTextField';

type Props = Omit<
  AppTextFieldProps,
  'onChangeText' | 'enablePassword' | 'secureTextEntry' | 'formData' | 'encCode'
> & {
  changeText: (text: string) => void;
};

/** A password: masked until its eye is pressed. */
export const AppTextFieldPassword = memo(function AppTextFieldPassword({ changeText, ...field }: Props) {
  return (
    <AppTextField
      autoCapitalize="none"
      autoCorrect={false}
      {...field}
      enablePassword
      secureTextEntry
      onChangeText={changeText}
      style={{ color: COLORS.blue }}
      inputStyle={{ fontFamily: FONTS.primaryFont, fontSize: FONT_SIZE.medium }}
    />
  );
});
