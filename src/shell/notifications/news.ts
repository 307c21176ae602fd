// What a notification is about. The server names the kind of record and the verdict, in English; the phone holds the
// record, and with it the person and the reason.
import { toDate } from '@/base/dates';
import { inLanguage, type Language } from '@/base/texts';
import { kinds } from '@/features/kinds';
import { RecordMode, rejectRemark, type ChainFields, type Remarks } from '@/records/chain';
import type { AnyRecord } from '@/records/kinds';
import { listRecords, refreshList } from '@/records/lists';
import { captalizeFirstLetter } from '@/state/labels';
import type { ListItem } from '@/state/lists';

import { titleOf, type Notification } from './history';

export interface News {
  /** Who or what the record is about. */
  who?: string;
  /** Why it was rejected. */
  reason?: string;
}

const kindsOf = ({ modeId }: Notification) =>
  kinds.filter(({ mode }) => mode && RecordMode[mode].modeId === modeId);

const levelOf = (one: Notification, levels: readonly ListItem[]) =>
  levels.find(({ approvalState }) => approvalState === titleOf(one));

/** What was decided, in her language. */
export function verdictOf(one: Notification, levels: readonly ListItem[], language: Language): string {
  const level = levelOf(one, levels);
  const [english, hindi] = [level?.approvalState, level?.approvalStateHn] as (string | undefined)[];
  return inLanguage(language, english, hindi) || titleOf(one);
}

/** In milliseconds: the notification follows the decision. */
const AT_ONCE = 10 * 60_000;

/** The one record that the notification can mean. Where several stand at its level, the time of the decision tells. */
function recordOf(one: Notification, at: ListItem, records: readonly AnyRecord[]): AnyRecord | undefined {
  const decided = records.filter(({ approvedLevelId }) => String(approvedLevelId) === String(at.id));
  if (decided.length < 2) return decided[0];
  const told = toDate(one.createdOn)?.getTime() ?? NaN;
  const then = decided.filter(({ modifiedOn }) => {
    const changed = toDate(modifiedOn as string)?.getTime() ?? NaN;
    return Math.abs(told - changed) < AT_ONCE;
  });
  return then.length === 1 ? then[0] : undefined;
}

/** What the phone knows of each notification, by its place. With `fresh`, the lists are fetched first. */
export async function newsOf(
  entries: readonly Notification[],
  levels: readonly ListItem[],
  fresh: boolean,
): Promise<readonly News[]> {
  const meant = [...new Set(entries.filter((one) => levelOf(one, levels)).flatMap(kindsOf))];
  if (fresh) await Promise.all(meant.map((kind) => refreshList(kind)));
  const held = new Map(
    await Promise.all(meant.map(async (kind) => [kind, await listRecords(kind)] as const)),
  );
  return entries.map((one) => {
    const level = levelOf(one, levels);
    const found = level
      ? kindsOf(one).flatMap((kind) => {
          const record = recordOf(one, level, held.get(kind) ?? []);
          return record ? [{ kind, record }] : [];
        })
      : [];
    const [only, another] = found;
    if (!only || another) return {};
    const who = only.kind.called?.(only.record);
    return {
      who: who ? String(who) : undefined,
      reason: captalizeFirstLetter(rejectRemark(only.record as ChainFields & Remarks)),
    };
  });
}
