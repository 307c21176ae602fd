/** Options of a request whose address or answer must not stay on the phone: its HTTP cache heeds the header alone. */
export const storedNowhere: RequestInit = { headers: { 'Cache-Control': 'no-store' } };
