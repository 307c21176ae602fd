import { useCallback, useRef } from 'react';

import { useLoading } from '@/components/frames/Loader';

/** Like `useLoading`, but a press while a request runs does nothing: a quick second tap comes before the loader. */
export function useOneRequest() {
  const [loading, during] = useLoading();
  const isRunning = useRef(false);
  const once = useCallback(
    (request: () => Promise<unknown>) => {
      if (isRunning.current) return;
      isRunning.current = true;
      void during(request).finally(() => (isRunning.current = false));
    },
    [during],
  );
  return [loading, once] as const;
}
