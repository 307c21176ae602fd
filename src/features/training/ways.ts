import { AppOkAlert } from '@/base/alerts';
import { t } from '@/base/texts';
import { useOneRequest } from '@/components/frames/Loader';
import { backToApproval, openScreen, type FeatureParams } from '@/routes';

import { detailsOf } from './queries';
import type { StoredTraining } from './training';

export const TRAINING_TILE = 47;

/** The back arrow of a screen that was opened for approval leads to the hub. */
export const backOr = (params: FeatureParams | undefined, back: () => void) =>
  params?.approval ? backToApproval : back;

export const openRegistration = ({ approval, isNotKorvel }: FeatureParams = {}): void =>
  openScreen('TrainingModuleRegistrationScreen', { approval, isNotKorvel });

type Opened = 'TrainingModuleEditScreen' | 'AttendanceScreen' | 'TrainingOnlineModuleScreen';

/** Opens a listed training once the server has given its details. */
export function useOpenTraining(screen: Opened, { approval, isNotKorvel }: FeatureParams = {}) {
  const [loading, once] = useOneRequest();
  const open = (row: StoredTraining) =>
    once(() =>
      detailsOf(row)
        .then((formData) =>
          typeof formData === 'string'
            ? AppOkAlert(formData)
            : openScreen(screen, { formData, approval, isNotKorvel }),
        )
        .catch(() => AppOkAlert(t('Network error. Please try again later.'))),
    );
  return { loading, open };
}
