import { Linking } from 'react-native';

/** Opens the app's page in the phone's settings; tells whether it could. */
export const openPhoneSettings = (): Promise<boolean> =>
  Linking.openSettings().then(
    () => true,
    () => false,
  );
