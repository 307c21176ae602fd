/** A browser asks another origin first whether it may send a header, and a plain service does not answer that. */
export const storedNowhere: RequestInit = { cache: 'no-store' };
