// No screen has this drop-down, which stays for code outside the app: take `ChoiceField`.
import { memo } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

import { ChoiceField } from '../fields/ChoiceField';
import { COLORS } from '../theme/palette';

type Value = string | number;

type Props = {
  label?: string;
  mandatory?: string;
  items?: readonly { label: string; value: Value }[];
  value?: Value | null;
  changeText: (value: Value) => void;
  placeholder?: string;
  disabled?: boolean;
  onBlur?: () => void;
  error?: string;
  containerStyle?: StyleProp<ViewStyle>;
  viewStyle?: StyleProp<ViewStyle>;
};

/** The older drop-down, over pairs of a label and a value. */
export const AppDropDown = memo(function AppDropDown({
  label,
  items = [],
  changeText,
  viewStyle,
  ...field
}: Props) {
  return (
    <ChoiceField
      {...field}
      title={label}
      titleStyle={{ color: COLORS.blue }}
      items={items.map((item) => ({ id: item.value, label: item.label }))}
      onChange={changeText}
      boxStyle={viewStyle}
    />
  );
});
