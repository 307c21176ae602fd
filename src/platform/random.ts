import { randomUUID } from 'expo-crypto';

/** A text that nobody can guess, another one each time. */
export const randomText = (): string => randomUUID();
