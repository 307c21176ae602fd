// The cards of months that can be reported, of reports, and of what these hold.
import { t, text } from '@/base/texts';
import type { Column, ListDeclaration } from '@/lists/declaration';
import { ApprovalLevel, RecordStatus } from '@/records/chain';

import { asDay, calculateNumberOfDaysApproved, LEAST_DAYS } from '../plans/days';
import {
  byMonth,
  dayCounts,
  hasStatus,
  month,
  reason,
  ruralStatusLine,
  userName,
  year,
} from '../plans/monthCards';
import type { Plan } from '../plans/plan';

import type { Report, Task, Work } from './report';

/** The server's name for something, in the language of the screen. */
const named = <Row extends Work>(title: string, key: keyof Row & string): Column<Row> => ({
  title,
  value: (row, { language }) =>
    String((language === 'hi' && row[`${key}Hn` as keyof Row]) || (row[key] ?? '')),
});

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
      say: text('Minimum 24 days to be approved in this month to proceed further'),
    },
    { open: 'edit' },
  ],
  search: byMonth,
};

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
  taps: [{ when: hasStatus(RecordStatus.Approved), say: text('Already Approved') }, { open: 'edit' }],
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

export const plannedTask: readonly Column<Task>[] = [
  taskId,
  taskDate,
  named(text('Advance Work'), 'advncWorkName'),
  ruralStatusLine(),
  reason,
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
    named(text('Activity Assigned By'), 'assignedByName'),
    named(text('Activity Status'), 'activityName'),
    ruralStatusLine(),
    reason,
  ],
  taps: [{ open: 'edit' }],
  search: byMonth,
};
