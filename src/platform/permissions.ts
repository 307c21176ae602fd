import { getCameraPermissionsAsync, requestCameraPermissionsAsync } from 'expo-image-picker';
import {
  getForegroundPermissionsAsync,
  requestForegroundPermissionsAsync,
  type LocationPermissionResponse,
} from 'expo-location';

/** `blocked`: the phone will not ask her again, only its settings can allow it. */
export type Permission = 'granted' | 'denied' | 'blocked';

function permissionOf({ granted, canAskAgain, android }: LocationPermissionResponse): Permission {
  // An approximate position is off by a kilometre or more.
  if (granted && android?.accuracy !== 'coarse') return 'granted';
  return canAskAgain ? 'denied' : 'blocked';
}

/**
 * Asks for a permission, unless she has given it already. Where she has refused it before, `explain` first tells her
 * what it is for, and whether she wants to be asked again.
 */
export async function askPermission(
  what: 'camera' | 'location',
  explain?: () => Promise<boolean>,
): Promise<Permission> {
  const [look, ask] =
    what === 'camera'
      ? [getCameraPermissionsAsync, requestCameraPermissionsAsync]
      : [getForegroundPermissionsAsync, requestForegroundPermissionsAsync];
  if (explain) {
    const before = await look();
    const wasRefused = before.status !== 'undetermined' && permissionOf(before) === 'denied';
    if (wasRefused && !(await explain())) return 'denied';
  }
  return permissionOf(await ask());
}
