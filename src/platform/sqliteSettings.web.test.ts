import { openingStatements } from './sqliteSettings.web';

test('a browser that opens the database is asked to keep it, and may refuse', async () => {
  const persist = jest.fn().mockRejectedValue(new Error('no'));
  jest.spyOn(console, 'warn').mockImplementation();
  const locks = { request: (_name: string, _options: object, held: () => void) => Promise.resolve(held()) };
  Object.assign(globalThis, { navigator: { storage: { persist }, locks } });
  expect(await openingStatements('file')).toMatch(/WAL/);
  expect(persist).toHaveBeenCalledTimes(1);
});

test('a browser that is too old says so at once, but not over plain http', async () => {
  const storage = { persist: async () => true };
  Object.assign(globalThis, { navigator: { storage, locks: {} }, isSecureContext: true });
  await expect(openingStatements('file')).rejects.toThrow('lacks what it needs');
  Object.assign(globalThis, { isSecureContext: false });
  expect(await openingStatements('file')).toMatch(/WAL/);
});
