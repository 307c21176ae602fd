import { keyValue } from './keyValue';

/** A browser has no key store: here secrets lie beside the other values of this address. */
export const secureStore = { get: keyValue.get, set: keyValue.set, remove: keyValue.remove };
