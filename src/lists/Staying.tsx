import { createContext, use } from 'react';
import { Animated, View, type ViewProps } from 'react-native';

/** Moves a part of a row against the sideways scroll of its table. */
export type Hold = Animated.WithAnimatedObject<{ transform: { translateX: number }[] }>;

/** What holds a part at the left edge; nothing on cards. */
export const EdgeContext = createContext<Hold | undefined>(undefined);

/** Keeps what belongs to a whole row, as its mark, in view while the columns scroll away sideways. */
export function Staying({ style, ...rest }: ViewProps) {
  const hold = use(EdgeContext);
  return hold ? <Animated.View style={[style, hold]} {...rest} /> : <View style={style} {...rest} />;
}
