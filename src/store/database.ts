// The one way to the database file: opens it, and runs the operations on it in the order in which they
// were issued.
import { text } from '@/base/texts';
import { fullDisk } from '@/platform/fullDisk';
import { openConnection, type SqlConnection } from '@/platform/sqlite';

import { addMissingTables } from './schema';

export const DATABASE_FILE = 'sqlite_korvel.db';

export const KEY_IS_LOST = text(
  'This phone has lost the key to the data of the app. Records that were not sent and unfinished forms cannot be read any more. Everything that was sent is safe on the server.',
);

export const BROWSER_LACKS_FILES = text(
  'This browser cannot keep the data of the app. Open the app in Chrome, Edge or Firefox, and not in a private window.',
);

const problems: [RegExp, string][] = [
  [/key of the database is lost/, KEY_IS_LOST],
  [fullDisk, text('The phone has no space left. Delete some photos or videos and try again.')],
  [
    /not a database|malformed/i,
    text('The data on this phone cannot be read. Do not delete the app. Ask your supervisor for help.'),
  ],
  [/another window/i, text('The app is already open in another window. Close that window and try again.')],
  // Without shared memory, or without files that a worker can write at once. A private window of Firefox names
  // `GetDirectory`, and a file that is written later has no size yet.
  [
    /lacks what it needs|SharedArrayBuffer|createSyncAccessHandle is not a|calling GetDirectory|NaN .* to a BigInt/,
    BROWSER_LACKS_FILES,
  ],
];

const unknown = text('The phone could not read or store its data. Please close the app and start it again.');

/** What went wrong, in words for the person who holds the phone; `cause` has the driver's. */
class StoreError extends Error {
  constructor(cause: unknown) {
    const reason = cause instanceof Error ? cause.message : String(cause);
    super(problems.find(([pattern]) => pattern.test(reason))?.[1] ?? unknown, { cause });
    this.name = 'StoreError';
  }
}

async function open(): Promise<SqlConnection> {
  try {
    const sql = await openConnection(DATABASE_FILE);
    try {
      // A browser's file is not encrypted, and a deleted row would stay in it for whoever looks there.
      await sql.exec('PRAGMA secure_delete = ON');
      await addMissingTables(sql);
    } catch (error) {
      await sql.close().catch(() => undefined);
      throw error;
    }
    return sql;
  } catch (error) {
    throw new StoreError(error);
  }
}

let connection: Promise<SqlConnection>;
let mayOpen = true;
let announceOpening: () => void;
const opening = new Promise<void>((resolve) => (announceOpening = resolve));

export const dataSource = {
  isInitialized: false,

  /** Opens the file, once. After a failure it can be called again. */
  async initialize(): Promise<void> {
    if (mayOpen) {
      mayOpen = false;
      connection = open();
      announceOpening();
    }
    try {
      await connection;
      dataSource.isInitialized = true;
    } catch (error) {
      mayOpen = true;
      throw error;
    }
  },
};

/**
 * One kind of operation. Operations of the same kind that were issued one after the other run as one,
 * with a result for each of their inputs.
 */
export interface Operation<Input, Result> {
  writes: boolean;
  run(sql: SqlConnection, inputs: Input[]): Promise<Result[]>;
}

interface Task {
  operation: Operation<unknown, unknown>;
  input: unknown;
  resolve(result: unknown): void;
  reject(error: unknown): void;
}

let waiting: Task[] = [];
let running = false;

/** Runs an operation after all that were issued before it, and after the file has been opened. */
export function issue<Input, Result>(operation: Operation<Input, Result>, input: Input): Promise<Result> {
  return new Promise<Result>((resolve, reject) => {
    waiting.push({ operation, input, resolve, reject });
    if (!running) {
      running = true;
      void runWaiting();
    }
  });
}

/** An operation that changes rows. Whatever it does is one transaction. */
export const write = <Result>(work: (sql: SqlConnection) => Promise<Result>): Promise<Result> =>
  issue({ writes: true, run: async (sql) => [await work(sql)] }, undefined);

export const read = <Result>(work: (sql: SqlConnection) => Promise<Result>): Promise<Result> =>
  issue({ writes: false, run: async (sql) => [await work(sql)] }, undefined);

/**
 * Empties the write-ahead log, which still holds what was deleted. That needs no transaction to be open: in a batch
 * with writes it fails, and is then run alone.
 */
export const emptyLog = (): Promise<void> => read((sql) => sql.exec('PRAGMA wal_checkpoint(TRUNCATE)'));

async function runWaiting(): Promise<void> {
  await opening;
  while (waiting.length > 0) {
    // Reads at the front of the queue run at once; from the first write on, all share one commit.
    const tasks = waiting[0]?.operation.writes ? waiting.splice(0) : waiting.splice(0, 1);
    try {
      await runTogether(await connection, tasks);
    } catch (error) {
      for (const task of tasks) task.reject(error);
    }
  }
  running = false;
}

async function runTogether(sql: SqlConnection, tasks: Task[]): Promise<void> {
  const writes = tasks.some(({ operation }) => operation.writes);
  const results: unknown[] = [];
  try {
    if (writes) await sql.exec('BEGIN IMMEDIATE');
    while (results.length < tasks.length) {
      const { operation } = tasks[results.length]!;
      let end = results.length + 1;
      while (tasks[end]?.operation === operation) end += 1;
      const inputs = tasks.slice(results.length, end).map(({ input }) => input);
      results.push(...(await operation.run(sql, inputs)));
    }
    if (writes) await sql.exec('COMMIT');
  } catch (error) {
    // Some failures, such as a full disk, have ended the transaction already.
    if (writes) await sql.exec('ROLLBACK').catch(() => undefined);
    const [task] = tasks;
    if (tasks.length === 1) return task!.reject(new StoreError(error));
    // One failing operation must not fail the whole batch: split the batch in half until it is isolated.
    const half = Math.ceil(tasks.length / 2);
    await runTogether(sql, tasks.slice(0, half));
    return runTogether(sql, tasks.slice(half));
  }
  tasks.forEach((task, index) => task.resolve(results[index]));
}
