import { fontFamily } from './fontFamily';
import { rfv } from './sizing';
import { spareColors } from './spareColors';

export const COLORS = {
  ...spareColors,
  gray: '#77869E',
  text: '#071B32',
  blue: '#478DF7',
  lightGray: '#E3E5E9',
  mainBG: '#F8F8FA',
  white: '#FFFFFF',
  green: '#2AD95A',
  black: '#000000',
  themeColor1: '#4F85D7',
  red: '#b61e4c',
  lightRed: '#faf5f7',
} as const;

export type ColorName = keyof typeof COLORS;

export const FONTS = {
  primary_serif: fontFamily('initial'),
  primaryFont: fontFamily('Roboto-Regular'),
  primaryMediumFont: fontFamily('Roboto-Medium'),
  primaryBoldFont: fontFamily('Roboto-Bold'),
  primaryThinFont: fontFamily('Roboto-Thin'),
  primaryLightFont: fontFamily('Roboto-Light'),
} as const;

export const FONT_SIZE = {
  very_tiny: rfv(6),
  tiny: rfv(8),
  small_tiny: rfv(10),
  small: rfv(12),
  // What is typed and what stands in tables: it does not shrink on a narrow phone.
  small_medium: Math.max(14, rfv(14)),
  medium: rfv(16),
  medium_extra: rfv(18),
  regular: rfv(20),
  large: rfv(24),
  extra_large: rfv(48),
} as const;
