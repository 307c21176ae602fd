import { text } from '@/base/texts';
import type { RecordsParams } from '@/lists/RecordsScreen';
import { RoleId } from '@/records/chain';
import type { Feature, FormParams } from '@/routes';

import { EcFormsListPage, EligibleCoupleModuleListScreen } from './CoupleListScreen';
import { ECTrackingScreen } from './ECTrackingScreen';
import { EligibleCoupleScreen } from './EligibleCoupleScreen';
import { ECTrackingFormListScreen } from './VisitListScreen';
import { eligibleCouple, type Couple } from './couple';
import hindi from './hi.json';
import { ecTracking, type Visit } from './visit';

declare module '@/base/screens' {
  interface Screens {
    EligibleCoupleScreen: FormParams<Couple> | undefined;
    EligibleCoupleModuleListScreen: RecordsParams | undefined;
    EcFormsListPage: RecordsParams | undefined;
    ECTrackingScreen: FormParams<Visit> | undefined;
    ECTrackingFormListScreen: RecordsParams | undefined;
  }
}

/** Eligible couples, and the visits that follow them up. */
export const couples: Feature = {
  kinds: () => [eligibleCouple, ecTracking],
  hindi,
  screens: {
    EligibleCoupleScreen: () => EligibleCoupleScreen,
    EligibleCoupleModuleListScreen: () => EligibleCoupleModuleListScreen,
    EcFormsListPage: () => EcFormsListPage,
    ECTrackingScreen: () => ECTrackingScreen,
    ECTrackingFormListScreen: () => ECTrackingFormListScreen,
  },
  tiles: [
    {
      name: 'eligibleCouple',
      formId: 2,
      title: text('Eligible Couple Registration'),
      icon: 'EC_ICON',
      percentage: 60,
      counts: 'EligibleCoupleRegistration',
      ofWorkers: true,
    },
    {
      name: 'ecTracking',
      formId: 18,
      title: text('EC Tracking'),
      icon: 'EC_ICON',
      counts: 'EligibleCoupleTrackingRegistration',
      ofWorkers: true,
      inHub: { icon: 'VACCINATION_DONE' },
    },
  ],
  ways: [
    { from: 'worker', formId: 2, roles: [RoleId.KORVEL_SATHI_URBAN], screen: 'EcFormsListPage' },
    { from: ['home', 'hub', 'worker'], formId: 2, screen: 'EligibleCoupleModuleListScreen' },
    { from: ['home', 'hub', 'worker'], formId: 18, screen: 'ECTrackingFormListScreen' },
  ],
};
