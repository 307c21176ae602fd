import { useCallback } from 'react';

import { text } from '@/base/texts';
import { Loader, useLoading } from '@/components/frames/Loader';
import { sameId } from '@/components/pickers/items';
import { useListSituation, type OpenMode, type RecordListProps } from '@/lists/RecordList';
import type { RecordsParams } from '@/lists/RecordsScreen';
import type { RowAction } from '@/lists/RowTools';
import { ButtonTable, fetchRecord, useBothYears, useFreshness } from '@/lists/buttonTables';
import { withItsState } from '@/lists/chain';
import { followTaps } from '@/lists/taps';
import { isHeldBack, type OnItsWay } from '@/lists/useWaitingRows';
import { ofWorker } from '@/records/acting';
import { useAsTheyStand } from '@/records/asTheyStand';
import { isFromHub } from '@/records/chain';
import { findLostInShown } from '@/records/lists';
import { defineQuery, listFrom } from '@/records/queries';
import { sourceOf, useRecords, withoutAlarm } from '@/records/useRecords';
import { useServerList } from '@/records/useServerQuery';
import { backToApproval, goHome, openScreen, paramsOfWaiting, type ScreenProps } from '@/routes';
import { api } from '@/server/api';

import type { Meeting } from '../maa/meeting';
import { MeetingCards, meetingCards, MeetingTable, meetingTable } from '../maa/meetingLists';
import { maaMode } from '../maa/modes';

import { ambCurrentYear, ambPreviousYear, ambReport } from './kinds';
import { addTaps, monthList, viewTaps } from './monthList';
import { isDateBetween1And15, lastFirst, noteReport, type Month } from './months';
import type { Report } from './report';

const none: readonly never[] = [];

/** The server takes one report a month: while that waits, her month leads to it. */
const waitingReports: OnItsWay<Month> = {
  kind: ambReport,
  isOf: (report, month) =>
    sameId(report.fnYearId, month.fnYearId) &&
    sameId(report.monthId, month.monthId) &&
    !(month.ifaId && isHeldBack(report)),
};

type MonthsProps = Pick<RecordListProps<Month>, 'source' | 'handed'> & { params?: RecordsParams };

function Months({ params, source, handed }: MonthsProps) {
  const approval = !!params?.approval;
  const at = useListSituation(approval);
  const [loading, during] = useLoading();
  const open = async (selectedItem: Month, mode: OpenMode) => {
    const passed = { selectedItem, approval, isNotKorvel: params?.isNotKorvel };
    const { ifaId } = selectedItem;
    if (!ifaId) return openScreen('AMBScreen', passed);
    const report = await during(() => fetchRecord<Report>(api.user.getAMBItemById(ifaId)));
    if (!report) return;
    const formData = withItsState(report, selectedItem);
    if (approval) noteReport(formData, ofWorker());
    else void findLostInShown(ambReport, [formData]).catch(console.warn);
    openScreen('AMBScreenEdit', { ...passed, formData, isViewOrUpdate: mode !== 'view' });
  };
  const view = (month: Month, waiting?: object) => {
    if (!waiting) return followTaps(viewTaps, month, at, open);
    openScreen('AMBScreenEdit', {
      ...paramsOfWaiting(ambReport, waiting),
      isNotKorvel: params?.isNotKorvel,
      isViewOrUpdate: isDateBetween1And15(),
    });
  };
  const add = (month: Month) => followTaps(addTaps, month, at, open);
  const actions: RowAction<Month>[] = [
    {
      icon: 'plus',
      name: text('Add'),
      show: (one) => !one.ifaId && (approval || !!one.isActive),
      press: add,
    },
    {
      icon: 'edit',
      name: approval ? text('Approval') : text('Update'),
      show: (one) => !!one.ifaId && (approval || !!one.isActive),
      press: add,
    },
    // What waits can be read on any day.
    { icon: 'eye', name: text('View'), press: view, besides: true },
  ];
  const onBack = approval ? backToApproval : goHome;
  return (
    <>
      <ButtonTable
        list={monthList}
        source={source}
        handed={handed}
        actions={actions}
        onBack={onBack}
        onItsWay={waitingReports}
      />
      <Loader loading={loading} />
    </>
  );
}

function OwnMonths({ params }: { params?: RecordsParams }) {
  const { refresh: refreshPrevious, ...previous } = withoutAlarm(useRecords(ambPreviousYear));
  const { refresh: refreshCurrent, ...current } = withoutAlarm(useRecords(ambCurrentYear));
  const records = useBothYears(current.records, previous.records, lastFirst);
  const refresh = useCallback(() => {
    refreshPrevious();
    refreshCurrent();
  }, [refreshPrevious, refreshCurrent]);
  useFreshness(refresh);
  const loading = current.loading || previous.loading;
  return (
    <Months
      params={params}
      source={{ records, loading, problem: current.problem ?? previous.problem, refresh }}
    />
  );
}

const reportOf = ({ ifaId }: Month) => ifaId;

function HandedMonths({ params, months }: { params: RecordsParams; months: readonly Month[] }) {
  const handed = useAsTheyStand(ambReport.mode, months, reportOf);
  return <Months params={params} source={sourceOf(none)} handed={handed} />;
}

/** The worker's months, or those whose reports wait for a decision. */
export function AMBYearListFormPage({ route: { params } }: ScreenProps<'AMBYearListFormPage'>) {
  return params?.formData && isFromHub(ambReport.mode, params.formId) ? (
    <HandedMonths params={params} months={params.formData as readonly Month[]} />
  ) : (
    <OwnMonths params={params} />
  );
}

// The two lists below show the mothers' meetings: no method of the server lists a worker's reports.

/** Shows a meeting in the report form, only to be read: it is no report that could be saved or decided on. */
const readAsReport = ({ approval, isNotKorvel }: RecordsParams = {}, formData: Meeting, listItem?: Meeting) =>
  openScreen('AMBScreenEdit', { approval, isNotKorvel, formData, listItem, isViewOrUpdate: false });

const cards = meetingCards(text('AMB List'));
const meetings = defineQuery(() => listFrom<Meeting>(api.user.getMaaListById(ofWorker())));

export function AMBListFormPage({ route: { params } }: ScreenProps<'AMBListFormPage'>) {
  const { formId, formData = none, approval, isNotKorvel } = params ?? {};
  const isHanded = isFromHub(maaMode, formId);
  const listed = useServerList(!isHanded && meetings());
  return (
    <MeetingCards
      list={cards}
      source={isHanded ? sourceOf(formData) : listed}
      onOpen={(meeting, card) => readAsReport(params, meeting, card)}
      onAdd={approval ? undefined : () => openScreen('AMBScreen', { approval, isNotKorvel })}
    />
  );
}

const table = meetingTable(text('AMB Program'));

export const AMBEditListFormPage = ({ route: { params } }: ScreenProps<'AMBEditListFormPage'>) => (
  <MeetingTable
    list={table}
    source={sourceOf(params?.formData ?? none)}
    infoTitle={text('AMB Information')}
    onEdit={(meeting) => readAsReport(params, meeting)}
    onlyReads
  />
);
