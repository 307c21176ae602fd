import NetInfo from '@react-native-community/netinfo';
import { brand, getPlatformFeaturesAsync, platformApiLevel } from 'expo-device';
import { Paths } from 'expo-file-system';

export interface DeviceFacts {
  brand: string;
  apiLevel: number;
  ipAddress: string;
  freeBytes: number;
  hasCamera: boolean;
}

export async function deviceFacts(): Promise<DeviceFacts> {
  const [connection, features] = await Promise.all([NetInfo.fetch(), getPlatformFeaturesAsync()]);
  const details = connection.details;
  return {
    brand: brand ?? '',
    apiLevel: platformApiLevel ?? 0,
    ipAddress: details && 'ipAddress' in details ? String(details.ipAddress ?? '') : '',
    freeBytes: Paths.availableDiskSpace,
    hasCamera: features.some((feature) => feature.startsWith('android.hardware.camera')),
  };
}

// Android 9 and older get no security patches any more.
const OLDEST_PATCHED = 29;

/** Fails on a phone that no longer gets security patches. */
export async function checkSecurityPatchLevel(): Promise<void> {
  if ((platformApiLevel ?? 0) < OLDEST_PATCHED) {
    throw new Error(`Android with API level ${platformApiLevel} is not patched any more`);
  }
}
