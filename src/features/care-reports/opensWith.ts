import { actFor } from '@/records/acting';
import { getKorvelList } from '@/records/workers';
import type { OpensWith } from '@/routes';

/** Opens the forms as a supervisor's list of workers does: with a profile in the place of a report. */
async function forWorker() {
  const [worker] = (await getKorvelList()).workers;
  if (worker) actFor(worker);
  return { formData: worker as never, isNotKorvel: true };
}

export const opensWith: OpensWith = { HouseBaseScreen: forWorker, HomeBasedChildScreen: forWorker };
