// A plan takes days to write. Each task stays on the phone from the moment it is added until its plan is saved.
import { toDate } from '@/base/dates';
import { acting } from '@/records/acting';
import { readRecord } from '@/records/rows';
import { APRLocalRepository } from '@/store';

import { isSameMonth, thisMonth, twoDigits, type Month } from './days';
import type { AprTask } from './plan';

const ofMonth = ({ year, monthId }: Month) => ({
  userCode: acting().user?.userCode,
  year: String(year),
  monthId: twoDigits(monthId),
});

/** Writes a task's draft, or the changes into it. Where the phone cannot, the task is in its plan all the same. */
export async function insertIntoLocalDb({ draftId, ...task }: AprTask): Promise<AprTask> {
  try {
    const row = await APRLocalRepository.storeRow({
      ...task,
      id: draftId,
      ...ofMonth(thisMonth(toDate(task.date))),
      json: JSON.stringify(task),
      createdAt: new Date(),
      sync_status: 0,
    });
    return { ...task, draftId: Number(row.id) };
  } catch (error) {
    console.warn(error);
    return { ...task, draftId };
  }
}

export async function draftsOf(month: Month): Promise<AprTask[]> {
  const rows = await APRLocalRepository.findRows(ofMonth(month));
  return rows.flatMap(({ id, json }) => {
    const task = readRecord(json ?? null) as AprTask | undefined;
    return task ? { ...task, id: 0, draftId: Number(id) } : [];
  });
}

export const dropDrafts = (month: Month): Promise<void> =>
  APRLocalRepository.deleteRows(ofMonth(month)).catch(console.warn);

export const dropDraft = ({ draftId }: AprTask): Promise<void> =>
  draftId ? APRLocalRepository.deleteRows({ id: draftId }).catch(console.warn) : Promise.resolve();

/** The tasks that lie in the month of a new plan. The same list where all do. */
export function withinMonth(tasks: AprTask[], month: Month): AprTask[] {
  const within = tasks.filter(({ date }) => isSameMonth(thisMonth(toDate(date)), month));
  return within.length === tasks.length ? tasks : within;
}

/** The tasks of a new plan, with the drafts of its month and of no other. The same list where nothing changes. */
export function withDrafts(tasks: AprTask[], drafts: readonly AprTask[]): AprTask[] {
  const isAmong = (some: readonly AprTask[], { draftId }: AprTask) =>
    some.some((one) => one.draftId === draftId);
  const kept = tasks.filter((task) => !task.draftId || isAmong(drafts, task));
  const missing = drafts.filter((draft) => !isAmong(tasks, draft));
  return kept.length === tasks.length && missing.length === 0 ? tasks : [...kept, ...missing];
}
