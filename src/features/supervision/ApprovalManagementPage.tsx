import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useMemo } from 'react';
import { StyleSheet } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { t, text } from '@/base/texts';
import { showToast } from '@/base/toast';
import { Loader, useLoading } from '@/components/frames/Loader';
import { AppText } from '@/components/theme/AppText';
import { RecordList, useListSituation } from '@/lists/RecordList';
import type { ListDeclaration, ListedRecord } from '@/lists/declaration';
import { useActing } from '@/records/acting';
import { useApprovalCounts } from '@/records/approvalCounts';
import { isPendingFor, RecordMode, type ApprovalCountRow } from '@/records/chain';
import { listRecords, refreshList } from '@/records/lists';
import { isBuilt, kindsOf, openForApproval, returnTo } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import type { Worker } from '@/state';

import { APPROVAL } from './openWorker';
import { placesOf } from './people';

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
  const kind = kindsOf().find(({ mode }) => mode === key);
  const route = RecordMode[key].approval?.route;
  if (!kind || !route || !isBuilt(route)) return openForApproval(key, {});
  const problem = await refreshList(kind, userCode);
  if (problem) return AppOkAlert(problem, undefined, undefined, t(title));
  const records = await listRecords(kind);
  // What the phone alone holds is not the server's to decide on yet.
  const formData = records.filter((record) => Number(record.id) > 0 && isPendingFor(role, key, record));
  if (formData.length === 0) return showToast(t('Nothing here waits for you'));
  openForApproval(key, { formData, korvelNameOther: name, korvelCode: userCode });
}

/** A supervisor's desk for one worker: how much she has entered, and how much of it waits for a decision. */
export function ApprovalManagementPage() {
  const { worker } = useActing();
  const { rows, problem, refresh } = useApprovalCounts();
  const [loading, during] = useLoading();
  const at = useListSituation(false);
  useBackQuestion();

  useFocusEffect(refresh);
  const records = useMemo(() => (rows ?? []).map((row) => ({ ...row, id: row.kind })), [rows]);
  const open = useCallback(
    (row: Row) => worker && void during(() => openPending(row, worker, at.role)),
    [worker, during, at.role],
  );
  return (
    <>
      <RecordList
        list={counts}
        source={{ records: records, loading: !rows, problem, refresh }}
        onOpen={open}
        onBack={() => returnTo('KorvelListPage', { formId: APPROVAL, approval: true })}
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
