import { fontFamily } from './fontFamily';

export { STANDARD_SCREEN_HEIGHT } from './sizing';
export * from './spareConstants';

export const NORMAL_FONT_SIZE = 16;
export const FONT_MEDIUM = fontFamily('Quicksand-Medium');
export const FONT_ROBOTO = fontFamily('Roboto');
export const WHITE_COLOR = 'white';
export const KORVEL_ROLES = { KORVEL: 'KORVEL', KORVELSATHI: 'KORVEL SATHI', BAF: 'BAF' } as const;
