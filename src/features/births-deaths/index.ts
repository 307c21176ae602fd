import { text } from '@/base/texts';
import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature, FormParams } from '@/routes';

import { BirthRegistrationScreen } from './BirthRegistrationScreen';
import { DeathRegistrationScreen } from './DeathRegistrationScreen';
import {
  BirthFormsListPage,
  ChildBirthRegistrationsModuleListScreen,
  DeathFormsListPage,
  DeathModuleListScreen,
  DeathModuleReportListContainer,
} from './ListScreens';
import { ChilddeathreviewScreen, MaternalDeathScreen } from './ReviewScreens';
import type { Birth } from './birth';
import type { Death } from './death';
import hindi from './hi.json';
import { birth, birthWithTreatment, death } from './kinds';
import type { StoredReview } from './reviews';

interface FromMtc {
  /** The screen was opened from the malnutrition list, and leads back there. */
  isMtc?: boolean;
}

declare module '@/base/screens' {
  interface Screens {
    BirthRegistrationScreen: (FormParams<Birth> & FromMtc) | undefined;
    ChildBirthRegistrationsModuleListScreen: RecordsParams | undefined;
    BirthFormsListPage: (RecordsParams & FromMtc) | undefined;
    DeathRegistrationScreen: FormParams<Death> | undefined;
    DeathModuleListScreen: RecordsParams | undefined;
    DeathModuleReportListContainer: RecordsParams | undefined;
    DeathFormsListPage: RecordsParams | undefined;
    MaternalDeathScreen: FormParams<StoredReview> | undefined;
    ChilddeathreviewScreen: FormParams<StoredReview> | undefined;
  }
}

/** Births, deaths and the reviews of deaths. */
export const birthsDeaths: Feature = {
  kinds: () => [birth, death, birthWithTreatment],
  hindi,
  screens: {
    BirthRegistrationScreen: () => BirthRegistrationScreen,
    ChildBirthRegistrationsModuleListScreen: () => ChildBirthRegistrationsModuleListScreen,
    // No tile leads here: `ChildBirthRegistrationsModuleListScreen` lists the births.
    BirthFormsListPage: () => BirthFormsListPage,
    DeathRegistrationScreen: () => DeathRegistrationScreen,
    DeathModuleListScreen: () => DeathModuleListScreen,
    // No tile leads to these two: `DeathModuleListScreen` lists the deaths.
    DeathModuleReportListContainer: () => DeathModuleReportListContainer,
    DeathFormsListPage: () => DeathFormsListPage,
    MaternalDeathScreen: () => MaternalDeathScreen,
    ChilddeathreviewScreen: () => ChilddeathreviewScreen,
  },
  tiles: [
    {
      name: 'birth',
      formId: 3,
      title: text('Child Birth Details'),
      icon: 'BIRTH_ICON',
      percentage: 74,
      counts: 'BirthRegistration',
      ofWorkers: true,
      inHub: { title: text('Birth Registration Form') },
    },
    {
      name: 'death',
      formId: 4,
      title: text('Death Registration'),
      icon: 'DEATH_ICON_NEW',
      percentage: 74,
      counts: 'DeathRegistration',
      ofWorkers: true,
    },
    {
      name: 'maternalDeathReview',
      formId: 7,
      title: text('Maternal Death Review'),
      icon: 'DEATH_ICON_NEW',
      ofWorkers: true,
    },
    {
      name: 'childDeathReview',
      formId: 9,
      title: text('Child Death Review'),
      icon: 'DEATH_ICON_NEW',
      ofWorkers: true,
    },
  ],
  ways: [
    { from: ['home', 'worker'], formId: 3, screen: 'ChildBirthRegistrationsModuleListScreen' },
    { from: 'hub', formId: 3, screen: 'BirthRegistrationScreen' },
    { from: ['home', 'worker'], formId: 4, screen: 'DeathModuleListScreen' },
    { from: 'hub', formId: 4, screen: 'DeathRegistrationScreen' },
    { from: ['hub', 'worker'], formId: 7, screen: 'MaternalDeathScreen' },
    { from: ['hub', 'worker'], formId: 9, screen: 'ChilddeathreviewScreen' },
  ],
};
