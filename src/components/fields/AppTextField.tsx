import { memo } from 'react';

import { BoxedTextInput, type TextFieldProps } from './BoxedTextInput';

export type AppTextFieldProps = TextFieldProps;

/** The standard field of the record forms. The form owns the value. */
export const AppTextField = memo(function AppTextField(props: AppTextFieldProps) {
  return <BoxedTextInput {...props} />;
});
