import { requestCameraPermissionsAsync } from 'expo-image-picker';
import { requestForegroundPermissionsAsync } from 'expo-location';

/** `blocked`: the phone will not ask her again, only its settings can allow it. */
export type Permission = 'granted' | 'denied' | 'blocked';

/** Asks for a permission, unless she has given it already. */
export async function askPermission(what: 'camera' | 'location'): Promise<Permission> {
  const ask = what === 'camera' ? requestCameraPermissionsAsync : requestForegroundPermissionsAsync;
  const { granted, canAskAgain } = await ask();
  if (granted) return 'granted';
  return canAskAgain ? 'denied' : 'blocked';
}
