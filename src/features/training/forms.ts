import { text } from '@/base/texts';
import { askFirst, firstWrong, isEmpty } from '@/forms/check';
import type { Check, Field, FormDeclaration } from '@/forms/declaration';
import { waitFor } from '@/forms/waiting';

import { peopleField, SaveBatch, Scheme, stillToCome, VenueCoordinates } from './formParts';
import { trainingBatch, trainingVenue } from './kinds';
import { costsOf, pickLists, type Costs } from './queries';
import { startOfBatch, type Batch, type TrainingValues } from './training';

type Fields = readonly Field<TrainingValues, undefined>[];

const basics: Fields = [
  {
    kind: 'text',
    name: 'name',
    label: text('Training Name'),
    required: text('Please enter the name of the training'),
  },
  { kind: 'choice', name: 'trainingModeId', label: text('Training Mode'), query: () => pickLists.modes() },
  { kind: 'choice', name: 'topicId', label: text('Training Topic'), query: () => pickLists.topics() },
  { kind: 'choice', name: 'designation', label: text('Designation'), items: 'activityRolesList' },
  { kind: 'yesNo', name: 'isRefresher', label: text('Is Refresher') },
  { kind: 'date', name: 'fromDate', label: text('From Date') },
  { kind: 'date', name: 'toDate', label: text('To Date') },
  { kind: 'time', name: 'fromTime', label: text('From Time'), half: true },
  { kind: 'time', name: 'toTime', label: text('To Time'), half: true },
  { kind: 'choice', name: 'batchId', label: text('Batch'), query: () => pickLists.batches() },
  stillToCome(trainingBatch),
  peopleField('trainerList', text('Trainer'), text('Select Trainers'), pickLists.trainers),
  { kind: 'text', name: 'trainingLink', label: text('Training Link') },
  { kind: 'file', name: 'content', label: text('Training Content'), button: text('Attach the content') },
];

const venue: Fields = [
  {
    kind: 'choice',
    name: 'venueId',
    label: text('Venue'),
    placeholder: text('Venue'),
    query: () => pickLists.venues(),
    required: ({ values }) =>
      values.trainingLink?.trim() ? undefined : text('Please choose a venue, or enter a training link'),
  },
  stillToCome(trainingVenue),
  { kind: 'own', part: VenueCoordinates },
];

const costs = ['perUnitCost', 'remainingAmount', 'remainingUnit', 'hasCosts'] as const;

const budget: Fields = [
  {
    kind: 'choice',
    name: 'moduleId',
    label: text('Module'),
    query: () => pickLists.modules(),
    clears: costs,
  },
  {
    kind: 'choice',
    name: 'slNoId',
    label: text('SL No'),
    query: () => pickLists.slNos(),
    clears: ['goiId', 'subGoiNum', ...costs],
  },
  {
    kind: 'choice',
    name: 'goiId',
    label: text('GOI'),
    query: ({ values: { slNoId } }) => slNoId && pickLists.gois(slNoId),
    clears: ['subGoiNum', ...costs],
  },
  {
    kind: 'choice',
    name: 'subGoiNum',
    label: text('Sub GOI'),
    query: ({ values: { slNoId, goiId } }) => slNoId && goiId && pickLists.subGois(slNoId, goiId),
  },
  { kind: 'own', part: Scheme },
  { kind: 'shown', name: 'perUnitCost', label: text('Per Unit Cost') },
  { kind: 'shown', name: 'remainingAmount', label: text('Remaining Amount'), half: true },
  { kind: 'shown', name: 'remainingUnit', label: text('Remaining Unit'), half: true },
  { kind: 'number', name: 'tentativeExpence', label: text('Tentative Expense'), maxLength: 9 },
];

const costLine = waitFor<TrainingValues, undefined, Costs>(
  ({ values: { hasCosts, moduleId, slNoId, goiId } }) =>
    !hasCosts && moduleId && slNoId && goiId && costsOf(moduleId, slNoId, goiId),
  (line, { set }) => set({ ...line, hasCosts: true }),
);

const batch = [
  { kind: 'text', name: 'batchName', label: text('Batch Name') },
  { kind: 'number', name: 'batchSize', label: text('Batch Size'), maxLength: 3 },
  { kind: 'choice', name: 'clusterId', label: text('Cluster'), query: () => pickLists.clusters() },
  peopleField('korvelUsers', text('Korvels'), text('Select Korvels'), pickLists.korvelUsers),
  peopleField('supportUsers', text('Support Users'), text('Select Support Users'), pickLists.supportUsers),
] as const;

export const batchForm: FormDeclaration<Batch> = { name: 'trainingBatch', fields: batch };

const titles = [text('Basic Details'), text('Venue Entry'), text('GOI'), text('Batch Entry')];

/** The four tabs with their fields. The training is saved from one of them. */
const inTabs = (
  name: string,
  savedFrom: number,
  tabs: readonly Fields[],
): FormDeclaration<TrainingValues> => ({
  name,
  fields: [
    costLine,
    ...titles.flatMap((label, place): Fields => [
      { kind: 'page', label, withoutButton: place !== savedFrom || undefined },
      ...(tabs[place] ?? []),
    ]),
  ],
  checks: [firstWrong],
});

/** The training is saved without the batch that she has typed beside it. */
const aboutOpenBatch: Check<TrainingValues, undefined> = ({ values }) =>
  (Object.keys(startOfBatch()) as (keyof Batch)[]).some((name) => !isEmpty(values[name])) &&
  askFirst(
    text('The batch that you typed under "Batch Entry" is not saved. Save the training without it?'),
    text('Continue'),
  );

export const registrationForm: FormDeclaration<TrainingValues> = {
  ...inTabs('training', 2, [basics, venue, budget, [...batch, { kind: 'own', part: SaveBatch }]]),
  checks: [firstWrong, aboutOpenBatch],
};

/** Everything stands on the first tab; the other three are empty. */
export const editForm: FormDeclaration<TrainingValues> = {
  ...inTabs('trainingEdit', 0, [[...basics, ...venue, ...budget]]),
  tabsInOneLine: true,
};
