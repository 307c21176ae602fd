// The server alone works out which child is due for which vaccine: these are the queries for it.
import { text } from '@/base/texts';
import { sameId } from '@/components/pickers/items';
import { acting, ofWorker } from '@/records/acting';
import { isPhoneKey } from '@/records/needs';
import { dataFrom, defineQuery, itemsFrom, listFrom } from '@/records/queries';
import { api } from '@/server/api';
import { store } from '@/state';
import { pickList } from '@/state/pickLists';

import { getVaccineArray, type RowGroups } from './groups';
import type { Period } from './periods';
import type { VaccinationRecord, Vaccine, VaccineRow } from './vaccination';

export type Schedule = Partial<Omit<VaccinationRecord, 'vaccinList'>> & { vaccinList: readonly VaccineRow[] };

const birthNotSent = text(
  'The birth of this child is not sent yet. Send it from Sync Data to see its vaccines.',
);

/** A child's details, and every vaccine that it has had or is to have. */
export const vaccinesDataByChildId = defineQuery(async (childId: number): Promise<Schedule> => {
  if (isPhoneKey(childId)) throw new Error(birthNotSent);
  const child = await dataFrom<Partial<Schedule>>(api.user.getVaacinationListByChildId(childId));
  return { ...child, vaccinList: (child?.vaccinList ?? []).map((row) => ({ ...row, childId })) };
});

export interface DueCount extends Vaccine {
  id: number;
  vaccineRange: string;
  count: number;
}

/**
 * The vaccines that fall due, each with the number of children. Nobody has settled what the server calls that number,
 * nor that it names the vaccine here: the children tell both.
 */
export const dueCountsOf = defineQuery(async ({ fromDate, toDate }: Period): Promise<DueCount[]> => {
  const [vaccines, due] = await Promise.all([
    listFrom<Partial<DueCount> & Pick<Vaccine, 'vaccineId'>>(
      api.user.getVaccinesDueListCount(ofWorker(), { fromDate, toDate }),
    ),
    dataFrom<RowGroups>(api.user.getVaccinesDueListDetails(ofWorker(), { fromDate, toDate, vaccineId: 0 })),
  ]);
  const known = pickList('vaccinationsList', store.getState().master.vaccinationsList);
  return vaccines.map((vaccine) => {
    const id = vaccine.vaccineId;
    const children = due?.[id] ?? [];
    const listed = known.find((one) => sameId(one.id, id));
    const named = { vaccineName: listed?.label ?? '', vaccineNameHn: listed?.labelHindi, vaccineRange: '' };
    return { ...named, ...children[0], ...vaccine, id, count: children.length };
  });
});

export const childrenDue = defineQuery(async ({ fromDate, toDate }: Period, vaccineId: number) => {
  const reply = api.user.getVaccinesDueListDetails(ofWorker(), { fromDate, toDate, vaccineId });
  return getVaccineArray((await dataFrom<RowGroups>(reply)) ?? {}, vaccineId);
});

export const overviewOf = defineQuery(
  async ({ fromDate, toDate }: Period): Promise<RowGroups> =>
    (await dataFrom<RowGroups>(api.user.getVaccinesOverviewDetails(ofWorker(), { fromDate, toDate }))) ?? {},
);

export const getMonthsByYear = defineQuery(async (fnYearId: number) => {
  const { user, worker: picked, userCode } = acting();
  const reply = api.user.getMonthsByYear(
    { userCode },
    { userId: picked?.userId ?? user?.id, fnYearId, userCode },
  );
  const months = await itemsFrom(reply, 'monthName');
  return months.length > 0 ? [{ id: 0, label: 'All', labelHindi: 'सभी' }, ...months] : [];
});
