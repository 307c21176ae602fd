import { deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store';

// The device's key store takes letters, digits, dots, dashes and underscores only.
const allowed = (name: string): string => name.replace(/[^\w.-]/g, '_');

/** Small secrets that outlive the app's process, encrypted by the device's own key. */
export const secureStore = {
  get: (name: string): Promise<string | null> => getItemAsync(allowed(name)),
  set: (name: string, value: string): Promise<void> => setItemAsync(allowed(name), value),
  remove: (name: string): Promise<void> => deleteItemAsync(allowed(name)),
};
