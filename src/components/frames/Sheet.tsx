import { useContext, type ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

import { Overlay } from '@/base/Overlay';
import { useLanguage } from '@/base/texts';

import { AppText } from '../theme/AppText';
import { IconButton } from '../theme/IconButton';
import { radius, space, tone } from '../theme/look';
import { FONT_SIZE } from '../theme/palette';

type Props = {
  title?: string;
  onClose: () => void;
  /** Takes the whole height, so that what is typed into and what it finds stand above the keyboard. */
  tall?: boolean;
  /** The content is a list or a form that scrolls by itself. Any other is scrolled by the sheet. */
  ownScroll?: boolean;
  children: ReactNode;
};

/** A field tells a screen reader by this that it has opened the sheet. */
export const SHEET_ID = 'sheet';

/** A bottom sheet over the open screen. Render it only while it is open. */
export function Sheet({ title, onClose, tall = false, ownScroll = false, children }: Props) {
  const { t } = useLanguage();
  const insets = useContext(SafeAreaInsetsContext);
  return (
    <Overlay transparent animationType="fade" onRequestClose={onClose}>
      <View style={[styles.ground, { paddingTop: (insets?.top ?? 0) + space.s }]}>
        {/* The backdrop is not a button: it would duplicate the close button and take the focus first. */}
        <View
          style={StyleSheet.absoluteFill}
          onStartShouldSetResponder={() => true}
          onResponderRelease={onClose}
        />
        <View id={SHEET_ID} style={[styles.panel, tall && styles.tall]}>
          <View style={styles.head}>
            <AppText preset="HEADING_B_14" color="text" style={styles.title} accessibilityRole="header">
              {title || ' '}
            </AppText>
            <IconButton icon="x" size={24} name={t('Close')} onPress={onClose} />
          </View>
          {ownScroll ? children : <ScrollView keyboardShouldPersistTaps="handled">{children}</ScrollView>}
        </View>
      </View>
    </Overlay>
  );
}

const styles = StyleSheet.create({
  ground: { flex: 1, backgroundColor: '#00000080', justifyContent: 'flex-end', alignItems: 'center' },
  panel: {
    width: '100%',
    maxWidth: 640,
    maxHeight: '90%',
    paddingBottom: space.s,
    backgroundColor: tone.surface,
    borderTopLeftRadius: radius.m * 2,
    borderTopRightRadius: radius.m * 2,
    overflow: 'hidden',
  },
  tall: { height: '100%', maxHeight: '100%' },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: space.l,
    paddingRight: space.xs,
    paddingTop: space.xs,
  },
  title: { flex: 1, fontSize: FONT_SIZE.medium_extra },
});
