// What Android gives to the phone's own files in src/platform, for a test that runs those files. The libraries'
// native halves are missing under Jest; these keep to the few calls that the app makes.
import { existsSync, renameSync } from 'node:fs';
import { dirname, join } from 'node:path';

import Database from 'libsql';

import { newFolder } from './folders';

// The test puts the phone's own file in place of this one.
const { checkValues } = jest.requireActual<typeof import('@/platform/sqlite.node')>('@/platform/sqlite.node');

export const folder = newFolder();

/** The SQL scripts that were run. This SQLite has no cipher, so the key shows only here. */
export const scripts: string[] = [];

export const sqlite = {
  defaultDatabaseDirectory: folder,
  async openDatabaseAsync(file: string) {
    const database = new Database(join(folder, file));
    return {
      async execAsync(script: string) {
        scripts.push(script);
        database.exec(script);
      },
      async prepareAsync(sql: string) {
        const statement = database.prepare(sql);
        return {
          async executeAsync(values: unknown[]) {
            checkValues(sql, values);
            const rows = statement.reader ? statement.all(values) : [];
            const changes = statement.reader ? rows.length : statement.run(values).changes;
            return { changes, getAllAsync: async () => rows };
          },
          async finalizeAsync() {},
        };
      },
      closeAsync: async () => database.close(),
    };
  },
};

export const secrets = new Map<string, string>();

export const secureStore = {
  getItemAsync: async (name: string) => secrets.get(name) ?? null,
  setItemAsync: async (name: string, value: string) => secrets.set(name, value),
  deleteItemAsync: async (name: string) => secrets.delete(name),
};

export const fileSystem = {
  Paths: { cache: { list: () => [] }, availableDiskSpace: 1e9 },
  File: class {
    private readonly path: string;
    constructor(uri: string) {
      this.path = uri.replace('file://', '');
    }
    get exists() {
      return existsSync(this.path);
    }
    rename(name: string) {
      renameSync(this.path, join(dirname(this.path), name));
    }
  },
};
