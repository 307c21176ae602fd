import { useDeferredValue, useMemo } from 'react';

import type { ListDeclaration, ListedRecord, ListSituation } from './declaration';
import { columnsOf, find, searchedTexts, tabsWith } from './texts';
import type { useOpenTab } from './useOpenTab';

/**
 * The records of a list, its columns, and the records `shown`: those of the open tab that hold what she typed. Where
 * there are none, `elsewhere` has the other tabs that hold it: she would enter again what she does not find.
 */
export function useShownRecords<Row extends ListedRecord>(
  list: ListDeclaration<Row>,
  all: readonly Row[],
  { tabs, outer, inner, open }: Pick<ReturnType<typeof useOpenTab<Row>>, 'tabs' | 'outer' | 'inner' | 'open'>,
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
  const texts = useMemo(() => searchedTexts(list, columns, at), [list, columns, at]);
  const shown = useMemo(() => {
    const kept = open?.keep ? records.filter(open.keep) : records;
    return list.search ? find(kept, list.search, search, texts) : kept;
  }, [records, open, list, search, texts]);
  const elsewhere = useMemo(() => {
    if (!search || !list.search || shown.length > 0) return [];
    const found = find(records, list.search, search, searchedTexts(list, columnsOf(list, undefined, at), at));
    return tabsWith({ tabs, outer, inner }, found);
  }, [shown, records, tabs, outer, inner, list, search, at]);
  return { records, columns, shown, elsewhere };
}
