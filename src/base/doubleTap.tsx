import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

/** Within this time, in milliseconds, two taps are one. */
export const DOUBLE_TAP = 300;

/**
 * Lies for a moment over what has just come up under her finger. The second tap of two would answer a question there
 * that nobody has read, as whether a child is alive.
 */
export function SecondTap() {
  const [isOver, end] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => end(true), DOUBLE_TAP);
    return () => clearTimeout(timer);
  }, []);
  return isOver ? null : <View testID="second-tap" style={StyleSheet.absoluteFill} />;
}
