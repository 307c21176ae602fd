import { ownServer } from '@/platform/ownServer';

import { version } from '../../package.json';

/**
 * What is fixed when the app is built. Each value comes from the environment variable of its name with
 * EXPO_PUBLIC_ before it, as EXPO_PUBLIC_API_URL; the build puts it in place of the whole expression, so
 * each must be written out. The key of the maps service, GOOGLE_MAPS_API_KEY, and the push service's
 * GOOGLE_SERVICES_FILE go to the Android project only (see app.config.ts).
 */
export const settings = {
  /** Base address of the programme's server, without a slash at its end. */
  API_URL: process.env.EXPO_PUBLIC_API_URL || `${ownServer}/api`,
  /** Base address of the notification socket. */
  WEBSOCKET_URL: process.env.EXPO_PUBLIC_WEBSOCKET_URL || ownServer.replace(/^http/, 'ws'),
  /** Where the flags for all installed apps are published. */
  REMOTE_CONFIG_URL:
    process.env.EXPO_PUBLIC_REMOTE_CONFIG_URL ||
    `${process.env.EXPO_PUBLIC_API_URL || `${ownServer}/api`}/remote-config`,
  /** Where patients sign in to talk to a doctor: a page of the telemedicine service. */
  TELECONSULTATION_URL:
    process.env.EXPO_PUBLIC_TELECONSULTATION_URL || `${ownServer}/telemedicine/#/patient/signin`,
  /** The app's page in the phone's app store. */
  STORE_URL: process.env.EXPO_PUBLIC_STORE_URL || 'market://details?id=org.korvel.field',
  /** The programme's help line, where it has one. */
  CONTACT_NUMBER: process.env.EXPO_PUBLIC_CONTACT_NUMBER,
  /** Where the self-registration, which no screen opens, would send what is typed. */
  DEVELOPMENT_URL: process.env.EXPO_PUBLIC_DEVELOPMENT_URL || ownServer,
  /** "DEV", "QA" or "PRODUCTION". The last two check whether a newer version must be installed. */
  ENVIRONMENT: process.env.EXPO_PUBLIC_ENVIRONMENT || 'DEV',
  /** The build's number, which only grows. */
  ANDROID_VERSION_CODE: Number(process.env.EXPO_PUBLIC_ANDROID_VERSION_CODE || 1),
  /** The build's name, as users read it. */
  ANDROID_VERSION_NAME: process.env.EXPO_PUBLIC_ANDROID_VERSION_NAME || version,
  /** Stands above every alert. */
  APP_NAME: process.env.EXPO_PUBLIC_APP_NAME || 'KorvelApp',
  TENANT_ID: process.env.EXPO_PUBLIC_TENANT_ID || undefined,
  /** The state in which the programme runs: records of users without one belong there. */
  STATE_ID: Number(process.env.EXPO_PUBLIC_STATE_ID || 10),
  /** Where the map of training venues opens, in degrees. */
  MAP_LATITUDE: Number(process.env.EXPO_PUBLIC_MAP_LATITUDE || 22.08),
  MAP_LONGITUDE: Number(process.env.EXPO_PUBLIC_MAP_LONGITUDE || 82.14),
  /**
   * Encrypts the sign-in password on its way and the login record on the phone: 8 capital letters and
   * 4 symbols, the same as the server's. The value here is the demo server's; a real build brings its own.
   */
  PASS_PHRASE: process.env.EXPO_PUBLIC_PASS_PHRASE || 'DEMOONLY#@$!',
};
