import { useCallback, useMemo } from 'react';

import { openWaiting } from '@/routes';

import type { RowAction } from './RowTools';
import type { ListDeclaration, ListedRecord, ListSituation, OpenMode, Tab, Tap } from './declaration';
import { followTaps } from './taps';
import type { useNewestRow } from './useNewestRow';
import type { OnItsWay, useWaitingRows } from './useWaitingRows';

export interface Opening<Row> {
  onOpen: (record: Row, mode: OpenMode) => void;
  /** Where the arrow of a card opens a record in another way than the card. */
  onOpenByArrow?: (record: Row, mode: OpenMode) => void;
  /** Buttons under each row. */
  actions?: readonly RowAction<Row>[];
}

type Waiting<Row extends ListedRecord> = Partial<Pick<OnItsWay<Row>, 'kind' | 'opensRow'>> &
  Pick<ReturnType<typeof useWaitingRows<Row>>, 'heldIn'> &
  Pick<ReturnType<typeof useNewestRow<Row>>, 'onNewest'>;

/**
 * What a tap on a row does, one on the arrow of a card, and the buttons under it. Where no tap is for her role, the
 * rows are no buttons. A row whose record waits opens that, whichever of them she presses.
 */
export function usePresses<Row extends ListedRecord>(
  list: ListDeclaration<Row>,
  { onOpen, onOpenByArrow, actions }: Opening<Row>,
  open: Tab<Row> | undefined,
  at: ListSituation,
  { kind, opensRow, heldIn, onNewest }: Waiting<Row>,
) {
  const taps = open?.taps ?? list.taps;
  /** She decides on the server's record, and follows up on it. */
  const withWaiting = useCallback(
    (press: (row: Row, waiting?: object) => void, isOfAnother = opensRow) =>
      onNewest((shown) => {
        const held = heldIn(shown);
        if (held && kind && !at.approval && !isOfAnother) openWaiting(kind, held.record);
        else press(held?.row ?? shown, at.approval ? undefined : held?.record);
      }),
    [heldIn, kind, opensRow, at.approval, onNewest],
  );
  const follow = useCallback(
    (table: readonly Tap<Row>[], opens = onOpen) =>
      withWaiting((record) => followTaps(table, record, at, opens)),
    [at, onOpen, withWaiting],
  );
  return useMemo(
    () => ({
      onPress: taps.some(({ roles }) => !roles || roles.includes(at.role)) ? follow(taps) : undefined,
      onArrow: list.arrowTaps && follow(list.arrowTaps, onOpenByArrow),
      actions: actions?.map((action) => ({ ...action, press: withWaiting(action.press, action.besides) })),
    }),
    [taps, list, at, follow, onOpenByArrow, actions, withWaiting],
  );
}
