import type { Feature } from '@/routes';

import hindi from './hi.json';
import { approvedPlans, mpr } from './kinds';

/** What a supervisor reports of her planned month. */
export const monthlyReports: Feature = {
  kinds: () => [mpr, approvedPlans],
  hindi,
};
