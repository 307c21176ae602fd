import { preventScreenCaptureAsync } from 'expo-screen-capture';

let calls = 0;

/**
 * Blocks screenshots and screen recording from now on. A recreated activity has a new
 * window and must be told again, but the library skips a key that it knows: so each call has its own.
 */
export const enableSecureMode = (): Promise<void> => preventScreenCaptureAsync(`window-${++calls}`);
