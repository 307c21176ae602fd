import type { SqlConnection } from '@/platform/sqlite';

import { entities, isOnRoad, roadColumns, type Columns, type ColumnType, type EntityName } from './entities';
import { keyColumnOf, tableOf } from './rows';

const types: Record<ColumnType, string> = {
  integer: 'INTEGER',
  boolean: 'INTEGER',
  date: 'INTEGER',
  text: 'TEXT',
  sent: 'TEXT',
};

/** The records of one woman, child or family are found without reading those of all others. */
const parents = ['ecId', 'pwId', 'childId', 'familyId'];

/** Remembers which server id the key of a row made on the phone became. */
const serverIdTable = `CREATE TABLE IF NOT EXISTS server_ids (
  entity TEXT, localKey INTEGER, serverId INTEGER, PRIMARY KEY (entity, localKey)) WITHOUT ROWID;
  CREATE INDEX IF NOT EXISTS server_ids_server ON server_ids (entity, serverId);`;

/** See files.ts. An id is never given twice: an answer that comes late must not settle another file. */
const fileTable = `CREATE TABLE IF NOT EXISTS waiting_files (
  id INTEGER PRIMARY KEY AUTOINCREMENT, kind TEXT, rowKey INTEGER, enteredBy TEXT, field TEXT, uri TEXT, type TEXT,
  record TEXT, refusal TEXT, sentAt INTEGER, triedAt INTEGER);`;

const draftTable = 'CREATE TABLE IF NOT EXISTS drafts (name TEXT PRIMARY KEY, json TEXT);';

/**
 * Adds the tables and columns that this version of the app needs and the file lacks. Nothing is ever
 * taken away: a phone may go back to an older version, and its unsent rows must still be there.
 */
export async function addMissingTables(sql: SqlConnection): Promise<void> {
  const present = await sql.all<{ tableName: string; columnName: string }>(
    `SELECT t.name AS tableName, c.name AS columnName
     FROM sqlite_master t, pragma_table_info(t.name) c WHERE t.type = 'table'`,
  );
  const known = new Set(
    present.flatMap(({ tableName, columnName }) => [tableName, `${tableName}.${columnName}`]),
  );

  const statements = [serverIdTable, draftTable, fileTable];
  for (const entity of Object.keys(entities) as EntityName[]) {
    const table = tableOf(entity);
    const key = keyColumnOf(entity);
    const onRoad = isOnRoad(entity);
    const declared: Columns = { ...entities[entity], ...(onRoad ? roadColumns : undefined) };
    const columns = Object.entries(declared).map(([column, kind]) => ({
      column,
      definition: `${column} ${column === key ? 'INTEGER PRIMARY KEY' : types[kind]}`,
    }));
    if (!known.has(table)) {
      statements.push(`CREATE TABLE ${table} (${columns.map(({ definition }) => definition).join(', ')});`);
    } else {
      const missing = columns.filter(({ column }) => !known.has(`${table}.${column}`));
      statements.push(...missing.map(({ definition }) => `ALTER TABLE ${table} ADD COLUMN ${definition};`));
    }
    // This index finds the few unsent rows among thousands, and counts rows without reading a record.
    if (onRoad) {
      statements.push(
        `CREATE INDEX IF NOT EXISTS ${table}_state ON ${table} (sync_status, userCode, enteredBy);`,
        ...parents
          .filter((column) => column in declared)
          .map((column) => `CREATE INDEX IF NOT EXISTS ${table}_${column} ON ${table} (${column});`),
      );
    }
  }
  await sql.exec(`BEGIN IMMEDIATE; ${statements.join('\n')} COMMIT;`);
}
