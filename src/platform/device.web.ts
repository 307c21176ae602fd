import type { DeviceFacts } from './device';

/** A page learns little of the machine that it runs on. */
export async function deviceFacts(): Promise<DeviceFacts> {
  const { quota = 0, usage = 0 } = await navigator.storage.estimate();
  return { brand: 'browser', apiLevel: 0, ipAddress: '', freeBytes: quota - usage, hasCamera: false };
}

/** A browser keeps itself up to date. */
export async function checkSecurityPatchLevel(): Promise<void> {}
