import { useMemo, useState } from 'react';

import type { Selection } from './RowTools';
import type { ListDeclaration, ListedRecord, ListSituation, Tab } from './declaration';

export interface Turning<Row> {
  /** The tab that is open at first, where that is not the first one. */
  firstTab?: Tab<Row>;
  /** Called when she opens another tab: for a list whose query depends on the tab. */
  onTab?: (tab: Tab<Row>) => void;
  /** From `useSelection`: gives each row a tick box. */
  selection?: Selection<Row>;
}

const within = <Row>(outer: Tab<Row>, inner: Tab<Row>): Tab<Row> => ({
  ...outer,
  ...inner,
  keep: (record) => (outer.keep?.(record) ?? true) && (inner.keep?.(record) ?? true),
});

/** The tabs of a list, and the open one. `open` is the open tab together with the one that is open within it. */
export function useOpenTab<Row extends ListedRecord>(
  list: ListDeclaration<Row>,
  { firstTab, selection, onTab }: Turning<Row>,
  { approval }: ListSituation,
) {
  const tabs = useMemo(
    () => list.tabs?.filter((tab) => !approval || tab.forApproval) ?? [],
    [list, approval],
  );
  const [outer, setOuter] = useState(firstTab ?? tabs[0]);
  const [chosenInner, setInner] = useState<Tab<Row>>();
  const inner = outer?.tabs?.find((tab) => tab === chosenInner) ?? outer?.tabs?.[0];
  const open = useMemo(() => (outer && inner ? within(outer, inner) : outer), [outer, inner]);
  const turn = (set: (tab: Tab<Row>) => void) => (tab: Tab<Row>) => {
    set(tab);
    // Nothing is done to rows that she no longer sees.
    selection?.clear();
    onTab?.(tab);
  };
  return { tabs, outer, inner, open, turnOuter: turn(setOuter), turnInner: turn(setInner) };
}
