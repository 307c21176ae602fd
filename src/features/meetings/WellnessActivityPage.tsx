import { text } from '@/base/texts';
import { RecordForm } from '@/forms/RecordForm';
import { alertIfWrong } from '@/forms/check';
import type { FormDeclaration } from '@/forms/declaration';
import { fileField, timeField } from '@/forms/meetingParts';
import { goHome, type ScreenProps } from '@/routes';

import {
  centreField,
  dateField,
  otherVenue,
  participantsField,
  useMeetingLists,
  venueField,
  type MeetingLists,
} from './commonFields';
import { startOfWellness, wellness, type Wellness } from './wellness';

const RURAL_VENUE = 3;

export const wellnessForm: FormDeclaration<Wellness, MeetingLists> = {
  name: 'wellness',
  fields: [
    {
      kind: 'choice',
      name: 'activityTypeId',
      label: text('Activity Type'),
      items: 'wellnessActivitiesList',
      fill: ({ label, labelHindi }) => ({ activityName: label, activityNameHn: labelHindi }),
      required: text('Please Select Wellness Activity Type'),
    },
    {
      kind: 'text',
      name: 'activityAgenda',
      label: text('Activity Agenda'),
      lines: 2,
      required: text('Please Enter Wellness Activity Agenda'),
    },
    venueField(
      text('Please Enter Wellness Activity Venue'),
      ({ id }, urban) => !urban || Number(id) !== RURAL_VENUE,
    ),
    { ...otherVenue, required: text('Please enter others details') },
    centreField,
    {
      ...dateField,
      name: 'activityDate',
      label: text('Activity Date'),
      required: text('Please Enter Wellness Activity Date'),
    },
    timeField('activityTime', text('Activity Time'), text('Please Enter Wellness Activity Time')),
    {
      ...participantsField,
      name: 'wellnessActParticipantList',
      entry: { id: 0 },
      required: text('Please Enter Wellness Activity Participants'),
    },
    fileField,
  ],
  checks: [
    alertIfWrong(
      'activityTypeId',
      'activityAgenda',
      'venueTypeId',
      'others',
      'activityDate',
      'time',
      'wellnessActParticipantList',
    ),
  ],
};

export const WellnessActivityPage = ({ route: { params } }: ScreenProps<'WellnessActivityPage'>) => (
  <RecordForm
    kind={wellness}
    title={text('Wellness Activity')}
    form={wellnessForm}
    params={params}
    start={startOfWellness}
    given={useMeetingLists()}
    onBackKey={goHome}
  />
);
