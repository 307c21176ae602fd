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
  wordsOfList,
  type AnyMeeting,
} from '@/forms/meetingParts';
import type { ListedRecord } from '@/lists/declaration';
import { acting } from '@/records/acting';
import { remarkOf, RoleId, supervisorRoles, workerRoles } from '@/records/chain';
import { defineKind } from '@/records/kinds';
import { api } from '@/server/api';
import { WELLNESS_ACTIVITY_LIST } from '@/store/names';

import { wellnessMode } from './modes';

/** Something that a worker did for the health of her village, as yoga or a walk, and who took part. */
export interface Wellness extends AnyMeeting, ListedRecord {
  activityTypeId: number | null;
  activityAgenda: string | null;
  activityDate: string | null;
  activityTime: string | null;
  awcName: string | null;
  wellnessActParticipantList: readonly { id?: number; participantId: number }[] | null;
  // No field shows these; the server expects them.
  modeId?: number;
  requestTypeId?: number;
  entryDate?: string;
  // Only the server fills these in.
  activityMeetingFileId?: number | null;
  activityName?: string | null;
  activityNameHn?: string | null;
  formStatus?: string | null;
  formStatusHn?: string | null;
}

const { modeId } = wellnessMode;

// prettier-ignore
const keys = [
  'id', 'modeId', 'activityDate', 'activityTime', 'meridianType', 'activityAgenda', 'activityTypeId', 'venueTypeId',
  'others', 'awcName', 'wellnessActParticipantList', 'villageId', 'requestTypeId', 'stateId', 'blockId',
  'blockTypeId', 'clusterId', 'hierarchyTypeId', 'districtId', 'hscHwcId', 'gpId', 'entryDate', 'locationTypeId',
  'ulbId', 'uchcId', 'uphcId', 'wardId',
];

const time = timeIn<Wellness>('activityTime');

declare module '@/server/requests' {
  interface Bodies {
    saveWellnessActivity: Partial<Wellness>;
  }
}

export const wellness = defineKind<Wellness>({
  title: text('Wellness Activity'),
  entity: 'WellnessActivityForm',
  listName: WELLNESS_ACTIVITY_LIST,
  mode: wellnessMode,
  form: 'WellnessActivityPage',
  save: (query, body) => api.user.saveWellnessActivity(query, withKeys(body, keys)),
  body: withVenue,
  rows: { wellnessActParticipantList: 'participantId' },
  echo: time.listed,
  workedOut: ['activityTime', 'meridianType'],
  together: [
    ['venueTypeId', 'others'],
    ['time', 'activityTime', 'meridianType'],
  ],
  list: api.user.getWellnessListById,
  needsNetwork: () => true,
  identity: ['activityTypeId', 'activityDate'],
  files: [meetingFile(modeId, 20, 'activityMeetingFileId')],
  called: ({ activityDate, activityAgenda }) => dayAndTopic(activityDate, activityAgenda),
  decision: {
    roles: supervisorRoles,
    afterRefusal: backWhenTurnedDown(),
    keys: ({ activityTypeId }) => ({ activityTypeId }),
    remark: remarkOf(RoleId.UCF, 'BTT Approved'),
  },
  roles: workerRoles,
  countedFor: [],
  behindHome: true,
});

/** What the form of a new activity begins with, or how it shows one that was opened. */
export const startOfWellness = (opened?: Wellness): Wellness => ({
  id: opened?.id ?? 0,
  modeId,
  requestTypeId: Number(acting().user?.requestTypeId ?? 1),
  entryDate: new Date().toISOString(),
  ...placesOfMeeting(opened),
  activityTypeId: opened?.activityTypeId ?? null,
  activityAgenda: opened?.activityAgenda ?? null,
  activityDate: storedDay(opened?.activityDate),
  activityTime: opened?.activityTime ?? null,
  meridianType: opened?.meridianType ?? 'AM',
  venueTypeId: opened?.venueTypeId || null,
  others: opened?.others ?? null,
  awcName: opened?.awcName ?? null,
  wellnessActParticipantList: opened?.wellnessActParticipantList ?? null,
  activityMeetingFileId: opened?.activityMeetingFileId,
  ...timeAndFile(opened?.activityTime, opened),
  ...wordsOfList(opened, ['activityName', 'activityNameHn', 'formStatus', 'formStatusHn']),
});
