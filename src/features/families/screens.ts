import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature, FormParams } from '@/routes';

import { FamilyFormsListPage, FamilyFormsModuleListScreen } from './FamilyListScreen';
import { FamilyRegistrationScreen } from './FamilyRegistrationScreen';
import type { Family } from './family';

declare module '@/routes' {
  interface Screens {
    FamilyRegistrationScreen: FormParams<Family> | undefined;
    FamilyFormsModuleListScreen: RecordsParams | undefined;
    FamilyFormsListPage: RecordsParams | undefined;
  }
}

/** Households, and who their members are by ration card and Aadhaar number. */
export const families: Feature = {
  screens: {
    FamilyRegistrationScreen: () => FamilyRegistrationScreen,
    FamilyFormsModuleListScreen: () => FamilyFormsModuleListScreen,
    FamilyFormsListPage: () => FamilyFormsListPage,
  },
  ways: [{ from: ['home', 'hub', 'worker'], formId: 1, screen: 'FamilyFormsModuleListScreen' }],
};
