const { getDefaultConfig } = require('expo/metro-config');

const { refuseUnsafeRelease } = require('./scripts/release-settings');

refuseUnsafeRelease();

const config = getDefaultConfig(__dirname);

// The browser's SQLite is a WebAssembly file, and it shares memory with its worker:
// the page is allowed to do that only under these two headers.
config.resolver.assetExts.push('wasm');
config.server.enhanceMiddleware = (middleware) => (request, response, next) => {
  response.setHeader('Cross-Origin-Embedder-Policy', 'credentialless');
  response.setHeader('Cross-Origin-Opener-Policy', 'same-origin');
  return middleware(request, response, next);
};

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
