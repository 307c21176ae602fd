import { openingStatements } from './sqliteSettings.web';

test('a browser that opens the database is asked to keep it, and may refuse', async () => {
  const persist = jest.fn().mockRejectedValue(new Error('no'));
  jest.spyOn(console, 'warn').mockImplementation();
  const locks = { request: (_name: string, _options: object, held: () => void) => Promise.resolve(held()) };
  Object.assign(globalThis, { navigator: { storage: { persist }, locks } });
  expect(await openingStatements('file')).toMatch(/WAL/);
  expect(persist).toHaveBeenCalledTimes(1);
});
