const { transformIgnorePatterns } = require('jest-expo/android/jest-preset');

module.exports = {
  preset: 'jest-expo/android',
  // Where neither the phone nor the browser is there, x.node.ts stands in; tests have no key store and no push service.
  moduleNameMapper: {
    '^@/platform/(sqlite)$': '<rootDir>/src/platform/$1.node.ts',
    '^@/platform/(secureStore|push)$': '<rootDir>/src/platform/$1.web.ts',
    '^@/(.*)$': '<rootDir>/src/$1',
  },
  // A busy machine is slow, not wrong. In a fresh clone, the first test of a file also compiles the app.
  testTimeout: 120_000,
  testPathIgnorePatterns: ['/node_modules/', '/dist/', '/android/', '/e2e/'],
  // These come as modules that Jest cannot load as they are.
  transformIgnorePatterns: transformIgnorePatterns.map((pattern) =>
    pattern.replace('(?!(', '(?!(@noble|react-error-boundary|immer|react-redux|'),
  ),
  globalSetup: '<rootDir>/testing/folders.ts',
  setupFiles: ['<rootDir>/testing/setup.ts'],
};
