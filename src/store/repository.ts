import type { SqlValue } from '@/platform/sqlite';

import { issue, read, write, type Operation } from './database';
import type { ColumnName, EntityName, Row } from './entities';
import {
  declaredColumns,
  decodeRows,
  encode,
  inKeyOrder,
  insertRows,
  isPhoneKey,
  keyColumnOf,
  matching,
  nextKey,
  selected,
  tableOf,
  type Condition,
  type Fields,
} from './rows';

/** Column values; an absent or null value in a match equals nothing. */
export type Values<E extends EntityName> = { [C in ColumnName<E>]?: Row<E>[C] | null };
type Some<E extends EntityName, C extends ColumnName<E>> = Pick<Row<E>, C>;

/** The rows of one entity. Every operation waits for those issued before it; see database.ts. */
export class Repository<E extends EntityName> {
  private readonly table: string;
  private readonly key: string;
  private readonly storing = new Map<string, Operation<Fields, Row<E>>>();

  constructor(readonly entity: E) {
    this.table = tableOf(entity);
    this.key = keyColumnOf(entity);
  }

  /** Every row that meets the match, in ascending key order. */
  async findRows(match: Values<E>): Promise<Row<E>[]> {
    return this.read(matching(this.entity, match));
  }

  async findFirstRow(match: Values<E>): Promise<Row<E> | undefined> {
    const [row] = await this.read<Row<E>>(
      matching(this.entity, match),
      undefined,
      `${inKeyOrder(this.key)} LIMIT 1`,
    );
    return row;
  }

  /**
   * Rows that meet the match and whose column, or `field` of the record in `json`, matches a LIKE pattern: % for any
   * run of characters, _ for any one.
   */
  async findRowsLike(
    column: ColumnName<E> | { field: string },
    pattern: string,
    match: Values<E> = {},
  ): Promise<Row<E>[]> {
    const { where, values } = matching(this.entity, match);
    const [compared, path] =
      typeof column === 'object'
        ? ['CASE WHEN json_valid(json) THEN json_extract(json, ?) END', [`$.${column.field}`]]
        : [selected(this.entity, [column]), []];
    return this.read({ where: `${where} AND ${compared} LIKE ?`, values: [...values, ...path, pattern] });
  }

  async findRowsByIds(ids: readonly number[]): Promise<Row<E>[]> {
    return this.read({ where: 'id IN (SELECT value FROM json_each(?))', values: [JSON.stringify(ids)] });
  }

  /** Rows that meet the match, the highest id first, with only the named columns. */
  async findLatestRows<C extends ColumnName<E>>(
    match: Values<E>,
    columns: readonly C[],
  ): Promise<Some<E, C>[]> {
    return this.read(matching(this.entity, match), columns, 'id < 0 DESC, id DESC');
  }

  async readAllRows<C extends ColumnName<E>>(columns: readonly C[]): Promise<Some<E, C>[]> {
    return this.read({ where: 'TRUE', values: [] }, columns);
  }

  async countRows(): Promise<number> {
    const [counted] = await read((sql) =>
      sql.all<{ rows: number }>(`SELECT count(*) AS rows FROM ${this.table}`),
    );
    return counted?.rows ?? 0;
  }

  /**
   * Changes the row that holds the given key, or adds one; without a key it gets one above all others.
   * Names that are not columns are dropped. Gives the stored row.
   */
  async storeRow(values: Values<E>): Promise<Row<E>> {
    const columns = this.given(values).filter((column) => column !== this.key);
    const shape = columns.join();
    const operation = this.storing.get(shape) ?? this.storingOf(columns);
    this.storing.set(shape, operation);
    return issue(operation, values as Fields);
  }

  /** Stores many rows; they share one commit, and one that fails does not take the others along. */
  storeRows(rows: readonly Values<E>[]): Promise<Row<E>[]> {
    return Promise.all(rows.map((row) => this.storeRow(row)));
  }

  /** Gives the values to every row that meets the match, or that holds the bare key. */
  async updateRows(match: Values<E> | number, values: Values<E>): Promise<void> {
    const { where, values: matched } = matching(
      this.entity,
      match !== null && typeof match === 'object' ? match : { [this.key]: match },
    );
    const columns = this.given(values);
    if (columns.length === 0) return;
    const changes = columns.map((column) => `${column} = ?`).join(', ');
    await write((sql) =>
      sql.run(`UPDATE ${this.table} SET ${changes} WHERE ${where}`, [
        ...this.encoded(columns, values),
        ...matched,
      ]),
    );
  }

  async deleteRows(match: Values<E>): Promise<void> {
    const { where, values } = matching(this.entity, match);
    await write((sql) => sql.run(`DELETE FROM ${this.table} WHERE ${where}`, values));
  }

  /** Deletes every row, unsent ones too: for records there is `clearServerCopies`. */
  async emptyTable(): Promise<void> {
    await write((sql) => sql.run(`DELETE FROM ${this.table}`));
  }

  /** Columns that the values name, in the order of the declaration. */
  private given(values: Fields): string[] {
    return Object.keys(declaredColumns(this.entity)).filter((column) => values[column] !== undefined);
  }

  private encoded(columns: string[], values: Fields): SqlValue[] {
    const kinds = declaredColumns(this.entity);
    return columns.map((column) => encode(kinds[column]!, values[column]));
  }

  private read<T>(
    { where, values }: Condition,
    columns?: readonly string[],
    order = inKeyOrder(this.key),
  ): Promise<T[]> {
    const statement = `SELECT ${selected(this.entity, columns)} FROM ${this.table} WHERE ${where} ORDER BY ${order}`;
    return read(async (sql) => decodeRows<T>(declaredColumns(this.entity), await sql.all(statement, values)));
  }

  /** Storing rows of which the same columns are given: they share statements. */
  private storingOf(columns: string[]): Operation<Fields, Row<E>> {
    const { entity, key, table } = this;
    const stored = [key, ...columns];
    const changed = columns.length > 0 ? columns : [key];
    const changes = changed.map((column) => `${column} = excluded.${column}`).join(', ');
    // What a changed row keeps from before has to be read back; a row that is given whole is known.
    const whole = stored.length === Object.keys(declaredColumns(entity)).length;
    const ending = `ON CONFLICT (${key}) DO UPDATE SET ${changes} ${whole ? '' : `RETURNING ${selected(entity)}`}`;
    return {
      writes: true,
      run: async (sql, inputs) => {
        const rows = inputs.map((values) => this.encoded(stored, values));
        if (rows.some(([id]) => id === null)) {
          let next = await nextKey(sql, entity);
          for (const row of rows) {
            row[0] ??= next;
            if (isPhoneKey(row[0])) next = Math.max(next, Number(row[0]) + 1);
          }
        }
        const read = await insertRows<Record<string, SqlValue>>(sql, table, stored, rows, ending);
        const readByKey = new Map(read.map((row) => [row[key], row]));
        return decodeRows<Row<E>>(
          declaredColumns(entity),
          rows.map((row) =>
            whole
              ? Object.fromEntries(stored.map((column, index) => [column, row[index]]))
              : { ...readByKey.get(row[0]) },
          ),
        );
      },
    };
  }
}
