import { NavigationContext, usePreventRemove } from '@react-navigation/native';
import { use } from 'react';

import { AppOkCancelAlert } from '@/base/alerts';
import { t } from '@/base/texts';

interface Props {
  active: boolean;
  onLeave: () => void;
}

const STEPS_BACK = ['GO_BACK', 'POP', 'POP_TO', 'POP_TO_TOP'];

/**
 * Asks before a step back closes a screen over typed changes. Where the user leaves for another part of the app,
 * or is signed out, nobody asks: what she typed waits for her in the draft.
 */
export function LeaveGuard(props: Props) {
  // A form also stands where no navigator holds it, as in a pop-up.
  return use(NavigationContext) ? <Guard {...props} /> : null;
}

function Guard({ active, onLeave }: Props) {
  const navigation = use(NavigationContext);
  usePreventRemove(active, ({ data: { action } }) => {
    const leave = () => navigation?.dispatch(action);
    if (!STEPS_BACK.includes(action.type)) return leave();
    AppOkCancelAlert(t('Are you sure want to go back.', { context: 'form' }), () => {
      onLeave();
      leave();
    });
  });
  return null;
}
