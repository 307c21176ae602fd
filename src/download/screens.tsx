import { useState } from 'react';

import { useLanguage } from '@/base/texts';
import { goToSignIn } from '@/routes';
import { useIsRefused } from '@/server/session';
import { loadLists, store, type LoginData } from '@/state';

import { DownloadProgress } from './DownloadProgress';
import { DownloadPlainPanel } from './cards';
import { firstDownload, updateDownload } from './downloads';

/** What a new phone shows before anybody can sign in. */
export function FirstDownloadScreen({ onDone }: { onDone: () => void }) {
  const { t } = useLanguage();
  const [download] = useState(firstDownload);
  return (
    <DownloadProgress
      download={download}
      Card={DownloadPlainPanel}
      note={t('The app fetches its lists once. After that you can work without internet.')}
      onDone={onDone}
    />
  );
}

/** Where the prompt "New Version installed.Please update data" leads. */
export function UpdateDownloadScreen({ user, onDone }: { user: LoginData; onDone: () => void }) {
  const { t } = useLanguage();
  const [download] = useState(() => updateDownload(user));
  const isRefused = useIsRefused(user.jwt);
  return (
    <DownloadProgress
      download={download}
      note={t('The new version needs new lists. Your records stay as they are.')}
      onDone={onDone}
      // The old lists serve until the next start asks again. Those that came are new.
      onSkip={() => void store.dispatch(loadLists()).finally(onDone)}
      onSignIn={isRefused ? goToSignIn : undefined}
    />
  );
}
