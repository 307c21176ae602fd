import { storedDay } from '@/base/dates';
import { text } from '@/base/texts';
import { backWhenTurnedDown } from '@/forms/deciding';
import {
  dayAndTopic,
  meetingFile,
  placesOfMeeting,
  timeAndFile,
  timeIn,
  withKeys,
  withVenue,
  type AnyMeeting,
} from '@/forms/meetingParts';
import type { ListedRecord } from '@/lists/declaration';
import { approveRemark, RoleId, workerRoles } from '@/records/chain';
import { defineKind } from '@/records/kinds';
import { newRecord } from '@/records/newRecord';
import { api } from '@/server/api';
import { currentYear } from '@/state/labels';
import { OTHER_MEETING_LIST } from '@/store/names';

import { otherMeetingMode } from './modes';

/** A meeting outside her diary that a worker held or attended. */
export interface OtherMeeting extends AnyMeeting, ListedRecord {
  meetingTypeId: number | null;
  meetingDate: string | null;
  meetingTime: string | null;
  meetingAgenda: string | null;
  awcName: string | null;
  serviceRec: string | null;
  korvelOmParticipantList: readonly { participantId: number }[];
  korvelOmServiceList: readonly { serviceId: number }[];
  // No field shows these; the server expects them.
  requestTypeId?: number;
  entryDate?: string;
  updateCount?: number;
  year?: number | null;
  /** The server's id of the uploaded file. */
  otherMeetingFileId?: number | null;
}

// prettier-ignore
const keys = [
  'modeId', 'modeName', 'id', 'meetingDate', 'meetingTime', 'meridianType', 'meetingAgenda', 'meetingTypeId',
  'venueTypeId', 'others', 'serviceRec', 'requestTypeId', 'villageId', 'stateId', 'blockId', 'blockTypeId',
  'clusterId', 'hierarchyTypeId', 'districtId', 'hscHwcId', 'awcName', 'entryDate', 'updateCount',
  'korvelOmParticipantList', 'korvelOmServiceList', 'locationTypeId', 'ulbId', 'uchcId', 'uphcId', 'wardId', 'year',
];

/** The chosen participants and services by their ids alone: the server takes nothing else of them. */
const idsOnly = ({ korvelOmParticipantList, korvelOmServiceList }: Partial<OtherMeeting>) => ({
  korvelOmParticipantList: (korvelOmParticipantList ?? []).map(({ participantId }) => ({ participantId })),
  korvelOmServiceList: (korvelOmServiceList ?? []).map(({ serviceId }) => ({ serviceId })),
});

const ownRemarks: readonly number[] = [RoleId.KORVEL_SATHI_RURAL, RoleId.KORVEL_SATHI_URBAN, RoleId.UCF];

const time = timeIn<OtherMeeting>('meetingTime');

declare module '@/server/requests' {
  interface Bodies {
    saveOtherMeetingReg: Partial<OtherMeeting>;
  }
}

export const otherMeeting = defineKind<OtherMeeting>({
  title: text('Other Meeting'),
  entity: 'OtherMeetingForm',
  listName: OTHER_MEETING_LIST,
  mode: otherMeetingMode,
  form: 'OtherMeetingPage',
  save: (query, body) => api.user.saveOtherMeetingReg(query, withKeys(body, keys)),
  list: api.user.getOtherMeetingListByUserCode,
  body: (meeting) => ({
    ...withVenue(meeting),
    serviceRec: meeting.serviceRec ?? '',
    ...idsOnly(meeting),
  }),
  echo: (listed) => ({ ...idsOnly(listed), ...time.listed(listed) }),
  rows: { korvelOmParticipantList: 'participantId', korvelOmServiceList: 'serviceId' },
  workedOut: ['meetingTime', 'meridianType'],
  together: [
    ['venueTypeId', 'others'],
    ['time', 'meetingTime', 'meridianType'],
    ['meetingTypeId', 'serviceRec', 'korvelOmParticipantList'],
  ],
  fixed: ['updateCount'],
  files: [meetingFile(otherMeetingMode.modeId, 19, 'otherMeetingFileId')],
  rowColumns: ({ meetingTypeId, meetingDate, meetingAgenda }) => ({
    meetingType: meetingTypeId,
    meetingDate,
    agendaofMeeting: meetingAgenda,
  }),
  identity: ['meetingTypeId', 'meetingDate'],
  called: ({ meetingDate, meetingAgenda }) => dayAndTopic(meetingDate, meetingAgenda),
  decision: {
    afterRefusal: backWhenTurnedDown(),
    keys: ({ meetingTypeId }) => ({ meetingTypeId }),
    remark: (approved, reason, role) =>
      !approved ? reason : ownRemarks.includes(role) ? approveRemark(role) : 'BAF Approved',
  },
  roles: workerRoles,
  behindHome: true,
});

/** What the form of a new meeting begins with, or how it shows one that was opened. */
export function startOfOtherMeeting(opened?: OtherMeeting): OtherMeeting {
  const { requestTypeId, entryDate } = newRecord();
  const { gpId: _notSent, ...places } = placesOfMeeting(opened);
  return {
    id: opened?.id ?? 0,
    requestTypeId,
    entryDate,
    year: currentYear(opened?.year),
    updateCount: 1,
    ...places,
    meetingTypeId: opened?.meetingTypeId ?? null,
    meetingDate: storedDay(opened?.meetingDate),
    meetingTime: opened?.meetingTime ?? null,
    meridianType: opened?.meridianType ?? '',
    meetingAgenda: opened?.meetingAgenda ?? null,
    venueTypeId: opened?.venueTypeId || null,
    others: opened?.others ?? '',
    awcName: opened?.awcName ?? '',
    serviceRec: opened?.serviceRec ?? '',
    ...idsOnly(opened ?? {}),
    ...timeAndFile(opened?.meetingTime, opened),
  };
}
