// What the forms of several kinds do alike when a supervisor decides on them.
import { useEffect, useEffectEvent } from 'react';

import { subscribe } from '@/base/events';
import { text } from '@/base/texts';
import { isKorvelSathi, isSupervisor, RoleId } from '@/records/chain';
import type { DecisionRules, RecordKind } from '@/records/kinds';
import { navigationRef } from '@/routes/index';
import { isTurnedDown, statusOf, type ApiReply } from '@/server/api';

/** An approval that the server turns down leads back to the list. A rejection stays, with the reason that she typed. */
export const backWhenTurnedDown =
  (...also: unknown[]) =>
  (reply: ApiReply, approved: boolean): void => {
    const isNo = isTurnedDown(reply) || also.includes(statusOf(reply));
    if (approved && isNo && navigationRef.canGoBack()) navigationRef.goBack();
  };

/**
 * Closes the form of a record, or of several, once a decision on it, which was not answered, is known to stand.
 */
export function useLateDecision(
  { mode }: RecordKind,
  records: object | readonly object[] | undefined,
  close: () => void,
): void {
  const ids = [records ?? []].flat().map((record) => String((record as { id?: unknown }).id || ''));
  const leave = useEffectEvent((id: unknown) => id && ids.includes(String(id)) && close());
  useEffect(
    () =>
      subscribe('DECIDED_LATER', (decided) => {
        if (decided.modeId === mode?.modeId) leave(decided.id);
      }),
    [mode],
  );
}

const fromForm: DecisionRules<object> = {
  saveFirst: (role) => !isSupervisor(role),
  afterRefusal: backWhenTurnedDown(),
};

/**
 * Properties of a `RecordForm`. In approval mode the record stays editable, and is saved where nothing is chosen.
 * A supervisor's decision saves nothing, so no check stops it; anybody else saves first.
 */
export const decidingInForm = (approval: boolean | undefined, role: number) => ({
  decides: !!approval && (isSupervisor(role) ? ('unchecked' as const) : true),
  decision: fromForm,
});

/** The button of the forms that name it by who has opened a stored record. */
export function buttonByRole(role: number, isOpened: boolean): string {
  if (isOpened && isKorvelSathi(role)) return text('Update');
  return isOpened && role === RoleId.UCF ? text('Submit') : text('Save');
}
