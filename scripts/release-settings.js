// Ends a build for real users that would be unsafe: app.config.ts an Android project, metro.config.js every bundle.

function objections() {
  // Without these it would speak to a demo server, and with its pass phrase.
  const needed = [
    'EXPO_PUBLIC_API_URL',
    'EXPO_PUBLIC_WEBSOCKET_URL',
    'EXPO_PUBLIC_TELECONSULTATION_URL',
    'EXPO_PUBLIC_PASS_PHRASE',
  ];
  const found = needed.filter((name) => !process.env[name]).map((name) => `${name} is missing`);
  for (const [name, address = ''] of Object.entries(process.env)) {
    if (!/^EXPO_PUBLIC_\w+_URL$/.test(name)) continue;
    if (/^\s*(http|ws):/i.test(address)) found.push(`${name} is not encrypted`);
    if (/\/\/(localhost|127(\.\d+){3}|\[::1\])([:/?#]|$)/i.test(address))
      found.push(`${name} is on localhost`);
  }
  return found;
}

/** @param {string[]} others what else speaks against this build */
function refuseUnsafeRelease(others = []) {
  const environment = process.env.EXPO_PUBLIC_ENVIRONMENT ?? '';
  // A misspelt one would pass for harmless, and give a release with the debug key.
  if (!['', 'DEV', 'QA', 'PRODUCTION'].includes(environment)) {
    throw new Error(`EXPO_PUBLIC_ENVIRONMENT is "${environment}": it must be DEV, QA or PRODUCTION.`);
  }
  if (!/^(QA|PRODUCTION)$/.test(environment)) return;
  const found = [...objections(), ...others];
  if (found.length > 0) throw new Error(`A ${environment} build is refused: ${found.join('; ')}.`);
}

module.exports = { refuseUnsafeRelease };
