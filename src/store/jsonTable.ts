// The older tables: rows of json filed under a list name, one class for all and one description for each.
// A failing operation is logged and gives nothing, which callers take for nothing stored.
import { log } from '@/base/log';
import type { SqlConnection, SqlValue } from '@/platform/sqlite';

import { read, write } from './database';
import type { ColumnType } from './entities';
import { encode } from './rows';

export interface Description {
  table: string;
  /** The columns after id, name, json and updatedOn, with their SQL types. */
  columns?: Record<string, string>;
  /** The column with the code of the user whose row it is. */
  owner?: string;
  /** The columns that, with the name, tell one record from another. */
  key?: string[];
  /** Every insert adds a row, even for a record that is there. */
  adds?: true;
  /** `get` gives the records instead of the stored rows. */
  parsed?: true;
  /** An insert that finds its row gives the result set instead of the number. */
  resultSet?: true;
  /** `update` reaches the rows of every user. */
  shared?: true;
  /** What a count or an update returns when no row matches: 0 if this is set, otherwise undefined. */
  noRows?: 0;
  noChange?: 0;
  /** What `getEcId` tells of each record, see `summaries`. */
  woman?: string;
}

export type Json = Record<string, unknown>;
export type Stored = { id: number; name: string; json: string | null } & Record<string, SqlValue>;
export type OlderRow = { name: string } & Json;

/** What a statement did. */
export interface SqlResultSet {
  rowsAffected: number;
}

const columnTypes: Record<string, ColumnType> = {
  INT: 'integer',
  INTEGER: 'integer',
  'INT UNIQUE': 'integer',
  BOOLEAN: 'boolean',
};
const created = new Map<string, Promise<true>>();

/** The records in stored rows; one that cannot be read does not hide the others. */
export function recordsIn(rows: readonly { json: string | null }[]): Json[] {
  return rows.flatMap(({ json }) => {
    try {
      const record: unknown = JSON.parse(json ?? '');
      return record !== null && typeof record === 'object' ? [record as Json] : [];
    } catch {
      return [];
    }
  });
}

/**
 * Some fields of each record, `ecId=id` giving the field `id` the name `ecId`. The fields in `columns` are taken
 * from the row.
 */
export function summaries(rows: Stored[], fields: string, columns: string[] = []): Json[] {
  const names = fields.split(' ').map((field) => field.split('=') as [string, string?]);
  return rows.flatMap((row) =>
    recordsIn([row]).map((record) =>
      Object.fromEntries(
        names.map(([name, source = name]) => [name, columns.includes(name) ? row[name] : record[source]]),
      ),
    ),
  );
}

export const some = <T>(list: T[]): T[] | undefined => (list.length > 0 ? list : undefined);

class JsonTable {
  private readonly types: Record<string, string>;

  constructor(private readonly description: Description) {
    this.types = { name: 'CHAR', json: 'TEXT', updatedOn: 'TEXT', ...description.columns };
  }

  /** Runs by itself before the first operation on the table. */
  createTable(): Promise<true> {
    const { table } = this.description;
    let creating = created.get(table);
    if (!creating) {
      const columns = Object.entries(this.types).map(([column, type]) => `${column} ${type}`);
      const statement = `CREATE TABLE IF NOT EXISTS ${table} (id INTEGER PRIMARY KEY AUTOINCREMENT, ${columns.join(', ')})`;
      creating = write((sql) => sql.exec(statement)).then(() => true);
      created.set(table, creating);
      creating.catch(() => created.delete(table));
    }
    return creating;
  }

  /** Adds a row or changes the record's own; a server copy never takes the place of an unsent one. */
  insert(_: object, row: OlderRow): Promise<number | SqlResultSet | undefined> {
    const { table, key, adds, resultSet, noChange } = this.description;
    return this.attempt(write, 'error...................!', async (sql) => {
      const [found] = key && !adds ? await this.select(sql, this.identity(row, key)) : [];
      if (found) {
        const undone = found.sync_status === 0 && row.sync_status === 1;
        const changed = undone ? 0 : await this.set(sql, row, { id: found.id });
        return changed > 0 && resultSet ? { rowsAffected: changed } : changed || noChange;
      }
      const columns = Object.keys(this.types);
      return sql.run(
        `INSERT INTO ${table} (${columns.join(', ')}) VALUES (${columns.map(() => '?').join(', ')})`,
        this.encoded(columns, row),
      );
    });
  }

  get(_: object, name: string): Promise<unknown[] | undefined> {
    return this.find({ name }, (rows) => some<unknown>(this.description.parsed ? recordsIn(rows) : rows));
  }

  getChildId(_: object, name: string): Promise<Json[] | undefined> {
    return this.find({ name }, (rows) => some(recordsIn(rows)));
  }

  getNotSync(_: object, name: string, syncStatus: number): Promise<Json[] | undefined> {
    return this.find({ name, sync_status: syncStatus }, (rows) => some(recordsIn(rows)));
  }

  /** The rows that a user has unsent, each with its id. */
  async getWaiting(name: string, code: string): Promise<Stored[]> {
    return (await this.find(this.ownedBy(code, { name, sync_status: 0 }), (rows) => rows)) ?? [];
  }

  getByCode(_: object, name: string, code: string): Promise<Json[] | undefined> {
    return this.find(this.ownedBy(code, { name }), (rows) => some(recordsIn(rows)));
  }

  /** The women of a family. */
  getEcId(_: object, name: string, familyId: number | string): Promise<Json[] | undefined> {
    return this.find({ name, familyId }, (rows) => some(summaries(rows, this.description.woman ?? '')));
  }

  /** The json text of the newest row. */
  getLatestRow(_: object, name: string): Promise<string | undefined> {
    return this.find({ name }, (rows) => rows.at(-1)?.json ?? undefined);
  }

  getRowCount(_: object, name: string): Promise<number | undefined> {
    return this.find({ name }, (rows) => rows.length || undefined);
  }

  getRowCountByKorvel(_: object, name: string, code: string): Promise<number | undefined> {
    return this.find(this.ownedBy(code, { name }), (rows) => rows.length || this.description.noRows);
  }

  getSyncRowCountByKorvel(
    _: object,
    name: string,
    code: string,
    syncStatus: number,
  ): Promise<number | undefined> {
    return this.find(this.ownedBy(code, { name, sync_status: syncStatus }), (rows) => rows.length);
  }

  getNotSyncRowCountByKorvel(
    _: object,
    name: string,
    code: string,
    syncStatus: number,
  ): Promise<number | undefined> {
    return this.getSyncRowCountByKorvel(_, name, code, syncStatus);
  }

  /** Gives every row of the name and user the same json. */
  update(_: object, { name, json, updatedOn, ...row }: OlderRow): Promise<SqlResultSet | undefined> {
    const { owner, shared } = this.description;
    return this.attempt(write, 'Results', async (sql) => {
      const where = owner && !shared ? { name, [owner]: row[owner] } : { name };
      const changed = await this.set(sql, { json, updatedOn }, where);
      return changed > 0 ? { rowsAffected: changed } : undefined;
    });
  }

  /** Changes the row of one record, which then waits for the server unless the caller says that it is there. */
  updateById(_: object, row: OlderRow): Promise<number | undefined> {
    const { key = [], noChange } = this.description;
    return this.attempt(write, 'Update Results>>>', async (sql) => {
      const known = key.length > 0 && key.every((column) => row[column] !== undefined);
      const where = this.identity(row, known ? key : ['id']);
      return (await this.set(sql, { sync_status: 0, ...row }, where)) || noChange;
    });
  }

  async deleteAll(name: string): Promise<void> {
    const statement = `DELETE FROM ${this.description.table} WHERE name = ?`;
    await this.attempt(write, 'deletion error', (sql) => sql.run(statement, [name]));
  }

  /** What `answer` makes of the rows that hold the given values, the oldest first. */
  protected find<T>(where: Json, answer: (rows: Stored[]) => T): Promise<T | undefined> {
    return this.attempt(read, 'family instered Error...........!', async (sql) =>
      answer(await this.rowsFor(sql, where)),
    );
  }

  protected rowsFor(sql: SqlConnection, where: Json): Promise<Stored[]> {
    return this.select(sql, where);
  }

  private select(sql: SqlConnection, where: Json): Promise<Stored[]> {
    const columns = Object.keys(where);
    const condition = columns.map((column) => `${column} = ?`).join(' AND ');
    const statement = `SELECT * FROM ${this.description.table} WHERE ${condition} ORDER BY id`;
    return sql.all(statement, this.encoded(columns, where));
  }

  protected ownedBy(code: string, where: Json): Json {
    const { owner } = this.description;
    return owner ? { ...where, [owner]: code } : where;
  }

  private async attempt<T>(
    issue: typeof write,
    failure: string,
    work: (sql: SqlConnection) => Promise<T>,
  ): Promise<T | undefined> {
    // Operations run in the order in which they are issued: the table is there before the work begins.
    this.createTable().catch(() => undefined);
    try {
      return await issue(work);
    } catch (error) {
      log(`${this.description.table}: ${failure} ${String(error)}`);
      return undefined;
    }
  }

  private set(sql: SqlConnection, row: Json, where: Json): Promise<number> {
    const changes = Object.keys(this.types).filter(
      (column) => column !== 'name' && row[column] !== undefined,
    );
    const matched = Object.keys(where);
    const equal = (column: string): string => `${column} = ?`;
    return sql.run(
      `UPDATE ${this.description.table} SET ${changes.map(equal).join(', ')} WHERE ${matched.map(equal).join(' AND ')}`,
      [...this.encoded(changes, row), ...this.encoded(matched, where)],
    );
  }

  private identity(row: Json, columns: string[]): Json {
    return Object.fromEntries(['name', ...columns].map((column) => [column, row[column]]));
  }

  private encoded(columns: string[], row: Json): SqlValue[] {
    return columns.map((column) =>
      encode(column === 'id' ? 'integer' : (columnTypes[this.types[column] ?? ''] ?? 'text'), row[column]),
    );
  }
}

export const described = (description: Description) =>
  class extends JsonTable {
    constructor() {
      super(description);
    }
  };

// Records of field work: each belongs to a worker and names her supervisors.

export const records = (table: string, key: string, more: Partial<Description> = {}) =>
  described({
    table,
    owner: 'korvelCode',
    key: ['korvelCode', key],
    ...more,
    columns: {
      sync_status: 'INT',
      korvelCode: 'TEXT',
      korvelSathiCode: 'TEXT',
      anmCode: 'TEXT',
      bttCode: 'TEXT',
      ...(more.columns ?? { [key]: 'TEXT' }),
    },
  });

// Profiles, filed by the user who stored them

export const profiles = (table: string, more?: Partial<Description>) =>
  described({
    table,
    columns: { sync_status: 'INT', aadharNo: 'INT', ksCode: 'TEXT' },
    owner: 'ksCode',
    key: ['ksCode', 'aadharNo'],
    noRows: 0,
    ...more,
  });

export const searchable = (table: string) =>
  class extends profiles(table) {
    /** Profiles whose user code holds the text, or whose name does in whatever case. */
    getByJSONExtract(_: object, name: string, code: string, search: string): Promise<Json[] | undefined> {
      const holds = (value: unknown, part: string): boolean => String(value || '').includes(part);
      return this.find(this.ownedBy(code, { name }), (rows) =>
        some(rows)?.flatMap((row) =>
          recordsIn([row]).filter(
            (profile) =>
              holds(profile.userCode, search) ||
              holds(String(profile.name || '').toUpperCase(), search.toUpperCase()),
          ),
        ),
      );
    }
  };

// Whole lists, one in a row

const itemsIn = (row: Stored | undefined): number => {
  const [list] = row ? recordsIn([row]) : [];
  return Array.isArray(list) ? list.length : 0;
};

export const lists = (table: string) =>
  class extends described({
    table,
    columns: { code: 'TEXT' },
    owner: 'code',
    key: ['code'],
    parsed: true,
    resultSet: true,
    shared: true,
  }) {
    override getRowCount(_: object, name: string) {
      return this.find({ name }, ([oldest]) => itemsIn(oldest));
    }

    override getRowCountByKorvel(_: object, name: string, code: string) {
      return this.find({ name, code }, (rows) => itemsIn(rows.at(-1)));
    }
  };
