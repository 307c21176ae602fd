import { useState } from 'react';

import { AppOkAlert } from '@/base/alerts';
import { useLanguage } from '@/base/texts';
import { goToSignIn } from '@/routes';
import { useIsRefused } from '@/server/session';
import type { LoginData } from '@/state';

import { DownloadProgress } from './DownloadProgress';
import { dataDownload, proceedToHome } from './records';

/** Between sign-in and home. Whatever fails, she can try again or go on with what the phone has. */
export function DataDownloadScreen({ user, onDone }: { user: LoginData; onDone: () => void }) {
  const { t } = useLanguage();
  const [download] = useState(() => dataDownload(user));
  const isRefused = useIsRefused(user.jwt);
  const goHome = () =>
    void proceedToHome(user)
      .catch(() => AppOkAlert(t('Something went wrong in downloading')))
      .finally(onDone);
  return (
    <DownloadProgress
      download={download}
      note={t('Your records come onto this phone. Then you can work without internet.')}
      onDone={goHome}
      onSkip={goHome}
      onSignIn={isRefused ? goToSignIn : undefined}
    />
  );
}
