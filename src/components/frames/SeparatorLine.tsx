import { memo } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

/** The line between two sections. */
export const SeparatorLine = memo(function SeparatorLine({
  lineStyle,
}: {
  lineStyle?: StyleProp<ViewStyle>;
}) {
  return <View style={[styles.line, lineStyle]} />;
});

const styles = StyleSheet.create({ line: { width: '100%', height: 2, backgroundColor: '#ECECEC' } });
