import { keyValue } from './keyValue';

/** A browser has no key store: secrets go into the same storage as the other values. */
export const secureStore = { get: keyValue.get, set: keyValue.set, remove: keyValue.remove };
