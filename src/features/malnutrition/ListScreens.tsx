import { useMemo, useState } from 'react';

import { AppOkAlert } from '@/base/alerts';
import { t, text } from '@/base/texts';
import { Loader, useLoading } from '@/components/frames/Loader';
import { ApprovalList } from '@/lists/ApprovalList';
import { RecordList } from '@/lists/RecordList';
import type { RowAction } from '@/lists/RowTools';
import { isRejected } from '@/records/chain';
import { formOf } from '@/records/kinds';
import { dataFrom } from '@/records/queries';
import { useHeldRecords, useRecords, withoutAlarm } from '@/records/useRecords';
import { goHome, openForm, openScreen, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { api } from '@/server/api';

import { birthWithTreatment } from '../births-deaths/kinds';

import { CaseDetails, CaseSummary } from './CaseDetails';
import { addChild } from './ChildParts';
import { mtc } from './kinds';
import {
  caseCards,
  childrenTab,
  followUpTab,
  referredTab,
  register,
  rowsOf,
  waitingCases,
  type Row,
} from './lists';
import { findCase, renewCopies } from './lookups';
import { isOpenReferral, type Case } from './treatment';

const openCase = (formData: Row, approval?: boolean, form = formOf(mtc, formData)) =>
  openForm(form, { formData, approval });

async function refer(child: Row, approval?: boolean): Promise<void> {
  const hers = await findCase(Number(child.id), 'first');
  if (hers) openCase(hers, approval);
  else openScreen('MTCScreen', { item: child, approval });
}

const somethingWrong = () => AppOkAlert(t('Something went wrong'));
const opensNothing = () => {};

/** The worker's children who can be referred, and her cases by how far they have come. */
export function MTCListFormPage({ route: { params } }: ScreenProps<'MTCListFormPage'>) {
  const approval = params?.approval;
  const cases = withoutAlarm(useRecords(mtc));
  const births = useHeldRecords(birthWithTreatment) as readonly Row[] | undefined;
  const records = useMemo(() => rowsOf(births ?? [], cases.records), [births, cases.records]);
  const [tab, setTab] = useState(childrenTab);
  const [loading, during] = useLoading();
  useBackQuestion();

  const actions = useMemo((): RowAction<Row>[] => {
    const icon = 'arrow-right-circle';
    if (tab === childrenTab) {
      const press = (child: Row) => during(() => refer(child, approval)).catch(somethingWrong);
      return [{ icon, name: text('Refer To MTC'), press }];
    }
    const press = (record: Row) => openCase(record, approval);
    const isHers = (one: Row) => isRejected(one) || one.sync_status === 0;
    const correct: RowAction<Row> = { icon: 'edit', name: text('Correct'), show: isHers, press };
    if (tab === referredTab) {
      // A case with an id is on the server: the child can be discharged, also while a correction still waits.
      const isDue = (one: Row) => !!Number(one.id) && !one.isDischarged && !isRejected(one);
      const discharge = (record: Row) => openCase(record, approval, 'MTCScreenEdit');
      return [
        { icon, name: text('Discharge'), show: isDue, press: discharge },
        { ...correct, show: (one) => !one.isDischarged && isOpenReferral(one) },
      ];
    }
    return [tab === followUpTab ? { icon, name: text('Follow Up'), press } : correct];
  }, [tab, approval, during]);

  return (
    <>
      <RecordList
        list={register}
        source={{ ...cases, records, loading: cases.loading || !births }}
        actions={actions}
        emptyText=""
        onTab={setTab}
        onOpen={opensNothing}
        onAdd={approval ? undefined : addChild}
        onBack={goHome}
      />
      <Loader loading={loading} />
    </>
  );
}

async function openNewest(listItem: Case, approval?: boolean): Promise<void> {
  if (listItem.sync_status === 0) return openCase(listItem, approval);
  const formData = await dataFrom<Case>(api.user.getMtcById(Number(listItem.id)));
  if (!formData) return somethingWrong();
  await renewCopies();
  openCase(formData, approval);
}

/** The worker's cases as cards. */
export function MTCListFormContainer({ route: { params } }: ScreenProps<'MTCListFormContainer'>) {
  const approval = params?.approval;
  const cases = useRecords(mtc);
  const [loading, during] = useLoading();
  return (
    <>
      <RecordList
        list={caseCards}
        source={cases}
        emptyText={t('No data available')}
        onOpen={(record) =>
          during(() => openNewest(record, approval)).catch(({ message }: Error) => AppOkAlert(t(message)))
        }
        onAdd={approval ? undefined : () => openScreen('MTCScreen')}
      />
      <Loader loading={loading} />
    </>
  );
}

const buttons = ['view', 'decide'] as const;

export const MTCApprovalListFormPage = ({ route: { params } }: ScreenProps<'MTCApprovalListFormPage'>) => (
  <ApprovalList
    kind={mtc}
    list={waitingCases}
    params={params}
    buttons={buttons}
    infoTitle={text('MTC Information')}
    info={(record) => <CaseDetails record={record} />}
    summary={(record) => <CaseSummary record={record} />}
  />
);
