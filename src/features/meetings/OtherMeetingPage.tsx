import { t, text } from '@/base/texts';
import { showToast } from '@/base/toast';
import { sameId } from '@/components/pickers/items';
import { RecordForm } from '@/forms/RecordForm';
import { toastIf } from '@/forms/check';
import type { Check, FormDeclaration, Situation } from '@/forms/declaration';
import { fileField, timeField } from '@/forms/meetingParts';
import { goHome, type ScreenProps } from '@/routes';
import type { PickListItem } from '@/state/pickLists';

import {
  centreField,
  dateField,
  otherVenue,
  participantsField,
  useMeetingLists,
  venueField,
  type MeetingLists,
} from './commonFields';
import { otherMeeting, startOfOtherMeeting, type OtherMeeting } from './otherMeeting';

const isOffered = ({ isRural, isUrban }: PickListItem, urban: boolean) =>
  (urban ? isUrban : isRural) === true;

const withServices = [2, 8];
const selectServices = text('Please Select ServiceItems');

/** Some meetings need the services that were given, unless nobody took part. */
const needsServices = ({ values }: Situation<OtherMeeting, unknown>) =>
  withServices.includes(Number(values.meetingTypeId)) && values.korvelOmParticipantList.length > 0;

/** Reminds her of the participants. The meeting is saved without them, too. */
const remindOfParticipants: Check<OtherMeeting, unknown> = ({ values }) => {
  if (values.korvelOmParticipantList.length === 0) showToast(t('Please Select Participants'));
  return undefined;
};

export const otherMeetingForm: FormDeclaration<OtherMeeting, MeetingLists> = {
  name: 'otherMeeting',
  fields: [
    {
      kind: 'choice',
      name: 'meetingTypeId',
      label: text('Meeting Type'),
      items: ({ values, given, urban }) =>
        given.meetingTypes.filter((type) => isOffered(type, urban) || sameId(type.id, values.meetingTypeId)),
      required: text('Please Select Meeting Type'),
      clears: ['serviceRec', 'korvelOmParticipantList'],
    },
    {
      kind: 'text',
      name: 'meetingAgenda',
      label: text('Agenda Of Meeting'),
      lines: 2,
      required: text('Please Enter Meeting of Agenda'),
    },
    venueField(text('Please Select Meeting Venue'), isOffered),
    otherVenue,
    centreField,
    {
      ...dateField,
      name: 'meetingDate',
      label: text('Meeting Date'),
      required: text('Please Select Meeting Date'),
    },
    timeField('meetingTime', text('Meeting Time'), text('Please Select Meeting Time')),
    { ...participantsField, name: 'korvelOmParticipantList', asTicked: true },
    {
      kind: 'choices',
      name: 'korvelOmServiceList',
      label: text('Services given'),
      button: text('Select Services'),
      items: 'otherMeetingServicesList',
      idKey: 'serviceId',
      asTicked: true,
      required: (at) => (needsServices(at) ? selectServices : undefined),
    },
    { kind: 'text', name: 'serviceRec', label: text('More about the services') },
    fileField,
  ],
  checks: [
    remindOfParticipants,
    toastIf(
      'korvelOmServiceList',
      (at) => needsServices(at) && at.values.korvelOmServiceList.length === 0,
      selectServices,
    ),
  ],
};

export const OtherMeetingPage = ({ route: { params } }: ScreenProps<'OtherMeetingPage'>) => (
  <RecordForm
    kind={otherMeeting}
    title={text('Other Meeting')}
    form={otherMeetingForm}
    params={params}
    start={startOfOtherMeeting}
    given={useMeetingLists()}
    onBackKey={goHome}
  />
);
