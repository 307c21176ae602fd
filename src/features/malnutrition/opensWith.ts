import { acting } from '@/records/acting';
import { isPendingFor } from '@/records/chain';
import { forWorker } from '@/records/forWorker';
import { listRecords, refreshList } from '@/records/lists';
import type { OpensWith } from '@/routes';

import { birthWithTreatment } from '../births-deaths/kinds';

import { mtc } from './kinds';

/** A supervisor gets the cases of one of her workers, to decide on. */
async function someCases() {
  const { isNotKorvel: approval } = await forWorker(43);
  await refreshList(mtc);
  const role = Number(acting().user?.roleId);
  const cases = await listRecords(mtc);
  return { approval, cases: cases.filter((one) => (approval ? isPendingFor(role, 'mtc', one) : one.id)) };
}

async function someCase() {
  const { approval, cases } = await someCases();
  return { approval, formData: cases[0] };
}

export const opensWith: OpensWith = {
  MTCListFormPage: async () => ({ isNotKorvel: (await forWorker(43)).isNotKorvel }),
  async MTCScreen() {
    const opened = await someCase();
    return opened.approval ? opened : { item: (await listRecords(birthWithTreatment))[0] };
  },
  MTCScreenEdit: someCase,
  MTCApprovalListFormPage: async () => ({ approval: true, formData: (await someCases()).cases }),
};
