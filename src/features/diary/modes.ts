import { text } from '@/base/texts';
import { defineMode } from '@/records/chain';

export const diaryMeetingMode = defineMode({
  key: 'diaryMeeting',
  modeId: 43,
  modeName: null,
  counts: ['korvelDiaryMeetingRecords', 'approvalStatusKorvelDiaryMeeting'],
  approval: { title: text('Korvel Diary Meeting'), formId: 101, list: 'KorvelDiaryMeetingScreen' },
});
