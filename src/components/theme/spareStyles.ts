// The programme's names for styles, sizes and tints that nothing in this app uses. They stay for code outside it.
import { Dimensions, StyleSheet } from 'react-native';

import { NORMAL_FONT_SIZE, WHITE_COLOR } from './constants';
import { fontFamily } from './fontFamily';
import { COLORS } from './palette';
import { rfv, scaleByHeight, STANDARD_SCREEN_HEIGHT } from './sizing';
import {
  ACCENT_THEME_COLOR,
  FONT_REGULAR,
  ICON_COLOR,
  SMALL_FONT_SIZE,
  THEME_COLOR,
  UNDERLINE_COLOR,
} from './spareConstants';

/** The rest of `FontFamily`. */
export const spareFamilies = {
  kadwaRegular: fontFamily('Kadwa_regular'),
  kadwaBold: fontFamily('Kadwa_bold'),
  avenirLTStdRegular: fontFamily('AvenirLTStd_regular'),
  robotoRegular: fontFamily('Roboto_regular'),
  robotoBold: fontFamily('Roboto_bold'),
  robotoSemibold: fontFamily('Roboto_semibold'),
  poppinsRegular: fontFamily('Poppins_regular'),
  sourceSansProSemibold: fontFamily('SourceSansPro_semibold'),
} as const;

/** The rest of `Color`. */
export const spareTints = {
  white: '#fff',
  black: '#000',
  gray_100: '#fefefe',
  gray_200: '#818181',
  gray_300: '#777',
  gray_400: '#202020',
  gray_500: '#0b0b0b',
  gray_600: 'rgba(255, 255, 255, 0)',
  dimgray_100: '#6b6b6b',
  dimgray_200: '#575757',
  darkslategray_100: '#363636',
  honeydew_100: '#e9f9e5',
  honeydew_200: '#cef3db',
  aliceblue_100: '#e6ebf5',
  aliceblue_200: '#daedf3',
  mediumseagreen_100: '#34af5f',
  mediumseagreen_200: '#34af5e',
  darkgray_100: '#a5a5a5',
  darkgray_200: '#969696',
  darkolivegreen: '#20562b',
} as const;

/** The rest of `Border`. */
export const spareBorders = {
  br_3xs: 10,
  br_10xs: 3,
  br_5xs: 8,
  br_xl: 20,
  br_9xs_1: 3,
  br_mini_7: 15,
} as const;

export const FontSize = {
  size_xs: 12,
  size_base: 16,
  size_base1: 19,
  size_base2: 18,
  size_mini: 15,
  size_sm: 14,
  size_smi: 13,
  size_mini_3: 14,
  size_sm_3: 13,
  size_6xl: 25,
  size_xl: 20,
  size_xxl: 24,
  size_11xl: 30,
} as const;

/** The rest of `APPLICATION_STYLES`. */
export const spareApplicationStyles = StyleSheet.create({
  SHADOW_EFFECT: {
    shadowColor: '#000',
    shadowOffset: { width: 0, height: 2 },
    shadowOpacity: 0.25,
    shadowRadius: 1.84,
    elevation: 5,
  },
  FLEX_LAYOUT: { flex: 1 },
  DEFAULT_CARD_STYLE: {
    width: '90%',
    alignSelf: 'center',
    paddingVertical: rfv(20),
    borderRadius: rfv(20),
    marginVertical: rfv(20),
  },
  DEFAULT_IMAGE_BACKGROUND: { flex: 1, justifyContent: 'center', resizeMode: 'cover' },
  CHECKBOX_CONTAINER_STYLE: {
    height: rfv(40),
    backgroundColor: 'transparent',
    borderWidth: 0,
    justifyContent: 'center',
    padding: rfv(4),
  },
  CHECKBOX_TEXT_STYLE: { width: '70%', color: COLORS.black },
});

const scaled = (size: number) => scaleByHeight(size, STANDARD_SCREEN_HEIGHT);
const windowWidth = Dimensions.get('window').width;

export const themeStyles = StyleSheet.create({
  centerView: { justifyContent: 'center', alignItems: 'center' },
  borderUnderline: {
    borderStyle: 'solid',
    borderWidth: 0,
    borderBottomWidth: 2,
    borderBottomColor: UNDERLINE_COLOR,
  },
  bottomContainer: {
    backgroundColor: THEME_COLOR,
    shadowColor: 'rgba(0, 0, 0, 0.19)',
    shadowOffset: { width: 0, height: 6 },
    shadowRadius: 30,
    shadowOpacity: 1,
    elevation: 5,
    height: scaled(60),
  },
  shadowEffect: {
    shadowColor: '#000',
    shadowOffset: { width: 0, height: 5 },
    shadowOpacity: 0.25,
    shadowRadius: 1.84,
    elevation: 20,
  },
  bottomTabText: { color: WHITE_COLOR, fontSize: scaled(SMALL_FONT_SIZE), fontFamily: FONT_REGULAR },
  card: {
    backgroundColor: WHITE_COLOR,
    justifyContent: 'center',
    alignItems: 'center',
    zIndex: 100,
    borderRadius: 6,
    borderWidth: 1,
    borderColor: ACCENT_THEME_COLOR,
  },
  tabStyle: {
    alignItems: 'center',
    justifyContent: 'flex-end',
    paddingVertical: 4,
    backgroundColor: THEME_COLOR,
    borderTopLeftRadius: 30,
    borderTopRightRadius: 30,
  },
  listContainerStyle: {
    flex: 1,
    width: windowWidth * 0.9,
    flexDirection: 'row',
    marginHorizontal: windowWidth * 0.05,
    backgroundColor: WHITE_COLOR,
    marginVertical: scaled(5),
    borderRadius: scaled(1),
    borderWidth: 1,
    borderColor: ICON_COLOR,
    shadowColor: ICON_COLOR,
    shadowOffset: { width: 0, height: 1 },
    shadowOpacity: 0.8,
    shadowRadius: 1.41,
    elevation: 2,
  },
  listTitle: {
    color: WHITE_COLOR,
    marginBottom: 4,
    marginLeft: scaled(10),
    fontSize: scaled(NORMAL_FONT_SIZE),
    fontFamily: FONT_REGULAR,
  },
});
