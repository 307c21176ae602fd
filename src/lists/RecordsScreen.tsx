import { useNavigation } from '@react-navigation/native';
import { useCallback, type ReactNode } from 'react';

import { isWorker } from '@/records/chain';
import { formOf, type AnyKind, type RecordKind } from '@/records/kinds';
import { useRecords, type Records } from '@/records/useRecords';
import { backToApproval, goHome, goToStart, openForm, type FeatureParams } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { store } from '@/state';

import type { AskReport } from './PeriodReport';
import { RecordList, type OpenMode } from './RecordList';
import { WhileInFront } from './WhileInFront';
import type { ListDeclaration, ListedRecord } from './declaration';

/** What the list of a kind is opened with. */
export interface RecordsParams extends FeatureParams {
  /** For a decision: the records that wait for it. Otherwise the worker whose records are listed. */
  formData?: object;
}

interface Props<Row extends ListedRecord> {
  kind: RecordKind;
  list: ListDeclaration<Row>;
  params?: RecordsParams;
  /** Asks the server for the records of a period, as `api.user.getFamilyListByIdNew`. */
  report?: AskReport;
  /** What else narrows the report, beside its period. */
  reportFilters?: ReactNode;
  /**
   * Unless told, the back arrow leads a supervisor to her workers and a worker to where she opened the list.
   * `home`: a worker always goes home. `entryForms`: whoever came through the entry forms goes back to them.
   */
  back?: 'home' | 'entryForms';
}

/** The screen with the records of one kind: a worker's own, or those of hers that wait for a decision. */
export function RecordsScreen<Row extends ListedRecord>(props: Props<Row>) {
  useBackQuestion();
  return <WhileInFront>{props.params?.approval ? <Pending {...props} /> : <Own {...props} />}</WhileInFront>;
}

const noRecords: Records<never> = { records: [], loading: false, refresh: () => {} };

/** Opens the kind's form for a record, or for a new one. */
const useOpen = ({ form }: AnyKind, formId?: number) =>
  useCallback(
    (formData?: object, mode?: OpenMode) =>
      openForm(formOf({ form }, formData), {
        formId,
        formData,
        approval: mode === 'approve',
        iSApprovalList: mode === 'view',
      }),
    [form, formId],
  );

function Pending<Row extends ListedRecord>({ kind, list, params }: Props<Row>) {
  const open = useOpen(kind);
  const handed = (params?.formData ?? []) as readonly Row[];
  return <RecordList list={list} source={noRecords} handed={handed} onOpen={open} onBack={backToApproval} />;
}

function Own<Row extends ListedRecord>({ kind, list, params, back: leadsTo, ...report }: Props<Row>) {
  const source = useRecords<Row>(kind);
  const open = useOpen(kind, params?.formId);
  const navigation = useNavigation();
  const back = () => {
    const { loginData, isDataEntry } = store.getState().auth;
    if (leadsTo === 'entryForms' && isDataEntry) goToStart();
    else if (!isWorker(loginData?.roleId ?? 0) && navigation.canGoBack()) navigation.goBack();
    else if (leadsTo === 'home') goHome();
    else goToStart();
  };
  return (
    <RecordList list={list} source={source} onOpen={open} onAdd={() => open()} {...report} onBack={back} />
  );
}
