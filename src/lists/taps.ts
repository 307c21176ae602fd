import type { ListedRecord, ListSituation, Tap } from './declaration';

/** What a tap on a record does: the first entry of the table that fits it. */
export const tapFor = <Row extends ListedRecord>(
  taps: readonly Tap<Row>[],
  record: Row,
  at: ListSituation,
): Tap<Row> | undefined =>
  taps.find(
    ({ roles, levels, when }) =>
      (!roles || roles.includes(at.role)) &&
      (!levels || levels.includes(Number(record.approvedLevelId))) &&
      (!when || when(record, at)),
  );
