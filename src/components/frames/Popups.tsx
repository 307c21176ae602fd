import { use, type ReactNode } from 'react';
import { Image, Pressable, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

import { Overlay } from '@/base/Overlay';
import { useLanguage } from '@/base/texts';

import { radius, space, tone } from '../theme/look';
import { scaleByHeight, STANDARD_SCREEN_HEIGHT } from '../theme/sizing';

export const IMAGE_CONTAINER_SIZE = scaleByHeight(100, STANDARD_SCREEN_HEIGHT);

type FrameProps = {
  visible: boolean;
  /** The phone's back button was pressed. */
  onClose?: () => void;
  slides?: boolean;
  children?: ReactNode;
};

/** A dimmed backdrop behind its children. */
export function PopupViewLetest({ visible, onClose, slides = false, children }: FrameProps) {
  const insets = use(SafeAreaInsetsContext);
  return (
    <Overlay
      transparent
      animationType={slides ? 'slide' : 'none'}
      visible={visible}
      onRequestClose={() => onClose?.()}
    >
      <View style={[styles.ground, { paddingTop: insets?.top }]}>{children}</View>
    </Overlay>
  );
}

/**
 * A white box on the dimmed backdrop, for a few lines and buttons.
 * They scroll where the keyboard leaves too little room.
 */
export const PopupBox = ({ children, ...frame }: FrameProps) => (
  <PopupViewLetest {...frame}>
    <View style={styles.box} accessibilityViewIsModal>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.lines}>
        {children}
      </ScrollView>
    </View>
  </PopupViewLetest>
);

type PictureProps = {
  visible: boolean;
  setVisible: (visible: boolean) => void;
  /** The address of the picture. */
  imageData?: string | null;
};

/** One picture, large, until it is tapped. */
export function PopupViewNew({ visible, setVisible, imageData }: PictureProps) {
  const { t } = useLanguage();
  const { width, height } = useWindowDimensions();
  const close = () => setVisible(false);
  return (
    <Overlay transparent animationType="slide" visible={visible} onRequestClose={close}>
      <Pressable
        onPress={close}
        accessibilityRole="button"
        accessibilityLabel={t('Close the picture')}
        style={[styles.picture, { width: width * 0.8, height: height * 0.5 }]}
      >
        {imageData ? <Image source={{ uri: imageData }} style={styles.image} resizeMode="contain" /> : null}
      </Pressable>
    </Overlay>
  );
}

const styles = StyleSheet.create({
  ground: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: tone.dimmed },
  box: {
    width: '85%',
    maxWidth: 400,
    maxHeight: '95%',
    backgroundColor: tone.surface,
    borderRadius: radius.m,
  },
  lines: { gap: space.m, padding: space.l },
  picture: {
    alignSelf: 'center',
    paddingVertical: scaleByHeight(10, STANDARD_SCREEN_HEIGHT),
    borderRadius: IMAGE_CONTAINER_SIZE / 10,
    overflow: 'hidden',
  },
  image: { flex: 1, width: '100%' },
});
