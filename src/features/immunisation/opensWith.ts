import { acting, ofWorker } from '@/records/acting';
import { isWorker } from '@/records/chain';
import { listRecords } from '@/records/lists';
import { listFrom } from '@/records/queries';
import type { OpensWith } from '@/routes';
import { api } from '@/server/api';

import { birth } from '../births-deaths/kinds';

import { pastMonth } from './periods';
import type { VaccinationRecord } from './vaccination';

const decides = () => !isWorker(Number(acting().user?.roleId));

const listed = () => listFrom<VaccinationRecord>(api.user.getChildVaccListById(ofWorker())).catch(() => []);

const toDecideOn = async () => (decides() ? { approval: true, formData: (await listed())[0] } : {});

export const opensWith: OpensWith = {
  VaccinationsFormsListComponent: async () => (decides() ? { approval: true, formData: await listed() } : {}),
  ChildVaccinationDueListScreen: toDecideOn,
  ChildVaccinationDueListDetailsScreen: async () => ({
    ...(await toDecideOn()),
    ...pastMonth(),
    vaccineId: 0,
  }),
  ChildVaccinationDueListDashboardScreen: async () => ({
    childId: Number((await listRecords(birth)).find(({ id }) => id)?.id) || undefined,
  }),
};
