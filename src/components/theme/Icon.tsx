import Feather from '@expo/vector-icons/Feather';
import type { StyleProp, TextStyle } from 'react-native';

import { tone } from './look';
import { rfv } from './sizing';

// Screens name a few icons by other sets' names. One set is loaded, whatever they are called.
const otherNames = {
  arrowleft: 'arrow-left',
  'eye-slash': 'eye-off',
  'calendar-alt': 'calendar',
} as const;

export type IconName = keyof typeof Feather.glyphMap | keyof typeof otherNames;

type Props = { name: IconName; size?: number; color?: string; style?: StyleProp<TextStyle> };

/** A decorative icon: the text or button around it carries the label for screen readers. */
export function Icon({ name, size = 22, color = tone.inkSoft, style }: Props) {
  return (
    <Feather
      name={
        name in otherNames
          ? otherNames[name as keyof typeof otherNames]
          : (name as keyof typeof Feather.glyphMap)
      }
      size={rfv(size)}
      color={color}
      style={style}
      aria-hidden
      importantForAccessibility="no"
    />
  );
}
