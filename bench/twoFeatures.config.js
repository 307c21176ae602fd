// The app as it was with its first two features: what the start of the whole one is compared with.
const { join } = require('node:path');

const config = require('../metro.config');

const list = join(__dirname, '..', 'src', 'features', 'index.ts');

config.resolver.resolveRequest = (context, name, platform) => {
  const found = context.resolveRequest(context, name, platform);
  return found.filePath === list ? { ...found, filePath: join(__dirname, 'twoFeatures.ts') } : found;
};

module.exports = config;
