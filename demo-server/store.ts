import {
  closeSync,
  existsSync,
  fsyncSync,
  mkdirSync,
  openSync,
  readFileSync,
  renameSync,
  writeFileSync,
} from 'node:fs';
import { join } from 'node:path';

export type Value =
  string | number | boolean | null | undefined | readonly Value[] | { [field: string]: Value };
export type Fields = { [field: string]: Value };
export type Row = Fields & { id: number };

/** The tables of the demo server: in memory, and in a folder where they are to outlive it. */
export interface Store {
  /** The rows in the order in which they came. */
  all(table: string): readonly Row[];
  get(table: string, id: unknown): Row | undefined;
  /** Stores a row, from now on not to be changed; one without an id gets the next. */
  put(table: string, row: Fields): Row;
  nextId(): number;
  remove(table: string, id: number): void;
  /** Where uploaded files may lie; nothing when all is in memory. */
  folder: string | undefined;
  /** Replaces all rows with those of another store. */
  fill(from: Store): void;
  tables: readonly string[];
  close(): void;
}

export const list = (value: Value): Fields[] => (Array.isArray(value) ? (value as Fields[]) : []);

/**
 * Every change is one line appended to a journal, so that what was answered with "OK" is there after any
 * crash; a line that the crash cut off is skipped. At each start the journal is rewritten.
 */
export function openStore(folder?: string): Store {
  const tables = new Map<string, { rows: Row[]; places: Map<number, number> }>();
  const journal = folder && join(folder, 'data.jsonl');
  let file: number | undefined;
  let nextId = 1001;

  const tableOf = (name: string) => {
    const table = tables.get(name) ?? { rows: [], places: new Map<number, number>() };
    tables.set(name, table);
    return table;
  };
  const apply = (name: string, id: number, row: Row | null) => {
    const table = tableOf(name);
    const place = table.places.get(id);
    if (row && place !== undefined) {
      table.rows[place] = row;
    } else if (row) {
      table.places.set(id, table.rows.push(row) - 1);
    } else {
      table.rows = table.rows.filter((one) => one.id !== id);
      table.places = new Map(table.rows.map((one, at) => [one.id, at]));
    }
    nextId = Math.max(nextId, id + 1);
  };
  const change = (name: string, id: number, row: Row | null) => {
    apply(name, id, row);
    if (file !== undefined) writeFileSync(file, `${JSON.stringify([name, id, row])}\n`);
  };

  const rewrite = () => {
    if (!folder || !journal) return;
    mkdirSync(folder, { recursive: true });
    const fresh = openSync(`${journal}.new`, 'w');
    for (const [name, table] of tables) {
      const lines = table.rows.map((row) => `${JSON.stringify([name, row.id, row])}\n`);
      writeFileSync(fresh, lines.join(''));
    }
    fsyncSync(fresh);
    closeSync(fresh);
    if (file !== undefined) closeSync(file);
    renameSync(`${journal}.new`, journal);
    file = openSync(journal, 'a');
  };

  if (journal && existsSync(journal)) {
    for (const line of readFileSync(journal, 'utf8').split('\n')) {
      try {
        if (line) apply(...(JSON.parse(line) as [string, number, Row | null]));
      } catch {
        console.warn(`Left out an unreadable line of ${journal}`);
      }
    }
  }
  rewrite();

  return {
    folder,
    all: (name) => tableOf(name).rows,
    get(name, id) {
      const { rows, places } = tableOf(name);
      return rows[places.get(Number(id)) ?? -1];
    },
    put(name, fields) {
      const id = Number(fields.id) || nextId;
      const row = (fields.id === id ? fields : { ...fields, id }) as Row;
      change(name, id, row);
      return row;
    },
    nextId: () => nextId++,
    remove(name, id) {
      if (tableOf(name).places.has(id)) change(name, id, null);
    },
    get tables() {
      return [...tables.keys()];
    },
    fill(from) {
      tables.clear();
      for (const name of from.tables) {
        const rows = [...from.all(name)];
        tables.set(name, { rows, places: new Map(rows.map((row, at) => [row.id, at])) });
      }
      nextId = Math.max(1000, ...from.tables.flatMap((name) => from.all(name).map((row) => row.id))) + 1;
      rewrite();
    },
    close() {
      if (file !== undefined) closeSync(file);
      file = undefined;
    },
  };
}
