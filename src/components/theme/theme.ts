// The programme's names for styles and sizes. They stay for code outside this app, which takes `look.ts`.
import { Dimensions, StyleSheet } from 'react-native';

import {
  ACCENT_THEME_COLOR,
  FONT_REGULAR,
  ICON_COLOR,
  NORMAL_FONT_SIZE,
  SMALL_FONT_SIZE,
  STANDARD_SCREEN_HEIGHT,
  THEME_COLOR,
  UNDERLINE_COLOR,
  WHITE_COLOR,
} from './constants';
import { fontFamily } from './fontFamily';
import { scaleByHeight } from './sizing';

export const FontFamily = {
  kadwaRegular: fontFamily('Kadwa_regular'),
  kadwaBold: fontFamily('Kadwa_bold'),
  avenirLTStdRegular: fontFamily('AvenirLTStd_regular'),
  robotoRegular: fontFamily('Roboto_regular'),
  robotoMedium: fontFamily('Roboto_medium'),
  robotoBold: fontFamily('Roboto_bold'),
  robotoSemibold: fontFamily('Roboto_semibold'),
  poppinsRegular: fontFamily('Poppins_regular'),
  sourceSansProSemibold: fontFamily('SourceSansPro_semibold'),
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

export const Color = {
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
  forestgreen: '#1b9e49',
  darkgray_100: '#a5a5a5',
  darkgray_200: '#969696',
  darkolivegreen: '#20562b',
} as const;

export const Border = {
  br_3xs: 10,
  br_8xs: 5,
  br_10xs: 3,
  br_5xs: 8,
  br_xl: 20,
  br_9xs_1: 3,
  br_mini_7: 15,
} as const;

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
