import { NavigationContext } from '@react-navigation/native';
import { use, useCallback } from 'react';

/**
 * For what leads out of a screen after a wait that does not cover it: she may have left it meanwhile, and then it would
 * close what she has opened since. Where that lies over the screen, as her notifications do, it waits until she is back.
 */
export function useStillHere(): (leave?: () => void) => () => void {
  const navigation = use(NavigationContext);
  return useCallback(
    (leave) => () => {
      if (!navigation || navigation.isFocused()) return leave?.();
      const stop = navigation.addListener('focus', () => {
        stop();
        leave?.();
      });
    },
    [navigation],
  );
}
