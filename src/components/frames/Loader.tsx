import { useCallback, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';

import { radius, tone } from '../theme/look';

import { PopupViewLetest } from './Popups';

/** Covers the screen during a wait. The back button does not close it; the screen does, through useLoading. */
export function Loader({ loading }: { loading: boolean }) {
  const { t } = useLanguage();
  return (
    <PopupViewLetest visible={loading}>
      <View
        style={styles.box}
        accessibilityRole="progressbar"
        accessibilityLabel={t('Please wait')}
        accessible
      >
        <ActivityIndicator size="large" color="#000000" />
      </View>
    </PopupViewLetest>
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
  box: {
    width: 100,
    height: 100,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: tone.surface,
    borderRadius: radius.m,
  },
});
