import type { ExpoConfig } from 'expo/config';

import { version } from './package.json';

const versionCode = Number(process.env.EXPO_PUBLIC_ANDROID_VERSION_CODE ?? 1);

// A build for real users must not speak to a demo server, nor with its pass phrase.
const needed = ['EXPO_PUBLIC_API_URL', 'EXPO_PUBLIC_WEBSOCKET_URL', 'EXPO_PUBLIC_PASS_PHRASE'];
const missing = needed.filter((name) => !process.env[name]);
if (/^(QA|PRODUCTION)$/.test(process.env.EXPO_PUBLIC_ENVIRONMENT ?? '') && missing.length > 0) {
  throw new Error(`A ${process.env.EXPO_PUBLIC_ENVIRONMENT} build needs ${missing.join(', ')}.`);
}

// The figures stand in the middle: phones cut icons to a circle or a square of their own.
const icon = './src/assets/app_icon.png';
const green = '#14783a';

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
    adaptiveIcon: { foregroundImage: icon, backgroundColor: green },
    // Messages that reach a closed app go through the programme's own account of the push service.
    googleServicesFile: process.env.GOOGLE_SERVICES_FILE,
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
    ['expo-notifications', { icon, color: green }],
    'expo-background-task',
    // It takes pictures only.
    ['expo-image-picker', { microphonePermission: false }],
    'expo-document-picker',
    'expo-font',
    'expo-asset',
    ['expo-splash-screen', { image: icon, imageWidth: 200, backgroundColor: green }],
  ],
};

export default config;
