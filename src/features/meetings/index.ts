import { text } from '@/base/texts';
import type { RecordsParams } from '@/lists/RecordsScreen';
import { forWorker } from '@/records/forWorker';
import type { Feature, FormParams } from '@/routes';
import type { Worker } from '@/state';

import { OtherMeetingListPage, WellnessActivityListPage } from './MeetingLists';
import { OtherMeetingPage } from './OtherMeetingPage';
import { HealthProgramSurveyPage, IECContentManagementPage } from './ProgrammePages';
import { WellnessActivityPage } from './WellnessActivityPage';
import hindi from './hi.json';
import { otherMeeting, type OtherMeeting } from './otherMeeting';
import { wellness, type Wellness } from './wellness';

declare module '@/base/screens' {
  interface Screens {
    OtherMeetingListPage: RecordsParams | undefined;
    OtherMeetingPage: FormParams<OtherMeeting> | undefined;
    WellnessActivityListPage: RecordsParams | undefined;
    WellnessActivityPage: FormParams<Wellness> | undefined;
    /** `formData` is the worker for whom a supervisor opens it. */
    HealthProgramSurveyPage: { formData?: Worker } | undefined;
    IECContentManagementPage: undefined;
  }
}

/** Other meetings and wellness activities, and the forms of the programme survey and of IEC content. */
export const meetings: Feature = {
  kinds: () => [otherMeeting, wellness],
  hindi,
  screens: {
    OtherMeetingListPage: () => OtherMeetingListPage,
    OtherMeetingPage: () => OtherMeetingPage,
    WellnessActivityListPage: () => WellnessActivityListPage,
    WellnessActivityPage: () => WellnessActivityPage,
    HealthProgramSurveyPage: () => HealthProgramSurveyPage,
    // No tile leads here: `IECContentManagementModuleListScreen` has the library.
    IECContentManagementPage: () => IECContentManagementPage,
  },
  opensWith: () => ({ IECContentManagementPage: () => forWorker(35).then(() => undefined) }),
  tiles: [
    {
      name: 'programmeSurvey',
      formId: 34,
      title: text('Health Program Survey'),
      icon: 'HEALTH_PROGRAM_SERVAY',
      percentage: 50,
      onSathisHome: { percentage: 78 },
      inSupervisorsHub: { percentage: 78 },
    },
    {
      name: 'otherMeeting',
      formId: 40,
      title: text('Other Meeting'),
      icon: 'OTHER_MEETING',
      percentage: 56,
      inHub: { percentage: 78 },
    },
    {
      name: 'wellness',
      formId: 41,
      title: text('Wellness Activity'),
      icon: 'WELLNESS_ACTIVITY',
      percentage: 56,
    },
  ],
  ways: [
    { from: ['home', 'hub'], formId: 40, screen: 'OtherMeetingListPage' },
    { from: ['home', 'hub'], formId: 41, screen: 'WellnessActivityListPage' },
    { from: ['home', 'hub', 'worker'], formId: 34, screen: 'HealthProgramSurveyPage' },
    { from: 'worker', formId: 35, screen: 'IECContentManagementPage' },
  ],
};
