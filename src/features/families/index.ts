import { text } from '@/base/texts';
import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature, FormParams } from '@/routes';

import { DiseasesScreen } from './DiseasesScreen';
import { FamilyFormsListPage, FamilyFormsModuleListScreen } from './FamilyListScreen';
import { FamilyRegistrationScreen } from './FamilyRegistrationScreen';
import { RationCardAndAadhaarEkycPage } from './RationCardAndAadhaarEkycPage';
import { RationCardEKYCDetailPage } from './RationCardEKYCDetailPage';
import { RationCardEKYCPage } from './RationCardEKYCPage';
import type { Member, RationCard } from './ekyc';
import { family, type Family } from './family';
import hindi from './hi.json';
import { opensWith } from './opensWith';

/** A member of a ration card. What the Aadhaar authority says of her never travels with a screen. */
type MemberParams = Partial<Omit<RationCard, 'family'>> & { formData: Member };

declare module '@/base/screens' {
  interface Screens {
    FamilyRegistrationScreen: FormParams<Family> | undefined;
    FamilyFormsModuleListScreen: RecordsParams | undefined;
    FamilyFormsListPage: RecordsParams | undefined;
    DiseasesScreen: FormParams<Family>;
    RationCardEKYCPage: undefined;
    RationCardEKYCDetailPage: MemberParams;
    RationCardAndAadhaarEkycPage: MemberParams;
  }
}

/** Households, and who their members are by ration card and Aadhaar number. */
export const families: Feature = {
  kinds: () => [family],
  hindi,
  screens: {
    FamilyRegistrationScreen: () => FamilyRegistrationScreen,
    FamilyFormsModuleListScreen: () => FamilyFormsModuleListScreen,
    // No tile leads here: `FamilyFormsModuleListScreen` lists the families.
    FamilyFormsListPage: () => FamilyFormsListPage,
    DiseasesScreen: () => DiseasesScreen,
    RationCardEKYCPage: () => RationCardEKYCPage,
    RationCardEKYCDetailPage: () => RationCardEKYCDetailPage,
    RationCardAndAadhaarEkycPage: () => RationCardAndAadhaarEkycPage,
  },
  opensWith: () => opensWith,
  tiles: [
    {
      name: 'family',
      formId: 1,
      title: text('Family Registration'),
      icon: 'FAMILY_ICON',
      percentage: 56,
      counts: 'FamilyRegistration',
      ofWorkers: true,
    },
  ],
  ways: [{ from: ['home', 'hub', 'worker'], formId: 1, screen: 'FamilyFormsModuleListScreen' }],
};
