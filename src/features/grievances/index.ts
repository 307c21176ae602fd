import { text } from '@/base/texts';
import { blockRoles, korvelSathiRoles, RoleId, workerRoles } from '@/records/chain';
import type { Feature, FeatureParams, FormParams } from '@/routes';

import { GrivenceFormEditScreen, GrivenceFormScreen } from './FormScreens';
import { GrievenceFormListScreen } from './GrievenceFormListScreen';
import { grievance, type ListedGrievance } from './grievance';
import hindi from './hi.json';
import { opensWith } from './opensWith';

declare module '@/base/screens' {
  interface Screens {
    GrivenceFormScreen: FormParams<ListedGrievance> | undefined;
    GrivenceFormEditScreen: FeatureParams & { formData: ListedGrievance };
    /** `isRaised`: she comes from a new grievance, and is to see it. */
    GrievenceFormListScreen: (FeatureParams & { isRaised?: boolean }) | undefined;
  }
}

const tile = { from: ['home', 'hub'], formId: 20 } as const;
const view = text('View Raised Grievance');

/** Grievances and their answers. */
export const grievances: Feature = {
  kinds: () => [grievance],
  hindi,
  screens: {
    GrivenceFormScreen: () => GrivenceFormScreen,
    GrivenceFormEditScreen: () => GrivenceFormEditScreen,
    GrievenceFormListScreen: () => GrievenceFormListScreen,
  },
  opensWith: () => opensWith,
  tiles: [
    {
      name: 'grievance',
      formId: 20,
      title: text('Grievance'),
      icon: 'GRIEVANCE',
      onSathisHome: { title: text('Greivence Form'), icon: 'SURVEY_DONE' },
      inHub: { title: text('Greivence Form'), icon: 'VACCINATION_DONE' },
    },
  ],
  menus: [
    {
      ...tile,
      title: text('Raise New Grievance'),
      screen: 'GrivenceFormScreen',
      params: { approval: false },
    },
    // A block's supervisors read what the Korvel Sathis below them have raised, everybody else her own grievances.
    {
      ...tile,
      title: view,
      roles: blockRoles,
      screen: 'KorvelSathiListPage',
      params: { approval: false },
    },
    {
      ...tile,
      title: view,
      roles: [...workerRoles, ...korvelSathiRoles, RoleId.ANM],
      screen: 'GrievenceFormListScreen',
    },
  ],
};
