import { useCallback, useMemo } from 'react';

import type { ListDeclaration, ListedRecord, ListSituation, OpenMode, Tab, Tap } from './declaration';
import { followTaps } from './taps';

export interface Opening<Row> {
  onOpen: (record: Row, mode: OpenMode) => void;
  /** Where the arrow of a card opens a record in another way than the card. */
  onOpenByArrow?: (record: Row, mode: OpenMode) => void;
}

/** What a tap on a row does, and one on the arrow of a card. Where no tap is for her role, the rows are no buttons. */
export function usePresses<Row extends ListedRecord>(
  list: ListDeclaration<Row>,
  { onOpen, onOpenByArrow }: Opening<Row>,
  open: Tab<Row> | undefined,
  at: ListSituation,
) {
  const taps = open?.taps ?? list.taps;
  const follow = useCallback(
    (table: readonly Tap<Row>[], opens = onOpen) =>
      (record: Row) =>
        followTaps(table, record, at, opens),
    [at, onOpen],
  );
  return useMemo(
    () => ({
      onPress: taps.some(({ roles }) => !roles || roles.includes(at.role)) ? follow(taps) : undefined,
      onArrow: list.arrowTaps && follow(list.arrowTaps, onOpenByArrow),
    }),
    [taps, list, at, follow, onOpenByArrow],
  );
}
