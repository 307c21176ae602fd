import { actFor } from '@/records/acting';
import { getKorvelList } from '@/records/workers';

/** The approval hub counts the records of the picked worker, and would wait for ever without one. */
export async function firstWorker() {
  const [formData] = (await getKorvelList()).workers;
  if (formData) actFor(formData);
  return { formData };
}
