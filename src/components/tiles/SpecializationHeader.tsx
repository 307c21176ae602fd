import { StyleSheet } from 'react-native';

import { AppText } from '../theme/AppText';
import { FONT_ROBOTO, NORMAL_FONT_SIZE } from '../theme/constants';
import { space, textByHeight } from '../theme/look';

/** The title above a group of tiles. Only the gallery shows it. */
export const SpecializationHeader = ({ title }: { title: string }) => (
  <AppText color="text" role="heading" style={styles.title} tx={title} />
);

const styles = StyleSheet.create({
  title: {
    padding: space.s,
    fontFamily: FONT_ROBOTO,
    fontWeight: '500',
    fontSize: textByHeight(NORMAL_FONT_SIZE),
  },
});
