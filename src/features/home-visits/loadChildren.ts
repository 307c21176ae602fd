import { AppOkAlert } from '@/base/alerts';
import { t } from '@/base/texts';
import { ownerOf } from '@/records/acting';
import { listRecords, tryList } from '@/records/lists';
import { isConnectedToInternet } from '@/server/network';

import { childList } from './childKinds';

/** Whether the worker's children can be listed, as the server or else the phone knows them; says why they cannot. */
export async function loadChildren(): Promise<boolean> {
  // The network may have gone since the screen was opened, so check it again.
  const isOnline = await isConnectedToInternet();
  let problem, children;
  try {
    const failure = isOnline ? await tryList(childList, ownerOf(childList)) : undefined;
    // A server may refuse the list of a worker who has no children yet.
    problem = failure?.isEmpty ? undefined : failure?.message;
    children = await listRecords(childList);
  } catch {
    const failure = isOnline
      ? t('An error occurred while fetching child data.')
      : t('An error occurred while fetching offline data.');
    AppOkAlert(failure, undefined, undefined, t('Error'));
    return false;
  }
  const isEmpty = children.length === 0;
  if (problem) AppOkAlert(t('Unable to fetch child data from server.'), undefined, undefined, problem);
  else if (!isOnline && isEmpty)
    AppOkAlert(t('No offline child data found.'), undefined, undefined, t('Error'));
  return !isEmpty || (isOnline && !problem);
}
