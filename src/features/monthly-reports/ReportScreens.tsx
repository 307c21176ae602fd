import { useNavigation } from '@react-navigation/native';
import { useMemo, useState, type ReactNode } from 'react';

import { t, text } from '@/base/texts';
import { showToast } from '@/base/toast';
import { RecordForm } from '@/forms/RecordForm';
import { WhenAnswered } from '@/forms/waiting';
import { RecordStatus } from '@/records/chain';
import { asItems } from '@/records/queries';
import type { Marks } from '@/records/rows';
import { goHome, returnTo, type FeatureParams, type ScreenProps } from '@/routes';
import { statusOf } from '@/server/api';
import { usePickList } from '@/state/pickLists';

import { asDay } from '../plans/days';
import { useWorkLists } from '../plans/pickLists';

import { reportForm, type ReportGiven } from './ReportForms';
import { mpr, reportsSoFar } from './kinds';
import { subjectOfPlanned } from './merging';
import {
  requestOfDay,
  startOfReport,
  subjectOfTask,
  subjectOfWaiting,
  subjectOfWork,
  taskIn,
  waitingOf,
  type Report,
  type Subject,
  type Task,
  type Work,
} from './report';
import { saveMonth, saveMprDetails } from './saving';

export interface ReportParams extends FeatureParams {
  /** A task of a plan or of a report; or the profile of a worker. */
  formData?: object;
  create?: boolean;
  history?: boolean;
  /** The status of the report that the task belongs to. */
  stId?: Report['statusId'];
  sId?: Report['statusId'];
}

export interface WorkParams extends Omit<ReportParams, 'formData'> {
  /** The report, as the only entry of a list. */
  formData?: readonly Report[];
  selectedItem?: Work;
}

function useGiven(): ReportGiven {
  const lists = useWorkLists();
  const years = usePickList('monthsDetailsList');
  const assigners = usePickList('activityRolesList');
  return useMemo(() => ({ ...lists, years, assigners }), [lists, years, assigners]);
}

const toMonths = () => returnTo('MPRFormsListPage', { formId: 14 });
const lists = ['MPRFormsListPage', 'MPRFormListHistoryPage', 'MPRFormListHistoryAdditionalPage'];

/** The answers with which the server turns a decision down for good. */
const turnedDown: readonly unknown[] = ['EXPECTATION_FAILED', 417];

interface Props {
  title: string;
  subject: Subject;
  params: Pick<ReportParams, 'approval' | 'history' | 'stId'>;
  /** The task or the work that a supervisor decides on. */
  decided?: Pick<Work, 'id'>;
}

/** One day of a report. The form keeps what it was opened with, also when the report changes meanwhile. */
function DayScreen({ title, subject: now, params: { approval, history, stId }, decided }: Props) {
  const navigation = useNavigation();
  const [subject] = useState(now);
  const [form] = useState(() => reportForm(subject));
  const isClosed = !!history && Number(stId) === RecordStatus.Approved;
  const leave = () => {
    const before = navigation.getState()?.routes.at(-2)?.name;
    if (before && lists.includes(before)) navigation.goBack();
    else toMonths();
  };
  const { task, isReported, date } = subject;
  return (
    <RecordForm
      kind={mpr}
      title={title}
      form={form}
      params={approval && decided ? { approval, formData: decided as Report } : undefined}
      subject={[isReported ? 'reported' : 'planned', task?.id, decided?.id, asDay(date)].join('/')}
      start={() => startOfReport(subject)}
      given={{ ...useGiven(), history, isClosed }}
      button={text('Submit')}
      save={(values, editor) => {
        // What she goes on with after a while stands on the rows of that time.
        const { mprAdditionalWorkModelList: rows = subject.rows } = (editor.stood ?? {}) as Partial<Report>;
        return saveMprDetails(requestOfDay(values, { ...subject, rows }), editor);
      }}
      ofMonth
      decision={{ afterRefusal: (reply) => turnedDown.includes(statusOf(reply)) && navigation.goBack() }}
      onSaved={leave}
      onDecided={leave}
    />
  );
}

const ofDay = text('MPR Registration Form');

interface OpenedProps {
  title: string;
  opened: { task?: Task; work?: Work };
  newest?: boolean;
  children: (reports: readonly Report[]) => ReactNode;
}

/** What was saved of a day and still waits on the phone is corrected, as from "Sync Data", and not reported anew. */
const OrWhatWaits = ({ title, opened, newest = false, children }: OpenedProps) => (
  <WhenAnswered query={reportsSoFar(newest)} title={title}>
    {({ reports, waiting }) => {
      const own = waitingOf(waiting, opened);
      return own ? <MonthScreen formData={own} /> : children(reports);
    }}
  </WhenAnswered>
);

export function MPRSCreenPage({ route: { params = {} } }: ScreenProps<'MPRSCreenPage'>) {
  const task = taskIn(params.formData, params.isNotKorvel);
  const subject = subjectOfTask(task, params.history);
  const day = <DayScreen title={ofDay} subject={subject} params={params} decided={task} />;
  if (!task || params.approval) return day;
  // A planned task opens with what was reported of it so far.
  return (
    <OrWhatWaits title={ofDay} opened={{ task }} newest={!subject.isReported}>
      {(reports) =>
        subject.isReported ? (
          day
        ) : (
          <DayScreen title={ofDay} subject={subjectOfPlanned(task, reports)} params={params} />
        )
      }
    </OrWhatWaits>
  );
}

export function MPRSCreenAdditionalPage({ route: { params = {} } }: ScreenProps<'MPRSCreenAdditionalPage'>) {
  const { formData, selectedItem } = params;
  const title = text('Additional Work');
  const work = (
    <DayScreen
      title={title}
      subject={subjectOfWork(formData?.[0], selectedItem)}
      params={params}
      decided={selectedItem && { id: selectedItem.id }}
    />
  );
  if (!selectedItem || params.approval) return work;
  return (
    <OrWhatWaits title={title} opened={{ work: selectedItem }}>
      {() => work}
    </OrWhatWaits>
  );
}

/** Any rows of one month. Without a network they wait on the phone, and are corrected here until they are sent. */
function MonthScreen({ formData, isNotKorvel }: Pick<ReportParams, 'formData' | 'isNotKorvel'>) {
  const waiting = formData && 'mprTaskModelList' in formData ? (formData as Report & Marks) : undefined;
  const subject: Subject = waiting
    ? subjectOfWaiting(waiting)
    : { about: 'month', task: taskIn(formData, isNotKorvel) };
  const [form] = useState(() => reportForm(subject));
  const given = useGiven();
  const { villageList } = (isNotKorvel && formData ? formData : {}) as { villageList?: object[] | null };
  const villages = useMemo(
    () => (villageList ? asItems(villageList, 'villageName', 'villageId') : given.villages),
    [villageList, given],
  );
  return (
    <RecordForm<Report, ReportGiven>
      kind={mpr}
      title={text('MPR Registration New Form')}
      form={form}
      params={{ formData: waiting }}
      subject={subject.task?.id}
      start={() => ({ ...startOfReport(subject), ...waiting })}
      given={{ ...given, villages }}
      button={text('Submit')}
      save={(values, editor) => saveMonth(values, waiting, editor)}
      ofMonth
      onSaved={({ state }) => {
        toMonths();
        // The list there has the planned months alone.
        if (state === 'sent') showToast(t('Saved. The report stands under "MPR History".'));
      }}
      onBackKey={goHome}
    />
  );
}

export const MPRSCreenPageNew = ({ route: { params = {} } }: ScreenProps<'MPRSCreenPageNew'>) => (
  <MonthScreen formData={params.formData} isNotKorvel={params.isNotKorvel} />
);
