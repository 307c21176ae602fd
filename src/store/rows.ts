// Between a row as the app holds it and the SQL that reads and writes it. Names of tables and columns
// come from the declarations only; everything else is bound as a value.
import { toDate } from '@/base/dates';
import type { SqlConnection, SqlValue } from '@/platform/sqlite';

import { entities, type Columns, type ColumnType, type EntityName } from './entities';

export type Fields = Readonly<Record<string, unknown>>;

export const declaredColumns = (entity: EntityName): Columns => entities[entity];
export const keyColumnOf = (entity: EntityName): string => (entity === 'FamilyMembersData' ? 'uid' : 'id');
/** The prefix keeps them apart from the tables of the older layer, some of which have an entity's name. */
export const tableOf = (entity: EntityName): string => `entity_${entity}`;

function columnType(entity: EntityName, column: string): ColumnType {
  const columns = declaredColumns(entity);
  const type = Object.hasOwn(columns, column) ? columns[column] : undefined;
  if (!type) throw new Error(`${entity} has no column "${column}"`);
  return type;
}

function numberIn(text: string): number | string {
  const number = text.trim() === '' ? NaN : Number(text);
  return Number.isSafeInteger(number) ? number : text;
}

/** A value as its column keeps it. */
export function encode(type: ColumnType, value: unknown): SqlValue {
  if (value === null || value === undefined) return null;
  if (type === 'sent') return JSON.stringify(value);
  if (value instanceof Date) return type === 'text' ? value.toISOString() : value.getTime();
  if (typeof value === 'object') return JSON.stringify(value);
  if (type === 'text') return String(value);
  if (typeof value === 'string')
    return type === 'date' ? (toDate(value)?.getTime() ?? null) : numberIn(value);
  return Number(value);
}

function decode(type: ColumnType, value: unknown): unknown {
  if (value === null) return null;
  if (type === 'boolean') return value === 1 ? true : value === 0 ? false : value;
  if (type === 'date') return new Date(value as number);
  return type === 'sent' ? JSON.parse(value as string) : value;
}

/** Turns rows as SQL gives them into rows as the app holds them, in place. */
export function decodeRows<T>(columns: Columns, rows: Record<string, unknown>[]): T[] {
  const coded = Object.entries(columns).filter(([, type]) => type !== 'integer' && type !== 'text');
  for (const row of rows) {
    for (const [column, type] of coded) {
      if (column in row) row[column] = decode(type, row[column]);
    }
  }
  return rows as T[];
}

/** Column names for a SELECT, all of the entity's where none are named. */
export function selected(
  entity: EntityName,
  columns: readonly string[] = Object.keys(declaredColumns(entity)),
): string {
  for (const column of columns) columnType(entity, column);
  return columns.join(', ');
}

export interface Condition {
  where: string;
  values: SqlValue[];
}

/**
 * The condition that a row meets a match.
 * An absent value equals nothing, as SQL has it; a list is met by any of its values.
 */
export function matching(entity: EntityName, match: Fields): Condition {
  const columns = Object.keys(match);
  const equals = (column: string) =>
    Array.isArray(match[column]) ? `${column} IN (SELECT value FROM json_each(?))` : `${column} = ?`;
  return {
    values: columns.map((column) => encode(columnType(entity, column), match[column])),
    where: columns.map(equals).join(' AND ') || 'TRUE',
  };
}

/** Whether a number is a key made on the phone: those are negative, so no number of the server's can look like one. */
export const isPhoneKey = (value: unknown): boolean => Number(value) < 0;

/** A link to a record by its id, where the number by which others name it is not known: lower than all other keys. */
export const firstOfIds = -(2 ** 52);

/**
 * A key for what the server lists without an id, as the members of a family whose profile nobody has saved: the same
 * whenever that list comes, and lower than every key from the clock.
 */
export const standInKeyOf = (owner: number, place: number): number =>
  firstOfIds + 1 + (owner % 2 ** 44) * 100 + place;

/** Taken from the clock's milliseconds, this leaves a negative number that still grows with the clock, until 2248. */
const aboveClock = 2 ** 43;

/** Puts the server's records by their ids, and behind them those that only the phone has numbered, by its clock. */
export const byKey = (one: number, other: number): number =>
  Number(isPhoneKey(one)) - Number(isPhoneKey(other)) || one - other;
/** The same order for a statement. */
export const inKeyOrder = (column: string): string => `${column} < 0, ${column}`;

/**
 * A key for a row made on the phone, above every one that the table holds or that a sent row once had: the clock may
 * have been set back.
 */
export async function nextKey(sql: SqlConnection, entity: EntityName): Promise<number> {
  const column = keyColumnOf(entity);
  const [highest] = await sql.all<{ held: number | null; sent: number | null }>(
    `SELECT (SELECT max(${column}) FROM ${tableOf(entity)} WHERE ${column} < 0) AS held,
            (SELECT max(localKey) FROM server_ids WHERE entity = ? AND localKey < 0) AS sent`,
    [entity],
  );
  const before = [highest?.held, highest?.sent].filter((key) => typeof key === 'number');
  return Math.max(Date.now() - aboveClock, ...before.map((key) => key + 1));
}

// A few sizes, so that their statements stay prepared. Binding values in one long statement is as fast
// as the driver can be; unpacking them from JSON in SQL takes four times as long.
const rowsInStatement = [100, 10, 1];

/** Inserts rows of values, many in one statement, and gives what `ending` says to return. */
export async function insertRows<T>(
  sql: SqlConnection,
  table: string,
  columns: readonly string[],
  rows: readonly SqlValue[][],
  ending: string,
  endingValues: readonly SqlValue[] = [],
): Promise<T[]> {
  const row = `(${columns.map(() => '?').join(', ')})`;
  const returned: T[] = [];
  let done = 0;
  for (const size of rowsInStatement) {
    const statement = `INSERT INTO ${table} (${columns.join(', ')}) VALUES ${Array(size).fill(row).join(', ')} ${ending}`;
    for (; rows.length - done >= size; done += size) {
      returned.push(
        ...(await sql.all<T>(statement, [...rows.slice(done, done + size).flat(), ...endingValues])),
      );
    }
  }
  return returned;
}
