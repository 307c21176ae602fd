import { useCallback, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';

import { AppButton } from '../fields/AppButton';
import { radius, space, tone } from '../theme/look';

import { PopupViewLetest } from './Popups';

/**
 * Covers the screen during a wait. The back button does not close it; the screen does, through useLoading.
 * With `onLeave` she can give the wait up, by a button or the back key.
 */
export function Loader({ loading, onLeave }: { loading: boolean; onLeave?: () => void }) {
  const { t } = useLanguage();
  return (
    <PopupViewLetest visible={loading} onClose={onLeave}>
      <View
        style={styles.box}
        accessibilityRole="progressbar"
        accessibilityLabel={t('Please wait')}
        accessible
      >
        <ActivityIndicator size="large" color="#000000" />
      </View>
      {onLeave ? <AppButton title={t('Stop waiting')} onPress={onLeave} style={styles.leave} /> : null}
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

/** Like `useLoading`, but a press while a request runs does nothing: a quick second tap comes before the loader. */
export function useOneRequest() {
  const [loading, during] = useLoading();
  const isRunning = useRef(false);
  const once = useCallback(
    (request: () => Promise<unknown>) => {
      if (isRunning.current) return;
      isRunning.current = true;
      void during(request).finally(() => (isRunning.current = false));
    },
    [during],
  );
  return [loading, once] as const;
}

const styles = StyleSheet.create({
  leave: { marginTop: space.l },
  box: {
    width: 100,
    height: 100,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: tone.surface,
    borderRadius: radius.m,
  },
});
