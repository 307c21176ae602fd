import {
  Animated,
  Platform,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type ScrollView,
} from 'react-native';

type Scrolled = NativeSyntheticEvent<NativeScrollEvent>;

/**
 * Where a table stands in a browser, which tells nobody of the last pixels when a record is opened while the columns
 * still move.
 */
export const sidewaysOf = (table: ScrollView | null): number | undefined =>
  (table?.getScrollableNode() as { scrollLeft?: number } | null | undefined)?.scrollLeft;

/** The `onScroll` of a table that scrolls sideways: `scrolled` follows it, for the columns that stay in view. */
export function followSideways(scrolled: Animated.Value, moved?: (x: number) => void) {
  const listener = ({ nativeEvent }: Scrolled) => moved?.(nativeEvent.contentOffset.x);
  if (Platform.OS !== 'web') {
    const place = [{ nativeEvent: { contentOffset: { x: scrolled } } }];
    return Animated.event(place, { useNativeDriver: true, listener });
  }
  return (event: Scrolled) => {
    const { layoutMeasurement, contentOffset } = event.nativeEvent;
    // A browser says 0 of a table that another screen covers. In front again, the table stands where it was.
    if (layoutMeasurement.width === 0) return;
    scrolled.setValue(contentOffset.x);
    listener(event);
  };
}
