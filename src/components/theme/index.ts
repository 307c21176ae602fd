import { StyleSheet } from 'react-native';

import { COLORS } from './palette';
import { spareApplicationStyles } from './spareStyles';

export { DateHelper } from '@/base/dates';

export { COLORS, FONTS, FONT_SIZE } from './palette';

export const APPLICATION_STYLES = {
  ...spareApplicationStyles,
  ...StyleSheet.create({
    CARD: {
      backgroundColor: COLORS.white,
      alignItems: 'center',
      zIndex: 100,
      borderRadius: 10,
      elevation: 10,
    },
  }),
};
