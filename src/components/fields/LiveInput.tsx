import { useSyncExternalStore } from 'react';
import { Text, TextInput } from 'react-native';

import type { LiveInputProps, LiveLabelProps } from './liveText';

export function LiveInput({ text, ...input }: LiveInputProps) {
  return <TextInput {...input} value={useSyncExternalStore(text.follow, text.read)} />;
}

export function LiveLabel({ text, style }: LiveLabelProps) {
  return <Text style={style}>{useSyncExternalStore(text.follow, text.read)}</Text>;
}
