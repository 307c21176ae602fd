import { preventScreenCaptureAsync } from 'expo-screen-capture';

/** From now on nobody can photograph the app's screens from within the phone. */
export const enableSecureMode = (): Promise<void> => preventScreenCaptureAsync();
