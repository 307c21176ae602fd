import { createContext, use, useEffect, useMemo, useState, type ReactNode } from 'react';
import { Keyboard, StyleSheet, useWindowDimensions, View } from 'react-native';
import { SafeAreaInsetsContext, useSafeAreaInsets } from 'react-native-safe-area-context';

/** How much of the window's lower end the navigation bar and the keyboard cover. */
const Covered = createContext(0);

/** Android counts it from the top of the navigation bar, and does not shrink a window that is drawn edge to edge. */
function useKeyboardHeight(): number {
  const [height, setHeight] = useState(0);
  useEffect(() => {
    const watches = [
      Keyboard.addListener('keyboardDidShow', ({ endCoordinates }) => setHeight(endCoordinates.height)),
      Keyboard.addListener('keyboardDidHide', () => setHeight(0)),
    ];
    return () => watches.forEach((watch) => watch.remove());
  }, []);
  return height;
}

/** The height that the navigation bar and the keyboard leave of the window. */
export const useRoom = (): number => useWindowDimensions().height - use(Covered);

/** Fills a window down to the navigation bar, or to the keyboard while that is up. */
export function Uncovered({ children }: { children: ReactNode }) {
  return (
    <View testID="uncovered" style={[styles.fill, { paddingBottom: use(Covered) }]}>
      {/* What is placed absolutely would ignore the padding. */}
      <View style={styles.fill}>{children}</View>
    </View>
  );
}

/** Around the whole app, once. Inside it the bottom inset is 0: no screen has to keep clear of anything there. */
export function Frame({ children }: { children: ReactNode }) {
  const insets = useSafeAreaInsets();
  const inside = useMemo(() => ({ ...insets, bottom: 0 }), [insets]);
  return (
    <Covered value={insets.bottom + useKeyboardHeight()}>
      <SafeAreaInsetsContext value={inside}>
        <Uncovered>{children}</Uncovered>
      </SafeAreaInsetsContext>
    </Covered>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
