import { actFor, acting } from '@/records/acting';
import { isWorker } from '@/records/chain';
import { storedWorkers } from '@/records/workers';
import type { OpensWith } from '@/routes';

import { allottedAssessments, detailsOf, trainings } from './queries';
import type { StoredTraining } from './training';

/** The first training that fits, or an empty one where the server gives none. */
const training = (fits: (one: StoredTraining) => unknown) => async () => ({
  formData: await trainings()
    .load()
    .then((all) => detailsOf(all.find(fits) ?? all[0] ?? {}))
    .then((details) => (typeof details === 'string' ? {} : details))
    .catch(() => ({})),
});

/** A supervisor acts for her first worker. Tells whether she does. */
async function actForWorker(): Promise<boolean> {
  if (isWorker(Number(acting().user?.roleId))) return false;
  const worker = (await storedWorkers()).find(({ roleId }) => isWorker(Number(roleId)));
  if (worker) actFor(worker);
  return !!worker;
}

/** The menu opens these lists as they usually are: here a supervisor sees them as opened for approval. */
const forApproval = async () => ((await actForWorker()) ? { approval: true, isNotKorvel: true } : undefined);

export const opensWith: OpensWith = {
  TrainingModuleListScreen: forApproval,
  AllottedAssessmentScreen: forApproval,
  AttendanceScreen: training(({ venueId }) => venueId),
  TrainingOnlineModuleScreen: training(({ trainingLink }) => trainingLink),
  TrainingModuleEditScreen: training(({ approvedLevelId }) => approvedLevelId !== 8),
  async AllottedAssessmentResultScreen() {
    const lists = await allottedAssessments()
      .load()
      .catch(() => undefined);
    return { selectedItem: lists?.pending[0] ?? lists?.completed[0] ?? {}, isCompleted: !lists?.pending[0] };
  },
  /** A supervisor has no deliveries of her own: she sees those of her first worker. */
  TrainingListScreen: async () => ({ isNotKorvel: await actForWorker() }),
};
