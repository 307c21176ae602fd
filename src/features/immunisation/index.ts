import { text } from '@/base/texts';
import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature, FormParams } from '@/routes';

import { ChildVaccinationScreen } from './ChildVaccinationScreen';
import { ChildVaccinationDueListDetailsScreen, ChildVaccinationDueListScreen } from './DueScreens';
import {
  ChildVaccinationDashboardScreenContainerNew,
  ChildVaccinationDueListDashboardScreen,
  VaccinationsFormsListComponent,
  VaccinationsFormsListPage,
} from './ListScreens';
import type { GridPopUps } from './OverviewTabs';
import hindi from './hi.json';
import { childVaccination, vaccinationOverview } from './kinds';
import { opensWith } from './opensWith';
import type { Period } from './periods';
import type { VaccinationRecord, VaccineRow } from './vaccination';

declare module '@/base/screens' {
  interface Screens {
    ChildVaccinationScreen: FormParams<VaccinationRecord> | undefined;
    VaccinationsFormsListPage: RecordsParams | undefined;
    VaccinationsFormsListComponent: RecordsParams | undefined;
    /** `dueItem` is a child's due vaccine: the pop-up that records it opens with the screen. */
    ChildVaccinationDueListScreen:
      (FormParams<VaccinationRecord> & Partial<Period> & { dueItem?: VaccineRow }) | undefined;
    /** The `vaccineId` 0 stands for all vaccines. */
    ChildVaccinationDueListDetailsScreen: FormParams<VaccinationRecord> & Period & { vaccineId: number };
    ChildVaccinationDueListDashboardScreen: GridPopUps | undefined;
    ChildVaccinationDashboardScreenContainerNew: undefined;
  }
}

/** A child's vaccines, and those that are due. */
export const immunisation: Feature = {
  kinds: () => [childVaccination, vaccinationOverview],
  hindi,
  screens: {
    ChildVaccinationScreen: () => ChildVaccinationScreen,
    VaccinationsFormsListPage: () => VaccinationsFormsListPage,
    VaccinationsFormsListComponent: () => VaccinationsFormsListComponent,
    ChildVaccinationDueListScreen: () => ChildVaccinationDueListScreen,
    ChildVaccinationDueListDetailsScreen: () => ChildVaccinationDueListDetailsScreen,
    // No tile leads to these two: they are tabs of `VaccinationsFormsListPage`.
    ChildVaccinationDueListDashboardScreen: () => ChildVaccinationDueListDashboardScreen,
    ChildVaccinationDashboardScreenContainerNew: () => ChildVaccinationDashboardScreenContainerNew,
  },
  tiles: [
    {
      name: 'childVaccination',
      formId: 5,
      title: text('Child Vaccination'),
      icon: 'CHILD_VACCINATION',
      percentage: 65,
      counts: 'ChildVaccination',
    },
  ],
  ways: [
    { from: ['home', 'worker'], formId: 5, screen: 'VaccinationsFormsListPage' },
    { from: 'hub', formId: 5, screen: 'ChildVaccinationScreen' },
  ],
  opensWith: () => opensWith,
};
