import { text } from '@/base/texts';
import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature, FormParams } from '@/routes';

import {
  CHCVisitDetailsScreen,
  ClusterMeetingScreen,
  HscHwcMeetingScreen,
  WeeklyReportDairyScreen,
} from './CoupleScreens';
import { KorvelDiaryMeetingScreen } from './DiaryListScreen';
import { KorvelDiaryEditScreen, KorvelDiaryRegistrationScreen } from './DiaryMeetingScreen';
import {
  CHCVisitDetailsListScreen,
  ClusterMeetingListScreen,
  HscHwcMeetingListScreen,
  WeeklyReportDairyListScreen,
} from './VisitListScreens';
import type { DiaryCouple } from './diaryCouple';
import { diaryMeeting, type DiaryMeeting } from './diaryMeeting';
import hindi from './hi.json';
import { opensWith } from './opensWith';

declare module '@/base/screens' {
  interface Screens {
    KorvelDiaryMeetingScreen: RecordsParams | undefined;
    KorvelDiaryRegistrationScreen: FormParams<DiaryMeeting> | undefined;
    /** `formData` is the meeting as its list has it. */
    KorvelDiaryEditScreen: FormParams<DiaryMeeting>;
    WeeklyReportDairyScreen: FormParams<DiaryCouple> | undefined;
    ClusterMeetingScreen: FormParams<DiaryCouple> | undefined;
    HscHwcMeetingScreen: FormParams<DiaryCouple> | undefined;
    CHCVisitDetailsScreen: FormParams<DiaryCouple> | undefined;
    WeeklyReportDairyListScreen: RecordsParams | undefined;
    ClusterMeetingListScreen: RecordsParams | undefined;
    HscHwcMeetingListScreen: RecordsParams | undefined;
    CHCVisitDetailsListScreen: RecordsParams | undefined;
  }
}

/** The worker's diary: her monthly meetings, and four forms that save an eligible couple. */
export const diary: Feature = {
  kinds: () => [diaryMeeting],
  hindi,
  screens: {
    KorvelDiaryMeetingScreen: () => KorvelDiaryMeetingScreen,
    KorvelDiaryRegistrationScreen: () => KorvelDiaryRegistrationScreen,
    KorvelDiaryEditScreen: () => KorvelDiaryEditScreen,
    WeeklyReportDairyScreen: () => WeeklyReportDairyScreen,
    WeeklyReportDairyListScreen: () => WeeklyReportDairyListScreen,
    // No tile leads to these three forms and their lists: `KorvelDiaryMeetingScreen` has the meetings.
    ClusterMeetingScreen: () => ClusterMeetingScreen,
    HscHwcMeetingScreen: () => HscHwcMeetingScreen,
    CHCVisitDetailsScreen: () => CHCVisitDetailsScreen,
    ClusterMeetingListScreen: () => ClusterMeetingListScreen,
    HscHwcMeetingListScreen: () => HscHwcMeetingListScreen,
    CHCVisitDetailsListScreen: () => CHCVisitDetailsListScreen,
  },
  opensWith: () => opensWith,
  tiles: [
    {
      name: 'weeklyDiary',
      formId: 25,
      title: text('Weekly Report Dairy'),
      icon: 'WEEKLY_REPORT_DIARY',
      ofWorkers: true,
    },
    {
      name: 'diaryMeeting',
      formId: 26,
      title: text('Korvel Diary Meeting'),
      icon: 'KORVEL_DIARY_MEETING',
      counts: 'KorvelDiaryMeeting',
    },
  ],
  ways: [
    { from: ['home', 'hub'], formId: 25, screen: 'WeeklyReportDairyScreen' },
    { from: ['home', 'hub'], formId: 26, screen: 'KorvelDiaryMeetingScreen' },
    { from: 'worker', formId: 25, screen: 'WeeklyReportDairyListScreen' },
    { from: 'worker', formId: 26, screen: 'ClusterMeetingListScreen' },
    { from: 'worker', formId: 27, screen: 'HscHwcMeetingListScreen' },
    { from: 'worker', formId: 28, screen: 'CHCVisitDetailsListScreen' },
  ],
};
