import { rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

import Database from 'libsql';

import { newFolder, removeFolder } from '../../testing/folders';

let folder: string;
let file: string;

beforeEach(() => {
  folder = newFolder();
  file = join(folder, 'sqlite_korvel.db');
  process.env.SQLITE_FOLDER = folder;
});
afterEach(() => {
  delete process.env.SQLITE_FOLDER;
  removeFolder(folder);
});

/** The store as it is when the app has just been started. */
function startedAnew(): typeof import('@/store') {
  jest.resetModules();
  return jest.requireActual('@/store');
}

test('rows are there after a restart, and a file of another version gains what it lacks', async () => {
  const before = new Database(file);
  before.exec(`
    CREATE TABLE entity_FamilyRegistration (id INTEGER PRIMARY KEY, json TEXT, userCode TEXT, sync_status INTEGER,
      later TEXT);
    CREATE TABLE later (a);
    INSERT INTO entity_FamilyRegistration VALUES (1, 'old', 'U', 0, 'kept');`);
  before.close();

  const first = startedAnew();
  await first.startDataSource();
  expect(await first.FamilyRepository.findRows({ userCode: 'U' })).toMatchObject([
    { json: 'old', familyId: null },
  ]);
  await first.FamilyRepository.storeRow({ id: 2, json: 'new', userCode: 'U', familyId: 4 });

  const second = startedAnew();
  await second.startDataSource();
  expect(await second.FamilyRepository.readAllRows(['json', 'familyId'])).toEqual([
    { json: 'old', familyId: null },
    { json: 'new', familyId: 4 },
  ]);
  const after = new Database(file);
  expect(after.prepare('SELECT later FROM entity_FamilyRegistration').all()).toEqual([
    { later: 'kept' },
    { later: null },
  ]);
  after.close();
});

test('an unreadable file is reported to everyone who waits, left as it is, and the start can be tried again', async () => {
  writeFileSync(file, 'this was a database once'.repeat(300));
  const store = startedAnew();
  const waiting = store.FamilyRepository.countRows();
  waiting.catch(() => undefined);
  await expect(store.startDataSource()).rejects.toThrow('cannot be read');
  await expect(waiting).rejects.toThrow('cannot be read');
  await expect(store.FamilyRepository.countRows()).rejects.toThrow('cannot be read');
  expect(store.dataSource.isInitialized).toBe(false);

  rmSync(file);
  await store.startDataSource();
  expect(await store.FamilyRepository.countRows()).toBe(0);
  expect(store.dataSource.isInitialized).toBe(true);
});

test('a downloaded list is one commit, whatever else is stored with it', async () => {
  const commits: string[] = [];
  jest.doMock('@/platform/sqlite', () => {
    const actual = jest.requireActual('@/platform/sqlite');
    return {
      openConnection: async (name: string) => {
        const sql = await actual.openConnection(name);
        return { ...sql, exec: (script: string) => (commits.push(script), sql.exec(script)) };
      },
    };
  });
  const { startDataSource, FamilyRepository, EcRepository } = startedAnew();
  jest.dontMock('@/platform/sqlite');
  await startDataSource();
  commits.length = 0;
  const couples = Array.from({ length: 500 }, (_, id) => EcRepository.storeRow({ id: id + 1, json: '{}' }));
  const families = Array.from({ length: 500 }, (_, id) =>
    FamilyRepository.storeRow({ id: id + 1, json: '{}' }),
  );
  const seen = FamilyRepository.countRows();
  await Promise.all([...couples, ...families]);
  expect(commits).toEqual(['BEGIN IMMEDIATE', 'COMMIT']);
  expect(await seen).toBe(500);
});
