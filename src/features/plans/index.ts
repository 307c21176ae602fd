import type { Feature } from '@/routes';

import { apr } from './kinds';

/** A supervisor's plan for the month. */
export const plans: Feature = {
  kinds: () => [apr],
};
