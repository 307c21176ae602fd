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

/** A column that scrolls away: where the table stands with it right beside those that are held, and where it ends. */
export interface Stop {
  at: number;
  end: number;
}

/**
 * The stops of a table, by the widths of all columns.
 * A column of numbers, of its own width, scrolls away ahead of them.
 */
export function stopsOf(
  widths: readonly number[],
  isHeld: (place: number) => boolean,
  number: number,
): Stop[] {
  let [left, held] = [number, 0];
  return widths.flatMap((width, place) => {
    const stop = left - held;
    left += width;
    if (!isHeld(place)) return [{ at: stop, end: left }];
    held += width;
    return [];
  });
}

/** Where the table goes on from a place: to the first column that does not stand whole on the screen. */
export const nextStop = (stops: readonly Stop[], from: number, screen: number): Stop | undefined =>
  stops.find(({ at, end }) => end - from > screen + 1 && at > from + 1);

/** The last stop. It may need room behind the table, which would else end in the middle of a column. */
export const lastStop = (stops: readonly Stop[], whole: number, screen: number): number =>
  stops.find(({ at }) => whole - at <= screen + 1)?.at ?? 0;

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
