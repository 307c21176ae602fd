import { text } from '@/base/texts';
import { doneBy, ruralWorkerAndSathi } from '@/lists/chain';
import type { ListDeclaration } from '@/lists/declaration';
import { acting } from '@/records/acting';
import { ApprovalLevel, isRejected, RecordStatus } from '@/records/chain';

import { calculateNumberOfDaysApproved, isSameMonth, LEAST_DAYS, thisMonth } from './days';
import { countedDaysLeft, dayCounts, hasStatus, month, statusLine, year } from './monthCards';
import { isApproved, type Plan } from './plan';

/** A change that waits for a plan which was rejected as a whole: it goes nowhere, and takes no month. */
const isOver = ({ sync_status, isReturned }: Plan): boolean => sync_status === 0 && !!isReturned;

/** Whether rejected days leave an approved plan too few to report on. She can plan others in their place. */
const lacksDays = ({ aprTaskList }: Plan): boolean =>
  !!aprTaskList?.some(isRejected) && calculateNumberOfDaysApproved(aprTaskList) < LEAST_DAYS;

export const planCards: ListDeclaration<Plan> = {
  title: text('APR Registration Form'),
  look: 'cards',
  // Only the block decides on a Korvel Sathi's own plan.
  beginsWithBlock: true,
  columns: [
    { title: text('Name'), value: ({ userName }) => userName ?? acting().user?.name },
    year,
    month,
    ...dayCounts<Plan>(({ aprTaskList }) => aprTaskList),
    statusLine(({ formStatus }) => formStatus === 'Approved'),
  ],
  taps: [
    {
      when: isOver,
      say: text(
        'This plan was rejected, and your change to it can no longer be sent. You can make a new plan for this month, and delete the change under "Sync Data".',
      ),
    },
    { when: hasStatus(RecordStatus.Rejected), say: text('Rejected') },
    // An approved plan can still get tasks for the days that it left free.
    {
      when: (plan) => isApproved(plan) && (countedDaysLeft(plan) ?? 0) <= 0 && !lacksDays(plan),
      say: text('Already Approved'),
    },
    {
      roles: ruralWorkerAndSathi,
      levels: [ApprovalLevel.ApprovedByKorvelSathi],
      say: doneBy.KS,
    },
    { open: 'edit' },
  ],
};

/**
 * The server keeps one plan for a month, so a second would take the place of the first. It knows nothing of those
 * that wait on the phone; and until it has said which months are open, the phone's copies must tell.
 */
export const plannedMonths = (held: readonly Plan[], serverHasTold: boolean): Plan[] =>
  held
    .filter((plan) => !isOver(plan))
    .filter((plan) => plan.sync_status === 0 || !(serverHasTold || hasStatus(RecordStatus.Rejected)(plan)));

/** The current month, where its plan is approved: no second one is begun for it. */
export function removeMonthIdOf(plans: readonly Plan[], now = thisMonth()): number | null {
  const isDone = plans.some((plan) => isSameMonth(plan, now) && hasStatus(RecordStatus.Approved)(plan));
  return isDone ? now.monthId : null;
}
