import { NavigationContext } from '@react-navigation/native';
import { use, useCallback } from 'react';

/**
 * For what leads out of a screen once an answer has come, as back to the list after "Forward to State". She may have
 * opened another screen while she waited, and that would be closed in its place. So it is done once this one is in
 * front again, and never if she has left it for good.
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
