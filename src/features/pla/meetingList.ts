import { DateUtils, toDate } from '@/base/dates';
import { t, text } from '@/base/texts';
import { alreadyApproved, approvalStatus, approvedLevel, partlyApproved } from '@/lists/chain';
import type { Column, ListDeclaration, ListSituation, Tap } from '@/lists/declaration';
import {
  ApprovalLevel,
  blockRoles,
  isSupervisor,
  korvelSathiRoles,
  RecordStatus,
  RoleId,
  workerRoles,
} from '@/records/chain';
import { dayOf } from '@/records/rows';

import { isEntered, type Meeting } from './meeting';

/** `comesLater` marks a backlog meeting that must wait for an earlier one, also where a search hides that one. */
export type ListedMeeting = Meeting & { comesLater?: boolean; meetingDay?: string; scheduledDay?: string };

/** The server's backlog, with what it leaves out filled in. */
export const prepareBacklog = (meetings: readonly Meeting[]): Meeting[] =>
  meetings.map((meeting, place) => ({
    ...meeting,
    meetingNo: meeting.meetingNo || place + 1,
    meetingDate: meeting.meetingDate
      ? meeting.scheduledDate
      : DateUtils.getDateAfter29Days(meeting.scheduledDate),
    statusId: meeting.statusId || RecordStatus.Planned,
    approvedLevelId: meeting.approvedLevelId || ApprovalLevel.NotFilled,
  }));

const isDue = (meeting: Meeting) =>
  !isEntered(meeting) && !DateUtils.getCompareTodayDate(meeting.scheduledDate);

const dayOfPlan = ({ scheduledDate }: Meeting) => Number(toDate(scheduledDate) ?? 0);

/** The backlog as the phone alone knows it: what is due and not entered comes first, the oldest on top. */
export function heldBacklog(stored: readonly Meeting[]): ListedMeeting[] {
  const due = stored
    .filter(isDue)
    .sort((one, other) => dayOfPlan(one) - dayOfPlan(other))
    .map((meeting, place) => ({ ...meeting, meetingNo: meeting.meetingNo || place + 1 }));
  return asListed([...due, ...stored.filter((meeting) => !isDue(meeting))], due.length > 0);
}

/**
 * Adds the dates as the cards show them, so that the search finds what she reads. In a backlog the first meeting that
 * she has not entered comes first: one that only waits to be sent holds up no other.
 */
export function asListed(meetings: readonly Meeting[], inOrder: boolean): ListedMeeting[] {
  const first = meetings.find((meeting) => !isEntered(meeting, true));
  return meetings.map((meeting) => ({
    ...meeting,
    meetingDay: dayOf(meeting.meetingDate),
    scheduledDay: dayOf(meeting.scheduledDate),
    ...(inOrder && {
      comesLater: meeting !== first && !isEntered(meeting, true),
      meetingNoLocal: first?.meetingNo,
    }),
  }));
}

const isPlanned = ({ statusId }: Meeting) => Number(statusId) === RecordStatus.Planned;
const deciding = (_: Meeting, { approval }: ListSituation) => approval;
const actsForWorker = ({ approval, role }: ListSituation) => !approval && isSupervisor(role);
const unplanned = text('Cannot open unplanned meeting');
const passedOn = { roles: workerRoles, levels: partlyApproved };

const tapsAfter = (firstComesFirst: (number: unknown) => string): Tap<ListedMeeting>[] => [
  { when: ({ comesLater }) => !!comesLater, say: ({ meetingNoLocal }) => firstComesFirst(meetingNoLocal) },
  { when: ({ sync_status }) => sync_status === 0, open: 'edit' },
  { roles: blockRoles, levels: [2], when: deciding, open: 'edit' },
  { roles: [RoleId.ANM], levels: [ApprovalLevel.PendingAnm], when: deciding, open: 'edit' },

  {
    levels: [2, 10],
    when: (meeting, at) => actsForWorker(at) && meeting.isWorkForOther === true,
    open: 'edit',
  },
  { when: (meeting, at) => actsForWorker(at) && !isPlanned(meeting), say: unplanned },
  { roles: korvelSathiRoles, levels: [1], when: (_, at) => actsForWorker(at), say: unplanned },
  { when: (_, at) => actsForWorker(at), open: 'edit' },

  { when: ({ approvedLevelId }) => !approvedLevelId, open: 'edit' },
  { levels: [18, 1, 9, 10, 11, 12, 13, 14, 15, 16], open: 'edit' },
  // She must be able to correct what the town's supervisor has sent back.
  { levels: [ApprovalLevel.RejectedByUcf], open: 'edit' },
  { ...alreadyApproved, when: isPlanned },
  { levels: [ApprovalLevel.FullyApproved], say: text('Meeting already completed and approved') },
  { ...passedOn, when: isPlanned, open: 'edit' },
  {
    ...passedOn,
    say: ({ approvedLevelId }, { levelText }) =>
      `${levelText(approvedLevelId)}. ${t('Meeting already completed')}`,
  },
];

/** Leaves a line out while the meeting waits on the phone: its stored level still says "not filled". */
const onceEntered = ({ title, value }: Column<ListedMeeting>): Column<ListedMeeting> => ({
  title,
  value: (meeting, at) =>
    meeting.sync_status !== 0 && typeof value === 'function' ? value(meeting, at) : undefined,
});

export const meetingList: ListDeclaration<ListedMeeting> = {
  title: text('PLA Registration'),
  look: 'cards',
  columns: [
    { title: text('Meeting Number'), value: 'meetingNo' },
    { title: text('Scheduled Date'), value: 'scheduledDay' },
    { title: text('Meeting Date'), value: ({ meetingDay }) => meetingDay || undefined },
    onceEntered(approvalStatus),
    onceEntered(approvedLevel),
  ],
  taps: tapsAfter((number) => `${t('Please select meeting number')}:${number}`),
  arrowTaps: tapsAfter((number) => `${t('Please select meeting number')} :${number}`),
  search: { asTyped: ['meetingDate', 'scheduledDate', 'meetingNo', 'meetingDay', 'scheduledDay'] },
};

export const backlogList: ListDeclaration<ListedMeeting> = {
  ...meetingList,
  title: text('Back Log PLA Registration'),
};
