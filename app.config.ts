import type { ExpoConfig } from 'expo/config';

import { version } from './package.json';

const versionCode = Number(process.env.EXPO_PUBLIC_ANDROID_VERSION_CODE ?? 1);

// A build for real users must not speak to a demo server, nor with its pass phrase.
const needed = ['EXPO_PUBLIC_API_URL', 'EXPO_PUBLIC_WEBSOCKET_URL', 'EXPO_PUBLIC_PASS_PHRASE'];
const missing = needed.filter((name) => !process.env[name]);
if (/^(QA|PRODUCTION)$/.test(process.env.EXPO_PUBLIC_ENVIRONMENT ?? '') && missing.length > 0) {
  throw new Error(`A ${process.env.EXPO_PUBLIC_ENVIRONMENT} build needs ${missing.join(', ')}.`);
}

const config: ExpoConfig = {
  name: process.env.EXPO_PUBLIC_APP_NAME ?? 'KorvelApp',
  slug: 'korvel-field',
  scheme: 'korvel',
  version,
  orientation: 'portrait',
  userInterfaceStyle: 'light',
  platforms: ['android', 'web'],
  android: {
    package: 'org.korvel.field',
    versionCode,
    // Health records must not travel to a backup in somebody's cloud.
    allowBackup: false,
    config: process.env.GOOGLE_MAPS_API_KEY
      ? { googleMaps: { apiKey: process.env.GOOGLE_MAPS_API_KEY } }
      : undefined,
  },
  web: { bundler: 'metro', output: 'single', name: 'Korvel' },
  plugins: [
    ['expo-sqlite', { useSQLCipher: true }],
    'expo-secure-store',
    'expo-localization',
    'expo-notifications',
    'expo-background-task',
    'expo-image-picker',
    'expo-document-picker',
    'expo-font',
    'expo-asset',
    'expo-splash-screen',
  ],
};

export default config;
