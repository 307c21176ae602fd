import { settings } from '@/base/settings';
import { storedNowhere } from '@/platform/storedNowhere';

import { fetchInTime } from './client';
import { isConnectedToInternet } from './network';

/** An Aadhaar number as it is typed. */
export const isAadhaarNumber = (value: unknown): boolean => /^\d{12}$/.test(String(value ?? ''));

/** The cipher in an answer, in whatever letters it is written. A gateway's page must not pass for one. */
function cipherIn(answer: string, number: string): string | undefined {
  let text = answer.trim();
  try {
    const value: unknown = JSON.parse(text);
    if (typeof value === 'object') return undefined;
    if (typeof value === 'string') text = value.trim();
  } catch {
    // As a rule the cipher stands there bare.
  }
  const isOther = /\s|^\d*$|^<[^]*>$/.test(text) || text.includes(number);
  return text.length >= 16 && !isOther ? text : undefined;
}

/**
 * The server's cipher of a clear Aadhaar number; nothing where it gives none, null where no answer came. The service is
 * a plain one, which knows neither the token nor the headers of the other calls. It takes the number in the address: no
 * log may name that.
 */
export async function encryptAadhaar(number: string | number): Promise<string | null | undefined> {
  if (!(await isConnectedToInternet())) return null;
  const digits = String(number);
  const address = `${settings.API_URL}/korvel-aadharauth/api/uidai/encrypt?data=${encodeURIComponent(digits)}`;
  try {
    return await fetchInTime(address, storedNowhere, async ({ status }, body) => {
      // A gateway speaks for a service that does not answer.
      if ([502, 503, 504].includes(status)) return null;
      return status === 200 ? cipherIn(await body(), digits) : undefined;
    });
  } catch {
    return null;
  }
}
