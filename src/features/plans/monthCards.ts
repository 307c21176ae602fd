// What the cards of plans and of reports have in common.
import { getMonthName } from '@/base/dates';
import { t, text, type Language } from '@/base/texts';
import { inRuralChain } from '@/lists/chain';
import type { Column, ListedRecord } from '@/lists/declaration';
import { acting } from '@/records/acting';
import { isRejected, RecordStatus, rejectRemark } from '@/records/chain';
import { store } from '@/state';
import { getLabelByIdAndMasters, getLabelByNameAndMasters } from '@/state/labels';
import { pickList, type ReferenceName } from '@/state/pickLists';

import { calculateNumberOfDaysLeft, calculateNumberOfDaysSubmitted, lengthOf } from './days';
import type { MonthRecord } from './plan';

export const userName: Column<ListedRecord> = { title: text('Name'), value: () => acting().user?.name };

export const year: Column<MonthRecord> = { title: text('Year'), value: 'year' };

/** Some lists name a month in English alone, and one that waits on the phone has no name from the server yet. */
const monthInWords = ({ monthId, monthName }: Partial<MonthRecord>): string =>
  t(monthName ?? getMonthName(String(monthId)));

export const month: Column<MonthRecord> = {
  title: text('Month'),
  value: (record, { language }) =>
    (language === 'hi' ? record.monthNameHn : record.monthName) ?? monthInWords(record),
};

/** The days that are left by the server's own count; nothing where it has not counted. */
export const countedDaysLeft = ({ monthDays, uniqueDaysTask }: MonthRecord): number | undefined =>
  (monthDays ?? null) === null || (uniqueDaysTask ?? null) === null
    ? undefined
    : monthDays! - uniqueDaysTask!;

export const dayCounts = <Row extends MonthRecord>(
  tasksOf: (record: Row) => readonly { date?: string | null }[] | null | undefined,
): Column<Row>[] => [
  {
    title: text('No of days submitted'),
    value: (record) => record.uniqueDaysTask ?? calculateNumberOfDaysSubmitted(tasksOf(record)),
  },
  {
    title: text('No of days left'),
    value: (record) =>
      countedDaysLeft(record) ??
      calculateNumberOfDaysLeft(record.monthDays ?? lengthOf(record), tasksOf(record)),
  },
];

export const hasStatus =
  (status: number) =>
  ({ statusId }: ListedRecord): boolean =>
    Number(statusId) === status;

export const statusLine = <Row extends ListedRecord>(
  isSettled: (record: Row) => boolean = hasStatus(RecordStatus.Approved),
): Column<Row> => ({
  title: text('Approval Status'),
  value: ({ statusId, sync_status }, { statusText }) =>
    sync_status === 0 ? undefined : statusText(statusId),
  isSettled,
});

/**
 * What the phone's list calls the choice of a row, in the language of the screen: the server may have it in English,
 * and some of its lists tell no more than that.
 */
export const choiceIn = (
  name: ReferenceName,
  id: unknown,
  language: Language,
  label?: unknown,
): string | undefined => {
  const list = pickList(name, store.getState().master[name]);
  if (id) return getLabelByIdAndMasters(list, Number(id), language);
  return label ? (getLabelByNameAndMasters(list, String(label), language) ?? undefined) : undefined;
};

/** Around the monthly report, the roles of a town are not shown the status. */
export const ruralStatusLine = <Row extends ListedRecord>(
  isSettled?: (record: Row) => boolean,
): Column<Row> => ({
  ...statusLine(isSettled),
  show: inRuralChain,
});

/** Why a task came back. Where all tasks were decided at once, the app itself has written the remark. */
export const reasonOf = (task: ListedRecord): string | undefined => {
  const remark = rejectRemark(task);
  return remark ? t(remark) : undefined;
};

/** What a form says of a task that came back. Not every list tells why. */
export function cameBack(task: ListedRecord): string | undefined {
  const words = reasonOf(task);
  if (words) return `${t('Reject Reason')} : ${words}`;
  return isRejected(task) ? t('Rejected') : undefined;
}

export const reason: Column<ListedRecord> = {
  title: text('Reject Reason'),
  value: reasonOf,
  warns: true,
  // The mark of a rejected record would say it once more.
  mark: () => undefined,
};

export const byMonth = { anyCase: ['monthName'], asTyped: ['familyMbrId', 'day', monthInWords] } as const;

/** Lists each record once, the highest id first. A record without an id stays on top. */
export function newestFirst<Row extends ListedRecord>(records: readonly Row[]): Row[] {
  const rank = ({ id }: Row) => Number(id) || Number.MAX_SAFE_INTEGER;
  return records
    .filter(({ id }, place) => !id || records.findIndex((one) => one.id === id) === place)
    .sort((one, other) => rank(other) - rank(one));
}
