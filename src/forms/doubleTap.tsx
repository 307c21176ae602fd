import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

/** Within this time, in milliseconds, two taps are one. */
export const DOUBLE_TAP = 400;

/**
 * Lies over a form that has just opened: the second tap of two on a row would answer a question there, as whether a child is
 * alive.
 */
export function JustOpened() {
  const [isOver, end] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => end(true), DOUBLE_TAP);
    return () => clearTimeout(timer);
  }, []);
  return isOver ? null : <View style={StyleSheet.absoluteFill} />;
}
