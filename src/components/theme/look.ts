import { fontFamily } from './fontFamily';
import { COLORS, FONT_SIZE, FONTS } from './palette';
import { rfv, scaleByHeight, STANDARD_SCREEN_HEIGHT } from './sizing';

// How the kit itself is drawn. Read outdoors in full sun: text keeps at least 4.5 : 1 against its
// ground, the edge of a field 3 : 1.
export const tone = {
  main: '#147D3A',
  mainDark: '#0F6B30',
  mainSoft: '#E7F5EC',
  ink: COLORS.text,
  inkSoft: '#47566B',
  edge: COLORS.gray,
  hairline: COLORS.lightGray,
  ground: COLORS.mainBG,
  surface: COLORS.white,
  locked: '#EDF0F4',
  wrong: COLORS.red,
  wrongSoft: COLORS.lightRed,
  waiting: '#8A4B00',
  waitingSoft: '#FFF3DC',
  dimmed: '#00000040',
} as const;

export const space = { xs: rfv(4), s: rfv(8), m: rfv(12), l: rfv(16), xl: rfv(24) } as const;

export const radius = { s: 6, m: 10, round: 999 } as const;

/** The smallest side of anything that a thumb has to hit. */
export const TOUCH = Math.max(48, Math.round(rfv(48)));

/** Devanagari stands taller than Latin: with less, its vowel signs are cut off. */
export const LINE_HEIGHT = 1.45;

/** The text of a row in a list or a table. */
export const rowText = {
  color: tone.ink,
  fontFamily: FONTS.primaryFont,
  fontSize: FONT_SIZE.small_medium,
  lineHeight: Math.ceil(FONT_SIZE.small_medium * LINE_HEIGHT),
} as const;

/** A font size scaled by the screen's height, but at least 12, so that short screens stay readable. */
export const textByHeight = (size: number): number =>
  Math.max(12, scaleByHeight(size, STANDARD_SCREEN_HEIGHT));

export const headingFont = fontFamily('Roboto_medium');

/** A white card that stands out from the ground. */
export const raisedCard = {
  backgroundColor: tone.surface,
  alignItems: 'center',
  zIndex: 100,
  borderRadius: 10,
  elevation: 10,
} as const;
