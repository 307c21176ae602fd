import { DateHelper } from '@/base/dates';
import { everyFileType, PDF } from '@/base/fileTypes';
import { mayUse } from '@/base/permissions';
import { currentLanguage, t, text } from '@/base/texts';
import type { PickItem } from '@/components/pickers/items';
import { alertIf, isEmpty } from '@/forms/check';
import type { FormDeclaration, Situation } from '@/forms/declaration';

import { PickedFileButton, StoredFiles } from './Files';
import { forWhom, type Grievance, type ListedGrievance } from './grievance';

export interface Given {
  categories: readonly PickItem[];
  /** The grievance of the history that is open. */
  opened?: ListedGrievance;
  takesFile: boolean;
}
type At = Situation<Grievance, Given>;

const isOpened = ({ given }: At) => !!given.opened;

const offered = [
  'image/*',
  PDF,
  'text/plain',
  'application/msword',
  'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  'application/vnd.ms-excel',
  'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
];

/** Asks for an answer. Unlike `alertIfEmpty`, this takes the id 0 for one. */
const needs = (name: keyof Grievance, message: string) =>
  alertIf<Grievance, Given>(name, ({ values }) => isEmpty(values[name]), message);

export const grievanceForm: FormDeclaration<Grievance, Given> = {
  name: 'grievance',
  fields: [
    { kind: 'shown', name: 'grn', label: text('GRN'), show: isOpened, half: true },
    {
      kind: 'shown',
      name: 'createdOn',
      label: text('Submitted On'),
      reads: ({ values }) => DateHelper.formatToOnlyDate(values.createdOn),
      show: isOpened,
      half: true,
    },
    {
      kind: 'shown',
      name: 'resolutionName',
      label: text('Status'),
      reads: ({ values }) =>
        (currentLanguage() === 'hi' ? values.resolutionNameHn : values.resolutionName) ?? '',
      show: isOpened,
    },
    {
      kind: 'choice',
      name: 'complaintId',
      label: text('Complaint On Behalf Of'),
      items: () => forWhom.map(({ id, label }) => ({ id, label: t(label) })),
      star: true,
    },
    {
      kind: 'choice',
      name: 'grvnCategoryId',
      label: text('Type of Grievance'),
      items: ({ given }) => given.categories,
      star: true,
    },
    { kind: 'text', name: 'description', label: text('Description'), lines: 4, star: true },
    {
      kind: 'file',
      name: 'attachment',
      label: text('Attachment'),
      button: text('Choose a photo or file'),
      types: everyFileType,
      shownBy: PickedFileButton,
      chooser: {
        heading: text('Choose an option'),
        offers: offered,
        mayPick: () => mayUse('camera', text('App needs access to your camera to be accepted in Setting')),
      },
      show: ({ given }) => given.takesFile,
    },
    { kind: 'own', part: StoredFiles, show: isOpened },
  ],
  checks: [
    needs('complaintId', text('Please select Complaint On Behalf Of')),
    needs('grvnCategoryId', text('Please select the Type of Grievance')),
    needs('description', text('Please Enter Description')),
  ],
};
