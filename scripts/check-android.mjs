// Generates the Android project of a PRODUCTION build in a temporary folder, and checks what only it shows.
import assert from 'node:assert/strict';
import { spawnSync } from 'node:child_process';
import {
  copyFileSync,
  existsSync,
  mkdtempSync,
  readFileSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import { root, tool } from './ground.mjs';

const folder = mkdtempSync(join(tmpdir(), 'korvel-project-'));
process.on('exit', () => rmSync(folder, { recursive: true, force: true }));
for (const name of ['package.json', 'app.config.ts', 'metro.config.js'])
  copyFileSync(join(root, name), join(folder, name));
for (const name of ['node_modules', 'src', 'scripts'])
  symlinkSync(join(root, name), join(folder, name), 'junction');

const production = {
  EXPO_PUBLIC_ENVIRONMENT: 'PRODUCTION',
  EXPO_PUBLIC_API_URL: 'https://example.org/api',
  EXPO_PUBLIC_WEBSOCKET_URL: 'wss://example.org',
  EXPO_PUBLIC_TELECONSULTATION_URL: 'https://example.org/doctor',
  EXPO_PUBLIC_PASS_PHRASE: 'ABCDEFGH#@$!',
  GOOGLE_MAPS_API_KEY: 'key-of-the-maps',
  ANDROID_KEYSTORE_FILE: join(folder, 'own.keystore'),
  ANDROID_KEYSTORE_PASSWORD: 'password-of-the-keystore',
  ANDROID_KEY_ALIAS: 'korvel',
};
writeFileSync(production.ANDROID_KEYSTORE_FILE, '');

const expo = (args, changes) =>
  spawnSync('node', [tool('expo'), ...args], {
    cwd: folder,
    env: { ...process.env, CI: '1', EXPO_OFFLINE: '1', ...production, ...changes },
    encoding: 'utf8',
  });

for (const [name, value, reason] of [
  ['EXPO_PUBLIC_ENVIRONMENT', 'Production', 'is "Production"'],
  ['ANDROID_KEYSTORE_FILE', '', 'is missing'],
  ['ANDROID_KEYSTORE_FILE', join(folder, 'no.keystore'), 'is not the full path'],
  ['EXPO_PUBLIC_API_URL', 'http://example.org/api', 'is not encrypted'],
  ['EXPO_PUBLIC_WEBSOCKET_URL', 'ws://example.org', 'is not encrypted'],
  ['EXPO_PUBLIC_TELECONSULTATION_URL', '', 'is missing'],
  ['EXPO_PUBLIC_TELECONSULTATION_URL', 'https://localhost:4300/doctor', 'is on localhost'],
]) {
  const { status, stderr } = expo(['config'], { [name]: value });
  assert.ok(status !== 0 && stderr.includes(`${name} ${reason}`), `${name}="${value}" is not refused`);
}

// A build for the browser reads `.env` late, and needs no key.
const { EXPO_PUBLIC_ENVIRONMENT, ...others } = production;
const inFile = Object.entries({ ...others, EXPO_PUBLIC_API_URL: 'http://example.org/api' });
writeFileSync(
  join(folder, '.env'),
  inFile.flatMap(([name, value]) => (name.startsWith('EXPO_') ? `${name}='${value}'\n` : [])).join(''),
);
const unset = Object.fromEntries(Object.keys(others).map((name) => [name, undefined]));
const forBrowser = expo(['export', '--platform', 'web'], { ...unset, EXPO_PUBLIC_ENVIRONMENT });
assert.match(forBrowser.stderr, /refused: EXPO_PUBLIC_API_URL is not encrypted\./);
rmSync(join(folder, '.env'));

const generated = expo(['prebuild', '--platform', 'android', '--no-install']);
assert.equal(generated.status, 0, generated.stderr);
const read = (path) => readFileSync(join(folder, 'android', path), 'utf8');
const manifest = read('app/src/main/AndroidManifest.xml');
const gradle = read('app/build.gradle');
const properties = read('gradle.properties');

// Gradle adds the libraries' permissions to the app's own.
// Those of libraries that Gradle downloads cannot be seen here.
const { packages } = JSON.parse(readFileSync(join(root, 'package-lock.json'), 'utf8'));
const libraries = Object.keys(packages)
  .map((path) => join(root, path, 'android/src/main/AndroidManifest.xml'))
  .filter((path) => existsSync(path))
  .map((path) => readFileSync(path, 'utf8'));
const tags = [manifest, ...libraries].flatMap((text) => text.match(/<uses-permission[^>]*>/g) ?? []);
const nameOf = (tag) => /android:name="(?:android\.permission\.)?([^"]+)"/.exec(tag)[1];
const removed = tags.filter((tag) => tag.includes('tools:node="remove"')).map(nameOf);
assert.deepEqual([...new Set(tags.map(nameOf))].filter((name) => !removed.includes(name)).sort(), [
  'ACCESS_COARSE_LOCATION',
  'ACCESS_FINE_LOCATION',
  'ACCESS_NETWORK_STATE',
  'ACCESS_WIFI_STATE',
  'CAMERA',
  'DETECT_SCREEN_CAPTURE',
  'INTERNET',
  'MODIFY_AUDIO_SETTINGS',
  'POST_NOTIFICATIONS',
  'RECEIVE_BOOT_COMPLETED',
  'RECORD_AUDIO',
  'VIBRATE',
  'WRITE_EXTERNAL_STORAGE',
]);
assert.match(manifest, /WRITE_EXTERNAL_STORAGE" android:maxSdkVersion="28" tools:replace/);

assert.match(manifest, /android:allowBackup="false"/);
assert.doesNotMatch(manifest, /usesCleartextTraffic="true"/);
assert.match(manifest, /default_notification_channel_id" android:value="other"/);
assert.match(manifest, /geo\.API_KEY" android:value="key-of-the-maps"/);
assert.match(properties, /^expo\.sqlite\.useSQLCipher=true$/m);
assert.match(properties, /^android\.enableMinifyInReleaseBuilds=true$/m);
assert.match(properties, /^reactNativeArchitectures=armeabi-v7a,arm64-v8a$/m);

assert.match(gradle, /release \{\s+storeFile file\(System\.getenv\('ANDROID_KEYSTORE_FILE'\)\)/);
assert.match(gradle, /buildTypes \{[^]*release \{[^}]*signingConfig signingConfigs\.release/);
assert.ok(
  !(gradle + properties).includes(production.ANDROID_KEYSTORE_PASSWORD),
  'the password is in the project',
);

const linked = spawnSync(
  'node',
  [tool('expo-modules-autolinking'), 'resolve', '--platform', 'android', '--json'],
  {
    cwd: root,
    encoding: 'utf8',
  },
);
assert.match(linked.stdout, /org\.korvel\.webtraces\.WebTracesModule/);
console.log('The Android project is as it should be.');
