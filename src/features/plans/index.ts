import { text } from '@/base/texts';
import type { Feature, FeatureParams } from '@/routes';

import { APRApproveScreen } from './APRApproveScreen';
import { APRListFormPage } from './APRListFormPage';
import { APRScreen, APRScreenAdd, type PlanParams } from './APRScreen';
import hindi from './hi.json';
import { apr } from './kinds';
import { opensWith } from './opensWith';
import type { Plan } from './plan';

declare module '@/base/screens' {
  interface Screens {
    APRScreen: PlanParams | undefined;
    APRScreenAdd: PlanParams | undefined;
    APRListFormPage: (FeatureParams & { formData?: readonly Plan[] }) | undefined;
    APRApproveScreen: FeatureParams | undefined;
  }
}

/** A supervisor's plan for the month. */
export const plans: Feature = {
  kinds: () => [apr],
  hindi,
  screens: {
    APRScreen: () => APRScreen,
    // No tile leads here: plans are made on `APRScreen`.
    APRScreenAdd: () => APRScreenAdd,
    APRListFormPage: () => APRListFormPage,
    APRApproveScreen: () => APRApproveScreen,
  },
  tiles: [
    {
      name: 'apr',
      formId: 13,
      title: text('APR Registration Form'),
      icon: 'SURVEY_DONE',
      counts: 'APR',
      countsForAll: true,
      inHub: { icon: 'VACCINATION_DONE' },
    },
    { name: 'approveApr', formId: 100, title: text('Approve APR'), icon: 'SURVEY_DONE' },
  ],
  ways: [
    { from: 'home', formId: 13, screen: 'APRListFormPage' },
    { from: 'hub', formId: 13, screen: 'APRScreen' },
    { from: 'home', formId: 100, screen: 'APRApproveScreen' },
  ],
  opensWith: () => opensWith,
};
