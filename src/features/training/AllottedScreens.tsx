import { useMemo, useState } from 'react';

import { AppOkAlert } from '@/base/alerts';
import { t, text } from '@/base/texts';
import { Loader } from '@/components/frames/Loader';
import { sameId } from '@/components/pickers/items';
import { RecordList } from '@/lists/RecordList';
import type { ListDeclaration, ListedRecord, Tab } from '@/lists/declaration';
import type { OnItsWay } from '@/lists/useWaitingRows';
import { useRecords } from '@/records/useRecords';
import { useServerList, useServerQuery } from '@/records/useServerQuery';
import { goToStart, openScreen, returnTo, type FeatureParams, type ScreenProps } from '@/routes';
import { store } from '@/state';

import { isAttendanceAt, testAnswers, trainingAttendance, trainingModules } from './kinds';
import { allottedAssessments, onlineTrainings, type AllottedAssessment } from './queries';
import { completedTable, inPersonTable, onlineTable, pendingTable } from './tables';
import type { StoredTraining } from './training';
import { backOr, TRAINING_TILE, useOpenTraining } from './ways';

/** While her attendance waits, she still needs the training's link and documents. */
const attendances: OnItsWay<StoredTraining> = {
  kind: trainingAttendance,
  isOf: isAttendanceAt,
  opensRow: true,
};
/** The server takes a test once: while her answers wait, its row leads there. */
const answers: OnItsWay<AllottedAssessment> = {
  kind: testAnswers,
  isOf: ({ asmnntId }, { id }) => sameId(asmnntId, id),
};

type Pair<Item> = readonly [Item, Item];

const trainingTabs = [{ title: text('Offline') }, { title: text('Online') }] as const;
const assessmentTabs = [{ title: text('Pending_assessment') }, { title: text('Completed') }] as const;

/** Two tabs, each with a table of its own. For approval there is only the second. */
function useTwoTables<Row extends ListedRecord>(
  tabs: Pair<Tab<Row>>,
  [first, second]: Pair<ListDeclaration<Row>>,
  { approval = false }: FeatureParams = {},
) {
  const [isSecond, setSecond] = useState(approval);
  const table = isSecond ? second : first;
  const list = useMemo(() => ({ ...table, tabs: approval ? [tabs[1]] : tabs }), [table, tabs, approval]);
  return { isSecond, list, onTab: (tab: Tab<Row>) => setSecond(tab === tabs[1]) };
}

const toMenu = () => returnTo('TrainingModuleTabScreen', { formId: TRAINING_TILE });

export function TrainingModuleListScreen({ route: { params } }: ScreenProps<'TrainingModuleListScreen'>) {
  const {
    isSecond: isOnline,
    list,
    onTab,
  } = useTwoTables(trainingTabs, [inPersonTable, onlineTable], params);
  const held = useRecords(trainingModules);
  const records = useMemo(
    () => [...held.records].sort((one, other) => (one.listedAt ?? 0) - (other.listedAt ?? 0)),
    [held.records],
  );
  const online = useServerList(onlineTrainings());
  const { loading, open } = useOpenTraining(
    isOnline ? 'TrainingOnlineModuleScreen' : 'AttendanceScreen',
    params,
  );
  return (
    <>
      <RecordList
        list={list}
        source={isOnline ? online : { ...held, records }}
        onItsWay={isOnline ? undefined : attendances}
        onTab={onTab}
        onOpen={open}
        onBack={backOr(params, () => (store.getState().auth.isDataEntry ? goToStart() : toMenu()))}
      />
      <Loader loading={loading} />
    </>
  );
}

export function AllottedAssessmentScreen({ route: { params } }: ScreenProps<'AllottedAssessmentScreen'>) {
  const {
    isSecond: isCompleted,
    list,
    onTab,
  } = useTwoTables(assessmentTabs, [pendingTable, completedTable], params);
  const { answer, ...state } = useServerQuery(allottedAssessments());
  const { approval, isNotKorvel } = params ?? {};
  const open = (selectedItem: AllottedAssessment) => {
    try {
      openScreen('AllottedAssessmentResultScreen', { selectedItem, isCompleted, approval, isNotKorvel });
    } catch {
      AppOkAlert(
        isCompleted
          ? t('Network error. Please try again later.')
          : t('A network error occurred. Please try again later.'),
      );
    }
  };
  return (
    <RecordList
      list={list}
      source={{ ...state, records: (isCompleted ? answer?.completed : answer?.pending) ?? [] }}
      onItsWay={isCompleted ? undefined : answers}
      onTab={onTab}
      onOpen={open}
      onBack={backOr(params, toMenu)}
    />
  );
}
