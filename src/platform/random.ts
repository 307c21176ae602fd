import { randomUUID } from 'expo-crypto';

/** A cryptographically random text. */
export const randomText = (): string => randomUUID();
