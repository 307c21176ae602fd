import type { ReactElement } from 'react';
import { ErrorBoundary, type FallbackProps } from 'react-error-boundary';
import { StyleSheet, View } from 'react-native';

import { log } from '@/base/log';
import { text } from '@/base/texts';
import { beginAnew, goHome } from '@/routes';
import { store } from '@/state';

import { DeadEnd } from './DeadEnd';

function Failed({ resetErrorBoundary }: FallbackProps) {
  const leave = () => {
    if (store.getState().auth.loginData) goHome();
    else beginAnew();
    // Home stays mounted, so it needs another try of its own when it was home that failed.
    resetErrorBoundary();
  };
  return (
    <DeadEnd message={text('This screen could not be shown. Your saved records are safe.')} onHome={leave} />
  );
}

/**
 * The `screenLayout` of every navigator. Columns and conditions run on whatever the server sent: when one throws,
 * only its screen fails.
 */
export const guarded = ({ children, route }: { children: ReactElement; route: { name: string } }) => (
  // The error's own message may quote a record, so only the screen's name is logged.
  <ErrorBoundary FallbackComponent={Failed} onError={() => log(`${route.name} could not be drawn`)}>
    <View testID={`screen-${route.name}`} style={styles.screen}>
      {children}
    </View>
  </ErrorBoundary>
);

const styles = StyleSheet.create({ screen: { flex: 1 } });
