// What a notification is about. The server names the kind of record and the verdict, as a rule in English; the phone
// holds the record, and with it the person and the reason.
import { toDate } from '@/base/dates';
import { inLanguage, t, type Language } from '@/base/texts';
import { kinds } from '@/features/kinds';
import { isAt, rejectedAnywhere } from '@/lists/chain';
import { rejectRemark, type ChainFields, type Remarks } from '@/records/chain';
import type { AnyRecord, RecordKind } from '@/records/kinds';
import { listRecords, refreshList } from '@/records/lists';
import { captalizeFirstLetter } from '@/state/labels';
import type { ListItem } from '@/state/lists';

import { bodyOf, titleOf, type BellEntry } from './history';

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
function standingThere(one: BellEntry, held: readonly Held[], levels: readonly ListItem[]) {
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

const isNamed = (text: string, name: unknown) => !!name && ` ${text} `.includes(` ${String(name).trim()} `);

/**
 * The one record that a notification can mean; none where several can, since a verdict must never stand beside
 * somebody else's name.
 */
export function meantBy(
  one: BellEntry,
  all: readonly BellEntry[],
  held: readonly Held[],
  levels: readonly ListItem[],
): Held | undefined {
  const only = (found: readonly Held[]) => (found.length === 1 ? found[0] : undefined);
  const body = bodyOf(one);
  if (body) {
    const numbered = held.filter(({ record }) => isNamed(body, record.familyMbrId));
    return only(numbered.length > 0 ? numbered : held.filter(({ name }) => isNamed(body, name)));
  }
  const there = standingThere(one, held, levels);
  const alike = alikeIn(all, one);
  const then = decidedThen(one, alike, there);
  if (then.length > 0) return only(then);
  // Without the time of its change, a record is known by being the only one.
  return alike.length === 1 && there.every((each) => Number.isNaN(changedOn(each))) ? only(there) : undefined;
}

const MOST = 5;

const reasonOf = ({ record }: Held) =>
  isAt(rejectedAnywhere, record) || record.returnedFor
    ? captalizeFirstLetter(rejectRemark(record))
    : undefined;

/** Those that came back from the level of a notification which names nobody. */
function cameBack(
  one: BellEntry,
  all: readonly BellEntry[],
  held: readonly Held[],
  levels: readonly ListItem[],
) {
  if (bodyOf(one) || !rejectedAnywhere.includes(Number(levelOf(one, levels)?.id))) return undefined;
  const there = standingThere(one, held, levels);
  const alike = alikeIn(all, one);
  const then = decidedThen(one, alike, there);
  // Where the times tell whom another one means, this one's record is corrected by now, or not on the phone.
  const isGone = then.length === 0 && alike.some((other) => decidedThen(other, alike, there).length > 0);
  return (isGone || then.length > 0 ? then : there)
    .slice(0, MOST)
    .map((each) => [each.name, reasonOf(each)].filter(Boolean).join(': '));
}

const heldOf = async (kind: RecordKind): Promise<Held[]> =>
  (await listRecords(kind)).map((record) => ({ record, name: String(kind.called?.(record) ?? '') }));

/** What the phone knows of each notification, by its place. With `fresh`, the lists are fetched first. */
export async function newsOf(
  entries: readonly BellEntry[],
  levels: readonly ListItem[],
  fresh: boolean,
): Promise<readonly News[]> {
  const modes = new Map(entries.map((one) => [one.modeId, kindsOf(one)]));
  if (fresh) await Promise.all([...modes.values()].flat().map((kind) => refreshList(kind)));
  const held = new Map<BellEntry['modeId'], Held[]>();
  for (const [mode, some] of modes) held.set(mode, (await Promise.all(some.map(heldOf))).flat());
  return entries.map((one) => {
    const ofKind = held.get(one.modeId) ?? [];
    const found = meantBy(one, entries, ofKind, levels);
    if (!found) return { cameBack: cameBack(one, entries, ofKind, levels) };
    return { who: found.name, reason: reasonOf(found) };
  });
}
