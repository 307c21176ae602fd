import { preventScreenCaptureAsync } from 'expo-screen-capture';

/** Blocks screenshots and screen recording from now on. */
export const enableSecureMode = (): Promise<void> => preventScreenCaptureAsync();
