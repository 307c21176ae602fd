import { memo, type ReactNode } from 'react';
import { StyleSheet, Text, type StyleProp, type TextProps, type TextStyle } from 'react-native';

import { LINE_HEIGHT } from './look';
import { COLORS, FONT_SIZE, FONTS, type ColorName } from './palette';
import { rfv } from './sizing';

const preset = (
  fontFamily: string,
  fontSize: number,
  fontWeight: TextStyle['fontWeight'],
  lineHeight?: number,
  letterSpacing?: number,
): TextStyle => ({
  fontFamily,
  fontSize,
  fontWeight,
  ...(lineHeight !== undefined && { lineHeight: rfv(lineHeight) }),
  ...(letterSpacing !== undefined && { letterSpacing: rfv(letterSpacing) }),
});

const { primary_serif, primaryFont, primaryMediumFont, primaryBoldFont, primaryLightFont } = FONTS;

export const textPresets = {
  HEADING_B_48: preset(primaryBoldFont, FONT_SIZE.extra_large, 'bold', 57, 0.270833),
  HEADING_B_14: preset(primaryBoldFont, FONT_SIZE.small_medium, 'bold', undefined, 0.270833),
  HEADING_B_16: preset(primaryBoldFont, FONT_SIZE.medium, 'bold', 26, 0.270833),
  HEADING_1M_24: preset(primaryMediumFont, FONT_SIZE.large, '500', 40, 0.3),
  HEADING_1R_24: preset(primaryFont, FONT_SIZE.large, '400', 40, 0.3),
  HEADING_2M_20: preset(primaryMediumFont, FONT_SIZE.regular, '500', 36, 0.270833),
  HEADING_2R_20: preset(primaryFont, FONT_SIZE.regular, '400', 28, 0.270833),
  HEADING_3M_18: preset(primaryMediumFont, FONT_SIZE.medium_extra, '500', 25),
  HEADING_3R_18: preset(primaryFont, FONT_SIZE.medium_extra, '400', 21),
  LINK_R_18: { ...preset(primaryFont, FONT_SIZE.medium_extra, '400', 21), textDecorationLine: 'underline' },
  PARAGRAPH_1M_16: preset(primaryMediumFont, FONT_SIZE.medium, '500', 22, 0.4),
  PARAGRAPH_1R_16: preset(primary_serif, FONT_SIZE.medium, '400', 16, 0.4),
  PARAGRAPH_2M_14: preset(primaryMediumFont, FONT_SIZE.small_medium, '500', 18, 0.4),
  PARAGRAPH_2R_14: preset(primaryFont, FONT_SIZE.small_medium, '400', 18, 0.1),
  PARAGRAPH_2M_12: preset(primaryMediumFont, FONT_SIZE.small, '500', 18, 0.4),
  PARAGRAPH_2R_12: preset(primaryFont, FONT_SIZE.small, '400', 18, 0.1),
  PARAGRAPH_2L_12: preset(primaryLightFont, FONT_SIZE.small, '300', 18, 0.1),
  PARAGRAPH_3R_10: preset(primaryFont, FONT_SIZE.small_tiny, '400', 18, 0.1),
  PARAGRAPH_4R_6: { ...preset(primaryFont, FONT_SIZE.very_tiny, '400', 7), textTransform: 'uppercase' },
} satisfies Record<string, TextStyle>;

export type TextPreset = keyof typeof textPresets;

type AppTextProps = Omit<TextProps, 'style' | 'allowFontScaling'> & {
  preset?: TextPreset;
  color?: ColorName;
  tx?: ReactNode;
  text?: ReactNode;
  children?: ReactNode;
  /** Shown right after the text, in bold. */
  label?: ReactNode;
  /** The mark of a field that must be filled, shown last, in red. */
  mandatory?: ReactNode;
  style?: StyleProp<TextStyle>;
};

const DEVANAGARI = /[\u0900-\u097F]/;

const after = StyleSheet.create({
  label: { fontWeight: '700' },
  mandatory: { fontWeight: 'bold', color: 'red' },
});

/** A text in one of the app's styles. It does not translate: hand it what is to be read. */
export const AppText = memo(function AppText({
  preset: name = 'PARAGRAPH_1R_16',
  color = 'darkBlue',
  tx,
  text,
  children,
  label,
  mandatory,
  style,
  ...rest
}: AppTextProps) {
  const content = tx || text || children;
  if (!content) return null;
  return (
    <Text
      {...rest}
      style={readable(
        [textPresets[name], { color: COLORS[color] }, style],
        typeof content === 'string' ? content : '',
      )}
      allowFontScaling={false}
    >
      {content}
      {label ? <Text style={after.label}>{label}</Text> : null}
      {mandatory ? <Text style={after.mandatory}>{mandatory}</Text> : null}
    </Text>
  );
});

// Several presets, and a larger size laid over any of them, leave lines too low for Devanagari;
// space between its letters tears the line that joins them.
function readable(style: StyleProp<TextStyle>, content: string): TextStyle {
  const { lineHeight, letterSpacing, ...rest } = StyleSheet.flatten(style);
  const lowest = Math.ceil((rest.fontSize ?? 0) * LINE_HEIGHT);
  return {
    ...rest,
    ...(lineHeight !== undefined && { lineHeight: Math.max(lineHeight, lowest) }),
    ...(letterSpacing !== undefined && !DEVANAGARI.test(content) && { letterSpacing }),
  };
}
