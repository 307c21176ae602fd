// The programme's way to its theme. It stays for code outside this app, which imports each file by its name.
import { StyleSheet } from 'react-native';

import { COLORS } from './palette';
import { rfv } from './sizing';

export { DateHelper } from '@/base/dates';

export { COLORS, FONTS, FONT_SIZE } from './palette';

export const APPLICATION_STYLES = StyleSheet.create({
  CARD: { backgroundColor: COLORS.white, alignItems: 'center', zIndex: 100, borderRadius: 10, elevation: 10 },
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
