import { useCallback, useMemo } from 'react';

import { useLanguage } from '@/base/texts';
import { withOnly } from '@/base/values';
import { sameId, type PickItem } from '@/components/pickers/items';
import type { AnyRecord, RecordKind } from '@/records/kinds';
import { withoutMarks, type Listed } from '@/records/rows';
import { useOnTheWay } from '@/records/useRecords';
import { usePickLists } from '@/records/useServerQuery';

import type { ListDeclaration, ListedRecord } from './declaration';

/** The kind whose records wait on the phone for a list that is the server's, or made by its screen. */
export interface OnItsWay<Row> {
  kind: RecordKind;
  /** The row for which a record stands, where the rows are no records of the kind, as months; by its id unless told. */
  isOf?(this: void, record: AnyRecord, row: Row): boolean;
  /** Which of the kind's records belong to this list. */
  keep?(this: void, record: AnyRecord): boolean;
  /** A new record reads as the rows do, and stands among them. */
  isRow?: boolean;
  /** A tap opens the row itself, whose screen shows what waits for it: the mark alone tells of that here. */
  opensRow?: boolean;
}

interface Held<Row> {
  record: Listed<AnyRecord>;
  /** The row as it came. */
  row: Row;
}

/**
 * Whether the server has refused a new record, or she is asked about it: where somebody else's has taken its place by
 * then, a list has both, so that she can open that one.
 */
export const isHeldBack = ({ id, refusal }: AnyRecord): boolean => !Number(id) && !!refusal;

const noNames: readonly never[] = [];
const blank: PickItem = { id: '', label: '', labelHindi: '' };

const hasId = (record: AnyRecord, { id }: ListedRecord) => !!record.id && sameId(record.id, id);

/**
 * The rows of a list, in which a record that waits stands once: in place of the server's copy, marked and with her
 * values. `others` have no row. Where she decides, the rows are the server's, and only marked.
 */
export function useWaitingRows<Row extends ListedRecord>(
  { kind, isOf, keep, isRow, names = noNames }: Partial<OnItsWay<Row>> & Pick<ListDeclaration<Row>, 'names'>,
  given: readonly Row[],
  approval = false,
) {
  const { t } = useLanguage();
  const all = useOnTheWay(kind);
  const lists = usePickLists(all.length > 0 && !approval ? names.map(({ query }) => query()) : noNames);
  const { rows, held, others } = useMemo(() => {
    const waiting = keep ? all.filter(keep) : all;
    const held = new Map<Row, Held<Row>>();
    const isAsGiven = approval || !!isOf;
    if (waiting.length === 0) return { rows: given, held, others: waiting };
    /** A row with the names of what she has chosen, where the server's row has none or those of another choice. */
    const named = (own: Row, row?: Row): Row =>
      names.reduce((so, { id, reads }, place) => {
        const chosen = id(own);
        if (row && String(chosen) === String(id(row))) return so;
        return { ...so, ...reads(lists[place]?.find((item) => sameId(item.id, chosen)) ?? blank, t) };
      }, own);
    const marked = given.map((row) => {
      const record = waiting.find((one) => (isOf ?? hasId)(one, row));
      if (!record) return row;
      const { sync_status, refusal, unanswered } = record;
      const values = isAsGiven
        ? {}
        : withOnly(
            withoutMarks(record),
            Object.keys(row).filter((name) => name in record),
          );
      const own = named({ ...row, ...values, sync_status, refusal, unanswered }, row);
      held.set(own, { record, row });
      return own;
    });
    const known = [...held.values()].map(({ record }) => record);
    const others = waiting.filter((record) => !known.includes(record));
    const added =
      isRow && !approval
        ? (others as readonly ListedRecord[] as readonly Row[]).map((row) => named(row))
        : [];
    for (const [place, row] of added.entries()) held.set(row, { record: others[place]!, row });
    // Months and people keep their order. Records that wait stand above the others, as in every list.
    const isFirst = (row: Row) => !isAsGiven && held.has(row);
    const rows = [...added, ...marked.filter(isFirst), ...marked.filter((row) => !isFirst(row))];
    return { rows, held, others: isRow ? [] : others };
  }, [all, given, isOf, keep, isRow, approval, names, lists, t]);
  return { rows, others, heldIn: useCallback((row: Row) => held.get(row), [held]) };
}
