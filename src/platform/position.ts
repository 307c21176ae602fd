import { Accuracy, getCurrentPositionAsync } from 'expo-location';

export interface Position {
  latitude: number;
  longitude: number;
}

/**
 * Where the phone is now. Fails without the permission, and when no position is found within `patience` milliseconds.
 */
export function currentPosition(patience = 20_000): Promise<Position> {
  return new Promise((resolve, reject) => {
    // Under a roof the phone would search for ever.
    const timer = setTimeout(() => reject(new Error('no position was found')), patience);
    getCurrentPositionAsync({ accuracy: Accuracy.High })
      .then(({ coords: { latitude, longitude } }) => resolve({ latitude, longitude }), reject)
      .finally(() => clearTimeout(timer));
  });
}
