import { log } from '@/base/log';
import { settings } from '@/base/settings';
import { deviceFacts } from '@/platform/device';
import { api } from '@/server/api';
import type { LoginData } from '@/state';

/** Tells the programme on which phone and with which version its user works. */
export async function getDeviceInfoLocal({ userCode, mobile }: LoginData): Promise<void> {
  const { brand, apiLevel, ipAddress, freeBytes, hasCamera } = await deviceFacts();
  await api.user.sendDeviceInfoData(
    { userCode },
    {
      id: 0,
      mobile,
      apkVersion: String(settings.ANDROID_VERSION_NAME),
      ipAddress,
      totalMemory: `${freeBytes} bytes`,
      os: brand,
      apiLevel,
      isCamera: hasCamera,
    },
  );
}

export function reportDevice(user: LoginData): () => void {
  getDeviceInfoLocal(user).catch(() => log('this phone does not tell what it is'));
  return () => {};
}
