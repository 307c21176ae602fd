// In a browser the text is written straight into the page. Even for one input, a pass of React goes down through
// all the navigators above it, and that takes longer than the letter itself.
import { useImperativeHandle, useLayoutEffect, useRef } from 'react';
import { Text, TextInput } from 'react-native';

import type { LiveInputProps, LiveLabelProps, LiveText } from './liveText';

export function useWritten<Shown>(text: LiveText, write: (shown: Shown, text: string) => void) {
  const shown = useRef<Shown>(null);
  useLayoutEffect(() => {
    const show = () => shown.current && write(shown.current, text.read());
    show();
    return text.follow(show);
  }, [text, write]);
  return shown;
}

function intoInput(input: TextInput, text: string): void {
  const element = input as unknown as HTMLInputElement;
  // Writing a text moves the cursor to its end.
  if (element.value !== text) element.value = text;
}

function intoLabel(label: Text, text: string): void {
  const element = label as unknown as HTMLElement;
  if (element.firstChild) element.firstChild.nodeValue = text;
  else element.append(text);
}

export function LiveInput({ text, ref, onChangeText, ...props }: LiveInputProps) {
  const input = useWritten(text, intoInput);
  useImperativeHandle(ref, () => input.current!);
  const type = (typed: string) => {
    onChangeText?.(typed);
    // A refused letter changes no text, so nothing else would take it out of the box.
    if (input.current) intoInput(input.current, text.read());
  };
  return <TextInput {...props} ref={input} onChangeText={type} />;
}

export function LiveLabel({ text, style }: LiveLabelProps) {
  return <Text ref={useWritten(text, intoLabel)} style={style} />;
}
