// A record may belong to another that the phone alone knows so far: it then names that one by its key here.
import { without, withOnly } from '@/base/values';
import { listOf } from '@/server/api';
import {
  firstOfIds,
  isPhoneKey,
  keysOfRecord,
  rowWith,
  unsentRows,
  visibleRow,
  type RecordRow,
  type Whose,
} from '@/store/road';

import { inPlaceOf, isAlike, isNothing, isOpen } from './alike';
import { laidOver } from './corrections';
import { links, type AnyRecord, type Need, type RecordKind } from './kinds';
import { nameOf, readRecord, recordIn, type Marks } from './rows';

// A field with such a key names a record that the server did not know when it was chosen.
export { isPhoneKey };

/** What others name a record by: its `number`, or until the phone knows that, a key which leads to it. */
export const linkTo = <Id>({ rowKey }: Pick<Marks, 'rowKey'>, number: Id): NonNullable<Id> | number =>
  number || (isPhoneKey(rowKey) ? rowKey : firstOfIds - rowKey);

const rowKeyOf = (link: unknown): number =>
  Number(link) <= firstOfIds ? firstOfIds - Number(link) : Number(link);

/** The row of the record that another one names. */
export const rowOfOwner = ({ kind }: Pick<Need<AnyRecord>, 'kind'>, link: unknown, user: string) =>
  visibleRow(kind, rowKeyOf(link), user);

/** The same, where a number of the server's may name it that is not its id. */
const rowLinked = (need: Need<AnyRecord>, link: unknown, whose: Whose) =>
  isPhoneKey(link) || need.takes[need.link] === 'id'
    ? rowOfOwner(need, link, whose.user)
    : rowWith(need.kind, need.takes[need.link] ?? '', String(link), whose);

/** What is known of the numbers that a record takes over from the one it belongs to. */
async function knownNumbers(need: Need<AnyRecord>, link: unknown, user: string): Promise<AnyRecord> {
  const row = await rowOfOwner(need, link, user);
  const owner = row && (await withNumbers(need.kind, recordIn(row) ?? {}, user));
  const numbers = Object.entries(need.takes).map(([field, source]) => [field, owner?.[source ?? '']]);
  return Object.fromEntries(numbers.filter(([, value]) => !isNothing(value) && !isPhoneKey(value)));
}

/** What a record takes over from the one it belongs to, once the server has numbered that one. */
export async function numbersOf(
  need: Need<AnyRecord>,
  key: number,
  user: string,
): Promise<AnyRecord | undefined> {
  const numbers = await knownNumbers(need, key, user);
  return need.link in numbers ? numbers : undefined;
}

/** Whether a waiting record names one by its key on this phone that the server has numbered since. */
export async function isLeftBehind(
  { needs = [] }: RecordKind,
  row: RecordRow,
  user: string,
): Promise<boolean> {
  const record = readRecord(row.json) ?? {};
  for (const need of needs) {
    const link = record[need.link];
    if (isPhoneKey(link) && (await numbersOf(need, Number(link), user))) return true;
  }
  return false;
}

/** A record that waits, as it stands now: those that it belongs to may have been sent before it. */
export async function withNumbers<Rec extends object>(
  kind: RecordKind,
  record: Rec,
  user: string,
): Promise<Rec> {
  const fields = record as AnyRecord;
  const taken = (kind.needs ?? []).map(async (need) => {
    const { link, takes } = need;
    const lacking = Object.keys(takes).filter((name) => isPhoneKey(fields[name]) || isNothing(fields[name]));
    // Only an id or a key leads to the other record.
    const isLed = isPhoneKey(fields[link]) || (takes[link] === 'id' && !isNothing(fields[link]));
    if (lacking.length === 0 || !isLed) return {};
    const numbers = await knownNumbers(need, fields[link], user);
    if (isPhoneKey(fields[link])) return link in numbers ? numbers : {};
    return Object.fromEntries(lacking.flatMap((name) => (name in numbers ? [[name, numbers[name]]] : [])));
  });
  return Object.assign({}, record, ...(await Promise.all(taken))) as Rec;
}

/**
 * What a record was called before the server numbered it: the record that others name by a number, or the one of this
 * kind with that key.
 */
export async function formerLinks(
  { kind, link, takes }: Need<AnyRecord>,
  number: string,
  whose: Whose,
): Promise<number[]> {
  const source = takes[link] ?? '';
  const row =
    source === 'id'
      ? await visibleRow(kind, Number(number), whose.user)
      : await rowWith(kind, source, number, whose);
  const keys = row ? await keysOfRecord(kind, row.rowKey) : [];
  return keys.flatMap((key) => [key, firstOfIds - key]);
}

/** Names all that waits on the phone for a new record, and for that in its turn: none of it can be sent without it. */
export async function waitingFor(
  kinds: readonly RecordKind[],
  owner: RecordKind,
  key: number,
  user: string,
): Promise<string[]> {
  const names: string[] = [];
  for (const kind of kinds) {
    const links = (kind.needs ?? [])
      .filter((need) => need.kind.entity === owner.entity)
      .map(({ link }) => link);
    for (const row of links.length > 0 ? await unsentRows(kind, user) : []) {
      const record = readRecord(row.json) ?? {};
      if (!links.some((link) => Number(record[link]) === key)) continue;
      names.push(nameOf(kind, record), ...(await waitingFor(kinds, kind, row.rowKey, user)));
    }
  }
  return [...new Set(names)];
}

/** Names all that waits on the phone because of a new record, and that is sent without it, too. */
export async function enteredFor(
  kinds: readonly RecordKind[],
  owner: RecordKind,
  key: number,
  user: string,
): Promise<string[]> {
  const cause = await visibleRow(owner, key, user);
  const its = cause && (await withNumbers(owner, readRecord(cause.json) ?? {}, user));
  const names: string[] = [];
  for (const kind of its ? kinds : []) {
    for (const row of kind.dueTo ? await unsentRows(kind, user) : []) {
      const record = await withNumbers(kind, readRecord(row.json) ?? {}, user);
      const isDue = kind.dueTo?.(record).some((one) => one.kind.entity === owner.entity && one.when(its!));
      if (isDue) names.push(nameOf(kind, record), ...(await waitingFor(kinds, kind, row.rowKey, user)));
    }
  }
  return [...new Set(names)];
}

/** Whether a request would name a record by its key on this phone, which the server cannot know. */
export const namesPhoneKey = ({ needs = [] }: Pick<RecordKind, 'needs'>, body: AnyRecord): boolean =>
  [...links, ...needs.flatMap(({ takes }) => Object.keys(takes))].some((name) => isPhoneKey(body[name]));

/** All that a new record has from its `owner`: a couple may have been moved to another household since. */
function copyFrom({ link, takes, copies }: Need<AnyRecord>, owner: AnyRecord): AnyRecord {
  const fields = Object.entries({ ...(takes[link] === 'id' && without(takes, [link])), ...copies });
  return Object.fromEntries(
    fields.map(([name, source]) => [
      name,
      typeof source === 'function' ? source(owner) : owner[source ?? ''],
    ]),
  );
}

/** For each link of a new record: the row to which it led, and the fields that read as they were copied from there. */
type Copied = Record<string, { key: number; names: string[] }>;

/**
 * Notes what a new record has copied from those that it belongs to, and what a correction of it from another that she
 * has chosen instead. `opened` is the record as she opened it, `before` is what waited until now. `filledIn`: what her
 * form has filled in by itself, maybe from an older list than the phone has by now.
 */
export async function noteCopied(
  kind: RecordKind,
  record: AnyRecord,
  opened: AnyRecord | undefined,
  before: RecordRow | undefined,
  whose: Whose,
  filledIn: AnyRecord = {},
): Promise<string | undefined> {
  const earlier = (before && readRecord(before.copied)) as Copied | undefined;
  const waited = (before && readRecord(before.json)) ?? {};
  const copied: Copied = {};
  for (const need of kind.needs ?? []) {
    const { link } = need;
    const value = record[link];
    const isLeft = Number(record.id) && (!opened || isAlike(value, opened[link]));
    if (isNothing(value) || isLeft) continue;
    const row = await rowLinked(need, value, whose);
    if (!row) continue;
    const given = copyFrom(need, recordIn(row) ?? {});
    const { key, names: copiedBefore = [] } = earlier?.[link] ?? {};
    // The server may have numbered it since.
    const isSame = !!key && (await visibleRow(need.kind, key, whose.user))?.rowKey === row.rowKey;
    // Each form offers the women and children of the household alone that she has chosen.
    const isCopied = (name: string) =>
      links.includes(name) ||
      isAlike(record[name], given[name]) ||
      (!isNothing(filledIn[name]) && isAlike(record[name], filledIn[name])) ||
      (isSame && copiedBefore.includes(name) && isAlike(record[name], waited[name]));
    const names = Object.keys(given).filter((name) => name in record && isCopied(name));
    if (names.length > 0) copied[link] = { key: row.rowKey, names };
  }
  return Object.keys(copied).length > 0 ? JSON.stringify(copied) : undefined;
}

/** What a new record has copied from others, as it went out: what she has corrected since stands on that. */
export function copiedIn({ aadhaar = [] }: RecordKind, { copied }: RecordRow, sent: AnyRecord): AnyRecord {
  const names = Object.values((readRecord(copied) ?? {}) as Copied).flatMap((one) => one.names ?? []);
  return withOnly(
    sent,
    names.filter((name) => name in sent && !aadhaar.includes(name)),
  );
}

/**
 * The record that another one belongs to, with what she has changed of it: that will be sent, also where she is asked
 * first. What the server has refused does not count, but it may be another value that it did not like: whether the
 * household to which she has moved a couple stands, nobody knows yet.
 */
function ownerNow(kind: RecordKind, row: RecordRow): AnyRecord | undefined {
  const [held, copy] = [recordIn(row), readRecord(row.serverJson)];
  if (!held || !copy) return copy ?? held;
  const { body, changed } = laidOver(kind, {
    opened: readRecord(row.madeFrom) ?? {},
    hers: held,
    newest: copy,
  });
  const isRefused = !!row.refusal && !readRecord(row.refusal)?.asks;
  if (isRefused)
    return without(
      copy,
      changed.filter((name) => links.includes(name)),
    );
  // What follows from her changes goes with them, as the day on which a child is due.
  const following = (kind.workedOut ?? []).filter((name) => changed.length > 0 && name in body);
  return { ...held, ...copy, ...withOnly(body, [...changed, ...following]) };
}

/** What a new record has copied from others, as it reads there by now. What the phone does not know of them stays. */
export async function copiedNow(
  { needs = [] }: RecordKind,
  row: RecordRow,
  body: AnyRecord,
  user: string,
): Promise<AnyRecord> {
  const copied = (readRecord(row.copied) ?? {}) as Copied;
  const typed = readRecord(row.json) ?? {};
  const values: AnyRecord = {};
  for (const need of needs) {
    const { kind, link } = need;
    const { key, names = [] } = copied[link] ?? {};
    // An earlier one may lead to another by now, as a mother who has moved to her household.
    const isMoved = link in values && !isAlike(values[link], body[link]);
    const owners = isMoved
      ? await rowLinked(need, values[link], { worker: row.userCode, user })
      : key && (await visibleRow(kind, key, user));
    const held = owners && ownerNow(kind, owners);
    if (!held) continue;
    const owner = await withNumbers(kind, held, user);
    const given = copyFrom(need, owner);
    // Its list may tell less than the form has copied, or would have copied with a network.
    const untold = names.filter((name) => isOpen(given[name]));
    if (kind.details && Number(owner.id) && untold.length > 0) {
      const [details] = listOf<AnyRecord>(await kind.details(owner));
      Object.assign(given, details && withOnly(copyFrom(need, details), untold));
    }
    // In an edit, somebody else's correction of the same may have come in.
    const isStill = (name: string) => !isOpen(given[name]) && isAlike(body[name], typed[name]);
    for (const name of names.filter(isStill)) values[name] = inPlaceOf(body[name], given[name]);
  }
  return values;
}

/** A new record with what it has copied from others as it reads there by now, and what follows from that. */
export function withCopied({ fromCopied }: RecordKind, body: AnyRecord, copied: AnyRecord): AnyRecord {
  const laid = { ...body, ...copied };
  const [then, now] = [body, laid].map((one): AnyRecord => fromCopied?.(one) ?? {});
  // What follows from something else may have been typed, or have come without that, as the age from a list.
  const changed = Object.keys(now!).filter((name) => !isAlike(now![name], then![name]));
  return { ...laid, ...withOnly(now!, changed) };
}
