import { useState } from 'react';
import { Image, Pressable, StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';

import { AppText } from '../theme/AppText';
import { fontFamily } from '../theme/fontFamily';
import { radius, space, textByHeight } from '../theme/look';

import { PopupViewLetest } from './Popups';

type NoInternetProps = {
  visible: boolean;
  /** The screen was tapped, or the phone's back button: whether the notice goes is the host's decision. */
  onRequestClose: () => void;
};

/** The phone is offline. */
export function NoInternetModal({ visible, onRequestClose }: NoInternetProps) {
  const { t } = useLanguage();
  return (
    <PopupViewLetest visible={visible} onClose={onRequestClose} slides>
      <Pressable
        onPress={onRequestClose}
        accessibilityRole="button"
        accessibilityLabel={t('Close')}
        style={StyleSheet.absoluteFill}
      />
      <View style={[styles.box, styles.small]} pointerEvents="none" accessibilityRole="alert">
        <Image source={require('@/assets/Image/common/no_internet.png')} style={styles.smallPicture} />
        <AppText style={styles.text} tx={t('No Internet Connection')} />
      </View>
    </PopupViewLetest>
  );
}

type EstablishingProps = {
  /** Read once, when the notice is first drawn. */
  visible: boolean;
  /** Opens the Sync Data screen. */
  onSyncData: () => void;
};

/** The network is back: what was saved offline can be sent. Only its buttons close it. */
export function EstablishingNetworkModal({ visible, onSyncData }: EstablishingProps) {
  const { t } = useLanguage();
  const [open, setOpen] = useState(visible);
  const button = (title: string, onPress?: () => void) => (
    <Pressable
      onPress={() => {
        setOpen(false);
        onPress?.();
      }}
      accessibilityRole="button"
      style={styles.button}
    >
      <AppText style={[styles.text, styles.buttonText]} tx={title} />
    </Pressable>
  );
  return (
    <PopupViewLetest visible={open} slides>
      <View style={[styles.box, styles.large]} accessibilityRole="alert">
        <Image
          source={require('@/assets/Image/common/internet.png')}
          style={styles.largePicture}
          tintColor="white"
        />
        <AppText style={styles.text} tx={t('Re-establishing communication')} />
        <View style={styles.buttons}>
          {button(t('Sync Data'), onSyncData)}
          {button(t('Cancel'))}
        </View>
      </View>
    </PopupViewLetest>
  );
}

const styles = StyleSheet.create({
  // Opaque enough for white text to be readable over any screen.
  box: {
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.m,
    backgroundColor: '#000000d9',
  },
  small: { width: 150, height: 150, padding: space.s, gap: space.s },
  smallPicture: { width: 40, height: 40 },
  large: { width: 350, maxWidth: '95%', minHeight: 300, padding: space.m, gap: space.l },
  largePicture: { width: 100, height: 100 },
  text: {
    color: 'white',
    fontFamily: fontFamily('Quicksand-Medium'),
    fontSize: textByHeight(14),
    textAlign: 'center',
  },
  buttons: { flexDirection: 'row', gap: 30 },
  button: {
    width: 120,
    minHeight: 60,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.m,
    backgroundColor: 'green',
  },
  buttonText: { fontWeight: '800' },
});
