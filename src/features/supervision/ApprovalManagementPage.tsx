import { useCallback, useEffect, useMemo } from 'react';
import { StyleSheet } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { t, text } from '@/base/texts';
import { showToast } from '@/base/toast';
import { Loader, useLoading } from '@/components/frames/Loader';
import { AppText } from '@/components/theme/AppText';
import { RecordList, useListSituation } from '@/lists/RecordList';
import type { ListDeclaration, ListedRecord } from '@/lists/declaration';
import { useActing } from '@/records/acting';
import { APPROVAL_TILE, RoleId, type ApprovalCountRow } from '@/records/chain';
import { pendingRecords } from '@/records/pending';
import { openForApproval, pendingSource, returnTo } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import type { Worker } from '@/state';

import { RecordMode } from '../modes';

import { useApprovalCounts } from './approvalCounts';
import { placesOf } from './people';
import { getUrbanKorvelListNew } from './urbanPeople';

type Row = ApprovalCountRow & ListedRecord;

const counts: ListDeclaration<Row> = {
  title: text('Approval'),
  look: 'table',
  columns: [
    { title: text('Service'), value: ({ title }) => t(title), width: 0.4 },
    { title: text('Total'), value: 'total', width: 0.15 },
    { title: text('Pending'), value: 'pending', width: 0.2, warns: ({ pending }) => Number(pending) > 0 },
  ],
  taps: [{ open: 'edit' }],
};

/** Opens a worker's records of one kind that wait for the signed-in supervisor. */
async function openPending({ kind: key, title }: Row, { name, userCode }: Worker, role: number) {
  const source = pendingSource(key);
  if (!source) return showToast(t('Nothing here waits for you'));
  const formData = await pendingRecords(source, RecordMode[key], { userCode }, role).catch((error: Error) =>
    AppOkAlert(t(error.message), undefined, undefined, t(title)),
  );
  if (!formData) return;
  if (formData.length === 0 && key === 'family') return showToast(t('Nothing here waits for you'));
  openForApproval(RecordMode[key].approval, { formData, korvelNameOther: name, korvelCode: userCode });
}

/** A supervisor's desk for one worker: how much she has entered, and how much of it waits for a decision. */
export function ApprovalManagementPage() {
  const { worker } = useActing();
  const { rows, problem, refresh } = useApprovalCounts();
  const [loading, during] = useLoading();
  const at = useListSituation(false);
  useBackQuestion();
  useEffect(() => {
    if (at.role === RoleId.UCF || at.role === RoleId.KORVEL_SATHI_URBAN) void getUrbanKorvelListNew();
  }, [at.role]);

  const records = useMemo(() => (rows ?? []).map((row) => ({ ...row, id: row.kind })), [rows]);
  const open = useCallback(
    (row: Row) => worker && void during(() => openPending(row, worker, at.role)),
    [worker, during, at.role],
  );
  return (
    <>
      <RecordList
        list={counts}
        source={{ records, loading: !!worker && !rows && !problem, problem, refresh }}
        onOpen={open}
        onBack={() => returnTo('KorvelListPage', { formId: APPROVAL_TILE, approval: true })}
      >
        <AppText
          preset="PARAGRAPH_1M_16"
          color="text"
          style={styles.place}
          tx={worker && placesOf(worker, at)}
        />
      </RecordList>
      <Loader loading={loading} />
    </>
  );
}

const styles = StyleSheet.create({ place: { textAlign: 'center' } });
