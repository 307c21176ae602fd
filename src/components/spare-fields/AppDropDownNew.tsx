// No screen has this drop-down, which stays for code outside the app: take `ChoiceField`.
import { memo, useImperativeHandle, useMemo, useRef, useState, type Ref } from 'react';
import type { StyleProp, TextStyle, ViewStyle } from 'react-native';

import { ChoiceField, type FieldHandle } from '../fields/ChoiceField';
import type { FieldIcon } from '../fields/FieldFrame';

export type DropDownHandle = FieldHandle & {
  /** Forgets the choice, so that the default text shows again. */
  reset: () => void;
};

type AppDropDownNewProps = {
  items?: readonly string[];
  label?: string;
  mandatory?: string;
  iconType?: FieldIcon;
  /** Shown while nothing is chosen. */
  defaultText?: string;
  /** The chosen text. Left out, the field remembers the choice by itself. */
  value?: string | null;
  /** Told the text and its position among all items. */
  onSelect?: (text: string, position: number) => void;
  onFocus?: () => void;
  onBlur?: () => void;
  disabled?: boolean;
  error?: string;
  refs?: Ref<DropDownHandle>;
  containerStyle?: StyleProp<ViewStyle>;
  textContainerStyle?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  viewStyle?: StyleProp<ViewStyle>;
  buttonStyle?: StyleProp<ViewStyle>;
  dropdown1BtnTxtStyle?: StyleProp<TextStyle>;
};

/** One text out of a list of texts. Where the list has ids, ChoiceField keeps the id instead. */
export const AppDropDownNew = memo(function AppDropDownNew({
  items,
  label,
  defaultText,
  value,
  onSelect,
  refs,
  textContainerStyle,
  textStyle,
  viewStyle,
  buttonStyle,
  dropdown1BtnTxtStyle,
  ...field
}: AppDropDownNewProps) {
  const [picked, setPicked] = useState<string | null>(null);
  const handle = useRef<FieldHandle>(null);
  useImperativeHandle(
    refs,
    () => ({ focus: () => handle.current?.focus(), reset: () => setPicked(null) }),
    [],
  );

  const choices = useMemo(() => (items ?? []).map((text, id) => ({ id, label: text })), [items]);
  const shown = value === undefined ? picked : value;
  const position = shown === null ? -1 : choices.findIndex((choice) => choice.label === shown);
  return (
    <ChoiceField
      {...field}
      ref={handle}
      title={label}
      items={choices}
      value={position < 0 ? null : position}
      // A chosen text stays readable when its list is gone.
      placeholder={shown || defaultText}
      onChange={(id) => {
        const text = choices[id]?.label ?? '';
        setPicked(text);
        onSelect?.(text, id);
      }}
      headingStyle={textContainerStyle}
      titleStyle={textStyle}
      boxStyle={[viewStyle, buttonStyle]}
      textStyle={dropdown1BtnTxtStyle}
    />
  );
});
