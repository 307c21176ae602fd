import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature } from '@/routes';

import hindi from './hi.json';
import { childVaccination, vaccinationOverview } from './kinds';

declare module '@/base/screens' {
  interface Screens {
    VaccinationsFormsListPage: RecordsParams | undefined;
  }
}

/** A child's vaccines, and those that are due. */
export const immunisation: Feature = {
  kinds: () => [childVaccination, vaccinationOverview],
  hindi,
};
