import { DateHelper, storedDay } from '@/base/dates';
import { serverFile, type FileValue } from '@/base/fileTypes';
import type { Language } from '@/base/texts';
import type { ListedRecord } from '@/lists/declaration';
import { acting } from '@/records/acting';

import { trainingMode } from './modes';

/** Somebody chosen in a form, or a trainer as the server lists her. */
export interface Person {
  id: number;
  trainerId: number;
  trainingName?: string;
  trainingCode?: string;
  trainerName?: string;
  trainerCode?: string;
  name?: string;
  roleId?: number;
}

export interface Batch {
  batchName: string;
  batchSize: number | null;
  clusterId: number | null;
  korvelUsers: Person[];
  supportUsers: Person[];
}

export const startOfBatch = (): Batch => ({
  batchName: '',
  batchSize: null,
  clusterId: null,
  korvelUsers: [],
  supportUsers: [],
});

type Cost = number | '' | null;

export interface Training {
  id: number;
  name: string | null;
  trainingModeId: number | null;
  topicId: number | null;
  designation: number | null;
  isRefresher: boolean;
  fromDate: string | null;
  toDate: string | null;
  fromTime: string | null;
  toTime: string | null;
  batchId: number | null;
  trainingLink: string | null;
  venueId: number | null;
  slNoId: number | null;
  goiId: number | null;
  subGoiNum: string | number | null;
  moduleId: number | null;
  tentativeExpence: string | number | null;
  perUnitCost: Cost;
  remainingAmount: Cost;
  remainingUnit: Cost;
  trainerList: Person[];
}

/** The form also holds the batch that is being made on its last tab. */
export interface TrainingValues extends Training, Batch {
  content: FileValue | null;
  /** Whether the costs have come for the chosen module, SL No and GOI. */
  hasCosts: boolean | null;
}

export type Named<Key extends string> = { [Name in Key | `${Key}Hn`]?: string | null };

/** A training as the server lists it, or gives it by its id. */
export interface StoredTraining
  extends
    Partial<Omit<Training, 'id'>>,
    ListedRecord,
    Named<
      | 'trainingName'
      | 'topicName'
      | 'headTopicName'
      | 'sessionName'
      | 'roleName'
      | 'trainingModeName'
      | 'venueName'
      | 'approvalState'
    > {
  cadreRoleIds?: Named<'roleName'>[] | null;
  batchList?: (Named<'topicName'> & { batchId?: number })[] | null;
  batchSize?: number | null;
  noofparticipant?: number | null;
  latitude?: number | string | null;
  longitude?: number | string | null;
  attandanceList?: { ptcpLatitude?: number | string; ptcpLongitude?: number | string }[] | null;
  fileDetails?: { serviceType?: string; fileTypeId?: number; documentPath?: string }[] | null;
  trngDate?: string | null;
  trngTime?: string | null;
  contentUrl?: string | null;
  iecContentUrl?: string | null;
  /** The training's place in the server's list, which the phone's table does not keep. */
  listedAt?: number;
}

/** The day of an online training, as every day reads. What the server has put in words stays as it came. */
export const onlineDay = ({ trngDate }: StoredTraining) => DateHelper.formatToOnlyDate(trngDate) || trngDate;

/** A name of the server in one language; empty where it has none in that one. */
export const nameIn = <Key extends string>(
  language: Language,
  record: Named<NoInfer<Key>>,
  key: Key,
): string => record[language === 'hi' ? (`${key}Hn` as const) : key] ?? '';

export const cadresOf = ({ cadreRoleIds }: StoredTraining, language: Language): string =>
  (cadreRoleIds ?? []).map((cadre) => nameIn(language, cadre, 'roleName')).join(', ');

/** Somebody's name, as the form has noted it or as one of the server's lists calls it. */
export const nameOfPerson = ({ trainingName, trainerName, name }: Partial<Person>): string | undefined =>
  trainingName || trainerName || name;

/** The last trainer stands first. */
export const trainerNames = ({ trainerList }: StoredTraining): string =>
  (trainerList ?? [])
    .flatMap((one) => nameOfPerson(one) || [])
    .reverse()
    .join(', ');

/** Each trainer with her code, as the server lists them. */
export const trainersWithCodes = ({ trainerList }: StoredTraining): string =>
  (trainerList ?? []).map((one) => [nameOfPerson(one), one.trainerCode].join('-')).join(', ');

/** The newest of a training's files of one type. */
export function fileOf(training: StoredTraining | undefined, type: string): FileValue | null {
  const file = training?.fileDetails?.filter(({ serviceType }) => serviceType === type).pop();
  return serverFile(file?.documentPath, file?.fileTypeId);
}

export const startOfTraining = (stored?: StoredTraining): TrainingValues => ({
  id: Number(stored?.id) || 0,
  name: stored?.name || null,
  trainingModeId: stored?.trainingModeId || null,
  topicId: stored?.topicId || null,
  designation: stored?.designation || null,
  isRefresher: stored?.isRefresher ?? false,
  fromDate: storedDay(stored?.fromDate),
  toDate: storedDay(stored?.toDate),
  fromTime: stored?.fromTime?.split(':', 2).join(':') || null,
  toTime: stored?.toTime?.split(':', 2).join(':') || null,
  batchId: stored?.batchId || null,
  trainingLink: stored?.trainingLink || null,
  venueId: stored?.venueId || null,
  slNoId: stored?.slNoId || null,
  goiId: stored?.goiId || null,
  subGoiNum: stored?.subGoiNum || null,
  moduleId: stored?.moduleId || null,
  tentativeExpence: stored?.tentativeExpence || null,
  perUnitCost: stored?.perUnitCost ?? '',
  remainingAmount: stored?.remainingAmount ?? '',
  remainingUnit: stored?.remainingUnit ?? '',
  trainerList: stored?.trainerList ?? [],
  content: fileOf(stored, 'TRAINING_CONTENT'),
  hasCosts: !!stored,
  ...startOfBatch(),
});

/** The trainers by their ids alone: the lists of the server name them in several ways. */
export const trainersListed = (listed: StoredTraining): Partial<TrainingValues> =>
  listed.trainerList
    ? { trainerList: listed.trainerList.map(({ id, trainerId }) => ({ id, trainerId })) }
    : {};

export const trainingBody = (values: TrainingValues) => ({
  id: values.id,
  name: values.name,
  trainingModeId: values.trainingModeId,
  topicId: values.topicId,
  designation: values.designation,
  isRefresher: values.isRefresher,
  fromDate: values.fromDate,
  toDate: values.toDate,
  fromTime: values.fromTime,
  toTime: values.toTime,
  roleId: acting().user?.roleId,
  batchId: values.batchId,
  trainingLink: values.trainingLink?.trim() || null,
  venueId: values.venueId,
  slNoId: values.slNoId,
  goiId: values.goiId,
  subGoiNum: values.subGoiNum,
  moduleId: values.moduleId,
  tentativeExpence: Number(values.tentativeExpence) || null,
  perUnitCost: values.perUnitCost ?? '',
  remainingAmount: values.remainingAmount ?? '',
  remainingUnit: values.remainingUnit ?? '',
  trainerList: values.trainerList,
  modeName: trainingMode.modeName,
  modeId: trainingMode.modeId,
});

/** The server takes the trainers' ids with a new training, and entries with an edit. What waits may become one. */
export const asSent = <Body extends Pick<Training, 'id' | 'trainerList'>>(body: Body) =>
  body.id ? body : { ...body, trainerList: body.trainerList.map(({ trainerId }) => trainerId) };
