import { actFor, acting } from './acting';
import { isWorker } from './chain';
import { getKorvelList } from './workers';

/** What a list is opened with in the index of screens, where a supervisor acts for her first worker. */
export async function forWorker(formId: number) {
  const { user, worker } = acting();
  const formData = isWorker(user?.roleId ?? 0) ? undefined : (worker ?? (await getKorvelList()).workers[0]);
  if (formData) actFor(formData);
  return { formId, formData, isNotKorvel: !!formData };
}
