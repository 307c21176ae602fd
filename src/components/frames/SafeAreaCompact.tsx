import { use, type ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

/** Android's status bar is this high, unless a notch makes it higher. */
const PLAIN_STATUS_BAR = 24;
const none = { top: 0, right: 0, bottom: 0, left: 0 };

/** Fills a screen, and keeps it clear of a notch. A header inside it then has no inset left to add. */
export function SafeAreaCompact({ style, children }: { style?: StyleProp<ViewStyle>; children: ReactNode }) {
  const insets = use(SafeAreaInsetsContext);
  const hasNotch = !!insets && (insets.top > PLAIN_STATUS_BAR || insets.left > 0 || insets.right > 0);
  // A dark edge, on which the light symbols of the status bar can be read.
  const edge = hasNotch && {
    borderTopWidth: insets.top,
    borderRightWidth: insets.right,
    borderBottomWidth: insets.bottom,
    borderLeftWidth: insets.left,
  };
  return (
    <View style={[styles.fill, edge, style]}>
      <SafeAreaInsetsContext value={hasNotch ? none : insets}>{children}</SafeAreaInsetsContext>
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1, borderColor: 'black' } });
