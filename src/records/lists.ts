import { sideBySide } from '@/base/sideBySide';
import { t } from '@/base/texts';
import {
  ANOTHER_DEVICE,
  fieldsOf,
  isLeftOut,
  isOk,
  isRefused,
  isTurnedDown,
  listOf,
  messageOf,
  saysNone,
  withList,
  type ApiReply,
} from '@/server/api';
import { signedInUserCode } from '@/server/session';
import {
  byKey,
  isPhoneKey,
  keyColumnOf,
  keysOfRecord,
  replaceServerCopies,
  serverCopiesOf,
  serverCopyOf,
  unansweredRows,
  visibleRow,
  visibleRows,
  type RecordRow,
  type Whose,
} from '@/store/road';

import { acting, ownerOf, whoseNow } from './acting';
import { findUnanswered, type Found } from './attempts';
import { noteCome, noteOwed } from './failing';
import type { AnyRecord, Each, RecordKind } from './kinds';
import { forgetTold, noteListed, noteLoaded, noteTold } from './loaded';
import { withNumbers } from './needs';
import {
  forgetReadings,
  itemOf,
  ListFailure,
  nameOfList,
  noteShownList,
  readingOf,
  wantedOf,
  type WantedList,
} from './recent';
import { listed, readRecord, rowOf, type Listed } from './rows';

/** Called with the key of the record, where only one has changed. */
type Listener = (rowKey?: number) => void;
const listeners = new Map<string, Set<Listener>>();

/** Calls the listener whenever records of a kind have changed on this phone. */
export function whenRecordsChange({ entity }: RecordKind, listener: Listener): () => void {
  const known = listeners.get(entity) ?? new Set();
  listeners.set(entity, known.add(listener));
  return () => {
    known.delete(listener);
  };
}

/** Has the lists on the screen read anew what the phone holds. */
export function tellLists({ entity }: RecordKind, rowKey?: number): void {
  for (const listener of listeners.get(entity) ?? []) listener(rowKey);
}

/** Brings up to date what follows from a worker's records of a kind, and tells the lists on the screen. */
export async function recordsChanged(
  kind: RecordKind,
  whose: Whose,
  one?: AnyRecord & { rowKey: number },
): Promise<void> {
  // Derived data can be rebuilt, so its failure must not fail the save.
  await kind.also?.(whose, one).catch(console.warn);
  tellLists(kind, one?.rowKey);
}

/** The code of the signed-in user. In the background task only the session may know her, not the state store. */
export const signedInCode = async () => acting().user?.userCode ?? (await signedInUserCode()) ?? '';

/**
 * The records of the worker for whom the user acts, as this phone holds them: one entry for each record,
 * those not sent yet first, the newest on top. `match` names looked-up columns, as { familyId: 5 }.
 * `newest` leaves out all but so many of the server's copies.
 */
export async function listRecords<Rec extends object>(
  kind: RecordKind<Rec>,
  match: AnyRecord = {},
  newest?: number,
): Promise<Listed<Rec>[]> {
  const user = acting().user?.userCode ?? '';
  const rows = await visibleRows(kind, { userCode: ownerOf(kind), ...match }, user, newest);
  const records = rows.reverse().flatMap((row) => listed<Rec>(row) ?? []);
  const unsent = records.filter(({ sync_status }) => sync_status === 0);
  const copies = records.filter(({ sync_status }) => sync_status !== 0);
  return [...(await Promise.all(unsent.map((record) => withNumbers(kind, record, user)))), ...copies];
}

/** The months of a year for which a record waits on the phone, where the server takes one for each. */
export async function monthsThatWait(kind: RecordKind, fnYearId: number): Promise<number[]> {
  const waiting = await listRecords<AnyRecord>(kind, { sync_status: 0 });
  return waiting.filter((one) => Number(one.fnYearId) === fnYearId).map(({ monthId }) => Number(monthId));
}

/** Records that `listRecords` gave, after some of them have changed: only those are read again. */
export async function relistRecords<Rec extends object>(
  kind: RecordKind<Rec>,
  match: AnyRecord,
  records: readonly Listed<Rec>[],
  changed: readonly number[],
): Promise<Listed<Rec>[]> {
  const column = keyColumnOf(kind.entity);
  if (column in match) return listRecords(kind, match);
  const keys = new Set((await Promise.all(changed.map((key) => keysOfRecord(kind, key)))).flat());
  const fresh = await listRecords(kind, { ...match, [column]: [...keys] });
  return [...fresh, ...records.filter(({ rowKey }) => !keys.has(rowKey))].sort(
    (one, other) => one.sync_status - other.sync_status || byKey(other.rowKey, one.rowKey),
  );
}

/** A worker's records as the server has them, without anybody's unsent edits: what a supervisor decides on. */
export async function listServerCopies<Rec extends object>(
  kind: RecordKind<Rec>,
  worker: string,
): Promise<Listed<Rec>[]> {
  const rows = await serverCopiesOf(kind, { userCode: worker });
  return rows.reverse().flatMap((row) => (!isPhoneKey(row.rowKey) && listed<Rec>(row)) || []);
}

/** A record as the phone has it from the server. */
export const copyIn =
  (kind: RecordKind) =>
  async ({ id }: AnyRecord): Promise<AnyRecord | undefined> =>
    readRecord((await serverCopyOf(kind, Number(id)))?.json ?? null);

/** Whether the records of a reply are the worker's whole list. */
function isList(kind: RecordKind, reply: ApiReply): boolean {
  const counts = isOk(reply) || (kind.anyStatus && !isTurnedDown(reply));
  const { data } = fieldsOf(reply);
  return !!counts && (!!kind.read || Array.isArray(data) || (isOk(reply) && data === null));
}

const saysNoRecords = (kind: RecordKind, reply: ApiReply): boolean =>
  isTurnedDown(reply) && (!!kind.refusedIsEmpty || /\bno records?\b/i.test(String(fieldsOf(reply).message)));

const signedOut = () => new ListFailure(t('Please sign in again.'), { message: ANOTHER_DEVICE });

/** Settled once all has come that follows from records which a list has shown to be on the server. */
let following: Promise<unknown> = Promise.resolve();
export const whenFollowed = (): Promise<unknown> => following;

/**
 * Fetches what follows from records whose answer was lost, as the children to visit after a birth. An answered save, or
 * an upload, fetches that itself.
 */
function followFound(kind: RecordKind, found: readonly Found[], worker: string): void {
  const news = found.filter(({ isNews }) => isNews);
  const lists = news.flatMap(({ record }) => listsAfter(kind, record, worker).slice(1));
  const refreshes = new Map(lists.map(({ name, refresh }) => [name, refresh]));
  if (refreshes.size > 0) following = Promise.all([following, followLists(refreshes)]);
}

/**
 * Fetches lists that are out of date. One that does not come is owed: it is requested again with the next that follow,
 * if it is of these `kinds`, until the server has answered for it.
 */
export async function followLists(
  lists: ReadonlyMap<string, () => Promise<unknown>>,
  kinds: readonly RecordKind[] = [],
): Promise<void> {
  const owed = await noteOwed([...lists.keys()]);
  const earlier = owed.flatMap((name) => {
    const [entity, worker = '', item] = name.split('/');
    const kind = kinds.find((one) => one.entity === entity && one.list);
    if (!kind || lists.has(name)) return [];
    const { each } = kind;
    return each?.unanswered
      ? listBehind(each.kind, kind, worker).refresh
      : () => tryList(kind, worker, Number(item) || undefined);
  });
  await sideBySide(3, [...lists.values(), ...earlier], (refresh) => refresh());
}

/** Whether the phone has no copy of a list, nor an unanswered record that must not go twice: left out, it is empty. */
const holdsNone = async (kind: RecordKind, covers: { userCode: string }): Promise<boolean> =>
  (await serverCopiesOf(kind, covers)).length === 0 &&
  (!!kind.harmlessTwice || (await unansweredRows(kind, covers.userCode)).length === 0);

/** Brings one list, and gives the records that it has shown to be on the server. */
async function fetchList(
  kind: RecordKind,
  worker: string,
  item = 0,
  parent: AnyRecord = {},
): Promise<Found[]> {
  if (!kind.list) return [];
  const requestedAt = Date.now();
  const userCode = kind.requestedAs === 'user' ? await signedInCode() : worker;
  const requester = acting().user?.userCode;
  const covers = { userCode: worker, ...(kind.each && { [kind.each.column]: item }) };
  const answer = withList(await kind.list({ userCode }, item));
  const reply = isLeftOut(answer) && (await holdsNone(kind, covers)) ? { status: 'OK', data: [] } : answer;
  /** Whether the list would hold a record: that of one family has none of the others' members. */
  const holds = async (row: RecordRow) => {
    const { each } = kind;
    if (!each || !item) return true;
    const record = await withNumbers(kind, readRecord(row.json) ?? {}, String(row.enteredBy ?? worker));
    const its = Number(rowOf(kind, record, worker)[each.column]);
    return !its || isPhoneKey(its) || its === item;
  };
  // The sign-out has cleared her records, and none may come after it.
  if (acting().user?.userCode !== requester) throw signedOut();
  if (!isList(kind, reply)) {
    const isEmpty = saysNoRecords(kind, reply);
    if (isEmpty) await findUnanswered(kind, worker, [], requestedAt, holds);
    throw new ListFailure(messageOf(reply), reply, isEmpty);
  }

  const given = kind.read ? kind.read(reply, parent) : listOf<AnyRecord>(reply);
  const kept = kind.keep ? given.filter(kind.keep) : given;
  const rows = kept.map((record) => rowOf(kind, record, worker)).filter(({ id }) => !!id);
  const found = await findUnanswered(kind, worker, kept, requestedAt, holds);
  const storedFrom = Date.now();
  await replaceServerCopies(kind, kind.partial ? null : covers, rows, requestedAt);
  const times = [requestedAt, storedFrom, Date.now()] as const;
  if (!kind.partial) noteListed(kind, rows);
  if (!kind.partial) await noteTold(kind, nameOfList(kind, worker, item || undefined), kept, times);
  return found;
}

/**
 * Looks for unanswered records in a list that a screen has loaded itself: the phone keeps no copies of it. `whose`
 * is told from before the request: by its answer, she may act for another worker.
 */
export async function findLostInShown(
  kind: RecordKind,
  records: readonly object[],
  requestedAt = Date.now(),
  whose = whoseNow(kind),
): Promise<void> {
  noteShownList(kind, whose.worker, requestedAt);
  if (!kind.partial) await noteTold(kind, nameOfList(kind, whose.worker), records);
  // The time of the screen's request is not known here, so only a certain match counts.
  const found = await findUnanswered(kind, whose.worker, records as AnyRecord[], 0);
  if (found.length > 0) await recordsChanged(kind, whose);
  followFound(kind, found, whose.worker);
}

/** Gives a list that a screen has requested itself. Behind it, the records whose answer was lost are looked for. */
export async function shownList<Rec extends object>(
  kind: RecordKind,
  requested: Promise<Rec[]>,
): Promise<Rec[]> {
  const [requestedAt, whose] = [Date.now(), whoseNow(kind)];
  const records = await requested;
  void findLostInShown(kind, records, requestedAt, whose).catch(console.warn);
  return records;
}

/** Sees whether what she has found in a report is a record whose answer was lost: then her change belongs to that. */
export async function findLostInOpened(kind: RecordKind, record: object, worker: string): Promise<boolean> {
  const found = await findUnanswered(kind, worker, [record as AnyRecord], 0, async () => false);
  followFound(kind, found, worker);
  return found.length > 0;
}

/** The child or family whose list the server gives under this number. */
async function parentOf(each: Each, item: number, { worker, user }: Whose) {
  const among = (rows: readonly ({ json: string } | undefined)[]) =>
    rows.map((row) => row && readRecord(row.json)).find((record) => record && each.item(record) === item);
  // As a rule the number is the parent's id.
  return (
    among([await visibleRow(each.kind, item, user)]) ??
    among(await visibleRows(each.kind, { userCode: worker }, user))
  );
}

/** Makes the rows of parents for which no answer came, where the kind has one for each. */
async function keepUnanswered(kind: RecordKind, { worker, user }: Whose, parents: readonly AnyRecord[]) {
  const { each } = kind;
  if (!each?.unanswered || parents.length === 0) return;
  const heldAt = Date.now();
  const held = await visibleRows(kind, { userCode: worker }, user);
  const byItem = new Map(held.map((row) => [Number(row[each.column]), row]));
  const records = parents.map((parent) => each.unanswered?.(parent, byItem.get(Number(each.item(parent)))));
  if ((await signedInCode()) !== user) return;
  await replaceServerCopies(
    kind,
    null,
    records.map((record) => rowOf(kind, record, worker)),
    heldAt,
  );
  tellLists(kind);
}

/**
 * A block supervisor's download lists every child under her own code. Once she has picked the child's worker, it
 * stands under that one's, and what is still to come of the download belongs there too.
 */
const ownerByNow = async ({ kind }: Each, rowKey: number, worker: string): Promise<string> =>
  (acting().worker && (await serverCopyOf(kind, rowKey))?.userCode) || worker;

async function fetchAll(
  kind: RecordKind,
  worker: string,
  item: number | undefined,
  found: Found[],
): Promise<void> {
  const whose = { worker, user: await signedInCode() };
  if (!kind.each) {
    found.push(...(await fetchList(kind, worker, item)));
  } else if (item !== undefined) {
    const parent = await parentOf(kind.each, item, whose);
    // Rows that are made with their parent cannot be made without it: then what the phone holds stays.
    try {
      found.push(...(await fetchList(parent ? kind : { ...kind, partial: true }, worker, item, parent)));
    } catch (error) {
      await keepUnanswered(kind, whose, parent ? [parent] : []);
      throw error;
    }
  } else {
    const { each } = kind;
    const unanswered = new Set<AnyRecord>();
    const requester = acting().user?.userCode;
    const isHopeless = (error: unknown) => error instanceof ListFailure && error.isHopeless;
    const weight = (error: unknown) => {
      if (error instanceof ListFailure && saysNone(error.reply)) return 0;
      return isHopeless(error) ? 2 : 1;
    };
    // One failure tells for all: the first of the gravest.
    let failure: unknown;
    const fail = (error: unknown) => {
      if (!failure || weight(error) > weight(failure)) failure = error;
    };
    const parents = await visibleRows(kind.each.kind, { userCode: worker }, whose.user);
    await sideBySide(4, parents, async ({ rowKey, json }) => {
      if (acting().user?.userCode !== requester) fail(signedOut());
      const parent = isPhoneKey(rowKey) ? undefined : readRecord(json);
      const parentId = parent && kind.each?.item(parent);
      if (!parentId) return;
      const owner = await ownerByNow(each, rowKey, worker);
      if (owner === worker) unanswered.add(parent);
      if (isHopeless(failure)) return;
      const requestedAt = Date.now();
      await fetchList(kind, owner, parentId, parent).then((news) => {
        readingOf(nameOfList(kind, owner, parentId)).requestedAt = requestedAt;
        found.push(...news);
        unanswered.delete(parent);
      }, fail);
    });
    await keepUnanswered(kind, whose, [...unanswered]);
    if (failure) throw failure;
  }
  await recordsChanged(kind, whose);
}

/** After a sign-out the phone has no copies any more, however lately they have come. */
export function forgetLists(): void {
  forgetReadings();
  forgetTold();
}

/**
 * Brings a worker's records from the server. Gives the message for the user when that fails; what the phone holds then
 * stays. Of a kind that is listed for each record of another, `item` names one of those.
 */
export const refreshList = async (
  kind: RecordKind,
  worker = ownerOf(kind),
  item?: number,
): Promise<string | undefined> => (await tryList(kind, worker, item))?.message;

/** Does what `refreshList` does, for a caller who must know how it failed. */
export const tryList = (kind: RecordKind, worker: string, item?: number): Promise<ListFailure | undefined> =>
  readingOf(nameOfList(kind, worker, item)).renew(() => bring(kind, worker, item));

async function bring(kind: RecordKind, worker: string, item?: number): Promise<ListFailure | undefined> {
  const name = nameOfList(kind, worker, item);
  const found: Found[] = [];
  try {
    await fetchAll(kind, worker, item, found);
    noteLoaded(name);
    void noteCome(name).catch(console.warn);
    return undefined;
  } catch (error) {
    const failure =
      error instanceof ListFailure
        ? error
        : new ListFailure(t(error instanceof Error ? error.message : String(error)));
    if (isRefused(failure.reply)) void noteCome(name).catch(console.warn);
    return failure;
  } finally {
    followFound(kind, found, worker);
  }
}

/** The list in which a record of a worker stands, and what brings it from the server. */
export function listWith(
  kind: RecordKind,
  record: AnyRecord,
  worker: string,
): { name: string; item?: number; refresh: () => Promise<ListFailure | undefined> } {
  const item = itemOf(kind, record);
  return {
    item,
    name: nameOfList(kind, worker, item),
    refresh: () => tryList(kind, worker, item),
  };
}

/**
 * Brings the list in which a record stands, where the phone has none that is recent enough. Gives why it did not come.
 */
export function upToDate(
  kind: RecordKind,
  record: AnyRecord,
  worker: string,
  wanted: WantedList,
): Promise<ListFailure | undefined> {
  const { name, item } = listWith(kind, record, worker);
  return readingOf(name).renewIfOld(() => bring(kind, worker, item), wantedOf(kind, record, worker, wanted));
}

/** All rows of a kind that has one for each record of `parents`: they are made from that list, so it comes first. */
const listBehind = (parents: RecordKind, kind: RecordKind, worker: string) => ({
  name: listWith(kind, {}, worker).name,
  refresh: () => tryList(parents, worker).then(() => tryList(kind, worker)),
});

/** The record by which changed rows of another kind are found: where they go by their parent's id, that parent. */
function namingParent(kind: RecordKind, record: AnyRecord, { each }: RecordKind): AnyRecord {
  const need = each?.column === 'id' && kind.needs?.find((one) => one.kind.entity === each.kind.entity);
  return need ? { id: record[need.link] } : record;
}

/** The lists that are out of date once the server has taken a record. */
export const listsAfter = (kind: RecordKind, record: AnyRecord, worker: string) =>
  [kind, ...(kind.changes?.(record) ?? [])].map((one) =>
    one.each?.unanswered && one.each.kind.entity === kind.entity
      ? listBehind(kind, one, worker)
      : listWith(one, namingParent(kind, record, one), worker),
  );
