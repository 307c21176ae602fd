import { text } from '@/base/texts';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { dayOf } from '@/records/rows';
import { api } from '@/server/api';
import * as names from '@/store/names';

export const otherMeeting = defineKind<AnyRecord>({
  title: text('Other Meeting'),
  entity: 'OtherMeetingForm',
  listName: names.OTHER_MEETING_LIST,
  mode: 'otherMeeting',
  save: api.user.saveOtherMeetingReg,
  list: api.user.getOtherMeetingListByUserCode,
  columns: ({ meetingTypeId, meetingDate, meetingAgenda }) => ({
    meetingType: meetingTypeId,
    meetingDate,
    agendaofMeeting: meetingAgenda,
  }),
  identity: ['meetingTypeId', 'meetingDate'],
  called: ({ meetingDate }) => dayOf(meetingDate),
  roles: [],
});
