import type { Feature } from '@/routes';

import { assessment } from './kinds';

/** Assessments of what was learnt in a training. */
export const assessments: Feature = {
  kinds: () => [assessment],
};
