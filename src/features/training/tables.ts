import { DateHelper } from '@/base/dates';
import { t, text } from '@/base/texts';
import { action, alreadyApproved, stateOf } from '@/lists/chain';
import type { Column, ListDeclaration, ListedRecord, ListSituation } from '@/lists/declaration';

import { pickLists, type AllottedAssessment, type BatchRow, type VenueRow } from './queries';
import {
  cadresOf,
  nameIn,
  nameOfPerson,
  onlineDay,
  trainerNames,
  type Named,
  type StoredTraining,
} from './training';

const table = <Row extends ListedRecord>(
  title: string,
  columns: readonly Column<Row>[],
): ListDeclaration<Row> => ({
  title,
  look: 'table',
  located: true,
  columns: [...columns, { ...action, show: undefined }],
  taps: [{ open: 'edit' }],
});

const NONE = text('N/A');

/** A column in which an empty value and 0 count as missing. */
const filled = <Row>(title: string, key: keyof Row, width?: number): Column<Row> => ({
  title,
  value: (record) => String(record[key] || t(NONE)),
  width,
});

type Names = 'topicName' | 'headTopicName' | 'trainingModeName' | 'approvalState';

/** A missing Hindi name leaves its cell empty. */
const named = (title: string, key: Names, width?: number, missing = NONE) => ({
  title,
  value: (record: Named<Names>, { language }: ListSituation) =>
    nameIn(language, record, key) || (language === 'hi' ? '' : missing),
  width,
});

/** A missing Hindi name gives way to the English one. */
const spoken = (title: string, key: Names) => ({
  title,
  value: (record: Named<Names>, { language }: ListSituation) =>
    nameIn(language, record, key) || nameIn('en', record, key) || t(NONE),
});

const day = (title: string, key: 'fromDate' | 'toDate'): Column<StoredTraining> => ({
  title,
  value: (record) => DateHelper.formatToOnlyDate(record[key]) || t(NONE),
});

const topic = named(text('Training Topic'), 'topicName');
const headTopic = named(text('Head Of Topic'), 'headTopicName');
const refresher = (title: string): Column<StoredTraining> => ({
  title,
  value: ({ isRefresher }) => isRefresher === true,
  width: 0.24,
});

export const trainingTable: ListDeclaration<StoredTraining> = {
  ...table<StoredTraining>(text('Create Training'), [
    filled(text('Training Name'), 'name'),
    day(text('Training Date'), 'fromDate'),
    refresher(text('Refresher')),
    spoken(text('Training Mode'), 'trainingModeName'),
    spoken(text('Topic'), 'topicName'),
    { title: text('Trainer'), value: ({ trainerList }) => nameOfPerson(trainerList?.[0] ?? {}) || t(NONE) },
    { title: text('Status'), value: (record, at) => stateOf(record, at) || t('Pending') },
    filled(text('No. of participants'), 'batchSize'),
  ]),
  names: [
    {
      id: ({ trainingModeId }) => trainingModeId,
      query: pickLists.modes,
      reads: ({ label, labelHindi }) => ({ trainingModeName: label, trainingModeNameHn: labelHindi }),
    },
    {
      id: ({ topicId }) => topicId,
      query: pickLists.topics,
      reads: ({ label, labelHindi }) => ({ topicName: label, topicNameHn: labelHindi }),
    },
    {
      id: ({ trainerList }) => trainerList?.[0]?.trainerId,
      query: pickLists.trainers,
      reads: ({ id, label }) => ({ trainerList: [{ id: 0, trainerId: Number(id), trainerName: label }] }),
    },
    {
      id: ({ batchId }) => batchId,
      query: pickLists.batches,
      reads: (batch) => ({ batchSize: (batch as BatchRow).batchSize }),
    },
  ],
  taps: [alreadyApproved, { open: 'edit' }],
};

export const inPersonTable = table<StoredTraining>(text('Training Module'), [
  topic,
  { title: text('Trainer'), value: trainerNames },
  day(text('From Training Date'), 'fromDate'),
  day(text('To Training Date'), 'toDate'),
  refresher(text('Is Refresher')),
  filled(text('No of Participants'), 'noofparticipant'),
  named(text('Training Mode'), 'trainingModeName'),
  named(text('Approval Status'), 'approvalState', undefined, 'Pending'),
]);

export const onlineTable = table<StoredTraining>(text('Training Module'), [
  { title: text('Cadre'), value: (record, { language }) => cadresOf(record, language), width: 0.22 },
  headTopic,
  topic,
  { title: text('Training Date'), value: (record) => onlineDay(record) || '-' },
  { title: text('Time'), value: ({ trngTime }) => trngTime || '-', width: 0.2 },
]);

export const pendingTable = table<AllottedAssessment>(text('Allotted Assessment'), [headTopic, topic]);

// The topics are narrower here, so that marks and result are in sight.
export const completedTable = table<AllottedAssessment>(text('Allotted Assessment'), [
  named(text('Head Of Topic'), 'headTopicName', 0.25),
  named(text('Training Topic'), 'topicName', 0.25),
  { title: text('Marks'), value: 'totalMarks', width: 0.15 },
  { title: text('Result'), value: 'result', width: 0.17 },
]);

export const venueTable = table<VenueRow>(text('Training Venue List'), [
  filled(text('District'), 'districtName'),
  filled(text('Block'), 'blockName', 0.24),
  filled(text('Venue'), 'venueName'),
  filled(text('Longitude'), 'longitude'),
  filled(text('Latitude'), 'latitude'),
]);

export const batchTable = table<BatchRow>(text('Training Batch List'), [
  filled(text('Batch Id'), 'id', 0.18),
  filled(text('Batch Name'), 'batchName'),
  filled(text('Batch Size'), 'batchSize', 0.2),
]);
