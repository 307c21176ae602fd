// The months of a financial year, each with the state of its report.
import { text } from '@/base/texts';
import { sameId } from '@/components/pickers/items';
import { withItsState, type WithState } from '@/lists/chain';
import { dataFrom, listFrom } from '@/records/queries';
import { noteShown } from '@/records/shown';
import { api } from '@/server/api';

import { ambMode } from './modes';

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
  /** The id of the month's report, once there is one. */
  ifaId?: number | null;
  /** The month's place in the server's list. */
  place?: number;
}

export interface Month extends MonthEntry {
  fnYearId: number;
}

/** Reports are entered and updated on these days of the month only, by the phone's clock. */
export const isDateBetween1And15 = (): boolean => new Date().getDate() <= 15;
export const onlyUpdatedEarly = text('You can only Update the form between the 1st and 15th of the month.');

/** The key of a month's row. The server's `id` is none: it may be that of the whole year. */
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

/** Notes what an approver reads of a report: she decides on that. */
export function noteReport(report: { id?: unknown }, worker: { userCode: string }): void {
  const load = async () => {
    const month = (await monthsOfWorker(worker)).find(({ ifaId }) => sameId(ifaId, report.id));
    const now = month && (await dataFrom(api.user.getAMBItemById(Number(month.ifaId))));
    return now ? [withItsState(now, month)] : [];
  };
  noteShown(ambMode, [report], { load });
}

/** A worker's months of both years for the approval hub, the last first. */
export async function monthsOfWorker(worker: { userCode: string }): Promise<Month[]> {
  const years = await Promise.all(
    [api.master.getAMBPreviousQuarters(worker), api.master.getAMBCurrentQuarters(worker)].map((reply) =>
      listFrom<MonthEntry>(reply, { refusedIsEmpty: true }),
    ),
  );
  return years.flat().map(monthOf).reverse();
}
