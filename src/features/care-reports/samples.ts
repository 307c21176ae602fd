import { actFor } from '@/records/acting';
import { getKorvelList } from '@/records/workers';
import type { Samples } from '@/routes';

/** As a supervisor's list of workers opens the forms: with a profile where a report would stand. */
async function forWorker() {
  const [worker] = (await getKorvelList()).workers;
  if (worker) actFor(worker);
  return { formData: worker as never, isNotKorvel: true };
}

export const samples: Samples = { HouseBaseScreen: forWorker, HomeBasedChildScreen: forWorker };
