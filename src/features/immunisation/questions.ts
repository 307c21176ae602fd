// The server alone works out which child is due for which vaccine: these are the questions to it.
import { text } from '@/base/texts';
import { acting, workerQuery } from '@/records/acting';
import { isPhoneKey } from '@/records/needs';
import { dataFrom, defineQuestion, itemsFrom, listFrom } from '@/records/questions';
import { api } from '@/server/api';

import { getVaccineArray, type RowGroups } from './groups';
import type { Period } from './periods';
import type { VaccinationRecord, Vaccine, VaccineRow } from './vaccination';

export type Schedule = Partial<Omit<VaccinationRecord, 'vaccinList'>> & { vaccinList: readonly VaccineRow[] };

const birthNotSent = text(
  'The birth of this child is not sent yet. Send it from Sync Data to see its vaccines.',
);

/** A child's details, and every vaccine that it has had or is to have. */
export const vaccinesDataByChildId = defineQuestion(async (childId: number): Promise<Schedule> => {
  if (isPhoneKey(childId)) throw new Error(birthNotSent);
  const child = await dataFrom<Partial<Schedule>>(api.user.getVaacinationListByChildId(childId));
  return { ...child, vaccinList: (child?.vaccinList ?? []).map((row) => ({ ...row, childId })) };
});

export interface DueCount extends Vaccine {
  id: number;
  vaccineRange: string;
  count: number;
}

export const dueCountsOf = defineQuestion(async ({ fromDate, toDate }: Period) => {
  const counts = await listFrom<DueCount>(
    api.user.getVaccinesDueListCount(workerQuery(), { fromDate, toDate }),
  );
  return counts.map((row) => ({ ...row, id: row.vaccineId }));
});

export const childrenDue = defineQuestion(async ({ fromDate, toDate }: Period, vaccineId: number) => {
  const reply = api.user.getVaccinesDueListDetails(workerQuery(), { fromDate, toDate, vaccineId });
  return getVaccineArray((await dataFrom<RowGroups>(reply)) ?? {}, vaccineId);
});

export const overviewOf = defineQuestion(
  async ({ fromDate, toDate }: Period): Promise<RowGroups> =>
    (await dataFrom<RowGroups>(api.user.getVaccinesOverviewDetails(workerQuery(), { fromDate, toDate }))) ??
    {},
);

export const getMonthsByYear = defineQuestion(async (fnYearId: number) => {
  const { user, worker: picked, userCode } = acting();
  const reply = api.user.getMonthsByYear(
    { userCode },
    { userId: picked?.userId ?? user?.id, fnYearId, userCode },
  );
  const months = await itemsFrom(reply, 'monthName');
  return months.length > 0 ? [{ id: 0, label: 'All', labelHindi: 'सभी' }, ...months] : [];
});
