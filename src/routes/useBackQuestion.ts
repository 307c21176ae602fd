import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';

import { AppOkCancelAlert } from '@/base/alerts';
import { t } from '@/base/texts';
import { onBackKey } from '@/platform/backKey';

import { goHome } from '.';

/**
 * The phone's back key asks before it leads home.
 * It belongs to the screen in front. Without `asks` it goes a step back.
 */
export function useBackQuestion(asks = true): void {
  useFocusEffect(
    useCallback(
      () =>
        asks
          ? onBackKey(() => {
              AppOkCancelAlert(t('Are you sure want to go back.'), goHome);
              return true;
            })
          : undefined,
      [asks],
    ),
  );
}
