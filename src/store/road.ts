// What the road of records does to the rows that wait for the server and to the copies that came from it.
// Each function is one transaction. An unsent row (sync_status 0) is changed only by the user who entered
// it, and settled only by the server's answer to exactly what it holds.
import { text } from '@/base/texts';
import type { SqlConnection, SqlValue } from '@/platform/sqlite';

import { read, write } from './database';
import { roadColumns, type Columns, type EntityName } from './entities';
import { dropFilesIn, keepFilesIn, releaseFilesIn, withdrawFileIn, type NewFile } from './files';
import {
  byKey,
  declaredColumns,
  decodeRows,
  encode,
  firstOfIds,
  inKeyOrder,
  insertRows,
  isPhoneKey,
  keyColumnOf,
  matching,
  nextKey,
  standInKeyOf,
  tableOf,
  type Fields,
} from './rows';

export { byKey, firstOfIds, isPhoneKey, keyColumnOf, standInKeyOf };

/**
 * Marks a record as a request that the server has taken: it has the values as they were sent, not as a list tells them.
 */
export const SENT = '@sent';

/** Names the table: a repository, or a record kind. */
export interface Table {
  readonly entity: EntityName;
}

/**
 * Whose record it is, and who is signed in. Both are plain codes: swapped, a record would stand under the wrong person.
 * So they go from hand to hand together, as they were at her press or when an upload began.
 */
export interface Whose {
  /** The user code of the worker whose record it is. */
  readonly worker: string;
  /** That of the signed-in user. */
  readonly user: string;
}

/** A row with all that the phone knows of it, beside the columns that its entity declares. */
export interface RecordRow {
  /** Its key in the table. A server copy and an edit of one have the record's server id. */
  rowKey: number;
  createdAt: Date;
  json: string;
  userCode: string;
  /** 0 unsent, 1 server copy */
  sync_status: number;
  enteredBy: string | null;
  ownerName: string | null;
  madeFrom: string | null;
  /** The json of the server's copy under an unsent edit. */
  serverJson: string | null;
  copied: string | null;
  refusal: string | null;
  attempt: string | null;
  [column: string]: unknown;
}

/** A row as SQL holds it. */
type Stored = Record<string, SqlValue>;

const columnsOnRoad = (entity: EntityName): Columns => ({ ...declaredColumns(entity), ...roadColumns });

const isUnsent = (row: Stored): boolean => row.sync_status === 0;
// A row written directly through a repository has no `enteredBy`.
const isUnsentOf = (user: string) => (row: Stored) =>
  isUnsent(row) && (row.enteredBy ?? row.userCode) === user;
const unsentOf = 'sync_status = 0 AND ifnull(enteredBy, userCode) = ?';

/** The server copy on which an edit is based. */
const copyUnder = (row: { replaced?: SqlValue }): Stored | undefined =>
  row.replaced ? (JSON.parse(String(row.replaced)) as Stored) : undefined;

/** The named columns, as they are kept. */
function encodeFields(entity: EntityName, fields: Fields): Stored {
  const given = Object.entries(columnsOnRoad(entity)).filter(([column]) => fields[column] !== undefined);
  return Object.fromEntries(given.map(([column, kind]) => [column, encode(kind, fields[column])]));
}

const toRecordRows = (entity: EntityName, rows: Stored[]): RecordRow[] =>
  decodeRows(
    columnsOnRoad(entity),
    rows.map(({ replaced, ...row }) => ({
      ...row,
      rowKey: row[keyColumnOf(entity)],
      serverJson: copyUnder({ replaced })?.json ?? null,
    })) as Stored[],
  );

function selectRows(
  sql: SqlConnection,
  entity: EntityName,
  ending: string,
  values: SqlValue[],
): Promise<Stored[]> {
  const columns = Object.keys(columnsOnRoad(entity)).join(', ');
  return sql.all(`SELECT ${columns} FROM ${tableOf(entity)} WHERE ${ending}`, values);
}

async function putRow(sql: SqlConnection, entity: EntityName, row: Stored): Promise<void> {
  const columns = Object.keys(columnsOnRoad(entity));
  await sql.run(
    `INSERT OR REPLACE INTO ${tableOf(entity)} (${columns.join(', ')}) VALUES (${columns.map(() => '?').join(', ')})`,
    columns.map((column) => row[column] ?? null),
  );
}

async function deleteRow(sql: SqlConnection, entity: EntityName, row: Stored): Promise<void> {
  const key = keyColumnOf(entity);
  await sql.run(`DELETE FROM ${tableOf(entity)} WHERE ${key} = ?`, [row[key]!]);
}

async function serverIdIn(
  sql: SqlConnection,
  entity: EntityName,
  localKey: number,
): Promise<number | undefined> {
  const [known] = await sql.all<{ serverId: number }>(
    'SELECT serverId FROM server_ids WHERE entity = ? AND localKey = ?',
    [entity, localKey],
  );
  return known?.serverId;
}

async function rememberServerId(
  sql: SqlConnection,
  entity: EntityName,
  localKey: number,
  serverId: number,
): Promise<void> {
  if (localKey === serverId) return;
  await sql.run('INSERT OR REPLACE INTO server_ids VALUES (?, ?, ?)', [entity, localKey, serverId]);
}

/**
 * All rows of the record behind a key: the one under the key that it has by now, and edits that another
 * user of the phone keeps beside it.
 */
async function rowsOfRecord(
  sql: SqlConnection,
  entity: EntityName,
  key: number,
): Promise<{ recordKey: number; rows: Stored[] }> {
  const recordKey = (await serverIdIn(sql, entity, key)) ?? key;
  const column = keyColumnOf(entity);
  const rows = await selectRows(
    sql,
    entity,
    `${column} = ? OR ${column} IN (SELECT localKey FROM server_ids WHERE entity = ? AND serverId = ?)`,
    [recordKey, entity, recordKey],
  );
  return { recordKey, rows };
}

/**
 * Keeps what a user entered until the server has it. `values` hold the whole row but its key: a record whose row is
 * gone is stored again, under the id that the server knows it by. An edit stands on the json `opened`, what waits on
 * that from which it was begun. With `isOldCopy`, what she had opened was newer than the phone's copy.
 */
export const keepUnsentRow = (
  { entity }: Table,
  {
    key,
    values,
    enteredBy,
    opened,
    isOldCopy = false,
    copied,
    files = [],
    withdrawn = [],
  }: {
    key?: number | null;
    values: Fields;
    enteredBy: string;
    opened?: string;
    isOldCopy?: boolean;
    copied?: string;
    files?: readonly NewFile[];
    /** The fields whose waiting file is not to be sent. */
    withdrawn?: readonly string[];
  },
): Promise<RecordRow> =>
  write(async (sql) => {
    const column = keyColumnOf(entity);
    const record = key ? await rowsOfRecord(sql, entity, key) : undefined;
    const mine = record?.rows.find(isUnsentOf(enteredBy));
    const copy = record?.rows.find((row) => !isUnsent(row));
    const [others] = record?.rows ?? [];

    let base: Stored;
    if (mine) {
      base = mine;
    } else if (copy) {
      // With `isOldCopy`, a report or a list to decide on has just shown her the record, and this copy is older: without
      // a time it does not count as the server's newest, until her own list has renewed it.
      base = { ...copy, replaced: JSON.stringify(isOldCopy ? { ...copy, createdAt: 0 } : copy) };
    } else if (others) {
      // Another user has an unsent edit of this record: both are kept, side by side. The server's copy of it may come
      // later, and belongs to both.
      base = { ...copyUnder(others), [column]: await nextKey(sql, entity) };
      await rememberServerId(sql, entity, Number(base[column]), record!.recordKey);
    } else {
      base = { [column]: record?.recordKey ?? (await nextKey(sql, entity)) };
    }
    const row: Stored = {
      ...base,
      ...encodeFields(entity, values),
      [column]: base[column]!,
      createdAt: Date.now(),
      sync_status: 0,
      enteredBy,
      replaced: base.replaced ?? null,
      madeFrom: (mine ? mine.madeFrom && (opened ?? mine.madeFrom) : (opened ?? base.json)) ?? null,
      copied: copied ?? null,
      refusal: null,
    };
    await putRow(sql, entity, row);
    const home = { kind: entity, rowKey: Number(row[column]), enteredBy };
    for (const field of withdrawn) await withdrawFileIn(sql, home, field);
    await keepFilesIn(sql, home, files);
    return toRecordRows(entity, [row])[0]!;
  });

/** Gives a json document the id that the server gave its record. */
function withId(json: SqlValue | undefined, id: number | null | undefined): SqlValue {
  const record: unknown = id ? JSON.parse(String(json)) : undefined;
  return record !== null && typeof record === 'object' ? JSON.stringify({ ...record, id }) : (json ?? null);
}

/**
 * Settles a row that the server has accepted. `values` are the accepted record's, `sentJson` is what the row
 * held when it was sent. An edit made since then stays unsent, and stands on the accepted record.
 */
export const settleSentRow = (
  { entity }: Table,
  key: number,
  {
    sentJson,
    values,
    serverId,
    isFound = false,
    went = {},
    asAccepted = (note) => note,
  }: {
    sentJson: string;
    /**
     * What it has copied from other records, as it went out. Where a couple was moved to another household after her
     * pregnancy was entered, that names the new household, and the row still the old one.
     */
    went?: Fields;
    values: Fields;
    serverId?: number | null;
    /** A list has told its number. An edit that was begun before that goes on standing on what its form showed. */
    isFound?: boolean;
    /** Changes the note of its request, where the reply has not told the new id. */
    asAccepted?: (note: string) => string;
  },
): Promise<'settled' | 'edited' | 'gone'> =>
  write(async (sql) => {
    const column = keyColumnOf(entity);
    const { recordKey, rows } = await rowsOfRecord(sql, entity, key);
    const home = serverId || recordKey;
    await rememberServerId(sql, entity, key, home);
    const row = rows.find((one) => one[column] === key) ?? rows.find((one) => one[column] === recordKey);
    if (!row) return 'gone';

    // Some replies do not tell the new id: the record is still to be found in the server's list.
    const attempt = serverId || !row.attempt ? null : asAccepted(String(row.attempt));
    const accepted: Stored = {
      ...row,
      ...encodeFields(entity, values),
      [column]: home,
      createdAt: Date.now(),
      sync_status: 1,
      enteredBy: null,
      ownerName: null,
      replaced: null,
      madeFrom: null,
      copied: null,
      refusal: null,
      attempt,
    };
    await releaseFilesIn(sql, entity, Number(row[column]), home, String(accepted.json));
    const edited = isUnsent(row) && row.json !== sentJson;
    const [sent, now] = edited ? [sentJson, String(row.json)].map((json) => JSON.parse(json) as Fields) : [];
    const isLeft = ([name]: [string, unknown]) =>
      JSON.stringify(sent?.[name]) === JSON.stringify(now?.[name]);
    const asSent = Object.fromEntries(Object.entries(went).filter(isLeft));
    const edit = {
      ...row,
      json: withId(edited ? JSON.stringify({ ...now, ...asSent }) : row.json, serverId),
      madeFrom: (isFound && row.madeFrom) || JSON.stringify({ ...sent, ...went, [SENT]: true }),
      copied: null,
      refusal: null,
      attempt,
    };
    const [there] = row[column] === home ? [] : await selectRows(sql, entity, `${column} = ?`, [home]);
    if (there && isUnsent(there)) {
      // Another user's edit of the same record already holds that key.
      await putRow(sql, entity, { ...there, replaced: JSON.stringify(accepted) });
      if (edited) await putRow(sql, entity, edit);
      else await deleteRow(sql, entity, row);
    } else {
      await deleteRow(sql, entity, row);
      await putRow(
        sql,
        entity,
        edited ? { ...edit, [column]: home, replaced: JSON.stringify(accepted) } : accepted,
      );
    }
    return edited ? 'edited' : 'settled';
  });

/**
 * Has a new row that waits stand for a record that the server has already, with all that she has changed in it by now.
 */
export const giveId = ({ entity }: Table, key: number, id: number): Promise<void> =>
  write(async (sql) => {
    const [row] = await selectRows(sql, entity, `${keyColumnOf(entity)} = ? AND sync_status = 0`, [key]);
    if (row) await putRow(sql, entity, { ...row, json: withId(row.json, id), refusal: null });
  });

/** Keeps the server's reason with the row that it refused, unless the row was changed since it was sent. */
export const refuseRow = (
  { entity }: Table,
  key: number,
  sentJson: string,
  reason: string,
): Promise<boolean> =>
  write(async (sql) => {
    const refused = await sql.run(
      `UPDATE ${tableOf(entity)} SET refusal = ? WHERE ${keyColumnOf(entity)} = ? AND sync_status = 0 AND json = ?`,
      [reason, key, sentJson],
    );
    return refused > 0;
  });

/**
 * Notes a request for a record before it goes out: not that of one which she has deleted meanwhile. Why an earlier one
 * was refused says nothing of this one.
 */
export async function noteRequest({ entity }: Table, key: number, attempt: string): Promise<void> {
  const isThere = await write((sql) =>
    sql.run(`UPDATE ${tableOf(entity)} SET attempt = ?, refusal = NULL WHERE ${keyColumnOf(entity)} = ?`, [
      attempt,
      key,
    ]),
  );
  if (!isThere) throw new Error(text('This record is no longer on this phone.'));
}

/**
 * Changes the note of a request; null forgets it. With `inPlaceOf`, only where that is still the
 * row's note.
 */
export const noteAttempt = (
  { entity }: Table,
  key: number,
  attempt: string | null,
  inPlaceOf: string | null = null,
): Promise<void> =>
  write(async (sql) => {
    await sql.run(
      `UPDATE ${tableOf(entity)} SET attempt = ? WHERE ${keyColumnOf(entity)} = ? AND attempt IS ifnull(?, attempt)`,
      [attempt, key, inPlaceOf],
    );
  });

/** Rows that may be on the server under an id that the phone does not know. */
export const unansweredRows = ({ entity }: Table, worker: string): Promise<RecordRow[]> =>
  read(async (sql) => {
    // Only these rows can have an `attempt`. That column comes after the json, so reading it for every row is slow.
    const made = `(sync_status = 0 OR ${keyColumnOf(entity)} < 0)`;
    const condition = `${made} AND userCode = ? AND attempt IS NOT NULL ORDER BY ${inKeyOrder(keyColumnOf(entity))}`;
    return toRecordRows(entity, await selectRows(sql, entity, condition, [worker]));
  });

/** A worker's rows with which a list is compared: what waits, and what may be on the server under an unknown id. */
export const comparedRows = ({ entity }: Table, worker: string): Promise<RecordRow[]> =>
  read(async (sql) => {
    const made = `(sync_status = 0 OR (${keyColumnOf(entity)} < 0 AND attempt IS NOT NULL))`;
    return toRecordRows(entity, await selectRows(sql, entity, `userCode = ? AND ${made}`, [worker]));
  });

/** The highest id of the server that the phone has seen in a table. */
export const highestServerId = ({ entity }: Table): Promise<number> =>
  read(async (sql) => {
    const [row] = await sql.all<{ id: number | null }>(
      `SELECT max(${keyColumnOf(entity)}) AS id FROM ${tableOf(entity)}`,
    );
    return Math.max(row?.id ?? 0, 0);
  });

/** The keys of a worker's rows, and the server's ids of all records that were made on this phone. */
export const knownIds = (
  { entity }: Table,
  worker: string,
): Promise<{ held: Set<number>; owned: Set<number> }> =>
  read(async (sql) => {
    const ids = async (select: string, value: string) => {
      const [row] = await sql.all<{ ids: string }>(`SELECT json_group_array(id) AS ids FROM (${select})`, [
        value,
      ]);
      return new Set(JSON.parse(row!.ids) as number[]);
    };
    return {
      held: await ids(
        `SELECT ${keyColumnOf(entity)} AS id FROM ${tableOf(entity)} WHERE userCode = ?`,
        worker,
      ),
      owned: await ids('SELECT serverId AS id FROM server_ids WHERE entity = ?', entity),
    };
  });

/**
 * Drops what a user entered; with `json` only where that has not been changed since, with `only` where no request of
 * it has gone out, or where it is still refused: not while it is sent again. Where it was an edit, the server copy is
 * back.
 */
export const discardUnsentRow = (
  { entity }: Table,
  key: number,
  enteredBy: string,
  { json, only }: { json?: string; only?: 'neverSent' | 'refused' } = {},
): Promise<boolean> =>
  write(async (sql) => {
    const { rows } = await rowsOfRecord(sql, entity, key);
    const mine = rows.find(isUnsentOf(enteredBy));
    if (!mine || (json !== undefined && mine.json !== json)) return false;
    if ((only === 'neverSent' && mine.attempt) || (only === 'refused' && !mine.refusal)) return false;
    await deleteRow(sql, entity, mine);
    await dropFilesIn(sql, entity, Number(mine[keyColumnOf(entity)]));
    const copy = copyUnder(mine);
    if (copy) await putRow(sql, entity, copy);
    return true;
  });

/** The server's id of a record that was made on this phone under the given key, once it has one. */
export const serverIdOf = ({ entity }: Table, key: number): Promise<number | undefined> =>
  read((sql) => serverIdIn(sql, entity, key));

/** The server's ids behind many keys. */
export async function serverIdsOf({ entity }: Table, keys: readonly number[]): Promise<Map<number, number>> {
  const made = keys.filter(isPhoneKey);
  if (made.length === 0) return new Map();
  const rows = await read((sql) =>
    sql.all<{ localKey: number; serverId: number }>(
      'SELECT localKey, serverId FROM server_ids WHERE entity = ? AND localKey IN (SELECT value FROM json_each(?))',
      [entity, JSON.stringify(made)],
    ),
  );
  return new Map(rows.map(({ localKey, serverId }) => [localKey, serverId]));
}

/** Every key that the record behind a key has or had on this phone. */
export const keysOfRecord = ({ entity }: Table, key: number): Promise<number[]> =>
  read(async (sql) => {
    const rows = await sql.all<{ localKey: number; serverId: number }>(
      `SELECT localKey, serverId FROM server_ids WHERE entity = ?
       AND serverId = ifnull((SELECT serverId FROM server_ids WHERE entity = ? AND localKey = ?), ?)`,
      [entity, entity, key, key],
    );
    return [...new Set([key, ...rows.flatMap(({ localKey, serverId }) => [localKey, serverId])])];
  });

/**
 * Leaves out what the server has taken without telling its number. It stays until a list tells that: others that wait
 * name it by its key, and a list may be some seconds behind the save.
 */
const isTold = (entity: EntityName): string => `(${keyColumnOf(entity)} > 0 OR attempt IS NULL)`;

/**
 * Puts a list from the server in the place of the copies that it covers, those of one worker or one child.
 * A list that holds only some of them covers none. Unsent rows stay as they are; the copy that one stands
 * on is brought up to date. What was written after the list was requested is newer than the list.
 */
export const replaceServerCopies = (
  { entity }: Table,
  covers: Fields | null,
  rows: readonly Fields[],
  requestedAt: number,
): Promise<void> =>
  write(async (sql) => {
    const table = tableOf(entity);
    const column = keyColumnOf(entity);
    const now = Date.now();
    // Rows with a later time than now come from a clock that was set back: they were not written since.
    const newer = [requestedAt + 1, now] as const;
    const isOlder = `(${table}.createdAt BETWEEN ? AND ?) IS NOT TRUE`;

    const kinds = Object.entries({ ...columnsOnRoad(entity) });
    const copies = new Map<SqlValue, SqlValue[]>();
    for (const fields of rows) {
      const id = encode('integer', fields[column] || fields.id);
      const key = typeof id === 'number' && id !== 0 ? id : (await nextKey(sql, entity)) + copies.size;
      const own: Fields = { ...fields, [column]: key, createdAt: now, sync_status: 1 };
      copies.set(
        key,
        kinds.map(([name, kind]) => encode(kind, own[name])),
      );
    }
    const keys = JSON.stringify([...copies.keys()]);

    for (const unsent of await selectRows(sql, entity, 'sync_status = 0', [])) {
      const copy = copies.get(unsent[column]!);
      if (!copy) continue;
      copies.delete(unsent[column]!);
      const known = Number(copyUnder(unsent)?.createdAt);
      if (known >= newer[0] && known <= newer[1]) continue;
      const replaced = JSON.stringify(Object.fromEntries(kinds.map(([name], index) => [name, copy[index]])));
      await putRow(sql, entity, { ...unsent, replaced });
    }

    const others = kinds.map(([name]) => name).filter((name) => name !== column);
    const changes = others.map((name) => `${name} = excluded.${name}`).join(', ');
    const differs = others
      .filter((name) => name !== 'createdAt')
      .map((name) => `${table}.${name} IS NOT excluded.${name}`)
      .join(' OR ');
    await insertRows(
      sql,
      table,
      kinds.map(([name]) => name),
      [...copies.values()],
      `ON CONFLICT (${column}) DO UPDATE SET ${changes} WHERE ${isOlder} AND (${differs})`,
      newer,
    );
    if (covers) {
      const { where, values } = matching(entity, covers);
      await sql.run(
        `DELETE FROM ${table} WHERE sync_status = 1 AND ${isTold(entity)} AND ${where} AND ${isOlder}
         AND ${column} NOT IN (SELECT value FROM json_each(?))`,
        [...values, ...newer, keys],
      );
    }
  });

const named = (field: string) => `nullif(CAST(json_extract(json, '$.${field}') AS TEXT), '')`;

/**
 * A record names its worker by her code, or in some lists only by the id of her account. Her `userCode` comes late, and
 * that id last: where a supervisor entered the record, they may be the supervisor's.
 */
const namesWorker = `CASE WHEN json_valid(json) THEN ifnull(
  coalesce(${named('korvelCode')}, ${named('workForUserCode')}, nullif(${named('userCode')}, ?)) = ?,
  ${named('korvelId')} = ?) END`;

/**
 * Files server copies that stand under one code under a worker's: those that name her, or those that `match`.
 * Gives their number.
 */
export function handOverCopies(
  table: Table,
  from: string,
  to: { userCode: string; userId?: unknown; id?: unknown },
  match?: Fields,
): Promise<number> {
  const account = to.userId ?? to.id;
  const whose = match
    ? matching(table.entity, match)
    : { where: namesWorker, values: [from, to.userCode, account ? String(account) : null] };
  return fileUnder(table, from, to, whose);
}

/** The same for those that have one of these values in a field of the record. */
export const handOverNamed = (
  table: Table,
  from: string,
  to: { userCode: string },
  field: string,
  among: readonly unknown[],
): Promise<number> =>
  fileUnder(table, from, to, {
    where: `CASE WHEN json_valid(json) THEN ${named(field)} IN (SELECT value FROM json_each(?)) END`,
    values: [JSON.stringify(among.map(String))],
  });

const fileUnder = (
  { entity }: Table,
  from: string,
  { userCode }: { userCode: string },
  { where, values }: { where: string; values: SqlValue[] },
): Promise<number> =>
  write((sql) =>
    sql.run(
      `UPDATE ${tableOf(entity)} SET userCode = ? WHERE sync_status = 1 AND userCode = ? AND ${where}`,
      [userCode, from, ...values],
    ),
  );

/** The codes under which a table holds server copies. */
export const codesWithCopies = ({ entity }: Table): Promise<string[]> =>
  read(async (sql) => {
    const rows = await sql.all<{ userCode: string }>(
      `SELECT DISTINCT userCode FROM ${tableOf(entity)} WHERE sync_status = 1 AND userCode IS NOT NULL`,
    );
    return rows.map(({ userCode }) => userCode);
  });

/**
 * Clears what the server can give again, but for the records of the named workers. One table that fails does not keep
 * the others from it.
 */
export async function clearServerCopies(
  tables: readonly Table[],
  except: readonly string[] = [],
): Promise<void> {
  const cleared = 'sync_status = 1 AND ifnull(userCode, ?) NOT IN (SELECT value FROM json_each(?))';
  const ended = await Promise.allSettled(
    tables.map(({ entity }) => {
      return write((sql) =>
        sql.run(`DELETE FROM ${tableOf(entity)} WHERE ${cleared} AND ${isTold(entity)}`, [
          '',
          JSON.stringify(except),
        ]),
      );
    }),
  );
  const failed = ended.find((result) => result.status === 'rejected');
  if (failed) throw failed.reason;
}

const unsentFirst = (one: Stored, other: Stored) => Number(one.sync_status) - Number(other.sync_status);

/** What a user sees of some rows: server copies and her own unsent work, never another user's unsent work. */
const seenBy = (user: string, rows: Stored[]): Stored[] =>
  rows.flatMap((row) => {
    if (!isUnsent(row) || isUnsentOf(user)(row)) return [row];
    const copy = copyUnder(row);
    return copy ? [copy] : [];
  });

/**
 * The rows that a user sees, in ascending key order, one for each record. `newest` leaves out all but so many, and the
 * unsent ones.
 */
export const visibleRows = (
  { entity }: Table,
  match: Fields,
  user: string,
  newest?: number,
): Promise<RecordRow[]> =>
  read(async (sql) => {
    const column = keyColumnOf(entity);
    const { where, values } = matching(entity, match);
    const keys = `SELECT ${column} FROM ${tableOf(entity)} WHERE`;
    const some = `${column} IN (SELECT * FROM (${keys} ${where} ORDER BY ${column} DESC LIMIT ?)
      UNION ${keys} (sync_status = 0 OR ${column} < 0)) AND`;
    const found = newest
      ? await selectRows(sql, entity, `${some} ${where} ORDER BY ${inKeyOrder(column)}`, [
          ...values,
          newest,
          ...values,
        ])
      : await selectRows(sql, entity, `${where} ORDER BY ${inKeyOrder(column)}`, values);
    // What waits of another user is none of hers: she sees the server's copy under it, which does not wait.
    const rows = seenBy(user, found).filter(
      (row) => match.sync_status === undefined || row.sync_status === match.sync_status,
    );
    // The user sees her own edit of a record, not the one that somebody else keeps beside it.
    const edited = await sql.all<{ serverId: number }>(
      `SELECT serverId FROM server_ids WHERE entity = ? AND localKey IN
       (SELECT ${column} FROM ${tableOf(entity)} WHERE ${unsentOf})`,
      [entity, user],
    );
    const hidden = new Set<SqlValue | undefined>(edited.map(({ serverId }) => serverId));
    return toRecordRows(entity, hidden.size > 0 ? rows.filter((row) => !hidden.has(row[column])) : rows);
  });

/** What a user sees of one record, by the key of its row or one that it had before. */
export const visibleRow = ({ entity }: Table, key: number, user: string): Promise<RecordRow | undefined> =>
  read(async (sql) => {
    const rows = seenBy(user, (await rowsOfRecord(sql, entity, key)).rows);
    return toRecordRows(entity, rows.filter(isUnsent).concat(rows).slice(0, 1))[0];
  });

// Nobody has entered anything without a user code, so what is seen without one is the server's alone.
const nobody = '';

/** A record as the server has it, without anybody's unsent edit. */
export const serverCopyOf = (table: Table, key: number): Promise<RecordRow | undefined> =>
  visibleRow(table, key, nobody);

export const serverCopiesOf = (table: Table, match: Fields): Promise<RecordRow[]> =>
  visibleRows(table, match, nobody);

/**
 * What a worker's user sees of the record that has this value under a name,
 * also where only its copy under an edit has it.
 */
export const rowWith = (
  { entity }: Table,
  name: string,
  value: string,
  { worker, user }: Whose,
): Promise<RecordRow | undefined> =>
  read(async (sql) => {
    const has = (json: string) =>
      `CASE WHEN json_valid(${json}) THEN CAST(json_extract(${json}, '$.' || ?) AS TEXT) = ? END`;
    const copy = "json_extract(replaced, '$.json')";
    const condition = `userCode = ? AND (${has('json')} OR (replaced IS NOT NULL AND ${has(copy)}))`;
    const rows = await selectRows(sql, entity, condition, [worker, name, value, name, value]);
    return toRecordRows(entity, seenBy(user, rows).sort(unsentFirst))[0];
  });

/** What a user has entered and the server does not have yet, in the order of the keys: a clock can be set back. */
export const unsentRows = ({ entity }: Table, user: string): Promise<RecordRow[]> =>
  read(async (sql) =>
    toRecordRows(
      entity,
      await selectRows(sql, entity, `${unsentOf} ORDER BY ${inKeyOrder(keyColumnOf(entity))}`, [user]),
    ),
  );

/**
 * For each table, how many server copies it holds of a worker's records (without one, of all), and how many
 * rows a user has unsent. A record with a value in one of the fields `without` is not counted.
 */
export const countRows = (
  tables: readonly (Table & { without?: readonly string[] })[],
  { worker, user }: { worker: string | null; user: string },
): Promise<{ copies: number; unsent: number }[]> =>
  read((sql) =>
    sql.all(
      tables
        .map(({ entity, without = [] }) => {
          const lacks = without.map(
            (field) =>
              `ifnull(CASE WHEN json_valid(json) THEN json_extract(json, '$.${field}') END, '') = '' AND`,
          );
          const rows = `SELECT count(*) FROM ${tableOf(entity)} WHERE ${lacks.join(' ')}`;
          return `SELECT (${rows} sync_status = 1 AND userCode = ifnull(?, userCode)) AS copies, (${rows} ${unsentOf}) AS unsent`;
        })
        .join(' UNION ALL '),
      tables.flatMap(() => [worker, user]),
    ),
  );
