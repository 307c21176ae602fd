import { t } from '@/base/texts';
import { showToast } from '@/base/toast';
import { getKorvelList } from '@/records/workers';
import { store, type Worker } from '@/state';

import { openScreen } from '.';

/** What the list of workers is opened with. */
export interface WorkerListParams {
  /** The kind of record for which a worker is picked. */
  formId: number;
  korvelList?: readonly Worker[];
  /** The supervisor's code, or the cluster whose workers are listed. */
  clusterId?: string | number;
  /** She picks the worker to decide on her records, not to enter some. */
  approval?: boolean;
  isNotKorvel?: boolean;
  /** Opened from the entry forms. */
  isDirectFlow?: boolean;
}

declare module '.' {
  interface Screens {
    KorvelListPage: WorkerListParams;
  }
}

const APPROVAL = 33;

/** Lets a supervisor pick one of her workers; from there the kind's own list opens for that worker. */
export async function openWorkerList(formId: number, isDirectFlow = false): Promise<void> {
  const { workers: korvelList, message } = await getKorvelList();
  if (korvelList.length === 0) return showToast(message ?? t('You have no workers in your list yet'));
  const clusterId = store.getState().auth.loginData?.userCode;
  const approval = formId === APPROVAL;
  openScreen('KorvelListPage', {
    ...{ clusterId, formId, korvelList, approval, isNotKorvel: true },
    ...(isDirectFlow && !approval && { isDirectFlow }),
  });
}
