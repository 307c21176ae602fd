import type { Feature } from '@/routes';

import hindi from './hi.json';
import { trainingModules } from './kinds';

/** Trainings, their batches and their attendance. */
export const training: Feature = {
  kinds: () => [trainingModules],
  hindi,
};
