import type { Permission } from './permissions';

/** A browser asks by itself at the first use, and takes pictures through its file dialog. */
export async function askPermission(what: 'camera' | 'location'): Promise<Permission> {
  if (what === 'camera') return 'granted';
  const { state } = await navigator.permissions.query({ name: 'geolocation' });
  return state === 'denied' ? 'blocked' : 'granted';
}
