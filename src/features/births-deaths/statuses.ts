// How a child was born: a list of entries, one for each status, and for an ill child one for each illness.
import { eachOnce, type Id } from '@/base/values';
import { labelOf, sameId, type PickItem } from '@/components/pickers/items';

import { filterDataN, type Status } from '../families/statusChecklist';

export const NORMAL = 1;
export const TWINS = 2;
export const ILL = 5;

interface StatusNames {
  birthStatus: string;
  birthStatusHn?: string | null;
  /** The illness of an ill child. In the open form it is missing until one is ticked. */
  illnessType?: string | null;
  illnessTypeHn?: string | null;
}

export interface BirthStatusEntry extends StatusNames {
  birthStatusId: Id;
}

export interface TwinEntry extends StatusNames {
  /** The id of the status. */
  id: Id;
  childName: string | null;
  genderId: Id;
  brTime: string | null;
  brWeightGram: number | null;
  brWeightKg: number | null;
  birthStatusList: readonly BirthStatusEntry[];
}

type Entries = readonly BirthStatusEntry[];

export const entriesOf = (entries: Entries, id: Id): Entries =>
  entries.filter(({ birthStatusId }) => sameId(birthStatusId, id));

export const hasStatus = (entries: Entries, id: number): boolean => entriesOf(entries, id).length > 0;

export const entryOf = (status: PickItem): BirthStatusEntry => ({
  birthStatus: status.label,
  birthStatusHn: labelOf(status, 'hi'),
  birthStatusId: status.id,
});

/** The entry of a normal birth. Its tick box must also work while the phone lacks the list of statuses. */
export const normalBirth = (statuses: readonly PickItem[]): BirthStatusEntry =>
  entryOf(statuses.find(({ id }) => sameId(id, NORMAL)) ?? { id: NORMAL, label: 'Normal Birth' });

/** The statuses that the entries name, each once. */
export function statusesIn(entries: Entries): PickItem[] {
  const items = entries.map(({ birthStatusId: id, birthStatus: label, birthStatusHn: labelHindi }) => ({
    id: Number(id),
    label,
    labelHindi,
  }));
  return eachOnce(items);
}

/** The illnesses that the entries name. A record has no id of an illness: its English name serves as one. */
export const illnessesIn = (entries: Entries): PickItem[] =>
  entriesOf(entries, ILL).flatMap(({ illnessType: label, illnessTypeHn: labelHindi }) =>
    label ? [{ id: label, label, labelHindi }] : [],
  );

export const lacksIllness = (entries: Entries): boolean =>
  hasStatus(entries, ILL) && illnessesIn(entries).length === 0;

/** The entries after these statuses were picked. A status that was there before keeps its illnesses. */
export const withStatuses = (entries: Entries, picked: readonly PickItem[]): Entries =>
  picked.flatMap((status) => {
    const known = entriesOf(entries, status.id);
    return known.length > 0 ? known : [entryOf(status)];
  });

/** The entries of an ill child that has these illnesses. */
export const withIllnesses = (entries: Entries, illnesses: readonly PickItem[]): Entries =>
  statusesIn(entries).flatMap((status) => {
    if (status.id !== ILL) return entriesOf(entries, status.id);
    const named = illnesses.map((illness) => ({
      ...entryOf(status),
      illnessType: illness.label,
      illnessTypeHn: labelOf(illness, 'hi'),
    }));
    return named.length > 0 ? named : [entryOf(status)];
  });

/** A twin's statuses, as those of a first child are written. */
export const statusesOfTwin = (twinList: readonly TwinEntry[]): Entries =>
  twinList.map(({ id, birthStatus, birthStatusHn, illnessType, illnessTypeHn }) => ({
    birthStatus,
    birthStatusHn,
    birthStatusId: id,
    ...(illnessType ? { illnessType, illnessTypeHn } : undefined),
  }));

/**
 * The ticked statuses after some boxes have changed;
 * in `combined`, behind them, all that were ticked before. No caller in the app.
 */
export function filterDataNtype(
  items: readonly Status[],
  before: { kept: readonly Status[]; combined: readonly Status[] },
) {
  const isIn = (list: readonly Status[], { id }: Status) => list.some((one) => sameId(one.id, id));
  const untouched = before.kept.filter((one) => !isIn(items, one));
  const kept = filterDataN([...untouched, ...items], before.kept);
  return { kept, combined: [...kept, ...before.combined.filter((one) => !isIn(kept, one))] };
}
