import { text } from '@/base/texts';
import { RecordsScreen } from '@/lists/RecordsScreen';
import { alreadyApproved, partlyApproved, stateOf, stateOnCard, workersAndSathis } from '@/lists/chain';
import { ownNumber } from '@/lists/columns';
import type { ListDeclaration } from '@/lists/declaration';
import { dayOf } from '@/records/rows';
import type { ScreenProps } from '@/routes';

import { diaryMeeting, type DiaryMeeting } from './diaryMeeting';

const diaryCards: ListDeclaration<DiaryMeeting> = {
  title: text('Korvel Diary Meeting'),
  look: 'cards',
  columns: [
    ownNumber,
    { title: text('Korvel Code'), value: 'userCode' },
    { title: text('Korvel Name'), value: 'korvelName' },
    {
      title: text('Meeting_Name'),
      value: ({ meetingName, meetingNameHn }, { language }) =>
        (language === 'hi' && meetingNameHn) || meetingName,
    },
    { title: text('Approval Status'), value: stateOnCard },
    { title: text('Meeting Date'), value: ({ meetingDate }) => dayOf(meetingDate) },
  ],
  taps: [
    alreadyApproved,
    {
      roles: workersAndSathis,
      levels: partlyApproved,
      say: (record, at) => stateOf(record, at) || text('Already Approved'),
    },
    { open: 'edit' },
  ],
};

export const KorvelDiaryMeetingScreen = ({ route }: ScreenProps<'KorvelDiaryMeetingScreen'>) => (
  <RecordsScreen kind={diaryMeeting} list={diaryCards} back="entryForms" params={route.params} />
);
