import { openDatabaseAsync, type SQLiteStatement } from 'expo-sqlite';

import { openingStatements } from './sqliteSettings';

export type SqlValue = string | number | null;

/** One connection to a database file. Its calls may not overlap: whoever uses it waits for each. */
export interface SqlConnection {
  /** Runs statements without values. */
  exec(script: string): Promise<void>;
  /** Runs one statement and tells how many rows it changed. */
  run(sql: string, values?: SqlValue[]): Promise<number>;
  all<T>(sql: string, values?: SqlValue[]): Promise<T[]>;
  close(): Promise<void>;
}

// A call to the phone's side of the library costs more than most statements do: keep them prepared.
const preparedAtMost = 64;

export async function openConnection(file: string): Promise<SqlConnection> {
  const statements = await openingStatements(file);
  const database = await openDatabaseAsync(file);
  const prepared = new Map<string, SQLiteStatement>();

  const prepare = async (sql: string): Promise<SQLiteStatement> => {
    const statement = prepared.get(sql) ?? (await database.prepareAsync(sql));
    prepared.delete(sql);
    prepared.set(sql, statement);
    const [oldest] = prepared;
    if (oldest && prepared.size > preparedAtMost) {
      prepared.delete(oldest[0]);
      await oldest[1].finalizeAsync();
    }
    return statement;
  };

  const connection: SqlConnection = {
    exec: (script) => database.execAsync(script),
    async run(sql, values = []) {
      const statement = await prepare(sql);
      return (await statement.executeAsync(values)).changes;
    },
    async all<T>(sql: string, values: SqlValue[] = []) {
      const statement = await prepare(sql);
      return (await statement.executeAsync<T>(values)).getAllAsync();
    },
    async close() {
      for (const statement of prepared.values()) await statement.finalizeAsync();
      prepared.clear();
      await database.closeAsync();
    },
  };
  try {
    await connection.exec(statements);
  } catch (error) {
    // Unless it is closed, the library hands out this same connection at the next attempt.
    await database.closeAsync().catch(() => undefined);
    throw error;
  }
  return connection;
}
