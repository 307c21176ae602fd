// What the training screens load. All of it is the signed-in user's own.
import { t } from '@/base/texts';
import { sameId } from '@/components/pickers/items';
import { placesIn } from '@/forms/placeFields';
import { withItsState } from '@/lists/chain';
import type { ListedRecord } from '@/lists/declaration';
import { acting, ofUser } from '@/records/acting';
import { RoleId } from '@/records/chain';
import { shownList } from '@/records/lists';
import { asItems, dataFrom, defineQuery, itemsFrom, listFrom } from '@/records/queries';
import { api, dataOf, fieldsOf, isRefused, messageOf, type ApiReply } from '@/server/api';
import type { PickListItem } from '@/state/pickLists';

import { FIRST_PAGE, trainingBatch } from './kinds';
import type { StoredTraining, Training } from './training';

const none = (): PickListItem[] => [];

const own: typeof defineQuery = (load) => defineQuery(load, { own: true });

export interface VenueRow extends ListedRecord {
  districtName?: string;
  blockName?: string;
  venueName?: string;
  longitude?: number | string;
  latitude?: number | string;
}

export interface BatchRow extends ListedRecord {
  batchName?: string;
  batchSize?: number;
}

/** Her trainings. Their list names mode and topic in English alone. */
export const trainings = own(async () => {
  const [rows, modes, topics] = await Promise.all([
    listFrom<StoredTraining>(api.user.getTrainings(ofUser())),
    pickLists.modes().load().catch(none),
    pickLists.topics().load().catch(none),
  ]);
  const hindi = (items: readonly PickListItem[], wanted: unknown) =>
    items.find(({ id }) => sameId(id, wanted))?.labelHindi;
  return rows.map((row) => ({
    ...row,
    trainingModeNameHn: row.trainingModeNameHn ?? hindi(modes, row.trainingModeId),
    topicNameHn: row.topicNameHn ?? hindi(topics, row.topicId),
  }));
});
export const venues = own(() => listFrom<VenueRow>(api.user.getTrainingVenues(ofUser())));
export const batches = own(() => listFrom<BatchRow>(api.user.getTrainingBatches(ofUser())));

export const onlineTrainings = own(() => {
  const { id, roleId } = acting().user ?? {};
  const filter = { userId: id, isActive: true, searchString: '', trngModeId: 1, roleId };
  return listFrom<StoredTraining>(
    api.master.getOnlineTrainingModuleByUserCode({ id }, { ...FIRST_PAGE, ...ofUser() }, filter),
  );
});

/** All that the server has of a listed training, or the message why it gives nothing. */
export async function detailsOf(listed: ListedRecord): Promise<StoredTraining | string> {
  const reply = await api.user.getTrainingById({ id: listed.id ?? 0 }, ofUser());
  const training = dataOf<StoredTraining>(reply);
  if (training && Object.keys(training).length > 0) return withItsState(training, listed);
  return fieldsOf(reply).message ? messageOf(reply) : t('Something went wrong.');
}

/** The files of a training; none where the server does not give them. */
export const filesOf = own(async (id: number) => {
  const training = await detailsOf({ id });
  return typeof training === 'string' ? [] : (training.fileDetails ?? []);
});

const SUPPORT_ROLE = 9;

/** People go by one name in both languages. */
const people = async (requested: Promise<ApiReply>, roleId?: number) =>
  asItems(await listFrom(requested), 'name').map((item) => ({ roleId, ...item, labelHindi: item.label }));

function usersOf(roleId: number, isOwnArea: boolean) {
  const { user } = acting();
  const area = isOwnArea ? user : undefined;
  const filter = {
    roleId,
    stateId: user?.stateId,
    districtId: area?.districtId ?? null,
    blockId: area?.blockId ?? null,
    blockTypeId: area?.blockTypeId ?? null,
    locationTypeId: area?.locationTypeId ?? null,
    clusterId: area?.clusterId ?? null,
    ulbId: area?.ulbId ?? null,
  };
  return people(api.user.postGetTrainingUsersList(ofUser(), filter), roleId);
}

export const pickLists = {
  trainers: own(() => people(api.user.getTrainers(ofUser()))),
  korvelUsers: own(() =>
    usersOf(Number(acting().user?.locationTypeId) === 1 ? RoleId.KORVEL_RURAL : RoleId.KORVEL_URBAN, true),
  ),
  supportUsers: own(() => usersOf(SUPPORT_ROLE, false)),
  topics: own(() => itemsFrom(api.user.getTrainingTopics(ofUser()), 'topicName')),
  modes: own(() => itemsFrom(api.user.getTrainingModes(ofUser()), 'trainingModeName')),
  batches: own(async () => {
    // A batch that is made beside a training is told from these after a lost answer.
    const rows = await shownList(trainingBatch, batches().load());
    return asItems(rows, 'batchName');
  }),
  venues: own(async () => asItems(await venues().load(), 'venueName')),
  modules: own(() => itemsFrom(api.user.getDreModules(ofUser()), 'moduleName')),
  slNos: own(() => itemsFrom(api.user.getAllSlno(ofUser()), 'slNo')),
  gois: own((slNoId: number) => itemsFrom(api.user.getGoiBySlno(slNoId), 'goiNum')),
  subGois: own((slNo: number, goiNo: number) =>
    itemsFrom(api.user.getSubGoiBySlno({ slNo, goiNo }), 'subGoiNum', 'subGoiNum'),
  ),
  clusters() {
    const { user } = acting();
    return placesIn('cluster', {
      districtId: user?.districtId,
      blockTypeId: user?.blockTypeId,
      blockId: user?.blockId,
      locationTypeId: user?.locationTypeId,
      hierarchyTypeId: user?.hierarchyTypeId,
      ulbId: user?.ulbId,
      clusterId: null,
      hscHwcId: null,
      gpId: null,
      blockFacilityType: null,
    });
  },
};

export const schemesOf = own((slNoId: number) =>
  listFrom<Record<string, string | undefined>>(api.user.getSchemeBySlno(slNoId), { refusedIsEmpty: true }),
);

export type Costs = Pick<Training, 'perUnitCost' | 'remainingAmount' | 'remainingUnit'>;

/** The costs in a line of the training plan; empty where the plan has no such line. */
export const costsOf = own(async (moduleId: number, slNoId: number, goiId: number): Promise<Costs> => {
  const reply = await api.user.postGetRopbyDetails(ofUser(), { slNoId, goiId, moduleId });
  const line = isRefused(reply) ? undefined : await dataFrom<Costs>(reply);
  return {
    perUnitCost: line?.perUnitCost ?? '',
    remainingAmount: line?.remainingAmount ?? '',
    remainingUnit: line?.remainingUnit ?? '',
  };
});

export interface AllottedAssessment extends ListedRecord {
  headTopicId?: number;
  headTopicName?: string;
  headTopicNameHn?: string;
  trngTopicId?: number;
  topicName?: string;
  topicNameHn?: string;
  totalMarks?: number | string;
  result?: string;
}

export const allottedAssessments = own(async () => {
  const filter = { headTopicId: null, trngTopicId: null, fnYearId: null, roleId: acting().user?.roleId };
  const lists = await dataFrom<Record<string, AllottedAssessment[] | null>>(
    api.user.getAllAssessmentRecords(filter, ofUser()),
  );
  return { pending: lists?.pendingAssessments ?? [], completed: lists?.completedAssessments ?? [] };
});

export interface AssessmentQuestion {
  id: number;
  ques?: string;
  quesHn?: string;
  trngQuesOptn?: { id: number; quesOption?: string; quesOptionHn?: string }[] | null;
  /** The option that the server holds as her answer. */
  isSelectAns?: number;
}

export const questionsOf = own(async ({ id, headTopicId, trngTopicId }: AllottedAssessment) => {
  const questions = await listFrom<AssessmentQuestion>(
    api.user.postAssessmentQuations(ofUser(), { headTopicId, trngTopicId, trngModeId: 1 }),
  );
  const answers = await listFrom<{ quesId: number; ansId: number }>(
    api.user.getByAssmentId({ id: id ?? 0 }, ofUser()),
    {
      refusedIsEmpty: true,
    },
  );
  return questions.map((question): AssessmentQuestion => ({
    ...question,
    isSelectAns: answers.find(({ quesId }) => Number(quesId) === Number(question.id))?.ansId,
  }));
});
