import { useMemo } from 'react';

import { AppOkAlert } from '@/base/alerts';
import { t, text } from '@/base/texts';
import { sameId } from '@/components/pickers/items';
import { RecordList, useListSituation, type OpenMode } from '@/lists/RecordList';
import type { RecordsParams } from '@/lists/RecordsScreen';
import { problemAmong, useRecords } from '@/records/useRecords';
import { goHome, openForm, type ScreenName } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';

import { eligibleCouple } from '../couples/couple';
import { ecTracking } from '../couples/visit';

import { mayEdit, onePerWoman, visitCards, type VisitCard } from './visitCards';

function listOf(title: string, form: ScreenName) {
  const list = visitCards(title);
  return function VisitCards({ route }: { route: { params?: RecordsParams } }) {
    useBackQuestion();
    const approval = !!route.params?.approval;
    const at = useListSituation(approval);
    const visits = useRecords(ecTracking);
    const couples = useRecords(eligibleCouple);
    const records = useMemo(() => onePerWoman<VisitCard>(visits.records), [visits.records]);
    const refresh = () => [visits, couples].forEach((source) => source.refresh());

    const open = ({ ecId }: VisitCard, mode: OpenMode) => {
      const formData = couples.records.find(({ rowKey }) => sameId(rowKey, ecId));
      if (!formData) return AppOkAlert(t('The couple of this visit is not on this phone yet.'));
      const iSApprovalList = mode === 'view' || !mayEdit(formData, at);
      return openForm(form, { formData, approval: mode === 'approve', iSApprovalList });
    };
    return (
      <RecordList
        list={list}
        source={{ records, refresh, loading: visits.loading, ...problemAmong(visits, couples) }}
        handed={approval ? records : undefined}
        onOpen={open}
        onAdd={() => openForm(form, {})}
        onBack={goHome}
      />
    );
  };
}

export const WeeklyReportDairyListScreen = listOf(
  text('Weekly Report Dairy List'),
  'WeeklyReportDairyScreen',
);
export const ClusterMeetingListScreen = listOf(text('Cluster Meeting List'), 'ClusterMeetingScreen');
export const HscHwcMeetingListScreen = listOf(text('HSC/HWC Meeting List'), 'HscHwcMeetingScreen');
export const CHCVisitDetailsListScreen = listOf(text('CHC Visit Details List'), 'CHCVisitDetailsScreen');
