import { NavigationContext, usePreventRemove } from '@react-navigation/native';
import { use } from 'react';

import { AppOkCancelAlert } from '@/base/alerts';
import { t } from '@/base/texts';

interface Props {
  active: boolean;
  onLeave: () => void;
}

/** Asks before a screen closes over typed changes, whichever way the user leaves. */
export function LeaveGuard(props: Props) {
  // A form also stands where no navigator holds it, as in a pop-up.
  return use(NavigationContext) ? <Guard {...props} /> : null;
}

function Guard({ active, onLeave }: Props) {
  const navigation = use(NavigationContext);
  usePreventRemove(active, ({ data }) =>
    AppOkCancelAlert(t('Are you sure want to go back.'), () => {
      onLeave();
      navigation?.dispatch(data.action);
    }),
  );
  return null;
}
