// The programme's names for looks and limits. They stay for code outside this app, which takes `look.ts`.
import { StatusBar } from 'react-native';

import { fontFamily } from './fontFamily';
import { scaleByHeight, STANDARD_SCREEN_HEIGHT } from './sizing';

export { STANDARD_SCREEN_HEIGHT };

export const EXTRA_SMALL_FONT_SIZE_2 = 9;
export const EXTRA_SMALL_FONT_SIZE_1 = 10;
export const EXTRA_SMALL_FONT_SIZE = 12;
export const SMALL_FONT_SIZE = 14;
export const NORMAL_FONT_SIZE = 16;
export const LARGE_FONT_SIZE = 18;
export const EXTRA_LARGE_FONT_SIZE = 20;
export const EXTRA_LARGE_FONT_SIZE_2 = 24;
export const EXTRA_LARGE_FONT_SIZE_3 = 26;

export const FONT_BOLD = fontFamily('Quicksand-Bold');
export const FONT_LIGHT = fontFamily('Quicksand-Light');
export const FONT_MEDIUM = fontFamily('Quicksand-Medium');
export const FONT_REGULAR = fontFamily('Quicksand-Regular');
export const FONT_ROBOTO = fontFamily('Roboto');

/** A status bar higher than the standard one makes room for a notch in the display. */
const STATUSBAR_WITHOUT_NOTCH = 24;
export const STATUSBAR_HEIGHT = StatusBar.currentHeight ?? 0;
export const APPBAR_HEIGHT = 56;
export const HEADER_BAR_HEIGHT =
  STATUSBAR_HEIGHT > STATUSBAR_WITHOUT_NOTCH ? STATUSBAR_HEIGHT + APPBAR_HEIGHT : 0;
export const TOOLBAR_HEIGHT = scaleByHeight(60, STANDARD_SCREEN_HEIGHT);

export const WHITE_COLOR = 'white';
export const BLACK_COLOR = 'black';
export const NEW_THEME_COLOR = '#2a4064';
export const THEME_COLOR = '#619ADE';
export const BUTTON_COLOR = '#2779B4';
export const SIDE_MENU = '#1C6BA4';
export const UNDERLINE_COLOR = '#c3c3c3';
export const ICON_COLOR = '#c3c3c3';
export const GRAY_COLOR = '#d6d8d7';
export const ORANGE_COLOR = '#bb6a2e';
export const TEXT_GRAY = '#5c5e5c';
export const LIGHT_BLUE = '#DDECFF';
export const FONT_BLUE = '#144F79';
export const BUTTON_BLUE = '#f598c1';
export const DARK_RED = '#A62C23';
export const SIDEMENU_COLOR = '#8C71BC';
export const DARK_GREEN = '#006400';
export const BLUE = '#478DF7';
export const LIGHT_RED = '#b61e4c';
export const WHITE_SHADE = '#FAF9F6';
export const ASH_COLOR = '#cbcccc';
export const BORDER_COLOR = '#fcb8d9';
export const ACCENT_THEME_COLOR = '#7DE24E';

export const leadingZeroRegExp = '^[0]';
export const phoneRegExp = '^[6-9]{1}?[0-9]{9}$';
export const userNameRegExp = '^[a-z0-9@]+([._@][a-z0-9@]+)*$';
export const coporateRegExp = '^[a-zA-Z0-9]*$';
export const couponeCodeRegExp = '^[a-zA-Z0-9]*$';
export const passwordRegExp = '^[a-zA-Z0-9]{1}?[a-zA-Z0-9_@]*$';
export const onlyWordsWithSpace = '^^[a-zA-Z]{1}?[a-zA-Z ]*$';
export const onlyWords = '^[a-zA-Z]{1}?[a-zA-Z]*$';
export const alphaNumbericRegExp = '^[a-zA-Z0-9]*$';
export const reasonRegExp = '^[a-zA-Z0-9_?., ]*$';
export const ReferenceCodeRegExp = '^[a-zA-Z0-9-]*$';

export const userNameValidation1 = 'Username can only contain a-z,0-9, _ ,. and @';
export const userNameValidation2 = 'Username cannot begin with _ or . and together';
export const userNameValidation3 = 'Username can contain only 6 to 20 characters';

export const API_TIME_OUT = 30000;

export const KORVEL_ROLES = { KORVEL: 'KORVEL', KORVELSATHI: 'KORVEL SATHI', BAF: 'BAF' } as const;
export const ENV = { DEV: 'DEV', QA: 'QA', PROD: 'PRODUCTION' } as const;
