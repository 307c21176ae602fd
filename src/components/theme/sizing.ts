import { Dimensions, StatusBar } from 'react-native';

// The app also runs in a desktop browser, whose window may be larger than any tablet.
const LARGEST_TABLET = { short: 1024, long: 1366 };
const SMALLEST_TABLET = 600;

/** The sizes of a screen, from its window and its status bar. */
export function measure({ width, height }: { width: number; height: number }, statusBar: number) {
  const longSide = Math.min(Math.max(width, height), LARGEST_TABLET.long);
  const shortSide = Math.min(width, height, LARGEST_TABLET.short);
  const usableHeight = longSide - (width > height ? 0 : statusBar);
  return {
    width: shortSide,
    height: longSide,
    /** A percentage of the usable screen height. */
    rfp: (percent: number): number => Math.round((percent * usableHeight) / 100),
    /** A size drawn for a phone 375 wide, or for a tablet `base` high, as it is on this screen. */
    rfv: (size: number, base = 812): number =>
      shortSide >= SMALLEST_TABLET
        ? Number(((size * usableHeight) / base).toFixed(2))
        : (size * shortSide) / 375,
    /** A size drawn for a screen `standardHeight` high, as it is on this screen. */
    scaleByHeight: (size: number, standardHeight: number): number =>
      Math.round((size * usableHeight) / standardHeight),
  } as const;
}

// Measured once: a size stays the same for the life of the process, however the phone is turned.
export const ScreenScale = measure(Dimensions.get('window'), StatusBar.currentHeight ?? 0);

export const { rfp, rfv, scaleByHeight } = ScreenScale;

/** The height of the screen for which `scaleByHeight` is given its sizes. */
export const STANDARD_SCREEN_HEIGHT = 740;
