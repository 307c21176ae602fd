// A new record may reach the server without its answer reaching the phone. Sent again, it would be there
// twice. So the phone notes before each request how the record can be told in the server's list, and looks
// there first.
import { keysOfRowsWith, noteAttempt, settleSentRow, unansweredRows, type RecordRow } from '@/store/road';

import { identityOf, type AnyRecord, type RecordKind } from './kinds';
import { rowOf } from './rows';

interface Attempt {
  /** What the row held: an edit made since then is not lost with the answer. */
  json: string;
  /** The values that tell the record from others; none where its kind has no such fields. */
  told?: Readonly<Record<string, string>>;
  /** Records that agreed in them before. */
  known: readonly number[];
  /** More than one record could be it. */
  doubt?: true;
}

const textOf = (value: unknown): string => String(value ?? '').trim();

function toldBy(kind: RecordKind, record: AnyRecord): Attempt['told'] {
  const told = Object.fromEntries(identityOf(kind, record).map((name) => [name, textOf(record[name])]));
  return Object.values(told).some(Boolean) ? told : undefined;
}

const readAttempt = (row: RecordRow): Attempt | undefined =>
  row.attempt ? (JSON.parse(row.attempt) as Attempt) : undefined;

/** Requests that can still be answered, by the record's place. */
const onTheWay = new Set<string>();
const place = ({ entity }: RecordKind, rowKey: number) => `${entity}/${rowKey}`;

/** Sends a new record, with a note of it until the answer is there. */
export async function attempt<Answer>(
  kind: RecordKind,
  row: RecordRow,
  body: AnyRecord,
  send: () => Promise<Answer>,
): Promise<Answer> {
  const told = toldBy(kind, body);
  const known = told ? await keysOfRowsWith(kind, row.userCode, told) : [];
  const note: Attempt = { json: row.json, told, known };
  const name = place(kind, row.rowKey);
  onTheWay.add(name);
  try {
    await noteAttempt(kind, row.rowKey, JSON.stringify(note));
    return await send();
  } finally {
    onTheWay.delete(name);
  }
}

/** Looks for unanswered records in a list that has just come from the server, and settles those that are there. */
export async function findUnanswered(
  kind: RecordKind,
  worker: string,
  records: readonly AnyRecord[],
): Promise<void> {
  const taken = new Set<number>();
  for (const row of await unansweredRows(kind, worker)) {
    const note = readAttempt(row);
    if (!note?.told || onTheWay.has(place(kind, row.rowKey))) continue;
    const told = Object.entries(note.told);
    const found = records.filter(
      (record) =>
        !note.known.includes(Number(record.id)) &&
        !taken.has(Number(record.id)) &&
        told.every(([name, value]) => textOf(record[name]) === value),
    );
    const [record] = found;
    if (record && found.length === 1) {
      const serverId = Number(record.id);
      taken.add(serverId);
      await settleSentRow(kind, row.rowKey, {
        sentJson: note.json,
        values: rowOf(kind, record, worker),
        serverId,
      });
    } else if (!!note.doubt !== found.length > 1) {
      const doubt = found.length > 1 || undefined;
      await noteAttempt(kind, row.rowKey, JSON.stringify({ ...note, doubt }));
    }
  }
}

/** Whether only the user can say if the server has the record. */
export function isInDoubt(kind: RecordKind, row: RecordRow): boolean {
  const note = readAttempt(row);
  return !!note && !kind.harmlessTwice && (!!note.doubt || !note.told || !kind.list);
}

/** The user has looked: the server does not have it. The next upload sends it. */
export const sendAgain = (kind: RecordKind, rowKey: number): Promise<void> => noteAttempt(kind, rowKey, null);
