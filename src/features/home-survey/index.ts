import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature } from '@/routes';

import hindi from './hi.json';
import { familyMember, homeSurvey } from './kinds';

declare module '@/base/screens' {
  interface Screens {
    KorvelHomeSurveyListScreen: RecordsParams | undefined;
    ORSDiarrheaModuleListScreen: RecordsParams | undefined;
  }
}

/** Home surveys, and the campaign against diarrhoea. */
export const homeSurveys: Feature = {
  kinds: () => [homeSurvey, familyMember],
  hindi,
};
