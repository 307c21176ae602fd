import { useNavigation } from '@react-navigation/native';
import { useCallback } from 'react';

import { useAsTheyStand } from '@/records/asTheyStand';
import { APPROVAL_TILE, isWorker } from '@/records/chain';
import { formOf, type RecordKind } from '@/records/kinds';
import type { NoQuery, ServerQuery } from '@/records/queries';
import { noRecords, useRecords } from '@/records/useRecords';
import { useServerList } from '@/records/useServerQuery';
import { backToApproval, goHome, goToStart, openForm, type FeatureParams } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { store } from '@/state';

import { RecordList, type OpenMode, type RecordListProps } from './RecordList';
import type { ListedRecord } from './declaration';

/** What the list of a kind is opened with. */
export interface RecordsParams extends FeatureParams {
  /** The records that wait, where the list is opened for a decision; else the worker whose records are listed. */
  formData?: object;
}

type Passed = 'list' | 'report' | 'reportFilters' | 'actions' | 'footer' | 'onBack' | 'children';

interface Props<Row extends ListedRecord> extends Pick<RecordListProps<Row>, Passed> {
  kind: RecordKind;
  params?: RecordsParams;
  /** The query for a list that the server alone keeps. */
  query?: ServerQuery<readonly Row[]> | NoQuery;
  /**
   * Unless told, the back arrow leads a supervisor to her workers and a worker to where she opened the list.
   * `home`: a worker always goes home. `entryForms`: whoever came through the entry forms goes back to them.
   */
  back?: 'home' | 'entryForms';
}

/** The screen with the records of one kind: a worker's own, or those of hers that wait for a decision. */
export function RecordsScreen<Row extends ListedRecord>(props: Props<Row>) {
  useBackQuestion();
  if (props.params?.approval) return <Pending {...props} />;
  return 'query' in props ? <FromServer {...props} /> : <Stored {...props} />;
}

/** Opens the kind's form for a record, or for a new one. */
const useOpen = ({ form }: RecordKind, formId?: number) =>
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

function Pending<Row extends ListedRecord>({ kind, list, params, actions, onBack, children }: Props<Row>) {
  const open = useOpen(kind);
  const given = (Array.isArray(params?.formData) ? params.formData : noRecords.records) as readonly Row[];
  const handed = useAsTheyStand(kind.mode, given);
  return (
    <RecordList
      list={list}
      source={noRecords}
      handed={handed}
      onItsWay={{ kind }}
      onOpen={open}
      onBack={onBack ?? backToApproval}
      actions={actions}
    >
      {children}
    </RecordList>
  );
}

function Stored<Row extends ListedRecord>(props: Props<Row>) {
  return <Own {...props} source={useRecords<Row>(props.kind)} />;
}

function FromServer<Row extends ListedRecord>(props: Props<Row>) {
  return <Own {...props} source={useServerList(props.query, props.kind)} />;
}

function Own<Row extends ListedRecord>(props: Props<Row> & Pick<RecordListProps<Row>, 'source'>) {
  const { kind, list, params, source, back: leadsTo, ...report } = props;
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
    <RecordList
      list={list}
      source={source}
      onOpen={open}
      onAdd={params?.formId === APPROVAL_TILE ? undefined : () => open()}
      {...report}
      onBack={props.onBack ?? back}
    />
  );
}
