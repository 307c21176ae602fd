import { useCallback, useRef, useState } from 'react';

import { AppOkAlert } from '@/base/alerts';
import { serverFile } from '@/base/fileTypes';
import { openWebLink } from '@/base/links';
import { t } from '@/base/texts';
import { dataOf, isOk, messageOf, type ApiReply } from '@/server/api';

/** Where a reply holds the link, unless it is `downloadPath` of its data. */
type LinkOf = (reply: ApiReply) => unknown;
const downloadPath: LinkOf = (reply) => dataOf(reply)?.downloadPath;

/** Opens the report whose link the server gives, or says why not. `busy` is for a `Loader`. */
export function useReportLink() {
  const [busy, setBusy] = useState(false);
  const loading = useRef(false);
  const openReport = useCallback(async (load: () => Promise<ApiReply>, linkOf = downloadPath) => {
    if (loading.current) return;
    loading.current = true;
    setBusy(true);
    try {
      const reply = await load();
      if (!isOk(reply)) return AppOkAlert(messageOf(reply));
      const link = serverFile(linkOf(reply))?.uri;
      if (!link || !(await openWebLink(link))) AppOkAlert(t('The report could not be opened.'));
    } finally {
      loading.current = false;
      setBusy(false);
    }
  }, []);
  return { busy, openReport };
}
