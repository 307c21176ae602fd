import { memo, useImperativeHandle, useRef, useState, type Ref } from 'react';
import {
  Keyboard,
  Pressable,
  StyleSheet,
  type StyleProp,
  type TextStyle,
  type View,
  type ViewStyle,
} from 'react-native';

import { useLanguage } from '@/base/texts';

import { SHEET_ID } from '../frames/Sheet';
import { sameId } from '../pickers/items';
import { AppText } from '../theme/AppText';
import { Icon, type IconName } from '../theme/Icon';
import { space, tone } from '../theme/look';
import { COLORS, FONT_SIZE } from '../theme/palette';

import { ChoiceSheet, type Choice } from './ChoiceSheet';
import { box, FieldFrame, type FieldIcon } from './FieldFrame';
import { ReadLine, useIsLine } from './ReadLine';

export type { Choice };

type BoxButtonProps = {
  /** What a screen reader calls the field. */
  name?: string;
  text?: string;
  placeholder?: string;
  icon?: IconName;
  /** True while what the field opens is open. */
  expanded: boolean;
  disabled?: boolean;
  wrong?: boolean;
  onPress: () => void;
  ref?: Ref<View>;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
};

/** The box of a field whose value is picked, not typed. */
export function BoxButton({
  name,
  text,
  placeholder = '',
  icon,
  expanded,
  disabled,
  wrong,
  onPress,
  ref,
  style,
  textStyle,
}: BoxButtonProps) {
  return (
    <Pressable
      ref={ref}
      onPress={() => {
        // The sheet opens where the keyboard would be.
        Keyboard.dismiss();
        onPress();
      }}
      disabled={disabled}
      accessibilityRole="combobox"
      accessibilityLabel={name}
      accessibilityValue={{ text: text || placeholder }}
      aria-expanded={expanded}
      aria-controls={expanded ? SHEET_ID : undefined}
      aria-disabled={disabled}
      style={[
        box.base,
        styles.button,
        wrong && box.wrong,
        expanded && box.focused,
        disabled && box.locked,
        style,
      ]}
    >
      <AppText
        preset="PARAGRAPH_2M_14"
        style={[styles.text, !text && styles.placeholder, textStyle]}
        tx={text || placeholder || ' '}
      />
      {icon && !disabled ? <Icon name={icon} /> : null}
    </Pressable>
  );
}

/** What a form can do with a field that it holds by its `ref`. */
export type FieldHandle = { focus: () => void };

type ChoiceFieldProps<Id extends string | number> = {
  title?: string;
  mandatory?: string;
  iconType?: FieldIcon;
  items: readonly Choice<Id>[];
  /** The id of the chosen item; null or the empty text while nothing is chosen. */
  value?: Id | '' | null;
  onChange: (id: Id) => void;
  /** Told when the list opens and when it closes. */
  onFocus?: () => void;
  onBlur?: () => void;
  placeholder?: string;
  disabled?: boolean;
  error?: string;
  ref?: Ref<FieldHandle>;
  containerStyle?: StyleProp<ViewStyle>;
  headingStyle?: StyleProp<ViewStyle>;
  titleStyle?: StyleProp<TextStyle>;
  boxStyle?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
};

/** One item out of a list, kept by its id: its text is looked up whenever it is drawn. */
export const ChoiceField = memo(DrawnChoiceField) as typeof DrawnChoiceField;

function DrawnChoiceField<Id extends string | number>({
  items,
  value,
  onChange,
  onFocus,
  onBlur,
  placeholder,
  disabled,
  ref,
  boxStyle,
  textStyle,
  ...frame
}: ChoiceFieldProps<Id>) {
  const { t } = useLanguage();
  const [open, setOpen] = useState(false);
  const button = useRef<View>(null);
  useImperativeHandle(ref, () => ({ focus: () => button.current?.focus() }), []);

  const isLine = useIsLine(disabled);
  const chosen = items.find(({ id }) => sameId(id, value));
  if (isLine) return <ReadLine title={frame.title} value={chosen?.label} />;
  const close = () => {
    setOpen(false);
    onBlur?.();
  };
  return (
    <FieldFrame {...frame}>
      <BoxButton
        ref={button}
        name={frame.title}
        text={chosen?.label}
        placeholder={placeholder || t('Select an option')}
        icon={open ? 'chevron-up' : 'chevron-down'}
        expanded={open}
        disabled={disabled}
        wrong={!!frame.error}
        onPress={() => {
          setOpen(true);
          onFocus?.();
        }}
        style={boxStyle}
        textStyle={textStyle}
      />
      {open ? (
        <ChoiceSheet
          title={frame.title}
          items={items}
          chosen={chosen ? [chosen.id] : []}
          onClose={close}
          onPick={(id) => {
            onChange(id);
            close();
          }}
        />
      ) : null}
    </FieldFrame>
  );
}

const styles = StyleSheet.create({
  button: {
    justifyContent: 'space-between',
    paddingHorizontal: space.m,
    paddingVertical: space.s,
    gap: space.s,
  },
  text: { flex: 1, color: COLORS.black, fontSize: FONT_SIZE.small_medium },
  placeholder: { color: tone.inkSoft },
});
