// Which lists the server has given to the signed-in user, and what they tell of their records. Without a network, an
// empty one of these means "none".
import { getLoadedLists, getToldFields, noted, saveLoadedLists, saveToldFields } from '@/server/session';
import type { RecordRow } from '@/store/road';

import { acting } from './acting';
import { isGroup } from './alike';
import { isOfBlock } from './chain';
import type { AnyRecord, RecordKind } from './kinds';
import { nameOfList, namesOfList } from './recent';
import { readRecord } from './rows';

const fresh = new Set<string>();
let writing: Promise<void> = Promise.resolve();

const known = async () => noted<string[]>(await getLoadedLists(), []);

/** Writes the names of all lists that have come meanwhile: a download brings hundreds at once. */
async function write(): Promise<void> {
  const names = [...fresh];
  fresh.clear();
  if (names.length === 0) return;
  const before = await known();
  const all = new Set([...before, ...names]);
  if (all.size > before.length) await saveLoadedLists(JSON.stringify([...all]));
}

export function noteLoaded(name: string): void {
  fresh.add(name);
  writing = writing.then(write).catch(console.warn);
}

/** Whether one of these lists has come since she signed in. */
async function wasLoaded(names: readonly string[]): Promise<boolean> {
  await writing;
  const before = await known();
  return names.some((name) => before.includes(name));
}

/**
 * The fields that the lists of each kind have told of some record. Nothing else tells that a list leaves out a blank.
 */
let toldEver: Promise<Record<string, readonly string[]>> | undefined;

/** Notes fields that a list has told, and gives all that it ever has, also before the app was last ended. */
export async function noteFields(lists: string, names: Iterable<string>): Promise<ReadonlySet<string>> {
  toldEver ??= getToldFields()
    .catch(() => null)
    .then((kept) => noted(kept, {}));
  const fields = await toldEver;
  const before = fields[lists] ?? [];
  const all = new Set([...before, ...names]);
  if (all.size > before.length) {
    fields[lists] = [...all];
    // A list has come also where a full phone cannot keep this.
    await saveToldFields(JSON.stringify(fields)).catch(console.warn);
  }
  return all;
}

/** Whether the server has ever given this list: else an empty one does not mean that there is nothing. */
export async function hasCome(kind: RecordKind, worker: string, item?: number): Promise<boolean> {
  const { user } = acting();
  // A block supervisor's own list holds the records of all her workers.
  const owners = isOfBlock(user?.roleId) ? [worker, user?.userCode ?? ''] : [worker];
  const names = owners.flatMap((owner) => [nameOfList(kind, owner), nameOfList(kind, owner, item)]);
  return !kind.list || wasLoaded(names);
}

/** Notes that the server has none of these records for a worker, though it has refused to say so. */
export const noteNone = (kind: RecordKind, worker: string): void => noteLoaded(nameOfList(kind, worker));

/** The records that their lists have had: "entity/id". Others stand in a report alone. */
const listedBefore = new Set<string>();

export function noteListed({ entity }: RecordKind, records: readonly AnyRecord[]): void {
  for (const { id } of records) listedBefore.add(`${entity}/${String(id)}`);
}

/** Whether a record's list ought to show it. */
export const wasListed = ({ entity }: RecordKind, { id }: AnyRecord): boolean =>
  listedBefore.has(`${entity}/${String(id)}`);

/** The fields that each list has told of some record, and when it was requested and stored. */
const told = new Map<string, { times: readonly [number, number, number]; names: ReadonlySet<string> }>();

/** The names of all fields, and of those within them, as "vhsncMemberList.mbrMob". */
function fieldsIn(records: readonly object[], prefix = ''): string[] {
  const fields = new Map<string, AnyRecord[]>();
  for (const record of records) {
    for (const [name, value] of Object.entries(record)) {
      const groups = fields.get(name) ?? [];
      fields.set(name, groups);
      if (isGroup(value)) groups.push(value);
      else if (Array.isArray(value)) groups.push(...value.filter(isGroup));
    }
  }
  return [...fields].flatMap(([name, groups]) => [prefix + name, ...fieldsIn(groups, `${prefix}${name}.`)]);
}

/** Without `times`, the list has come for a screen alone. */
export async function noteTold(
  kind: RecordKind,
  name: string,
  records: readonly object[],
  times = told.get(name)?.times ?? ([0, 0, 0] as const),
): Promise<void> {
  if (kind.wholeWhereWaiting) return;
  // What such lists have told before, and nobody has now, was taken out of the last that had it. That of all records
  // may tell other fields than that of one family.
  const lists = [kind.entity, kind.each ? 'each' : kind.part].join('/');
  const names = await noteFields(lists, fieldsIn(records));
  told.set(name, { times, names });
}

/**
 * The server's copy of a record. Its list may leave out what is blank: what that tells of others is so here. Else a
 * value that somebody has taken out would come back. What the phone has of an answered save may lack more.
 */
export function copyWithBlanks(
  kind: RecordKind,
  { json, userCode, createdAt }: RecordRow,
): AnyRecord | undefined {
  const copy = readRecord(json);
  const time = createdAt.getTime();
  const lists = namesOfList(kind, copy ?? {}, userCode).flatMap((name) => told.get(name) ?? []);
  const its = lists.find(
    ({ times: [requested, from, until] }) => time <= requested || (time >= from && time <= until),
  );
  if (!copy || !its) return copy;
  const blanksIn = (prefix: string) =>
    [...its.names].flatMap((name) =>
      name.startsWith(prefix) && !name.includes('.', prefix.length) ? name.slice(prefix.length) : [],
    );
  // A row of somebody else's that goes with hers has no more keys than the list has told.
  const filled = (value: unknown, prefix: string): unknown => {
    if (Array.isArray(value)) return value.map((one) => filled(one, prefix));
    if (!isGroup(value)) return value;
    const whole = { ...Object.fromEntries(blanksIn(prefix).map((name) => [name, undefined])), ...value };
    return Object.fromEntries(
      Object.entries(whole).map(([name, one]) => [name, filled(one, `${prefix}${name}.`)]),
    );
  };
  return filled(copy, '') as AnyRecord;
}

/** After a sign-out, what the lists of the next user leave out is not known yet. */
export function forgetTold(): void {
  toldEver = undefined;
  told.clear();
  listedBefore.clear();
}
