import { useCallback, useMemo } from 'react';
import { StyleSheet } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { t, useLanguage } from '@/base/texts';
import { sameId } from '@/components/pickers/items';
import { AppText } from '@/components/theme/AppText';
import { space } from '@/components/theme/look';
import { RecordList, useListSituation, type OpenMode, type RecordListProps } from '@/lists/RecordList';
import { useRefreshOnReturn } from '@/lists/useRefreshOnReturn';
import { acting } from '@/records/acting';
import { useAsTheyStand } from '@/records/asTheyStand';
import { isWorker, RoleId } from '@/records/chain';
import { noRecords, useHeldRecords, useRecords } from '@/records/useRecords';
import { backToApproval, goToStart, openScreen, returnTo, returnToPeople, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';

import { childList } from './childKinds';
import { HOME_VISITS, quesForSaved, type Child, type QuesFor } from './children';
import { homeVisit, visitsOfAll, visitsOfTappedChild } from './kinds';
import {
  childrenBehindAdd,
  childrenToVisit,
  childrenWithHistory,
  isNewbornDue,
  onePerVisit,
  quesForArrow,
  visitCards,
  withReturned,
} from './lists';
import { homeVisitMode } from './modes';
import { useChild } from './useChild';
import type { Visit } from './visit';
import { caseClosed } from './visitForm';

const formId = HOME_VISITS;

/**
 * The children of the worker, in the order of their numbers, each with her visits that came back. They are fetched
 * whenever the list comes to the front.
 */
function useChildren(visits?: readonly Visit[]) {
  const source = useRecords(childList);
  const { records, refresh } = source;
  useRefreshOnReturn(refresh);
  return {
    ...source,
    records: useMemo(() => withReturned([...records].reverse(), visits ?? []), [records, visits]),
  };
}

/** Leaves the list of children. A supervisor goes back to the people among whom she picked. */
const backFromChildren = (ofWorker: () => void) => () => {
  const role = Number(acting().user?.roleId);
  if (isWorker(role)) ofWorker();
  else
    returnToPeople(role === RoleId.BAF ? 'KorvelSathiListPage' : 'KorvelListPage', {
      formId,
      approval: false,
    });
};

const openSchedule = (formData: Child) => openScreen('HomeVisitChildDetail', { formData });

export function HomeVisitChildList({ route }: ScreenProps<'HomeVisitChildList'>) {
  useBackQuestion();
  const source = useChildren(useHeldRecords(homeVisit));
  return (
    <RecordList
      list={route.params?.isBehindAdd ? childrenBehindAdd : childrenToVisit}
      source={source}
      onOpen={openSchedule}
      onBack={backFromChildren(() => returnTo('HbncHomeVisitListScreen', { formId, childId: undefined }))}
    />
  );
}

const openHistory = ({ childId }: Child) => openScreen('HbncHomeVisitListScreen', { formId, childId });

export function HomeVisitChildListSelect() {
  const { t } = useLanguage();
  useBackQuestion();
  const source = useChildren(useRecords(visitsOfAll).records);
  return (
    <RecordList
      list={childrenWithHistory}
      source={source}
      onOpen={openHistory}
      onBack={backFromChildren(goToStart)}
    >
      {source.records.some(isNewbornDue) ? (
        <AppText
          preset="PARAGRAPH_2M_14"
          color="text"
          style={styles.hint}
          tx={t('Select child to check visit history')}
        />
      ) : null}
    </RecordList>
  );
}

const openVisit = (formData: Visit, mode: OpenMode, quesFor: QuesFor = quesForSaved(formData.visitDays)) =>
  openScreen('HbncHomeVisitScreenEditApproval', { formData, approval: mode === 'approve', quesFor });

const toChildren = () => openScreen('HomeVisitChildList', { formId, isBehindAdd: true });

function Visits({
  source = noRecords,
  handed,
  onAdd = toChildren,
}: Partial<Pick<RecordListProps<Visit>, 'source' | 'handed' | 'onAdd'>>) {
  const at = useListSituation(!!handed);
  const byArrow = useCallback(
    (visit: Visit, mode: OpenMode) => openVisit(visit, mode, quesForArrow(visit, at)),
    [at],
  );
  return (
    <RecordList
      list={visitCards}
      source={source}
      handed={handed}
      onItsWay={handed && { kind: homeVisit }}
      onOpen={openVisit}
      onOpenByArrow={byArrow}
      onAdd={onAdd}
      onBack={handed ? backToApproval : () => returnTo('HomeVisitChildListSelect', { formId })}
    />
  );
}

function VisitsOfChild({ childId }: { childId: number }) {
  const source = useChild(visitsOfTappedChild, childId);
  const records = useMemo(() => onePerVisit(source.records), [source.records]);
  const child = useHeldRecords(childList)?.find((one) => sameId(one.childId, childId));
  // The next visit is this child's: its schedule opens at once, without a choice among all children.
  const add = () =>
    child?.isCaseCloser
      ? AppOkAlert(t(caseClosed))
      : openScreen('HomeVisitChildDetail', { formData: child ?? { childId }, isOverVisits: true });
  return <Visits source={{ ...source, records }} onAdd={add} />;
}

const none: readonly never[] = [];

const Pending = ({ visits }: { visits: readonly Visit[] }) => (
  <Visits handed={useAsTheyStand(homeVisitMode, visits)} />
);

/** The visits of one child, or those of a worker that wait for a decision. */
export function HbncHomeVisitListScreen({ route }: ScreenProps<'HbncHomeVisitListScreen'>) {
  const { approval, formData, childId } = route.params ?? {};
  useBackQuestion();
  if (approval) return <Pending visits={(Array.isArray(formData) ? formData : none) as readonly Visit[]} />;
  return childId ? <VisitsOfChild childId={childId} /> : <Visits />;
}

const styles = StyleSheet.create({ hint: { padding: space.xs, textAlign: 'center' } });
