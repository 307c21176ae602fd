const { subscribe } = require('node:diagnostics_channel');

const { getDefaultConfig } = require('expo/metro-config');

const { isolation } = require('./scripts/isolation');
const { refuseUnsafeRelease } = require('./scripts/release-settings');

refuseUnsafeRelease();

const config = getDefaultConfig(__dirname);

// The browser's SQLite is a WebAssembly file.
config.resolver.assetExts.push('wasm');
// Expo answers with the page itself before it asks Metro: `enhanceMiddleware` would miss that.
subscribe('http.server.request.start', ({ request, response }) => {
  for (const [name, value] of Object.entries(isolation(request.headers['user-agent'])))
    response.setHeader(name, value);
});

// The settings stand in the transformed code, so a build with others must not take it from the cache.
config.cacheVersion = JSON.stringify(
  Object.entries(process.env)
    .filter(([name]) => name.startsWith('EXPO_PUBLIC_'))
    .sort(),
);

// A module's code runs when it is first used, not when the app starts: each screen costs its own opening.
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: true, inlineRequires: true },
});

module.exports = config;
