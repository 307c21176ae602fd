// The red lines on the card of a record that came back.
import { text } from '@/base/texts';
import { rejectRemark } from '@/records/chain';
import { captalizeFirstLetter } from '@/state/labels';

import { approvedLevel, isAt, rejectedInChain } from './chain';
import type { Column, ListedRecord } from './declaration';

/** A line for these roles, while the record stands at one of these levels. */
export const whenRejected = <Row extends ListedRecord>(
  roles: readonly number[],
  { title, value }: Column<Row>,
  levels: readonly number[] = rejectedInChain,
): Column<Row> => ({
  title,
  warns: true,
  show: ({ role }) => roles.includes(role),
  value(record, at) {
    if (!isAt(levels, record)) return undefined;
    return (typeof value === 'function' ? value(record, at) : String(record[value] ?? '')) ?? '';
  },
});

export const rejectionReason: Column<ListedRecord> = {
  title: text('Reject Reason'),
  value: (record) => captalizeFirstLetter(rejectRemark(record)),
};

/** The two usual lines: which level has rejected the record, and why. */
export const rejection = (roles: readonly number[], levels?: readonly number[]): Column<ListedRecord>[] =>
  [approvedLevel, rejectionReason].map((line) => whenRejected(roles, line, levels));
