import { useEffect, useState } from 'react';

import { AppOkCancelAlert } from '@/base/alerts';
import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { useActing } from '@/records/acting';
import { discardRecord } from '@/records/save';
import { backToList } from '@/routes';
import { visibleRow } from '@/store/road';

import { anc, type AncVisit } from './anc';

/** Takes back what was never sent. Once a request has gone out, Sync Data finds out first what became of it. */
export function DeleteUnsent({ opened }: { opened?: AncVisit }) {
  const { t } = useLanguage();
  const user = useActing().user?.userCode ?? '';
  const key = opened?.sync_status === 0 ? Number(opened.rowKey) : 0;
  const [mayDelete, setMayDelete] = useState(false);
  useEffect(() => {
    if (!key) return;
    visibleRow(anc, key, user)
      .then((row) => setMayDelete(row?.sync_status === 0 && !row.attempt))
      .catch(console.warn);
  }, [key, user]);
  if (!mayDelete) return null;
  const question = opened?.id
    ? t('Your changes to this record will be lost. Delete them?')
    : t('This record is only on this phone. Delete it?');
  const discard = () => void discardRecord(anc, key, user).then(() => backToList('anc'));
  return <AppButton title={t('Delete')} kind="quiet" onPress={() => AppOkCancelAlert(question, discard)} />;
}
