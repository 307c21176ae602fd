import { t } from '@/base/texts';
import { showToast } from '@/base/toast';
import { APPROVAL_TILE } from '@/records/chain';
import { getKorvelList } from '@/records/workers';
import { actions, store, type Worker } from '@/state';

import { openScreen } from '.';

declare module '@/base/screens' {
  interface Screens {
    KorvelListPage: {
      /** The kind of record for which a worker is picked. */
      formId: number;
      /** She picks the worker to decide on her records, not to enter some. */
      approval?: boolean;
      /** The list was opened from the entry forms. */
      isDirectFlow?: boolean;
      korvelList?: readonly Worker[];
    };
  }
}

/** Lets a supervisor pick one of her workers; from there the kind's own list opens for that worker. */
export async function openWorkerList(formId: number, fromEntryForms = false): Promise<void> {
  // A block supervisor gets all her workers, not those of a Korvel Sathi whom she picked before.
  store.dispatch(actions.saveKorvelSathi());
  const { workers: korvelList, message } = await getKorvelList();
  if (korvelList.length === 0) return showToast(message ?? t('You have no workers in your list yet'));
  const approval = formId === APPROVAL_TILE;
  const isDirectFlow = fromEntryForms && !approval;
  openScreen('KorvelListPage', { formId, korvelList, approval, ...(isDirectFlow && { isDirectFlow }) });
}
