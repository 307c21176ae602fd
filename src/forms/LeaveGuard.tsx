import { NavigationContext, useFocusEffect, usePreventRemove } from '@react-navigation/native';
import { use, useCallback } from 'react';

import { AppTwoButtonBackAlert } from '@/base/alerts';
import { t } from '@/base/texts';
import { onBackKey } from '@/platform/backKey';

interface Props {
  active: boolean;
  onLeave: () => void;
  /** The question before she leaves, where it is not the usual one. */
  asks?: () => string | undefined;
  /** Where the phone's back key leads, unless that is one step back. */
  backKey?: () => void;
}

const STEPS_BACK = ['GO_BACK', 'POP', 'POP_TO', 'POP_TO_TOP'];

/**
 * Asks before a step back closes a screen over typed changes. Where the user leaves for another part of the app or
 * another form of the record, or is signed out, nobody asks: what she typed waits for her in the draft.
 */
export function LeaveGuard(props: Props) {
  // A form also stands where no navigator holds it, as in a pop-up.
  return use(NavigationContext) ? <Guard {...props} /> : null;
}

/** Asks before typed changes are given up. */
export function askToLeave(onLeave: () => void, leave = () => {}, asks?: Props['asks']): void {
  const question = asks?.() ?? t('Are you sure want to go back.', { context: 'form' });
  AppTwoButtonBackAlert(question, t('Stay in the form'), t('Leave the form'), () => {
    onLeave();
    leave();
  });
}

function Guard({ active, onLeave, asks, backKey }: Props) {
  const navigation = use(NavigationContext);
  usePreventRemove(active, ({ data: { action } }) => {
    const leave = () => navigation?.dispatch(action);
    if (STEPS_BACK.includes(action.type)) askToLeave(onLeave, leave, asks);
    else leave();
  });
  useFocusEffect(
    useCallback(
      () =>
        backKey &&
        onBackKey(() => {
          if (active) askToLeave(onLeave, backKey, asks);
          else backKey();
          return true;
        }),
      [active, onLeave, asks, backKey],
    ),
  );
  return null;
}
