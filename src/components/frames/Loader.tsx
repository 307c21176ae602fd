import { useCallback, useState } from 'react';
import { ActivityIndicator, Modal, StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';

import { radius, tone } from '../theme/look';

/** Covers the screen while it waits. Only the host ends it: useLoading sees to it that it does. */
export function Loader({ loading }: { loading: boolean }) {
  const { t } = useLanguage();
  if (!loading) return null;
  return (
    // The back button does not close it.
    <Modal transparent animationType="none" onRequestClose={() => {}} statusBarTranslucent>
      <View style={styles.ground}>
        <View
          style={styles.box}
          accessibilityRole="progressbar"
          accessibilityLabel={t('Please wait')}
          accessible
        >
          <ActivityIndicator size="large" color="#000000" />
        </View>
      </View>
    </Modal>
  );
}

/**
 * The flag of a Loader and the work that it stands for: `await during(() => api.user.…)`. The flag goes down
 * when the last piece of work has ended, however it ended.
 */
export function useLoading() {
  const [running, setRunning] = useState(0);
  const during = useCallback(async <Result,>(work: () => Promise<Result>): Promise<Result> => {
    setRunning((count) => count + 1);
    try {
      return await work();
    } finally {
      setRunning((count) => count - 1);
    }
  }, []);
  return [running > 0, during] as const;
}

const styles = StyleSheet.create({
  ground: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: tone.dimmed },
  box: {
    width: 100,
    height: 100,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: tone.surface,
    borderRadius: radius.m,
  },
});
