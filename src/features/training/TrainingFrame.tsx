import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { Datashow } from '@/components/headers/Datashow';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import { radius, space, tone } from '@/components/theme/look';

interface Props {
  title: string;
  onBack?: () => void;
  /** What stays in view under the card. */
  footer?: ReactNode;
  children: ReactNode;
}

/** The training screens that are neither a form nor a list. */
export function TrainingFrame({ title, onBack, footer, children }: Props) {
  const { t } = useLanguage();
  return (
    <View style={styles.screen}>
      <ScreenHeader title={t(title)} onBack={onBack} />
      <ScrollView>
        <Datashow />
        <View style={styles.card}>{children}</View>
      </ScrollView>
      {footer ? <View style={styles.footer}>{footer}</View> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: tone.ground },
  card: {
    margin: space.m,
    padding: space.m,
    gap: space.s,
    backgroundColor: tone.surface,
    borderRadius: radius.m,
  },
  footer: { padding: space.xs },
});
