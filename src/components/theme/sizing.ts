import { Dimensions, StatusBar } from 'react-native';

// Measured once: a size stays the same for the life of the process, however the phone is turned.
const { width, height } = Dimensions.get('window');

// The app also runs in a desktop browser, whose window may be larger than any tablet.
const LARGEST_TABLET = { short: 1024, long: 1366 };
const SMALLEST_TABLET = 600;

const longSide = Math.min(Math.max(width, height), LARGEST_TABLET.long);
const shortSide = Math.min(width, height, LARGEST_TABLET.short);
const usableHeight = longSide - (width > height ? 0 : (StatusBar.currentHeight ?? 0));

export const isTablet = shortSide >= SMALLEST_TABLET;

/** A size drawn for a phone 375 wide, or for a tablet `base` high, as it is on this screen. */
export const rfv = (size: number, base = 812): number =>
  isTablet ? Number(((size * usableHeight) / base).toFixed(2)) : (size * shortSide) / 375;

/** A percentage of the usable screen height. */
export const rfp = (percent: number): number => Math.round((percent * usableHeight) / 100);

/** A size drawn for a screen `standardHeight` high, as it is on this screen. */
export const scaleByHeight = (size: number, standardHeight: number): number =>
  Math.round((size * usableHeight) / standardHeight);

export const ScreenScale = { width: shortSide, height: longSide, rfp, rfv } as const;
