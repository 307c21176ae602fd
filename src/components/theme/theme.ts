import { fontFamily } from './fontFamily';
import { spareBorders, spareFamilies, spareTints } from './spareStyles';

export { FontSize, themeStyles } from './spareStyles';

export const FontFamily = { ...spareFamilies, robotoMedium: fontFamily('Roboto_medium') } as const;

export const Color = { ...spareTints, forestgreen: '#1b9e49' } as const;

export const Border = { ...spareBorders, br_8xs: 5 } as const;
