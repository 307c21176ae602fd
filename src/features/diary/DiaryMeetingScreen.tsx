import { useState } from 'react';

import { t, text } from '@/base/texts';
import { RecordForm } from '@/forms/RecordForm';
import { WhenAnswered } from '@/forms/waiting';
import { dataFrom, defineQuery } from '@/records/queries';
import { goHome, type FormParams, type ScreenProps } from '@/routes';
import { api } from '@/server/api';

import { diaryForm } from './diaryForm';
import { diaryMeeting, startOfDiaryMeeting, type DiaryMeeting } from './diaryMeeting';
import { useDiaryLists } from './masters';

const title = text('Korvel Diary Meeting');

function DiaryForm({ params }: { params?: FormParams<DiaryMeeting> }) {
  const given = { ...useDiaryLists(), opened: params?.formData };
  return (
    <RecordForm
      kind={diaryMeeting}
      title={title}
      form={diaryForm}
      params={params}
      start={startOfDiaryMeeting}
      given={given}
      onBackKey={goHome}
    />
  );
}

/** A new meeting, also one that waits: the server has nothing of it yet. */
export const KorvelDiaryRegistrationScreen = ({ route }: ScreenProps<'KorvelDiaryRegistrationScreen'>) => (
  <DiaryForm params={route.params} />
);

// The meeting with its answers, which a list need not have.
const wholeMeeting = defineQuery(async (id: number) => {
  const meeting = await dataFrom<DiaryMeeting>(api.user.getKorvelDiaryMeetingByid(id));
  if (!meeting) throw new Error(t('Something went wrong'));
  return meeting;
});

/** A meeting that the server has, as its worker corrects it and her supervisors decide on it. */
export function KorvelDiaryEditScreen({ route: { params } }: ScreenProps<'KorvelDiaryEditScreen'>) {
  const listItem = params.formData;
  if (!listItem) return <DiaryForm />;
  // A correction that waits holds all her answers, and the server's are older.
  if (listItem.sync_status === 0) return <DiaryForm params={params} />;
  return (
    <WhenAnswered query={wholeMeeting(Number(listItem.id))} title={title}>
      {(meeting) => <WholeMeeting params={params} meeting={meeting} />}
    </WhenAnswered>
  );
}

function WholeMeeting({ params, meeting }: { params: FormParams<DiaryMeeting>; meeting: DiaryMeeting }) {
  const [formData] = useState(() => ({ ...params.formData, ...meeting }));
  return <DiaryForm params={{ ...params, formData }} />;
}
