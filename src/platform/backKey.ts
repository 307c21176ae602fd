import { BackHandler } from 'react-native';

/** Listens to the back key until told to stop. The newest listener is asked first; true ends the press. */
export function onBackKey(listener: () => boolean): () => void {
  const listening = BackHandler.addEventListener('hardwareBackPress', listener);
  return () => listening.remove();
}

/** What the key does when no listener wants it. On the phone the navigators listen by themselves. */
export const takeBackKey =
  (_stepBack: () => boolean): (() => void) =>
  () => {};
