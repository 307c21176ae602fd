// The months of a financial year, each with the state of its report.
import type { WithState } from '@/lists/chain';
import { listFrom } from '@/records/questions';
import { api } from '@/server/api';

type Name = string | null;

/** A month as the server lists it. */
export interface MonthEntry extends WithState {
  fnyearId: number;
  financialYear?: Name;
  monthId: number;
  monthName?: Name;
  monthNameHn?: Name;
  quarterId?: number | null;
  quarterName?: Name;
  quarterNameHn?: Name;
  durationshortName?: Name;
  isActive?: boolean | null;
  /** The id of its report, where it has one. */
  ifaId?: number | null;
  /** Where it stood in the server's list. */
  place?: number;
}

export interface Month extends MonthEntry {
  fnYearId: number;
}

/** A month's `id` may be that of its year. */
export const keyOfMonth = ({ fnyearId, monthId }: MonthEntry): number =>
  Number(fnyearId) * 100 + Number(monthId);

const monthOf = (entry: MonthEntry): Month => ({
  ...entry,
  id: entry.fnyearId,
  fnYearId: entry.fnyearId,
  rowKey: keyOfMonth(entry),
});

/** Stored months, the last of the server's order first. */
export const lastFirst = (entries: readonly MonthEntry[]): Month[] =>
  entries.map(monthOf).sort((one, other) => (other.place ?? 0) - (one.place ?? 0));

/** A worker's months of both years for the approval hub, the last first. */
export async function monthsOfWorker(worker: { userCode: string }): Promise<Month[]> {
  const years = await Promise.all(
    [api.master.getAMBPreviousQuarters(worker), api.master.getAMBCurrentQuarters(worker)].map((reply) =>
      listFrom<MonthEntry>(reply, { refusedIsEmpty: true }),
    ),
  );
  return years.flat().map(monthOf).reverse();
}
