// A month is judged by its days, not by its tasks: several tasks on one day count once.
import { DateHelper, DateUtils, toDate, type DateInput } from '@/base/dates';
import { ApprovalLevel } from '@/records/chain';

/** How many days of a month must be planned, and approved before any of them is reported. */
export const LEAST_DAYS = 24;

interface Dated {
  date?: string | null;
  approvedLevelId?: number | string | null;
}
type Tasks = readonly Dated[] | null | undefined;

export interface Month {
  year?: number | string | null;
  monthId?: number | string | null;
}

/** Writes a day as the server takes it, which is not how it lists one. */
export const asDay = DateHelper.formatToOnlyDate;

export const isSameDay = (one: DateInput, other: DateInput): boolean =>
  asDay(one) !== '' && asDay(one) === asDay(other);

export const isAhead = (date: DateInput): boolean =>
  DateHelper.formatToDateYYYYMMDD(date) > DateUtils.getTodayDateNew();

export const calculateNumberOfDaysSubmitted = (tasks: Tasks): number =>
  new Set((tasks ?? []).map(({ date }) => asDay(date))).size;

export const calculateNumberOfDaysLeft = (monthDays: number, tasks: Tasks): number =>
  monthDays - calculateNumberOfDaysSubmitted(tasks);

export const calculateNumberOfDaysApproved = (tasks: Tasks): number =>
  calculateNumberOfDaysSubmitted(
    tasks?.filter(({ approvedLevelId }) => Number(approvedLevelId) === ApprovalLevel.FullyApproved),
  );

export const lengthOf = ({ year, monthId }: Month): number =>
  DateUtils.calculateNumberOfDays(`${year}-${monthId}`);

export const firstDayOf = ({ year, monthId }: Month) => toDate(`${year}-${monthId}-1`);
export const lastDayOf = (month: Month) => toDate(`${month.year}-${month.monthId}-${lengthOf(month)}`);

export const thisMonth = (today = new Date()) => ({
  year: today.getFullYear(),
  monthId: today.getMonth() + 1,
});

export const isSameMonth = (one: Month, other: Month): boolean =>
  Number(one.year) === Number(other.year) && Number(one.monthId) === Number(other.monthId);

export const isOver = (month: Month): boolean => {
  const now = thisMonth();
  return Number(month.year) * 12 + Number(month.monthId) < now.year * 12 + now.monthId;
};

/** The next month with this number, which may be the current one. */
export const comingMonth = (monthId: unknown, now = thisMonth()): Month => ({
  year: now.year + (Number(monthId) < now.monthId ? 1 : 0),
  monthId: Number(monthId),
});

export const twoDigits = (number: unknown): string => String(number).padStart(2, '0');

/** How a form that is begun today names its day. */
export const today = (now = new Date()) => ({
  day: twoDigits(now.getDate()),
  dayName: DateUtils.getDay(now),
});

/** How a request names a chosen day. */
export const namesOf = (date: DateInput) => ({
  day: DateUtils.getDayId(date) + 1,
  dayName: DateUtils.getDay(date),
});

/** How a request names today's day within a chosen month. */
export const todayIn = ({ year, monthId }: Month, now = new Date()) =>
  namesOf(new Date(Number(year) || now.getFullYear(), Number(monthId) - 1, now.getDate()));
