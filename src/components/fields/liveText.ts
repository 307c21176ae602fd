import type { Ref } from 'react';
import type { StyleProp, TextInput, TextInputProps, TextStyle } from 'react-native';

/** A text that changes with each letter. Whatever shows it follows it alone: nothing around it is drawn again. */
export interface LiveText {
  read: () => string;
  /** Calls `changed` after each letter, until the returned function is called. */
  follow: (changed: () => void) => () => void;
}

export type LiveInputProps = Omit<TextInputProps, 'value' | 'defaultValue'> & {
  text: LiveText;
  ref?: Ref<TextInput>;
};

export interface LiveLabelProps {
  text: LiveText;
  style?: StyleProp<TextStyle>;
}
