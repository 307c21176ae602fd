import { actFor, acting } from '@/records/acting';
import { isWorker } from '@/records/chain';
import { storedWorkers } from '@/records/workers';
import type { Samples } from '@/routes';

import { allottedAssessments, detailsOf, trainings } from './questions';
import type { StoredTraining } from './training';

/** The first training that fits, or an empty one where the server gives none. */
const training = (fits: (one: StoredTraining) => unknown) => async () => ({
  formData: await trainings()
    .ask()
    .then((all) => detailsOf(all.find(fits) ?? all[0] ?? {}))
    .catch(() => ({})),
});

export const samples: Samples = {
  AttendanceScreen: training(({ venueId }) => venueId),
  TrainingOnlineModuleScreen: training(({ trainingLink }) => trainingLink),
  TrainingModuleEditScreen: training(({ approvedLevelId }) => approvedLevelId !== 8),
  async AllottedAssessmentResultScreen() {
    const lists = await allottedAssessments()
      .ask()
      .catch(() => undefined);
    return { selectedItem: lists?.pending[0] ?? lists?.completed[0] ?? {}, isCompleted: !lists?.pending[0] };
  },
  /** A supervisor has no deliveries of her own: she sees those of her first worker. */
  async TrainingListScreen() {
    if (isWorker(Number(acting().user?.roleId))) return undefined;
    const worker = (await storedWorkers()).find(({ roleId }) => isWorker(Number(roleId)));
    if (worker) actFor(worker);
    return { isNotKorvel: !!worker };
  },
};
