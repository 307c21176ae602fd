import { useEffect, useState, type ReactNode } from 'react';
// eslint-disable-next-line no-restricted-imports -- the one modal of the app
import { Modal, StyleSheet, Text, View, type ModalProps } from 'react-native';

import { Uncovered } from './Frame';
import { shownAlert } from './alerts';
import { SecondTap } from './doubleTap';
import { shownValue } from './shownValue';
import { shownToast, toastAtTop } from './toast';

/** The numbers of the open overlays. The highest lies on top. */
const layers = shownValue<readonly number[]>();
let opened = 0;
const nextLayer = () => ++opened;

/**
 * The modal of every sheet and dialog. It is a window of its own, so it must keep clear of the navigation bar and
 * the keyboard by itself, and draw the toast that it would otherwise hide.
 */
export function Overlay({ children, ...modal }: ModalProps) {
  return (
    <Modal statusBarTranslucent navigationBarTranslucent {...modal}>
      <Layer>{children}</Layer>
    </Modal>
  );
}

function Layer({ children }: { children: ReactNode }) {
  const [layer] = useState(nextLayer);
  // What lay under an alert's button must not take the second tap on that.
  const isAsked = !!shownAlert.use();
  useEffect(() => {
    layers.set([...(layers.get() ?? []), layer]);
    return () => layers.set(layers.get()?.filter((other) => other !== layer));
  }, [layer]);
  return (
    <Uncovered>
      {children}
      <SecondTap key={String(isAsked)} />
      <Toast layer={layer} />
    </Uncovered>
  );
}

/** Draws the toast while its layer is the top one. The screens are layer 0. */
export function Toast({ layer = 0 }: { layer?: number }) {
  const message = shownToast.use();
  const top = Math.max(0, ...(layers.use() ?? []));
  const isHigh = toastAtTop.use() && layer === 0;
  if (!message || layer !== top) return null;
  return (
    <View style={[styles.toastPlace, isHigh ? styles.high : styles.low]} pointerEvents="none">
      <Text style={styles.toast} accessibilityLiveRegion="polite">
        {message}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  toastPlace: { position: 'absolute', left: 0, right: 0, alignItems: 'center', padding: 16 },
  low: { bottom: 72 },
  high: { top: 24 },
  toast: {
    maxWidth: 400,
    borderRadius: 20,
    paddingHorizontal: 18,
    paddingVertical: 10,
    fontSize: 15,
    lineHeight: 22,
    textAlign: 'center',
    color: '#fff',
    backgroundColor: 'rgba(32, 32, 32, 0.92)',
    overflow: 'hidden',
  },
});
