import { ApiClient } from './client';

const client = new ApiClient();

/** An Aadhaar number as it is typed. */
export const isAadhaarNumber = (value: unknown): boolean => /^\d{12}$/.test(String(value ?? ''));

/** The server's cipher of a clear Aadhaar number; nothing where it gives none. */
export async function encryptAadhaar(number: string | number): Promise<string | undefined> {
  const reply = await client.get('korvel-aadharauth/api/uidai/encrypt', { data: String(number) });
  // A gateway's error page is a text, too, and must not pass for a cipher.
  return typeof reply === 'string' && /^[\w+/=-]{16,}$/.test(reply) ? reply : undefined;
}
