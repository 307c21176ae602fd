import { DateHelper, storedDay } from '@/base/dates';
import { t, text } from '@/base/texts';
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
import { api, dataOf, messageOf } from '@/server/api';
import { KORVEL_DIARY_MEETING_REGISTRATION_LIST } from '@/store/names';

import { diaryMeetingMode } from './modes';
import {
  listNameOf,
  listNames,
  MeetingType,
  openedRows,
  sentRows,
  withSkillsCounted,
  type ListName,
  type Row,
} from './questions';

/** One of the monthly meetings that a worker attends: of her cluster, at the health centre or at the CHC. */
export interface DiaryMeeting extends AnyMeeting, ListedRecord, Record<ListName, readonly Row[]> {
  meetingTypeId: number | null;
  meetingDate: string | null;
  meetingTime: string | null;
  meetingAgenda: string | null;
  // Keys that the server expects and no field shows.
  modeId?: number;
  entryDate?: string;
  tolaName?: string | null;
  mohalla?: string | null;
  requestLogId?: number;
  requestTypeId?: number;
  updateCount?: number;
  isL1Breached?: boolean;
  isL2Breached?: boolean;
  isL3Breached?: boolean;
  l1BreachedTime?: string | null;
  l2BreachedTime?: string | null;
  l3BreachedTime?: string | null;
  // Keys that only the server sets.
  sdMeetingFileId?: number | null;
  userCode?: string;
  korvelName?: string;
  meetingName?: string;
  meetingNameHn?: string | null;
}

const { modeId } = diaryMeetingMode;

// prettier-ignore
const keys = {
  all: [
    'blockId', 'blockTypeId', 'clusterId', 'districtId', 'entryDate', 'gpId', 'hierarchyTypeId', 'id',
    'isL1Breached', 'isL2Breached', 'isL3Breached', 'l1BreachedTime', 'l2BreachedTime', 'l3BreachedTime',
    'locationTypeId', 'meetingAgenda', 'meetingDate', 'meetingTime', 'meetingTypeId', 'meridianType', 'modeId',
    'others', 'requestLogId', 'requestTypeId', 'stateId', 'updateCount', 'venueTypeId',
  ],
  rural: ['hscHwcId', 'villageId', 'tolaName'],
  urban: ['ulbId', 'uchcId', 'uphcId', 'wardId', 'mohalla'],
};

export function diaryRequest(meeting: DiaryMeeting) {
  const list = listNameOf(meeting.meetingTypeId);
  const isRural = Number(acting().user?.locationTypeId) === 1;
  return {
    ...withKeys(meeting, [...keys.all, ...(isRural ? keys.rural : keys.urban)]),
    entryDate: DateHelper.getCurrentDateTime(),
    ...(list && { [list]: sentRows(withSkillsCounted(meeting[list]), !!meeting.id) }),
  };
}

const time = timeIn<DiaryMeeting>('meetingTime');

declare module '@/server/requests' {
  interface Bodies {
    saveKorvelDiaryMeeting: Partial<DiaryMeeting>;
  }
}

export const diaryMeeting = defineKind<DiaryMeeting>({
  title: text('Diary meetings'),
  entity: 'KorvelDiaryMeeting',
  listName: KORVEL_DIARY_MEETING_REGISTRATION_LIST,
  mode: diaryMeetingMode,
  form: ({ id }) => (id ? 'KorvelDiaryEditScreen' : 'KorvelDiaryRegistrationScreen'),
  save: (query, body) => api.user.saveKorvelDiaryMeeting(query, diaryRequest(body)),
  body: withVenue,
  // The form writes some answers otherwise than the server.
  echo: (listed) => ({
    ...Object.fromEntries(
      listNames.flatMap((name) => (listed[name] ? [[name, openedRows(listed[name])]] : [])),
    ),
    ...time.listed(listed),
  }),
  rows: { clusterMeetingList: 'quesId', hscHwcMeetingList: 'quesId', chcMeetingList: 'quesId' },
  workedOut: ['meetingTime', 'meridianType'],
  together: [
    ['meetingTypeId', 'meetingDate', 'venueTypeId', 'others', ...listNames],
    ['time', 'meetingTime', 'meridianType'],
    ['clusterMeetingList.answer', 'clusterMeetingList.reason'],
    ['hscHwcMeetingList.answer', 'hscHwcMeetingList.reason'],
    ['chcMeetingList.answer', 'chcMeetingList.remarks'],
  ],
  list: api.master.getAllMeetingList,
  needsNetwork: () => true,
  identity: ['meetingTypeId', 'meetingDate'],
  files: [meetingFile(modeId, 18, 'sdMeetingFileId')],
  called: ({ meetingDate, meetingAgenda }) => dayAndTopic(meetingDate, meetingAgenda),
  success: (_, reply) => messageOf(reply),
  decision: {
    roles: supervisorRoles,
    afterRefusal: backWhenTurnedDown(417),
    keys: ({ meetingTypeId }) => ({ meetingTypeId }),
    remark: remarkOf(RoleId.UCF, 'UCF approved'),
    success: (approved, reply) =>
      [
        `${t('Korvel Diary Id')} ${dataOf<DiaryMeeting>(reply)?.id ?? ''}`,
        approved ? t('Record Approved successfully') : t('Record Rejected successfully'),
      ].join('\n'),
  },
  roles: workerRoles,
  countedFor: [],
});

/** The values with which the form opens, for a new meeting or an opened one. */
export function startOfDiaryMeeting(opened?: DiaryMeeting): DiaryMeeting {
  const { user, worker } = acting();
  const rows = (list: ListName) =>
    listNameOf(opened?.meetingTypeId) === list ? openedRows(opened?.[list]) : [];
  const meetingTime = opened?.meetingTime?.split(' ')[0] || null;
  return {
    id: opened?.id || 0,
    modeId,
    ...placesOfMeeting(opened),
    tolaName: opened?.tolaName || null,
    mohalla: opened?.mohalla || ((worker ?? user)?.mohalla as string | undefined) || null,
    meetingTypeId: Number(opened?.meetingTypeId) || null,
    meetingDate: storedDay(opened?.meetingDate),
    meetingTime,
    meridianType: opened?.meridianType || null,
    meetingAgenda: opened?.meetingAgenda || null,
    venueTypeId: opened?.venueTypeId || null,
    others: opened?.others || '',
    clusterMeetingList: rows('clusterMeetingList'),
    hscHwcMeetingList: rows('hscHwcMeetingList'),
    chcMeetingList: rows('chcMeetingList'),
    requestLogId: opened?.requestLogId || 1,
    requestTypeId: opened?.requestTypeId || 1,
    updateCount: opened?.updateCount || 0,
    isL1Breached: opened?.isL1Breached || false,
    isL2Breached: opened?.isL2Breached || false,
    isL3Breached: opened?.isL3Breached || false,
    l1BreachedTime: opened?.l1BreachedTime || null,
    l2BreachedTime: opened?.l2BreachedTime || null,
    l3BreachedTime: opened?.l3BreachedTime || null,
    sdMeetingFileId: opened?.sdMeetingFileId,
    ...timeAndFile(meetingTime, opened),
    ...(opened
      ? wordsOfList(opened, ['userCode', 'korvelName', 'meetingName', 'meetingNameHn'])
      : { userCode: (worker ?? user)?.userCode, korvelName: (worker ?? user)?.name }),
  };
}

const windows: Readonly<Partial<Record<number, readonly [first: number, last: number]>>> = {
  [MeetingType.Cluster]: [28, 30],
  [MeetingType.HscHwc]: [25, 27],
};

/** The days of this month on which a meeting of a type is held. It is entered on one of them. */
export function getMinMaxDates(type: number | null, today = new Date()) {
  const [first, end] = windows[Number(type)] ?? [20, 30];
  const on = (day: number, months = 0) => new Date(today.getFullYear(), today.getMonth() + months, day);
  const last = Math.min(end, on(0, 1).getDate());
  return {
    first,
    last,
    from: DateHelper.formatToDateYYYYMMDD(on(first)),
    to: DateHelper.formatToDateYYYYMMDD(on(last)),
    isClosed: !type || today.getDate() < first || today.getDate() > last,
  };
}
