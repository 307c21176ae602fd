// Files that wait for the server. Each belongs to a row, and is written in that row's transaction.
import type { PickedFile } from '@/platform/documents';
import type { SqlConnection } from '@/platform/sqlite';

import { read, write } from './database';

export interface NewFile extends PickedFile {
  /** The field of the form in which it was picked. */
  field: string;
}

export interface FileRow extends NewFile {
  id: number;
  /** The table of its record. */
  kind: string;
  rowKey: number;
  enteredBy: string;
  /** The record as the server accepted it; null while that still waits. */
  record: string | null;
  /** Why the last attempt failed. */
  refusal: string | null;
  /** The moment of the last request, while nobody has seen how it ended. */
  sentAt: number | null;
}

type Home = Pick<FileRow, 'kind' | 'rowKey' | 'enteredBy'>;

/** Takes out the file of one field, as long as its record still waits. */
export const withdrawFileIn = (sql: SqlConnection, { kind, rowKey, enteredBy }: Home, field: string) =>
  sql.run(
    'DELETE FROM waiting_files WHERE kind = ? AND rowKey = ? AND enteredBy = ? AND field = ? AND record IS NULL',
    [kind, rowKey, enteredBy, field],
  );

/** A file picked for a record that still waits takes the place of the one picked before. */
export async function keepFilesIn(
  sql: SqlConnection,
  { kind, rowKey, enteredBy }: Home,
  files: readonly NewFile[],
  record: string | null = null,
): Promise<void> {
  for (const { field, uri, type } of files) {
    const place = [kind, rowKey, enteredBy, field];
    await withdrawFileIn(sql, { kind, rowKey, enteredBy }, field);
    await sql.run(
      'INSERT INTO waiting_files (kind, rowKey, enteredBy, field, uri, type, record) VALUES (?, ?, ?, ?, ?, ?, ?)',
      [...place, uri, type, record],
    );
  }
}

/**
 * A file that failed and was replaced since must not arrive after the one that replaced it. One whose record still
 * waits replaces none yet: she may take it back.
 */
const dropReplacedIn = (sql: SqlConnection, kind: string, rowKey: number) =>
  sql.run(
    `DELETE FROM waiting_files WHERE kind = ? AND rowKey = ? AND record IS NOT NULL AND id NOT IN
     (SELECT max(id) FROM waiting_files WHERE record IS NOT NULL GROUP BY kind, rowKey, enteredBy, field)`,
    [kind, rowKey],
  );

/** The server has accepted the record: its files can follow. */
export async function releaseFilesIn(
  sql: SqlConnection,
  kind: string,
  key: number,
  home: number,
  record: string,
): Promise<void> {
  const released = await sql.run(
    'UPDATE waiting_files SET rowKey = ?, record = ? WHERE kind = ? AND rowKey = ?',
    [home, record, kind, key],
  );
  if (released > 0) await dropReplacedIn(sql, kind, home);
}

/** The files of a discarded row go with it; those of an earlier, accepted save go on waiting. */
export const dropFilesIn = (sql: SqlConnection, kind: string, rowKey: number) =>
  sql.run('DELETE FROM waiting_files WHERE kind = ? AND rowKey = ? AND record IS NULL', [kind, rowKey]);

/** Keeps the files of a record that the server accepted without its having waited here, in place of older ones. */
export const keepFilesOfAccepted = (home: Home, files: readonly NewFile[], record: string): Promise<void> =>
  write(async (sql) => {
    await keepFilesIn(sql, home, files, record);
    if (home.rowKey) await dropReplacedIn(sql, home.kind, home.rowKey);
  });

/** A user's files, those first that were tried longest ago: one that never gets through holds up no other. */
export const waitingFileRows = (user: string): Promise<FileRow[]> =>
  read((sql) =>
    sql.all<FileRow>('SELECT * FROM waiting_files WHERE enteredBy = ? ORDER BY ifnull(triedAt, 0), id', [
      user,
    ]),
  );

export const refuseFileRow = (id: number, reason: string) =>
  write((sql) => sql.run('UPDATE waiting_files SET refusal = ? WHERE id = ?', [reason, id]));

export const noteFileSent = (id: number, sentAt: number | null) =>
  write((sql) =>
    sql.run('UPDATE waiting_files SET sentAt = ?, triedAt = ifnull(?, triedAt) WHERE id = ?', [
      sentAt,
      sentAt,
      id,
    ]),
  );

export const deleteFileRow = (id: number) =>
  write((sql) => sql.run('DELETE FROM waiting_files WHERE id = ?', [id]));

/** Whether a file of this name waits, or stands in the draft of a form, for any user of the phone. */
export const isFileInUse = (name: string): Promise<boolean> =>
  read(async (sql) => {
    const uses = await sql.all(
      'SELECT 1 FROM waiting_files WHERE instr(uri, ?) UNION SELECT 1 FROM drafts WHERE instr(json, ?)',
      [name, name],
    );
    return uses.length > 0;
  });
