import { StyleSheet, Text } from 'react-native';

import { TOUCH } from '../theme/look';

import { LiveInput, useWritten } from './LiveInput.web';
import type { LiveInputProps } from './liveText';

function whileEmpty(placeholder: Text, text: string): void {
  (placeholder as unknown as HTMLElement).style.visibility = text ? 'hidden' : '';
}

/**
 * A browser styles its own placeholder anew at each letter, and lays it out each time it comes back: with one or
 * two digits in a cell, at every other key. This one stays behind the box and is only hidden.
 */
export function CellInput({ placeholder, placeholderTextColor: color, style, ...input }: LiveInputProps) {
  const behind = useWritten(input.text, whileEmpty);
  const { fontFamily, fontSize } = StyleSheet.flatten(style);
  return (
    <>
      {placeholder ? (
        <Text ref={behind} aria-hidden style={[styles.placeholder, { color, fontFamily, fontSize }]}>
          {placeholder}
        </Text>
      ) : null}
      <LiveInput {...input} aria-placeholder={placeholder} style={[style, styles.clear]} />
    </>
  );
}

const styles = StyleSheet.create({
  // The placeholder takes the room that the cell keeps for its box.
  placeholder: {
    position: 'static',
    marginTop: -TOUCH,
    paddingTop: 2,
    lineHeight: TOUCH - 2,
    textAlign: 'center',
  },
  clear: { backgroundColor: 'transparent' },
});
