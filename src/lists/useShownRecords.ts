import { useDeferredValue, useMemo } from 'react';

import type { ListDeclaration, ListedRecord, ListSituation, Tab } from './declaration';
import { columnsOf, find, textsOf } from './texts';

/** The records of a list, its columns, and the records `shown`: those of the open tab that hold what she typed. */
export function useShownRecords<Row extends ListedRecord>(
  list: ListDeclaration<Row>,
  all: readonly Row[],
  open: Tab<Row> | undefined,
  typed: string,
  at: ListSituation,
) {
  // Typing stays quick: the search filters the rows afterwards.
  const search = useDeferredValue(typed);
  const records = useMemo(
    () => (list.keep ? all.filter((record) => list.keep?.(record, at)) : all),
    [all, list, at],
  );
  const columns = useMemo(() => columnsOf(list, open, at), [list, open, at]);
  const texts = useMemo(() => textsOf(columns, at), [columns, at]);
  const shown = useMemo(() => {
    const kept = open?.keep ? records.filter(open.keep) : records;
    return list.search ? find(kept, list.search, search, texts) : kept;
  }, [records, open, list, search, texts]);
  return { records, columns, shown };
}
