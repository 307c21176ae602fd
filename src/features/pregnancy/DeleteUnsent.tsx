import { AppOkAlert, AppOkCancelAlert } from '@/base/alerts';
import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { useActing } from '@/records/acting';
import { discardRecord } from '@/records/save';
import { backToList } from '@/routes';
import { visibleRow } from '@/store/road';

import { anc, type AncVisit } from './anc';

/** Deletes a visit that was never sent. Once it has gone out, Sync Data must find out what became of it. */
export function DeleteUnsent({ opened }: { opened?: AncVisit }) {
  const { t } = useLanguage();
  const user = useActing().user?.userCode ?? '';
  if (opened?.sync_status !== 0) return null;
  const key = Number(opened.rowKey);
  const press = async () => {
    const row = await visibleRow(anc, key, user);
    if (row?.sync_status === 1) return AppOkAlert(t('The server has this record as you saved it before.'));
    if (row?.attempt) {
      return AppOkAlert(t('This visit may have been sent already. "Sync Data" shows what became of it.'));
    }
    const question = opened.id
      ? t('Your changes to this record will be lost. Delete them?')
      : t('This record is only on this phone. Delete it?');
    return AppOkCancelAlert(
      question,
      () => void discardRecord(anc, key, user, 'neverSent').then(() => backToList(anc)),
    );
  };
  return <AppButton title={t('Delete')} kind="quiet" onPress={() => void press().catch(console.warn)} />;
}
