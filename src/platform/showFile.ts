import { shareAsync } from 'expo-sharing';

import type { PickedFile } from './documents';

/** Hands a file of the app to another that can show it. No other app may read it by its address alone. */
export const showFile = ({ uri, type }: PickedFile): Promise<void> => shareAsync(uri, { mimeType: type });
