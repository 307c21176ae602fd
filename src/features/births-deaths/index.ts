import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature } from '@/routes';

import hindi from './hi.json';
import { birth, birthWithTreatment, death } from './kinds';

declare module '@/base/screens' {
  interface Screens {
    ChildBirthRegistrationsModuleListScreen: RecordsParams | undefined;
    DeathModuleListScreen: RecordsParams | undefined;
  }
}

/** Births, deaths and the reviews of deaths. */
export const birthsDeaths: Feature = {
  kinds: () => [birth, death, birthWithTreatment],
  hindi,
};
