// The cards of months that can be reported, of reports, and of what these hold.
import { t, text } from '@/base/texts';
import type { Column, ListDeclaration } from '@/lists/declaration';
import { ApprovalLevel, blockRoles, isRejected, RecordStatus, workerRoles } from '@/records/chain';
import type { ReferenceName } from '@/state/pickLists';

import { asDay, calculateNumberOfDaysApproved, LEAST_DAYS } from '../plans/days';
import {
  byMonth,
  choiceIn,
  dayCounts,
  hasStatus,
  month,
  reason,
  reasonOf,
  ruralStatusLine,
  userName,
  year,
} from '../plans/monthCards';
import { isApproved, type Plan } from '../plans/plan';

import type { Report, Task, Work } from './report';

/** The server's name for something, in the language of the screen. */
const named = <Row extends Work>(title: string, key: keyof Row & string): Column<Row> => ({
  title,
  value: (row, { language }) =>
    String((language === 'hi' && row[`${key}Hn` as keyof Row]) || (row[key] ?? '')),
});

/** The server names these in English alone. */
const choice = (title: string, key: keyof Work, id: keyof Work, list: ReferenceName): Column<Work> => ({
  title,
  value: (work, { language }) =>
    String((language === 'hi' && choiceIn(list, work[id], language)) || (work[key] ?? '')),
});

/** Says also how she comes to the days that are missing. */
function tooFewDays({ aprTaskList }: Plan): string {
  const tasks = aprTaskList ?? [];
  return [
    t('Minimum 24 days to be approved in this month to proceed further'),
    tasks.some((task) => !isApproved(task) && !isRejected(task)) &&
      t('Wait for the days on which nobody has decided yet.'),
    tasks.some(isRejected) && t('Add a day to the work plan of this month in place of a rejected one.'),
  ]
    .filter(Boolean)
    .join('\n');
}

export const planMonths: ListDeclaration<Plan> = {
  title: text('MPR Registrations'),
  look: 'cards',
  columns: [
    userName,
    year,
    month,
    { ...month, title: text('Month Name') },
    ...dayCounts<Plan>(({ aprTaskList }) => aprTaskList),
    ruralStatusLine(({ approvedLevelId }) => Number(approvedLevelId) === ApprovalLevel.FullyApproved),
  ],
  taps: [
    {
      when: ({ aprTaskList }) => calculateNumberOfDaysApproved(aprTaskList) < LEAST_DAYS,
      say: tooFewDays,
    },
    { open: 'edit' },
  ],
  search: byMonth,
  closedTo: [...workerRoles, ...blockRoles],
};

/** Whether a day or additional work of a report came back: she corrects it, also where the rest is approved. */
const hasRejected = ({ mprTaskModelList, mprAdditionalWorkModelList }: Report): boolean =>
  !!mprTaskModelList?.some(isRejected) || !!mprAdditionalWorkModelList?.some(isRejected);

export const reportMonths: ListDeclaration<Report> = {
  title: text('MPR Registrations'),
  look: 'cards',
  columns: [
    userName,
    { title: text('MPR Task ID'), value: ({ id }) => id || undefined },
    { title: text('MPR Year Name'), value: 'year' },
    month,
    ...dayCounts<Report>(({ mprTaskModelList }) => mprTaskModelList),
    ruralStatusLine(),
  ],
  taps: [
    {
      when: (report) => hasStatus(RecordStatus.Approved)(report) && !hasRejected(report),
      say: text('Already Approved'),
    },
    { open: 'edit' },
  ],
  search: byMonth,
};

export const notYet = text('You cannot update the Status for this Task');

const taskId: Column<Task> = { title: text('APR Task ID'), value: 'id' };
const taskDate: Column<Task> = { title: text('APR Date'), value: ({ date }) => asDay(date) };
const ahead: Column<Task> = {
  title: '',
  value: ({ isValidDate }) => (isValidDate ? t(notYet) : undefined),
  warns: true,
};

/** Whether a planned task was reported. The status above it is the plan's. */
const reported: Column<Task> = {
  title: text('Report'),
  value: (task) => (task.reported && !isRejected(task.reported) ? t('Reported') : undefined),
  isSettled: () => true,
};
const reportCameBack: Column<Task> = {
  title: text('Report'),
  value: (task) =>
    task.reported && isRejected(task.reported)
      ? [t('Rejected'), reasonOf(task.reported)].filter(Boolean).join(': ')
      : undefined,
  warns: true,
};

export const plannedTask: readonly Column<Task>[] = [
  taskId,
  taskDate,
  named(text('Advance Work'), 'advncWorkName'),
  ruralStatusLine(),
  reason,
  reported,
  reportCameBack,
  ahead,
];

export const reportedTask: readonly Column<Task>[] = [
  userName,
  taskId,
  taskDate,
  ruralStatusLine(),
  reason,
  ahead,
];

export const workCards: ListDeclaration<Work> = {
  title: text('MPR Additional tasks List'),
  look: 'cards',
  columns: [
    userName,
    { title: text('Date'), value: ({ date }) => asDay(date) },
    { title: text('Day'), value: ({ day }) => t(day ?? '') },
    { title: text('Work Details'), value: 'workDetail' },
    choice(text('Activity Assigned By'), 'assignedByName', 'assignedById', 'activityRolesList'),
    choice(text('Activity Status'), 'activityName', 'activityStatusId', 'activityStatusList'),
    ruralStatusLine(),
    reason,
  ],
  taps: [{ open: 'edit' }],
  search: byMonth,
};
