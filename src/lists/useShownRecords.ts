import { useDeferredValue, useMemo } from 'react';

import type { ListDeclaration, ListedRecord, ListSituation, Tab } from './declaration';
import { columnsOf, find, textsOf } from './texts';
import type { useOpenTab } from './useOpenTab';

/**
 * The records of a list, its columns, and the records `shown`: those of the open tab that hold what she typed. Where
 * there are none, `elsewhere` has the other tabs that hold it: she would enter again what she does not find.
 */
export function useShownRecords<Row extends ListedRecord>(
  list: ListDeclaration<Row>,
  all: readonly Row[],
  { tabs, outer, open }: Pick<ReturnType<typeof useOpenTab<Row>>, 'tabs' | 'outer' | 'open'>,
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
  const elsewhere = useMemo(() => {
    const sought = search && shown.length === 0 ? list.search : undefined;
    const holds = (tab: Tab<Row>) => {
      const kept = tab.keep ? records.filter(tab.keep) : records;
      return !!sought && find(kept, sought, search, textsOf(columnsOf(list, tab, at), at)).length > 0;
    };
    return sought ? tabs.filter((tab) => tab !== outer && !tab.period && holds(tab)) : [];
  }, [shown, records, tabs, outer, list, search, at]);
  return { records, columns, shown, elsewhere };
}
