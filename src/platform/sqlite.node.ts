import { join } from 'node:path';

import Database from 'libsql';

import type { SqlConnection, SqlValue } from './sqlite';

/** The driver takes too many values in silence, and for a missing one that of the last call. */
export function checkValues(sql: string, values: readonly unknown[]): void {
  const places = sql.split('?').length - 1;
  if (values.length !== places) throw new RangeError(`${values.length} values for ${places} places: ${sql}`);
}

/** Opens the file in the folder SQLITE_FOLDER, or a database in memory where none is named. */
export async function openConnection(file: string): Promise<SqlConnection> {
  const folder = process.env.SQLITE_FOLDER;
  const database = new Database(folder ? join(folder, file) : ':memory:');
  try {
    // The app runs so in tests and in the bench alone: they need not wait for the disk.
    database.pragma('synchronous = OFF');
  } catch (error) {
    // Windows deletes no file that is still open.
    database.close();
    throw error;
  }
  const prepared = new Map<string, Database.Statement>();

  const prepare = (sql: string, values: SqlValue[]): Database.Statement => {
    checkValues(sql, values);
    const statement = prepared.get(sql) ?? database.prepare(sql);
    prepared.set(sql, statement);
    return statement;
  };

  return {
    async exec(script) {
      database.exec(script);
    },
    async run(sql: string, values: SqlValue[] = []) {
      return prepare(sql, values).run(values).changes;
    },
    async all<T>(sql: string, values: SqlValue[] = []) {
      const statement = prepare(sql, values);
      if (statement.reader) return statement.all(values) as T[];
      statement.run(values);
      return [];
    },
    async close() {
      database.close();
    },
  };
}
