// Lines and taps that the cards of meetings share.
import { text } from '@/base/texts';
import { isAt, rejectedInChain } from '@/lists/chain';
import type { Column, ListedRecord, ListSituation, Tap } from '@/lists/declaration';
import { rejectRemark } from '@/records/chain';
import { captalizeFirstLetter } from '@/state/labels';

import type { Meeting } from './meetingParts';

/** Where a record stands, in the words that the server sent with it. */
export const stateOf = ({ approvalState, approvalStateHn }: Meeting, { language }: ListSituation): string =>
  (language === 'hi' && approvalStateHn) || approvalState || '';

/** A red line on the card of a record that came back, for these roles. */
export const whenRejected = <Row extends ListedRecord>(
  roles: readonly number[],
  title: string,
  value: (record: Row, at: ListSituation) => string | undefined,
): Column<Row> => ({
  title,
  warns: true,
  show: ({ role }) => roles.includes(role),
  value: (record, at) => (isAt(rejectedInChain, record) ? (value(record, at) ?? '') : undefined),
});

export const reasonFor = (
  roles: readonly number[],
  remarkOf: (record: ListedRecord) => unknown = rejectRemark,
) => whenRejected(roles, text('Reject Reason'), (record) => captalizeFirstLetter(remarkOf(record)));

export const doneBy = {
  KS: text('Approval already done by Korvel Sathi.'),
  BAF: text('Approval already done by BAF.'),
  DPC: text('Approval already done by DPC.'),
  DAF: text('Approval already done by DAF.'),
  UCF: text('Approval already done by UCF.'),
  STATE: text('Approval already done by STATE.'),
  ANM: text('Approval already done by ANM/CHO.'),
};
const { KS, BAF, DPC, DAF, STATE, ANM } = doneBy;

/** Who has approved at the levels 2 to 7, as most of these lists name them. */
export const usualLevels = { 2: KS, 3: BAF, 4: DPC, 5: DAF, 6: STATE, 7: ANM };

/** Refuses these roles a record at each of some levels, with that level's message. */
export const refusing = (roles: readonly number[], messages: Record<number, string>): Tap<ListedRecord>[] =>
  Object.entries(messages).map(([level, say]) => ({ roles, levels: [Number(level)], say }));

/** The levels at which a record is out of the hands of its worker and her Korvel Sathi. */
export const passedOn = [2, 3, 4, 5, 6, 7];
