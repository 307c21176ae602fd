jest.mock('@react-native-async-storage/async-storage', () =>
  jest.requireActual('@react-native-async-storage/async-storage/jest/async-storage-mock'),
);
jest.mock('@react-native-community/netinfo', () =>
  jest.requireActual('@react-native-community/netinfo/jest/netinfo-mock'),
);
// `findBy…` and `waitFor` give up after a second, unless told: a busy machine is slow, not wrong.
jest.mock('@testing-library/react-native', () => {
  const library = jest.requireActual('@testing-library/react-native');
  library.configure({ asyncUtilTimeout: 20_000 });
  return library;
});
// For each copy of React, `react-redux` keeps a context for good. Each start of the app has its own copy: all that a test
// has started would stay in memory.
Object.assign(globalThis, { [Symbol.for('react-redux-context')]: new WeakMap() });
