import { useCallback, useState } from 'react';

import { AppOkAlert, AppOkCancelAlert, question } from '@/base/alerts';
import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AppTextFieldPassword } from '@/components/fields/AppTextFieldPassword';
import { Loader, useLoading } from '@/components/frames/Loader';
import { PopupBox } from '@/components/frames/Popups';
import { AppText } from '@/components/theme/AppText';
import { acting } from '@/records/acting';
import { api, dataOf, isOk, isUnanswered, messageOf } from '@/server/api';
import type { Worker } from '@/state';

/**
 * Gives a worker a new password, after a question: her old one ends at once. The new one is shown to the
 * supervisor alone, who passes it on; it is kept nowhere, and masked until she wants to read it.
 */
export function usePasswordReset() {
  const { t } = useLanguage();
  const [loading, during] = useLoading();
  const [shown, setShown] = useState<{ name: string; password: string }>();

  const callResetPassword = useCallback(
    (worker: Worker) => {
      const { userCode, name = '' } = worker;
      const show = async () => {
        const reply = await during(() => api.user.getNewPassword({ userCode }));
        const password = isOk(reply) ? dataOf<string>(reply) : undefined;
        if (password) setShown({ name, password: String(password) });
        else question(t('Cancel'), t('Try again'))(messageOf(reply), () => void show());
      };
      const reset = async () => {
        const resettedBy = acting().user?.userCode;
        const reply = await during(() => api.user.doResetPassword({ userCode, resettedBy }));
        // Nobody knows which password holds now. A new reset makes that certain.
        if (isUnanswered(reply)) {
          const unclear = t(
            'The server did not answer. The old password of {{name}} may not work any more.',
            {
              name,
            },
          );
          return question(t('Cancel'), t('Reset again'))(unclear, () => void reset());
        }
        AppOkAlert(messageOf(reply), isOk(reply) ? () => void show() : undefined);
      };
      const first = t('Give {{name}} a new password? Her old one will not work any more.', { name });
      AppOkCancelAlert(first, () => void reset());
    },
    [during, t],
  );

  return {
    callResetPassword,
    notice: (
      <>
        <Loader loading={loading} />
        <PopupBox visible={!!shown}>
          <AppText preset="HEADING_B_16" color="text" tx={shown?.name} />
          <AppTextFieldPassword
            title={t('New Password')}
            value={shown?.password}
            changeText={() => {}}
            disabled
          />
          <AppButton title={t('OK')} onPress={() => setShown(undefined)} />
        </PopupBox>
      </>
    ),
  };
}
