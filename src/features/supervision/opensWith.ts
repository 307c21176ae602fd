import { actFor } from '@/records/acting';
import { getKorvelList } from '@/records/workers';

export const firstWorker = async () => ({ formData: (await getKorvelList()).workers[0] });

/** The approval hub counts the records of the picked worker, and would wait for ever without one. */
export async function pickedWorker() {
  const { formData } = await firstWorker();
  if (formData) actFor(formData);
  return { formData };
}
