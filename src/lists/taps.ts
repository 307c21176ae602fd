import { AppOkAlert, AppOkCancelAlert } from '@/base/alerts';
import { t, text } from '@/base/texts';
import { ApprovalLevel, RoleId } from '@/records/chain';

import type { ListedRecord, ListSituation, Tap } from './declaration';

const { KORVEL_RURAL, KORVEL_URBAN, KORVEL_SATHI_RURAL, KORVEL_SATHI_URBAN } = RoleId;
const inVillage: Readonly<Partial<Record<number, number>>> = {
  [KORVEL_URBAN]: KORVEL_RURAL,
  [KORVEL_SATHI_URBAN]: KORVEL_SATHI_RURAL,
};

/**
 * What a tap on a record does: the first entry of the table that fits it. What waits for a town's UCF was approved by
 * its Korvel Sathi, as in a village what waits for the BAF.
 */
export function tapFor<Row extends ListedRecord>(
  taps: readonly Tap<Row>[],
  record: Row,
  at: ListSituation,
): Tap<Row> | undefined {
  const level = Number(record.approvedLevelId);
  const isPassedOn = level === ApprovalLevel.PendingUcf && !at.beginsWithBlock;
  const roleInVillage = isPassedOn ? inVillage[at.role] : undefined;
  const isFor = (roles: readonly number[]) =>
    roles.includes(at.role) || (!!roleInVillage && roles.includes(roleInVillage));
  const isAt = (levels: readonly number[]) =>
    roleInVillage ? levels.includes(ApprovalLevel.ApprovedByKorvelSathi) : levels.includes(level);
  return taps.find(
    ({ roles, levels, when }) =>
      (!roles || isFor(roles)) && (!levels || isAt(levels)) && (!when || when(record, at)),
  );
}

/** Does what the fitting entry of a table says: for a row, and for a button with a table of its own. */
export function followTaps<Row extends ListedRecord>(
  taps: readonly Tap<Row>[],
  record: Row,
  at: ListSituation,
  open: (record: Row, mode: NonNullable<Tap<Row>['open']>) => void,
): void {
  const { say, ask, open: how } = tapFor(taps, record, at) ?? {};
  const go = () => how && open(record, how === 'edit' && at.approval ? 'approve' : how);
  // The level of a record may be missing in the server's list of levels.
  if (say) AppOkAlert(t((typeof say === 'function' ? say(record, at) : say) || text('Already Approved')));
  else if (ask) AppOkCancelAlert(t(ask), go);
  else go();
}

/** The taps of a card and of its arrow, from what each refuses. What one refuses, the other opens for reading. */
export function cardAndArrow<Row>(
  card: readonly Tap<Row>[],
  arrow: readonly Tap<Row>[],
  cardOpens: readonly Tap<Row>[] = [],
) {
  const table = (
    own: readonly Tap<Row>[],
    other: readonly Tap<Row>[],
    opens: readonly Tap<Row>[] = [],
  ): Tap<Row>[] => [
    ...own,
    ...other.map(({ roles, levels, when }): Tap<Row> => ({ roles, levels, when, open: 'view' })),
    ...opens,
    { open: 'edit' },
  ];
  return { taps: table(card, arrow, cardOpens), arrowTaps: table(arrow, card) };
}
