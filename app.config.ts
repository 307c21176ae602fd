import { existsSync } from 'node:fs';
import { isAbsolute } from 'node:path';

import type { ExpoConfig } from 'expo/config';
import { withAndroidManifest, withAppBuildGradle, type ConfigPlugin } from 'expo/config-plugins';

import { version } from './package.json';
import { refuseUnsafeRelease } from './scripts/release-settings';

const versionCode = Number(process.env.EXPO_PUBLIC_ANDROID_VERSION_CODE ?? 1);

const keystore = process.env.ANDROID_KEYSTORE_FILE;

/** What a release for phones lacks to be signed with the programme's own key. */
function signingObjections(): string[] {
  // To change the signing key later she must uninstall the app, with all that is unsent.
  const needed = ['ANDROID_KEYSTORE_FILE', 'ANDROID_KEYSTORE_PASSWORD', 'ANDROID_KEY_ALIAS'];
  const found = needed.filter((name) => !process.env[name]).map((name) => `${name} is missing`);
  if (keystore && !(isAbsolute(keystore) && existsSync(keystore))) {
    found.push('ANDROID_KEYSTORE_FILE is not the full path of a file');
  }
  return found;
}

// A build for the browser is not signed, and reads `.env` only after this file: Metro looks at its settings.
const isForBrowser = /(-p|--platform)[ =]web\b/.test(process.argv.join(' '));
if (!isForBrowser) refuseUnsafeRelease(signingObjections());

// Gradle reads the settings itself, so that no password is written into the project.
const releaseSigning = `
android {
    signingConfigs {
        release {
            storeFile file(System.getenv('ANDROID_KEYSTORE_FILE'))
            storePassword System.getenv('ANDROID_KEYSTORE_PASSWORD')
            keyAlias System.getenv('ANDROID_KEY_ALIAS')
            keyPassword System.getenv('ANDROID_KEY_PASSWORD') ?: System.getenv('ANDROID_KEYSTORE_PASSWORD')
        }
    }
`;

const withOwnKey: ConfigPlugin = (app) =>
  withAppBuildGradle(app, (project) => {
    const gradle = project.modResults;
    if (!keystore || gradle.contents.includes(releaseSigning)) return project;
    gradle.contents = gradle.contents
      .replace(/(\brelease \{[^}]*signingConfig signingConfigs\.)debug/, '$1release')
      .replace('\nandroid {\n', releaseSigning);
    if (!gradle.contents.includes(releaseSigning) || !gradle.contents.includes('signingConfigs.release')) {
      throw new Error(
        'The template of build.gradle has changed: a release would be signed with the debug key.',
      );
    }
    return project;
  });

/** The camera needs to write to the shared storage only below Android 10. */
const withStorageOnOldPhones: ConfigPlugin = (app) =>
  withAndroidManifest(app, (project) => {
    for (const { $ } of project.modResults.manifest['uses-permission'] ?? []) {
      if ($['android:name'] === 'android.permission.WRITE_EXTERNAL_STORAGE') {
        Object.assign($, { 'android:maxSdkVersion': '28' });
      }
    }
    return project;
  });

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
    // For the page where patients talk to a doctor. Taking a picture asks for neither.
    permissions: ['android.permission.RECORD_AUDIO', 'android.permission.MODIFY_AUDIO_SETTINGS'],
    // The template and the libraries ask for these; the app uses none. DETECT_SCREEN_CAPTURE must stay: the library
    // that blocks screenshots needs it to start on Android 14.
    blockedPermissions: [
      'android.permission.SYSTEM_ALERT_WINDOW',
      'android.permission.READ_MEDIA_IMAGES',
      'android.permission.READ_EXTERNAL_STORAGE',
    ],
  },
  extra: { hasMapKey: !!process.env.GOOGLE_MAPS_API_KEY },
  web: { bundler: 'metro', output: 'single', name: 'Korvel' },
  plugins: [
    ['expo-sqlite', { useSQLCipher: true }],
    'expo-secure-store',
    ['expo-notifications', { icon, color: green, defaultChannel: 'other' }],
    'expo-background-task',
    'expo-image-picker',
    // The position is read only while the app is in use.
    ['expo-location', { isAndroidBackgroundLocationEnabled: false }],
    ['react-native-maps', { androidGoogleMapsApiKey: process.env.GOOGLE_MAPS_API_KEY }],
    [
      'expo-build-properties',
      { android: { enableMinifyInReleaseBuilds: true, buildArchs: ['armeabi-v7a', 'arm64-v8a'] } },
    ],
    'expo-document-picker',
    'expo-font',
    'expo-asset',
    ['expo-splash-screen', { image: icon, imageWidth: 200, backgroundColor: green }],
  ],
};

export default withOwnKey(withStorageOnOldPhones(config));
