import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';

import { AppButton } from '../fields/AppButton';
import { space } from '../theme/look';

import { Sheet } from './Sheet';

export function CloseButton({ onPress }: { onPress: () => void }) {
  return <AppButton title={useLanguage().t('close')} kind="quiet" onPress={onPress} style={styles.close} />;
}

interface Props {
  title: string;
  onClose: () => void;
  children: ReactNode;
}

/** A sheet that is only read, with a button at its end that closes it. */
export const ReadingSheet = ({ title, onClose, children }: Props) => (
  <Sheet title={title} onClose={onClose}>
    <View style={styles.body}>{children}</View>
    <CloseButton onPress={onClose} />
  </Sheet>
);

const styles = StyleSheet.create({
  body: { paddingHorizontal: space.m, gap: space.s },
  close: { marginHorizontal: space.m, marginTop: space.s },
});
