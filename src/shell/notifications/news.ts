// What a notification is about. The server names the kind of record and the verdict, as a rule in English; the phone
// holds the record, and with it the person and the reason.
import { toDate } from '@/base/dates';
import { inLanguage, t, type Language } from '@/base/texts';
import { kinds } from '@/features/kinds';
import { isAt, rejectedAnywhere } from '@/lists/chain';
import { acting, ownerOf } from '@/records/acting';
import { ApprovalLevel, rejectRemark, type ChainFields, type Remarks } from '@/records/chain';
import type { AnyRecord, RecordKind } from '@/records/kinds';
import { listRecords, refreshList } from '@/records/lists';
import { hasBeen, hasComeSince, noteDecision } from '@/records/recent';
import { captalizeFirstLetter } from '@/state/labels';
import type { ListItem } from '@/state/lists';
import { serverCopyOf } from '@/store/road';

import { bodyOf, notificationKey, titleOf, type BellEntry } from './history';
import { note, type Notes } from './notes';

export interface News {
  /** Who or what the record is about. */
  who?: string;
  /** Why it was rejected. */
  reason?: string;
  /** Where several records came back and it can mean any: all of them, each with its reason. */
  cameBack?: readonly string[];
}

/** A record that the phone holds, and what its kind calls it. */
interface Held {
  record: AnyRecord & ChainFields & Remarks;
  name: string;
  /** Names the record among those of all kinds. */
  key: string;
  kind?: RecordKind;
}

const kindsOf = ({ modeId }: BellEntry) => kinds.filter(({ mode }) => mode?.modeId === modeId);

const levelOf = (one: BellEntry, levels: readonly ListItem[]) =>
  levels.find(({ approvalState }) => approvalState === titleOf(one));

/** What was decided, in her language. Some kinds have titles of their own, one of them misspelt. */
export function verdictOf(one: BellEntry, levels: readonly ListItem[], language: Language): string {
  const title = titleOf(one);
  const level = levelOf(one, levels);
  const [english, hindi] = [level?.approvalState, level?.approvalStateHn] as (string | undefined)[];
  if (level) return inLanguage(language, english, hindi);
  if (one.modeId && /reje/i.test(title)) return t('Rejected');
  return one.modeId && /approved/i.test(title) ? t('Approved') : title;
}

/** How long after a decision its notification can come, in milliseconds. */
const AT_ONCE = 2 * 60_000;

/** In whole seconds: the server rounds some of its times. */
const timeOf = (date: unknown) => Math.floor((toDate(date as string)?.getTime() ?? NaN) / 1000) * 1000;
const toldOn = ({ createdOn }: BellEntry) => timeOf(createdOn);
const changedOn = ({ record }: Held) => timeOf(record.modifiedOn);

/** The notifications that say the same of the same kind, the oldest first. */
const alikeIn = (all: readonly BellEntry[], one: BellEntry) =>
  all
    .filter((other) => other.modeId === one.modeId && titleOf(other) === titleOf(one))
    .sort((first, second) => toldOn(first) - toldOn(second));

/** The records at the level that a notification tells of. */
function heldAtLevel(one: BellEntry, held: readonly Held[], levels: readonly ListItem[]) {
  const level = levelOf(one, levels);
  return held.filter(({ record }) => level && isAt([Number(level.id)], record));
}

/**
 * Those of them that were decided on just before it was sent. A decision is told before the next one is made: what was
 * changed before the last notification belongs to that one.
 */
function decidedThen(one: BellEntry, alike: readonly BellEntry[], there: readonly Held[]) {
  const last = alike[alike.indexOf(one) - 1];
  const since = Math.max(toldOn(one) - AT_ONCE, last ? toldOn(last) : -Infinity);
  return there.filter((each) => changedOn(each) > since && changedOn(each) <= toldOn(one));
}

const QUARTER_HOUR = 15 * 60_000;
const AN_HOUR = 60 * 60_000;
/**
 * From the beginning of a day on this phone to its end in Greenwich, by which a server may count: 30 hours in India, and
 * more further east.
 */
const longDay = (begin: number) => Math.max(30, 24 - new Date(begin).getTimezoneOffset() / 60) * AN_HOUR;

/** Whether a record may have been saved since a time, as far as its list tells. */
function maybeSavedSince(time: number, { record }: Held): boolean {
  const savedOn = timeOf(record.entryDate);
  // Some kinds tell the day alone. It begins at a full or half hour, and in Nepal at a quarter past.
  const latest = savedOn % QUARTER_HOUR === 0 ? savedOn + longDay(savedOn) : savedOn;
  return !(latest < time - AT_ONCE);
}

/**
 * Whether the record that a rejection means must still stand at its level: only a correction takes it away from there,
 * and none of these was saved since.
 */
const isStillThere = (one: BellEntry, held: readonly Held[], levels: readonly ListItem[]): boolean =>
  rejectedAnywhere.includes(Number(levelOf(one, levels)?.id)) &&
  !held.some((each) => maybeSavedSince(toldOn(one), each));

/** Those that a notification without a name can mean, for itself alone. `isSure` tells whether it means one of them. */
function possible(
  one: BellEntry,
  alike: readonly BellEntry[],
  there: readonly Held[],
  notes: Notes,
  isSure: (one: BellEntry) => boolean,
) {
  const then = decidedThen(one, alike, there);
  if (then.length > 0) return then;
  // Not every list tells when a record was changed. Who stood there before the notification was sent is not meant.
  const { stood, isUnsure } = notes[notificationKey(one)] ?? {};
  if (!stood || (isUnsure && !isSure(one))) return [];
  const ofOthers = new Set(alike.flatMap((other) => decidedThen(other, alike, there)));
  return there.filter((each) => !stood.includes(each.key) && !ofOthers.has(each));
}

const isNamed = (text: string, name: unknown) => !!name && ` ${text} `.includes(` ${String(name).trim()} `);

/**
 * The record that a notification means; several where it can be any of them, and none where nobody is sure, since a
 * verdict must never stand beside somebody else's name. `isWhole`: `held` is all that the server has now.
 */
export function meantBy(
  one: BellEntry,
  all: readonly BellEntry[],
  held: readonly Held[],
  levels: readonly ListItem[],
  notes: Notes,
  isWhole = false,
): readonly Held[] {
  const { meant } = notes[notificationKey(one)] ?? {};
  if (meant) {
    const found = held.filter(({ key }) => meant.includes(key));
    return found.length === meant.length ? found : [];
  }
  const body = bodyOf(one);
  if (body) {
    const numbered = held.filter(({ record }) => isNamed(body, record.familyMbrId));
    // A notification names a woman without her husband, by whom the phone tells her from others of that name.
    const byName = () => held.filter(({ name }) => isNamed(body, name.split(' · ')[0]));
    const named = numbered.length > 0 ? numbered : byName();
    return named.length === 1 ? named : [];
  }
  const there = heldAtLevel(one, held, levels);
  const alike = alikeIn(all, one);
  const isSure = (other: BellEntry) => isWhole && isStillThere(other, held, levels);
  const found = possible(one, alike, there, notes, isSure);
  // With fewer records than notifications that can mean them, one was corrected by now, or is not on the phone.
  const rivals = alike.filter((other) =>
    possible(other, alike, there, notes, isSure).some((each) => found.includes(each)),
  );
  return rivals.length > found.length ? [] : found;
}

const MOST = 5;

/** Why it came back. A record has the words of its last rejection alone: an earlier one by somebody else gives none. */
const reasonOf = ({ record }: Held, rejectedAt: readonly number[]) =>
  isAt(rejectedAt, record) || record.returnedFor ? captalizeFirstLetter(rejectRemark(record)) : undefined;

function newsFrom(one: BellEntry, found: readonly Held[], levels: readonly ListItem[]): News {
  const [only, ...others] = found;
  const level = levelOf(one, levels);
  const isRejection = rejectedAnywhere.includes(Number(level?.id));
  // The record may have been rejected since it was approved.
  const isApproval = level ? !isRejection : /approved/i.test(titleOf(one));
  // Several levels can have one name, as those of the state.
  const named = levels.filter(({ approvalState }) => approvalState === titleOf(one));
  const rejectedAt = level ? named.map(({ id }) => Number(id)) : rejectedAnywhere;
  if (only && others.length === 0)
    return { who: only.name, ...(!isApproval && { reason: reasonOf(only, rejectedAt) }) };
  if (!isRejection) return {};
  return {
    cameBack: found
      .slice(0, MOST)
      .map((each) => [each.name, reasonOf(each, rejectedAt)].filter(Boolean).join(': ')),
  };
}

const heldOf = async (kind: RecordKind): Promise<Held[]> =>
  (await listRecords(kind)).map((record) => ({
    record,
    name: String(kind.called?.(record) ?? ''),
    key: `${kind.entity}/${record.id}`,
    kind,
  }));

/** What the phone holds of the kinds that some notifications are about, by their `modeId`. */
async function heldFor(entries: readonly BellEntry[]) {
  const held = new Map<BellEntry['modeId'], readonly Held[]>();
  for (const one of entries) {
    if (!held.has(one.modeId)) held.set(one.modeId, (await Promise.all(kindsOf(one).map(heldOf))).flat());
  }
  return held;
}

/** So many stand at a level that it tells nothing about a single one. */
const CROWD = 100;

/** Whether the phone's copy of a record has read as it does since before a notification was sent. */
async function wasSoBefore(one: BellEntry, { kind, record }: Held): Promise<boolean> {
  const copy = kind && (await serverCopyOf(kind, Number(record.id)));
  // Without a time of its own, a notification is as old as the phone's word of it.
  return !(copy && timeOf(copy.createdAt) > toldOn(one));
}

/**
 * By when somebody had decided on one of her records; 0 where nothing tells. Of what was just sent, the phone's own clock
 * does. What came before may be older than her lists.
 */
function decidedBy(one: BellEntry, levels: readonly ListItem[], justSent: readonly string[]): number {
  if (levelOf(one, levels)?.id === ApprovalLevel.PendingKorvelSathi) return 0;
  if (justSent.includes(notificationKey(one))) return Date.now();
  const told = toDate(one.createdOn)?.getTime() ?? 0;
  return hasBeen(told) ? told : 0;
}

/**
 * Notes how the records stand as new notifications come, before their lists are fetched. The next edit of such a record
 * looks there first: it may be the one on which was decided.
 */
export async function noteNews(
  entries: readonly BellEntry[],
  levels: readonly ListItem[],
  justSent: readonly string[] = [],
): Promise<Notes> {
  const user = acting().user?.userCode;
  let held: Awaited<ReturnType<typeof heldFor>> | undefined;
  return note(entries, async (one, known) => {
    if (!known && one.modeId && user)
      for (const kind of kindsOf(one)) noteDecision(kind, user, decidedBy(one, levels, justSent));
    // Without the names of the levels, it is noted at the next look.
    if (known || levels.length === 0) return known;
    held ??= await heldFor(entries);
    const ofKind = held.get(one.modeId) ?? [];
    const there = heldAtLevel(one, ofKind, levels);
    if (there.length >= CROWD) return {};
    const before = await Promise.all(there.map((each) => wasSoBefore(one, each)));
    const stood = there.filter((_, place) => before[place]).map(({ key }) => key);
    const isUnsure = ofKind.length === 0 || stood.length < there.length;
    return { stood, ...(isUnsure && { isUnsure }) };
  });
}

/**
 * What the phone knows of each notification, by its place. With `fresh`, the lists are fetched first, where they were
 * not since `heardAt`.
 */
export async function newsOf(
  entries: readonly BellEntry[],
  levels: readonly ListItem[],
  fresh: boolean,
  heardAt = Infinity,
): Promise<readonly News[]> {
  const notes = await noteNews(entries, levels);
  const about = [...new Set(entries.flatMap(kindsOf))];
  const missed = new Set<RecordKind>(about);
  if (fresh) {
    const hasCome = (kind: RecordKind) => hasComeSince(kind, ownerOf(kind), undefined, heardAt);
    await Promise.all(
      about.map(async (kind) => (hasCome(kind) ? undefined : await refreshList(kind)) ?? missed.delete(kind)),
    );
  }
  const held = await heldFor(entries);
  // What the server has planned keeps the date on which it was first filled in: that does not tell a correction.
  const isWhole = (one: BellEntry) =>
    !kindsOf(one).some((kind) => missed.has(kind) || kind.partial || kind.isFilledIn);
  const found = new Map(
    entries.map((one) => [
      one,
      meantBy(one, entries, held.get(one.modeId) ?? [], levels, notes, isWhole(one)),
    ]),
  );
  // What the lists tell now, they may not tell once she has corrected a record or taken a notification away.
  await note(entries, (one, known) =>
    !known || known.meant || bodyOf(one) || kindsOf(one).some((kind) => missed.has(kind))
      ? known
      : { meant: found.get(one)!.map(({ key }) => key) },
  );
  return entries.map((one) => newsFrom(one, found.get(one)!, levels));
}
