import type { Feature, FeatureParams, FormParams } from '@/routes';

import { AssessmentFormScreen } from './AssessmentFormScreen';
import { AssessmentListFormScreen } from './AssessmentListFormScreen';
import { assessment, type Assessment } from './assessment';
import hindi from './hi.json';
import { opensWith } from './opensWith';

declare module '@/base/screens' {
  interface Screens {
    AssessmentFormScreen: FormParams<Assessment> | undefined;
    AssessmentListFormScreen: FeatureParams | undefined;
  }
}

/** A worker scores her own work of a range of days. The training menu leads here. */
export const assessments: Feature = {
  kinds: () => [assessment],
  hindi,
  screens: {
    AssessmentFormScreen: () => AssessmentFormScreen,
    AssessmentListFormScreen: () => AssessmentListFormScreen,
  },
  opensWith: () => opensWith,
};
