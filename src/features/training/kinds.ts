import type { FileValue } from '@/base/fileTypes';
import { settings } from '@/base/settings';
import { currentLanguage, inLanguage, t, text } from '@/base/texts';
import { sameId } from '@/components/pickers/items';
import { acting } from '@/records/acting';
import { ApprovalLevel, RecordStatus } from '@/records/chain';
import {
  defineKind,
  defineServerKind,
  type AnyRecord,
  type FileSlot,
  type RecordKind,
} from '@/records/kinds';
import { readRecord } from '@/records/rows';
import {
  api,
  dataOf,
  fieldsOf,
  isOk,
  isRefused,
  listOf,
  messageOf,
  withList,
  type ApiReply,
} from '@/server/api';
import * as names from '@/store/names';
import { unansweredRows } from '@/store/road';

import { trainingMode } from './modes';
import {
  asSent,
  trainersListed,
  trainingBody,
  type Batch,
  type Named,
  type StoredTraining,
  type TrainingValues,
} from './training';

declare module '@/server/requests' {
  interface Bodies {
    saveTraining: TrainingValues;
    postSaveAssessmentDetails: Answers['answers'];
    postTrainingBatchSave: Batch;
    postTrainingSave: Venue;
    saveTrainingAttendance: Omit<Attendance, keyof Topic>;
  }
}

const { modeId } = trainingMode;

/** The user's own trainings come in one page. */
export const FIRST_PAGE = { page: 0, size: 150 };

/** The trainings in person that are allotted to the user. */
export const trainingModules = defineKind<StoredTraining>({
  title: text('Trainings'),
  entity: 'TrainingModuleUserCode',
  listName: names.TRAINING_MODULE_BY_USER_CODE,
  list(query) {
    const id = acting().user?.id;
    const approved = { approvedLevelId: ApprovalLevel.FullyApproved, statusId: RecordStatus.Approved };
    return api.master.getTrainingModuleByUserCode(
      { id },
      { ...FIRST_PAGE, ...query },
      { ...approved, fromDate: null, toDate: null, userId: id },
    );
  },
  read: (reply) => listOf<StoredTraining>(reply).map((one, listedAt) => ({ ...one, listedAt })),
  own: true,
});

const serversWords = (_: unknown, reply: ApiReply) =>
  fieldsOf(reply).message ? messageOf(reply) : t('Record inserted successfully');

/** Gives a refusal that has no words of its own this message. */
const orSay = (message: string) => (reply: ApiReply) =>
  isRefused(reply) && !fieldsOf(reply).message ? { ...fieldsOf(reply), message } : reply;

const send: FileSlot<unknown>['send'] = (query, form) => api.user.postTrainingFilesUpload(form, query);

export const trainingRecord = defineServerKind<TrainingValues>({
  entity: 'training',
  title: text('Training'),
  mode: trainingMode,
  own: true,
  save: (query, body) => api.user.saveTraining(query, asSent(body)),
  body: trainingBody,
  list: api.user.getTrainings,
  echo: trainersListed,
  rows: { trainerList: 'trainerId' },
  workedOut: ['perUnitCost', 'remainingAmount', 'remainingUnit'],
  together: [['moduleId', 'slNoId', 'goiId', 'subGoiNum', 'perUnitCost', 'remainingAmount', 'remainingUnit']],
  identity: ['name', 'fromDate'],
  form: ({ id }) => (id ? 'TrainingModuleEditScreen' : 'TrainingModuleRegistrationScreen'),
  reopened: (training) => ({ upDateFormData: training }),
  success: serversWords,
  called: ({ name }) => name,
  files: [
    {
      field: 'content',
      title: text('Training Content'),
      send,
      fields: ({ id }, userCode) => ({ modeId, serviceTypeId: 23, id, userCode }),
    },
  ],
});

/** What a test or a training is about. It names what waits, and is never sent. */
type Topic = Named<'topicName'>;
const topicOf = ({ topicName, topicNameHn }: Topic): Topic => ({ topicName, topicNameHn });
const called = ({ topicName, topicNameHn }: Topic) => inLanguage(currentLanguage(), topicName, topicNameHn);

interface Answers extends Topic {
  asmnntId: number;
  answers: readonly object[];
}

/** Her answers to a test. The server takes them once. */
export const testAnswers = defineServerKind<Answers>({
  entity: 'testAnswers',
  title: text('Allotted Assessment'),
  own: true,
  save: (query, body) => api.user.postSaveAssessmentDetails(query, body.answers),
  body: ({ asmnntId, answers, ...test }) => ({ asmnntId, answers, ...topicOf(test) }),
  called,
  list: (query) =>
    api.user.getAllAssessmentRecords(
      { headTopicId: null, trngTopicId: null, fnYearId: null, roleId: acting().user?.roleId },
      query,
    ),
  read(reply) {
    const lists = dataOf<{ completedAssessments?: { id: number }[] | null }>(reply);
    // The list does not tell her answers.
    return (lists?.completedAssessments ?? []).map(({ id }) => ({ id, asmnntId: id }) as unknown as Answers);
  },
  identity: ['asmnntId'],
  single: true,
  success: () => t('Assessment Submitted Successfully!'),
});

export const trainingBatch = defineServerKind<Batch>({
  entity: 'trainingBatch',
  title: text('Batch'),
  own: true,
  save: (query, body) =>
    api.user
      .postTrainingBatchSave(query, body)
      .then(orSay(text('Somthinsomething went wrong please try again'))),
  body({ batchName, batchSize, clusterId, korvelUsers, supportUsers }) {
    const { user } = acting();
    return {
      id: 0,
      batchName,
      batchSize,
      stateId: user?.stateId ?? null,
      districtId: user?.districtId ?? null,
      locationTypeId: user?.locationTypeId ?? null,
      blockTypeId: user?.blockTypeId ?? null,
      ulbId: user?.ulbId ?? null,
      blockId: user?.blockId ?? null,
      clusterId,
      hierarchyTypeId: null,
      participantList: [...korvelUsers, ...supportUsers].map(({ trainerId, roleId }) => ({
        id: 0,
        userId: trainerId,
        roleId,
      })),
    };
  },
  success: serversWords,
  list: api.user.getTrainingBatches,
  identity: ['batchName'],
  asksFirst: true,
  called: ({ batchName }) => batchName,
});

export interface Venue {
  venueName: string;
  longitude: string;
  latitude: string;
}

export const trainingVenue = defineServerKind<Venue>({
  entity: 'trainingVenue',
  title: text('Venue'),
  own: true,
  save: api.user.postTrainingSave,
  body({ venueName, latitude, longitude }) {
    const { user } = acting();
    return {
      id: 0,
      venueName,
      blockTypeId: user?.blockTypeId || null,
      locationTypeId: user?.locationTypeId || null,
      stateId: user?.stateId || settings.STATE_ID,
      blockId: user?.blockId || null,
      districtId: user?.districtId || null,
      latitude: latitude.trim(),
      longitude: longitude.trim(),
    };
  },
  list: api.user.getTrainingVenues,
  identity: ['venueName'],
  asksFirst: true,
  called: ({ venueName }) => venueName,
  // A save shows no message: the new row in the table says enough.
  success: () => '',
});

interface Attendance extends Topic {
  training: Pick<StoredTraining, 'id' | 'latitude' | 'longitude'> & Topic;
  position: { latitude: number; longitude: number };
  photo: FileValue | null;
}

/**
 * Each training lists the user's attendance at it, among its details. They are requested where an attendance waits. Its
 * own id is of no use elsewhere: it goes by the training's.
 */
async function attendances(query: { userCode: string }): Promise<ApiReply> {
  const rows = await unansweredRows(trainingAttendance, query.userCode);
  const ids = new Set(rows.map(({ json }) => Number(readRecord(json)?.trainingId)));
  const trainings = await Promise.all(
    [...ids].map(async (id) => ({ id, reply: withList(await api.user.getTrainingById({ id }, query)) })),
  );
  const failed = trainings.find(({ reply }) => !isOk(reply));
  if (failed) return failed.reply;
  const data = trainings.flatMap(({ id, reply }) =>
    (dataOf<StoredTraining>(reply)?.attandanceList ?? [])
      .slice(0, 1)
      .map((one) => ({ ...one, id, trainingId: id })),
  );
  return { status: 'OK', data };
}

export const trainingAttendance: RecordKind<Attendance> = defineServerKind<Attendance>({
  entity: 'trainingAttendance',
  title: text('Attendance'),
  own: true,
  save: (query, { topicName: _name, topicNameHn: _hindi, ...body }) =>
    api.user.saveTrainingAttendance(query, body).then(orSay(text('something went wrong please try again'))),
  body: ({ training, position }) => ({
    id: 0,
    trainingId: training.id ?? 0,
    userId: acting().user?.id,
    ptcpRoleId: acting().user?.roleId,
    trngLatitude: training.latitude || null,
    trngLongitude: training.longitude || null,
    ptcpLatitude: position.latitude,
    ptcpLongitude: position.longitude,
    ...topicOf(training),
  }),
  called,
  success: serversWords,
  list: attendances,
  identity: ['trainingId' as never],
  single: true,
  asksFirst: true,
  files: [
    {
      field: 'photo',
      title: text('Attendance Photo'),
      send,
      fields: ({ trainingId }, userCode) => ({ modeId, serviceTypeId: 24, id: trainingId, userCode }),
    },
  ],
});

/** Whether an attendance that waits on the phone is that at a training. */
export const isAttendanceAt = ({ trainingId }: AnyRecord, { id }: { id?: unknown }): boolean =>
  sameId(trainingId, id);
